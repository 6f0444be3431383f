import { round } from '../draw';

export type Point = readonly [x: number, y: number];

/** Through the middles between the points, so that no corner is left. */
export function smooth(points: readonly Point[]): string {
  const middle = ([a, b]: Point, [c, d]: Point) => `${round((a + c) / 2)} ${round((b + d) / 2)}`;
  const inner = points.slice(1, -1);
  return [
    `M${points[0]!.map(round).join(' ')}`,
    ...inner.map((point, index) => {
      const next = points[index + 2]!;
      const end = index === inner.length - 1 ? next.map(round).join(' ') : middle(point, next);
      return `Q${point.map(round).join(' ')} ${end}`;
    }),
  ].join('');
}
