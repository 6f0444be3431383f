/*
 * Strings seven pairs of leaves along an arc of stem, smaller towards its upper end, and returns
 * them as SVG with the leaves over the stem.
 */
import { at, fade, round } from './draw';

/** The right half of a wreath of golden leaves round 0, 0, open at its top. */
export function laurel(radius: number): string {
  const [light, dark, edge] = ['#FFF3AE', '#F6A21B', '#A8620F'];
  const leaf = (turn: number, size: number) =>
    at(
      { turn, scale: size },
      `<path d="M0 0Q18 -24 62 -4Q32 24 0 0Z" fill="${fade(light, dark)}" stroke="${edge}" stroke-width="3" stroke-linejoin="round"/>`,
      `<path d="M10 0Q28 -5 44 -4" fill="none" stroke="${edge}" stroke-width="2.5" stroke-linecap="round" opacity=".45"/>`,
    );
  const count = 7;
  const place = (part: number) => {
    // With y pointing down, part 0 is at 79 degrees, almost at the bottom, and part 1 at -43, up
    // on the right.
    const angle = Math.PI * (0.44 - 0.68 * part);
    return { x: round(radius * Math.cos(angle)), y: round(radius * Math.sin(angle)), angle };
  };
  const leaves = Array.from({ length: count }, (_, index) => {
    const { x, y, angle } = place(index / (count - 1));
    // The direction of the stem towards its upper end, from which the two leaves spread by 30 and
    // 34 degrees.
    const along = (angle * 180) / Math.PI - 90;
    const size = 0.95 - 0.05 * index;
    return at({ x, y }, leaf(along - 30, size * 0.85), leaf(along + 34, size));
  });
  const [start, end] = [place(0), place(1)];
  return [
    `<path d="M${start.x} ${start.y}A${radius} ${radius} 0 0 0 ${end.x} ${end.y}" fill="none" stroke="${edge}" stroke-width="7" stroke-linecap="round"/>`,
    ...leaves,
  ].join('');
}
