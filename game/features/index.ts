export * from './avatar_menubar';
export { PlayButton, PlayButtonView } from './playbutton';

import './ui_tropical';

// The last one: it rescales the reward tables, and the others have to fill them before.
export { rescaleLegacyCoins } from './legacy_coins';
