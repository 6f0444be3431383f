import { coin, heap } from './coin';
import { at, picture } from './draw';

/** What the banner after a purchase shows: a heap for coins, and one coin for all else. */
export function productPicture(name: string): string {
  return name.startsWith('gold')
    ? picture(150, 90, at({ y: -12, scale: 0.46 }, heap(3)))
    : picture(110, 110, coin());
}
