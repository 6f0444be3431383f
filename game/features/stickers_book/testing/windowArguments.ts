import { RewardsList, StickersBook, vandrel } from '#game';
import type { WindowArguments } from '../../../scenes/testing/windowTable';

/** A first page with gaps, and a second that is full. */
function fillBook(): StickersBook {
  const book = vandrel.stickersBook!;
  book.load({ collections: [0b1101110100, 0b1111111110, 0b1111111111], points: 120, jokers: 2, version: 1 });
  return book;
}

export const WINDOW_ARGUMENTS: WindowArguments = {
  StickersBookWindow: () => [fillBook()],
  StickersCollectionWindow: () => [fillBook().collections[0]],
  StickersCompletedWindow: () => [
    fillBook().collections[1]!.index,
    new RewardsList(StickersBook.getCollectionReward(1)),
  ],
  StickersRewardWindow() {
    vandrel.stickersBook!.givePrize(6, 'level');
    return [];
  },
};
