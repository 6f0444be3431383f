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

/** Of a line from left to right, at `x`. */
export function heightAt(line: readonly Point[], x: number): number {
  const next = line.findIndex((point) => point[0] > x);
  if (next < 1) return (next ? line.at(-1)! : line[0]!)[1];
  const [[x1, y1], [x2, y2]] = [line[next - 1]!, line[next]!];
  return y1 + ((y2 - y1) * (x - x1)) / (x2 - x1);
}
