import { CANDY } from './colours';
import { at, fade, picture } from './draw';
import { SIGNS } from './signs';

/** A white tick on a green disc: done, kept, chosen. */
export function tickBadge(size: number): string {
  return picture(size, size, drawTickBadge(size));
}

/** The same on a larger picture. */
export function drawTickBadge(size: number): string {
  const { face, lip } = CANDY.green;
  const disc = `<circle r="40" fill="${lip}"/><circle r="37" fill="${fade(...face)}"/>`;
  return at({ scale: size / 82 }, disc, SIGNS.tick);
}
