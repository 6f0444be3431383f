import { vandrelEvents } from '../../core/vandrelEvents';
import { RewardWindow } from '../../levels/rewards/RewardWindow';
import { windowStep } from '../../scenes/focus/windowStep';
import { vandrel } from '../../vandrel';
import type { StickersBook } from './StickersBook';
import { StickersBookTransitionWindow } from './windows/StickersBookTransitionWindow';

/** Closes a book that another has replaced: prizes that were earned and never claimed are paid. */
export function handOverStickersBook(book: StickersBook): void {
  vandrel.focusManager.display({
    focus: 'StickersBookTransition',
    actions: [
      windowStep(() => new StickersBookTransitionWindow()),
      (next) => {
        const prizes = book.getUnissuedPrizes();
        book.reset();
        const event = vandrelEvents.EARN.STICKERS_BOOK;
        if (prizes.length) windowStep(() => new RewardWindow(prizes, { event }))(next);
        else next();
      },
    ],
  });
}
