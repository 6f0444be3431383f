/*
 * Lets three joker events of the book share one sound effect.
 */
import { effectMap } from '../../../sounds/effectMap';

export default effectMap('stickers_book_window', {
  'stickers.book.joker.sound': 'sticker_joker',
  'stickers.book.joker.open': 'sticker_joker',
  'stickers.book.joker.shine': 'sticker_joker',
});
