import { fade, plate, round } from '../draw';

/** A pier of pale boards that leads from a lower corner out on the water. */

type Point = readonly [x: number, y: number];

export interface PierPlan {
  /** Where its edges meet, if it went on for ever. */
  vanishing: Point;
  /** Its left and right edge at this height. */
  near: readonly [left: number, right: number, y: number];
  /** The heights between which it lies. */
  far: number;
  bottom: number;
  /** Height of a board at `near`. */
  board: number;
  /** Feet of its posts. */
  posts: readonly number[];
}

const BOARDS = ['#F3DDB6', '#EBD0A4', '#F0D7AD'] as const;

export function pier({ vanishing, near, far, bottom, board, posts }: PierPlan): string {
  const [x0, horizon] = vanishing;
  const [left, right, level] = near;
  const yAt = (depth: number) => horizon + (level - horizon) / depth;
  const scaleAt = (y: number) => (y - horizon) / (level - horizon);
  const edge = (x: number, y: number) => x0 + (x - x0) * scaleAt(y);
  /** How high the side is that looks to the water. */
  const thick = (y: number) => board * 0.5 * scaleAt(y);
  const boards = ['', '', ''];
  // Depth grows evenly from board to board.
  const step = board / (level - horizon);
  const corner = (x: number, y: number) => `${round(edge(x, y))} ${round(y)}`;
  let index = 0;
  for (let depth = (level - horizon) / (bottom - horizon); ; depth += step, index++) {
    const [low, high] = [yAt(depth), yAt(depth + step * 0.93)];
    if (high < far) break;
    boards[index % 3] +=
      `M${corner(left, low)}L${corner(right, low)}L${corner(right, high)}L${corner(left, high)}Z`;
  }
  const drawPost = (y: number) => {
    const size = scaleAt(y);
    const [x, width, height] = [edge(right, y), 30 * size, 92 * size];
    return [
      plate(x, y - height * 0.1, width, height * 1.6, width / 2, `fill="${fade('#C99A68', '#8F6240')}"`),
      plate(x, y - height * 0.82, width * 1.16, width * 0.6, width * 0.3, 'fill="#F7E6C6"'),
    ].join('');
  };
  return [
    // Its shade on the water.
    `<path d="M${corner(right, far)}L${corner(right, bottom)}h${round(90 * scaleAt(bottom))}L${round(edge(right, far) + 4)} ${far}Z" fill="#0E7F8C" opacity=".2"/>`,
    `<path d="M${corner(left, far)}L${corner(right, far)}L${corner(right, bottom)}v${round(thick(bottom))}L${round(edge(right, far))} ${round(far + thick(far))}Z" fill="#A97A50"/>`,
    `<path d="M${corner(left, far)}L${corner(right, far)}L${corner(right, bottom)}L${corner(left, bottom)}Z" fill="#C79E6E"/>`,
    ...boards.map((path, tone) => `<path d="${path}" fill="${BOARDS[tone]}"/>`),
    ...posts.map(drawPost),
  ].join('');
}
