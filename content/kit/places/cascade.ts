import { fade, glow, round } from '../draw';
import type { dice } from '../scene';

/** Falling water, and the rock that parts it. */

type Random = ReturnType<typeof dice>;

/** One strand of the fall, from `top` to `foot` with its middle at `x`. */
function strand(x: number, top: number, foot: number, width: number, between: Random): string {
  const [a, b] = [width / 2, width * 0.58];
  const lip = Math.min(a, 26);
  const body = `M${x - a} ${top + lip}Q${x - a} ${top} ${x - a + lip} ${top}Q${x} ${top + 12} ${x + a - lip} ${top}Q${x + a} ${top} ${x + a} ${top + lip}C${x + a + 4} ${top + 160} ${x + b} ${foot - 200} ${x + b} ${foot}H${x - b}C${x - b} ${foot - 200} ${x - a - 4} ${top + 160} ${x - a} ${top + lip}Z`;
  const streak = (thick: number) => {
    const y = between(top + lip, foot - 130);
    return `<rect x="${round(x + between(-0.46, 0.42) * width)}" y="${round(y)}" width="${round(thick)}" height="${round(Math.min(foot - y, between(70, 260)))}" rx="${round(thick / 2)}"/>`;
  };
  const streaks = () => Array.from({ length: Math.round(width / 8) }, () => streak(between(4, 9))).join('');
  return [
    `<path d="${body}" fill="${fade('#FFFFFF', '#CDF3F2@.3', '#E9FBF9')}"/>`,
    `<g fill="#8FDDE3" opacity=".55">${streaks()}</g><g fill="#FFFFFF">${streaks()}</g>`,
  ].join('');
}

/** Wet rock, which parts the water. */
function rock(x: number, top: number, width: number, foot: number): string {
  const half = width / 2;
  const body = `M${x - half} ${foot}V${top + half * 0.9}Q${x - half} ${top} ${x} ${top}T${x + half} ${top + half * 0.9}V${foot}Z`;
  return `<path d="${body}" fill="${fade('#79B7A6', '#4C9794@.25', '#2C7F84')}"/>`;
}

/** 270 wide, with the middle of its main strand at `x`. */
export function fall(x: number, top: number, foot: number, between: Random): string {
  return [
    rock(x - 82, top + 8, 62, foot),
    rock(x + 94, top + 26, 74, foot),
    strand(x, top, foot, 112, between),
    strand(x + 74, top + 56, foot, 26, between),
    rock(x + 54, top + 30, 30, foot),
  ].join('');
}

/** Where it meets the pool. */
export function spray(x: number, y: number, width: number): string {
  const ring = (size: number, opacity: number) =>
    `<ellipse cx="${x}" cy="${y + 14}" rx="${width * size}" ry="${width * size * 0.2}" fill="#FFFFFF" opacity="${opacity}"/>`;
  return [
    ring(1.25, 0.2),
    ring(0.98, 0.35),
    ring(0.74, 0.9),
    `<ellipse cx="${x}" cy="${y - 20}" rx="${width * 1.1}" ry="${width * 0.7}" fill="${glow('#FFFFFF/.95', '#FFFFFF/.5@.45', '#FFFFFF/0')}"/>`,
  ].join('');
}
