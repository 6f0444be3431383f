/*
 * Pins the turn that chooseDragTurn picks for three-letter drags at a small and a large scale.
 */
import { expect, test } from 'vitest';
import { chooseDragTurn } from './dragTurn';

const [TOP, BOTTOM, LEFT] = [
  { x: 500, y: 450 },
  { x: 500, y: 150 },
  { x: 350, y: 300 },
];
const PHONE = 0.7;
/**
 * Unturned, the palm's centre hangs 172 * 1.1 * cos 9° ≈ 187 below the fingertip, so a spot at y
 * 150 counts as hidden; at 0.7 it is 119.
 */
const TABLET = 1.1;

const cases: [name: string, points: (typeof TOP)[], scale: number, degrees: number][] = [
  ['from below on a way up', [BOTTOM, LEFT, TOP], PHONE, 0],
  ['from the right on a way down', [LEFT, TOP, BOTTOM], PHONE, -55],
  ['from the left where a larger one would lie on the lowest letter', [LEFT, TOP, BOTTOM], TABLET, 55],
  ['from the right where the screen ends below', [BOTTOM, LEFT, TOP], TABLET, -55],
];
test.each(cases)('the hand comes %s', (_, points, scale, degrees) => {
  expect(chooseDragTurn(points, scale)).toBe(degrees);
});
