export * from './avatar_menubar';
export * from './bonus_level';
export * from './chain_sale';
export * from './daily_cup';
export * from './editprofile';
export * from './flyingad';
export * from './kingscup';
export * from './leagues';
export * from './lighting_rush';
export * from './minigame';
export * from './oldpiggybank';
export * from './piggybank';
export { PlayButton, PlayButtonView } from './playbutton';
export * from './promotion_sale';
export * from './rewarded_promo_tracker';
export * from './score_bar';
export * from './stickers_book';
export * from './supplies_sale';
export * from './treasure_search';
export * from './weekly_goals';

import './ui_tropical';

// The last one: it rescales the reward tables, and the others have to fill them before.
export { rescaleLegacyCoins } from './legacy_coins';
