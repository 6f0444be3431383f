/*
 * Renders a small nested drawing before and after `separateFilters` and compares pixels, then
 * checks that a drawing whose filter is defined outside it is returned unchanged.
 */
import sharp from 'sharp';
import { expect, test } from 'vitest';
import { separateFilters } from './filters';

const blur = '<filter id="b"><feGaussianBlur stdDeviation="1"/></filter>';
/**
 * Spans -1 to 33 in a 32-unit box, so the blurred edge needs the margin that `separateFilters`
 * adds: 8 units a side.
 */
const shape = '<circle cx="16" cy="16" r="17" fill="red" filter="url(#b)"/>';

function beach(inside: string): string {
  const nested = `<svg x="-30" y="-30" width="60" height="60" overflow="visible" viewBox="0 0 32 32">${inside}</svg>`;
  return `<svg xmlns="http://www.w3.org/2000/svg" width="200" height="200">${inside === shape ? blur : ''}<g transform="translate(90 80) scale(1.5)">${nested}</g></svg>`;
}

const draw = (svg: string) => sharp(Buffer.from(svg)).flatten({ background: 'white' }).raw().toBuffer();

test('a drawing with a filter stays where and how it was', async () => {
  const together = beach(blur + shape);
  const apart = separateFilters(together);
  // Without this, an untouched SVG would pass the pixel comparison trivially.
  expect(apart).toContain('<image');
  const [a, b] = [await draw(together), await draw(apart)];
  const strongest = a.reduce((most, value, i) => Math.max(most, Math.abs(value - b[i]!)), 0);
  expect(strongest).toBeLessThan(24);
});

test('a drawing that borrows its filter stays in the picture', () => {
  expect(separateFilters(beach(shape))).toBe(beach(shape));
});
