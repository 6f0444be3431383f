import type { Destination } from '../Setup';

/** One sticker short, full, paid, and begun. */
const collections = [0b1111111100, 0b1111111110, 0b1111111111, 0b0010110100, 0b1000000110];

const withBook = (points: number, jokers: number) => () => ({
  quillery_stickers_book_info: { collections, points, jokers },
});

export const stickers = {
  'stickers-book': {
    title: 'A book with a joker',
    hint: 'Open the album, and spend the joker on the last sticker of the reef',
    level: 22,
    stored: withBook(120, 1),
  },
  'stickers-points': {
    title: 'Points that become jokers',
    hint: 'Open the album',
    level: 22,
    stored: withBook(430, 0),
  },
  'stickers-pack': {
    title: 'A pack of fifteen',
    level: 22,
    stored: withBook(0, 0),
    arrive() {
      vandrel.stickersBook!.givePrize(15, 'buy');
      const { focusManager } = vandrel;
      focusManager.whenFreeFocus(() => {
        if (!vandrel.stickersBook!.newStickers) return;
        focusManager.showWindow({ focus: 'StickersRewardWindow' }, () => new vandrel.StickersRewardWindow());
      });
    },
  },
} satisfies Record<string, Destination>;
