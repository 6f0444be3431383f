/*
 * Renders every picture of the hero with a margin added round its view box and expects no visible
 * paint there. A failure names each picture that is cut off, with its number of points.
 */
import sharp from 'sharp';
import { expect, test } from 'vitest';
import { heroPictures } from './hero';

const MARGIN = 6;

/** How many points are painted outside the box that the skeleton cuts the picture to. */
async function countCutOff(svg: string): Promise<number> {
  const [x, y, width, height] = svg
    .match(/viewBox="([^"]+)"/)![1]!
    .split(' ')
    .map(Number);
  const [wide, high] = [width! + 2 * MARGIN, height! + 2 * MARGIN];
  const wider = svg.replace(
    /width="\d+" height="\d+" viewBox="[^"]+"/,
    `width="${wide}" height="${high}" viewBox="${x! - MARGIN} ${y! - MARGIN} ${wide} ${high}"`,
  );
  // One byte for each point, row by row from the top left: index % wide gives the column, and
  // index / wide, rounded down, the row.
  const points = await sharp(Buffer.from(wider)).ensureAlpha().extractChannel('alpha').raw().toBuffer();
  const isInside = (at: number, size: number) => at >= MARGIN && at < size - MARGIN;
  return points.filter(
    (alpha, index) =>
      alpha > 8 && !(isInside(index % wide, wide) && isInside(Math.floor(index / wide), high)),
  ).length;
}

test('no part of the hero is cut off after her drawing has changed', async () => {
  const cut: Record<string, number> = {};
  for (const [key, svg] of Object.entries(heroPictures())) {
    const points = await countCutOff(svg);
    if (points) cut[key] = points;
  }
  expect(cut).toEqual({});
});
