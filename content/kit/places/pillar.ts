/*
 * Draws the rock, its shaded left side, a crack and the bushes as four paths over one another, all
 * placed from a single width and height.
 */
import { fade, round } from '../draw';

/** A pillar of rock with bushes on its head, `width` wide and `height` high, 0, 0 being the middle of its foot. */
export function pillar(width: number, height: number): string {
  const w = width / 2;
  // `x` counts in half widths and `y` in plain units, so at a width of 100 an `x` of -1.06 becomes
  // -53.
  const p = (x: number, y: number) => `${round(x * w)} ${round(y)}`;
  const top = -height;
  // Five pieces of a single outline: the first alone has a start and the last returns to it, so
  // their order is fixed. Their heights are plain units off `top`, so a taller pillar does not get
  // taller bushes.
  const bushes = [
    `M${p(-1.06, top + 26)}C${p(-1.34, top - 4)} ${p(-1, top - 30)} ${p(-0.7, top - 22)}C${p(-0.6, top - 54)} ${p(0, top - 58)} ${p(0.12, top - 34)}`,
    `C${p(0.4, top - 52)} ${p(0.86, top - 40)} ${p(0.84, top - 14)}C${p(1.24, top - 10)} ${p(1.3, top + 18)} ${p(1.08, top + 34)}`,
    `C${p(1.02, top + 74)} ${p(0.78, top + 70)} ${p(0.74, top + 36)}C${p(0.62, top + 52)} ${p(0.46, top + 48)} ${p(0.42, top + 32)}`,
    `C${p(0.34, top + 96)} ${p(0.06, top + 96)} ${p(0.04, top + 34)}C${p(-0.1, top + 50)} ${p(-0.24, top + 46)} ${p(-0.3, top + 30)}`,
    `C${p(-0.38, top + 70)} ${p(-0.66, top + 68)} ${p(-0.7, top + 30)}C${p(-0.8, top + 48)} ${p(-1, top + 46)} ${p(-1.06, top + 26)}Z`,
  ];
  // The shade repeats the left side of the rock number for number, and the two have to change
  // together.
  return [
    `<path d="M${p(-1.06, 6)}C${p(-0.92, top * 0.3)} ${p(-1.12, top * 0.6)} ${p(-0.96, top)}L${p(0.94, top)}C${p(1.1, top * 0.7)} ${p(0.9, top * 0.4)} ${p(1.16, 6)}Z" fill="${fade('#8CC4B0', '#5F9E9C@.35', '#3E7C88')}"/>`,
    `<path d="M${p(-1.06, 6)}C${p(-0.92, top * 0.3)} ${p(-1.12, top * 0.6)} ${p(-0.96, top)}L${p(-0.4, top)}C${p(-0.62, top * 0.7)} ${p(-0.3, top * 0.34)} ${p(-0.56, 6)}Z" fill="#2B6472" opacity=".32"/>`,
    `<path d="M${p(0.36, top * 0.74)}Q${p(0.2, top * 0.6)} ${p(0.4, top * 0.48)}T${p(0.34, top * 0.2)}" fill="none" stroke="#2B6472" stroke-width="5" stroke-linecap="round" opacity=".3"/>`,
    `<path d="${bushes.join('')}" fill="${fade('#A5DB7E', '#4FAE6C@.5', '#2A8467')}"/>`,
  ].join('');
}
