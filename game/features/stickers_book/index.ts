import { addEntry } from '../../core/addEntry';
import { InitByFeature } from '../../core/startHooks';
import { registerToolbarItem } from '../../hud/toolbar';
import { vandrel } from '../../vandrel';
import { StickersBook } from './StickersBook';
import { StickersBookToolbarItem } from './StickersBookToolbarItem';
import { addStickerPacks } from './stickerRewards';

export { handOverStickersBook } from './handOver';
export { Sticker } from './Sticker';
export type { SecondStickersBook } from './StickersBook';
export { StickersBookStartTutorial } from './StickersBookStartTutorial';
export { StickersCollection } from './StickersCollection';
export { StickersBookTransitionWindow } from './windows/StickersBookTransitionWindow';
export { StickersBookWindow } from './windows/StickersBookWindow';
export { StickersCollectionWindow } from './windows/StickersCollectionWindow';
export { StickersCompletedWindow } from './windows/StickersCompletedWindow';
export { StickersRewardWindow } from './windows/StickersRewardWindow';
export { StickersShopWindow } from './windows/StickersShopWindow';
export { StickersBook };

addEntry(InitByFeature, 'stickers_book', () => {
  addStickerPacks();
  vandrel.stickersBook = new StickersBook();
});

registerToolbarItem('StickersBookToolbarItem', () => {
  return vandrel.stickersBook && new StickersBookToolbarItem(vandrel.stickersBook);
});
