/*
 * Draws a framed pool whose bed is covered by a net of light. `ripples` returns path data for the
 * dark cells, leaving the lines between them open, and `pool` lays that path between the water's
 * colour and the shading, clipped to the frame.
 */
import type { Size } from '#engine';
import { SHADOW } from './colours';
import { fade, glow, picture, plate, round } from './draw';
import { dice } from './scene';

/** A pool seen from above, in a frame: the sun plays on its bed. */

type Point = readonly [x: number, y: number];

/** The bed is darker between the lines of light, which run around cells of uneven shape. */
export function ripples(width: number, height: number, step: number): string {
  const between = dice(11);
  const [columns, rows] = [Math.ceil(width / step) + 1, Math.ceil(height / step) + 1];
  // Odd rows are shifted by half a step, and chance moves a corner by at most 0.26 of a step.
  // Neighbours in a row therefore stay at least 0.48 of a step apart and cannot swap places.
  const corners = Array.from({ length: rows + 1 }, (_, row) =>
    Array.from(
      { length: columns + 1 },
      (_, column): Point => [
        step * (column - columns / 2 + (row % 2) / 2 + between(-0.26, 0.26)),
        step * (row - rows / 2 + between(-0.26, 0.26)),
      ],
    ),
  );
  const cell = (row: number, column: number) => {
    const ring = [
      corners[row]![column]!,
      corners[row]![column + 1]!,
      corners[row + 1]![column + 1]!,
      corners[row + 1]![column]!,
    ];
    const middle = (axis: 0 | 1) => ring.reduce((sum, point) => sum + point[axis] / 4, 0);
    // Draws the corners a tenth of the way to the cell's middle; the gaps this opens between cells
    // are the lines of light.
    const inset = ring.map(([x, y]) => [0.1 * middle(0) + 0.9 * x, 0.1 * middle(1) + 0.9 * y] as const);
    const half = (index: number) => {
      const [a, b] = [inset[index % 4]!, inset[(index + 1) % 4]!];
      return `${round((a[0] + b[0]) / 2)} ${round((a[1] + b[1]) / 2)}`;
    };
    // Goes from the middle of one side to the middle of the next with the corner as control point,
    // which rounds the cell. The fourth curve ends at `half(4)`, the same point as `half(0)`.
    const curves = [1, 2, 3, 4].map((index) => `Q${inset[index % 4]!.map(round).join(' ')} ${half(index)}`);
    return `M${half(0)}${curves.join('')}Z`;
  };
  let path = '';
  for (let row = 0; row < rows; row++)
    for (let column = 0; column < columns; column++) path += cell(row, column);
  return path;
}

export function pool({ width, height }: Size): string {
  // One shape for clip, water, shading and border, so their edges agree.
  const frame = (paint: string, dy = 0) => plate(0, dy, width - 8, height - 8, 34, paint);
  return picture(
    width,
    height,
    [
      `<clipPath id="frame">${frame('')}</clipPath><g clip-path="url(#frame)">`,
      frame(`fill="${fade('#A4F5E2', '#4AD2C4@.5', '#27B0AC')}"`),
      `<path d="${ripples(width, height, 118)}" fill="#0E8F95" opacity=".16"/>`,
      frame(`fill="${glow('#0A6F7C/0', '#0A6F7C/0@.5', '#0A6F7C/.34')}"`),
      ...[30, 22, 14].map((breadth) =>
        frame(`fill="none" stroke="${SHADOW}" stroke-width="${breadth}" opacity=".08"`, 4),
      ),
      '</g>',
      frame('fill="none" stroke="#D29C58" stroke-width="6"'),
    ].join(''),
  );
}
