import { addEntry } from '../../core/addEntry';
import { registerPlacement, TRIGGERS } from '../../core/placements';
import { InitByFeature } from '../../core/startHooks';
import { registerToolbarItem } from '../../hud/toolbar';
import { vandrel } from '../../vandrel';
import { handOverStickersBook } from './handOver';
import { StickersBook } from './StickersBook';
import { StickersBookToolbarItem } from './StickersBookToolbarItem';
import { addStickerPacks } from './stickerRewards';
import { StickersRewardWindow } from './windows/StickersRewardWindow';

export { Sticker } from './Sticker';
export type { SecondStickersBook } from './StickersBook';
export { StickersBookStartTutorial } from './StickersBookStartTutorial';
export { StickersCollection } from './StickersCollection';
export { StickersBookTransitionWindow } from './windows/StickersBookTransitionWindow';
export { StickersBookWindow } from './windows/StickersBookWindow';
export { StickersCollectionWindow } from './windows/StickersCollectionWindow';
export { StickersCompletedWindow } from './windows/StickersCompletedWindow';
export { StickersShopWindow } from './windows/StickersShopWindow';
export { handOverStickersBook, StickersBook, StickersRewardWindow };

addEntry(InitByFeature, 'stickers_book', () => {
  addStickerPacks();
  vandrel.stickersBook = new StickersBook();
});

registerToolbarItem('StickersBookToolbarItem', () => {
  return vandrel.stickersBook && new StickersBookToolbarItem(vandrel.stickersBook);
});

registerPlacement('updateStickersBookSeason', {
  type: TRIGGERS.FREE_FOCUS_MAIN,
  priority: -1000,
  action: () => vandrel.stickersBook?.updateSeason(),
});

registerPlacement('stickersRewardWindow', {
  type: TRIGGERS.FREE_FOCUS_MAIN | TRIGGERS.FREE_FOCUS_OTHER,
  priority: 2,
  filter: () => vandrel.stickersBook?.isAvailable() && vandrel.stickersBook.newStickers?.length,
  action: () =>
    vandrel.focusManager.showWindow({ focus: 'StickersRewardWindow' }, () => new StickersRewardWindow()),
});

registerPlacement('stickersBookTransition', {
  type: TRIGGERS.FREE_FOCUS_MAIN,
  priority: -999,
  filter: () => vandrel.stickersBook?.isReplaced() && vandrel.stickersBook.hasProgress(),
  action: () => handOverStickersBook(vandrel.stickersBook!),
});
