import { at, fade, glow, round } from '../draw';
import type { dice } from '../scene';
import { pillar } from './pillar';

/** Water that falls between two pillars of rock. */

/** Slender drops, as the eye sees them in a fall: they grow longer on their way. */
function drops(width: number, height: number, count: number, between: ReturnType<typeof dice>): string {
  let path = '';
  for (let index = 0; index < count; index++) {
    const way = between(0.04, 0.75);
    const [x, y] = [between(-0.42, 0.42) * width, way * height];
    const [half, length] = [between(2.5, 5), height * between(0.08, 0.14 + way * 0.18)];
    path += `M${round(x)} ${round(y)}q${round(half)} ${round(length * 0.8)} 0 ${round(length)}q${round(-half)} ${round(-length * 0.2)} 0 ${round(-length)}Z`;
  }
  return path;
}

/** 430 wide, the middle of the water at `x`. */
export function fall(x: number, top: number, foot: number, between: ReturnType<typeof dice>): string {
  const height = foot - top;
  const sheet = `M-62 16Q-58 0 -40 0Q0 14 40 0Q58 0 62 16L74 ${height}H-74Z`;
  return at(
    { x, y: top },
    `<path d="M-58 20H58L82 170V${height}H-82V170Z" fill="#2F7480"/>`,
    `<path d="${sheet}" fill="${fade('#FFFFFF', '#D3F5F3@.25', '#F0FCFA')}"/>`,
    `<path d="${drops(124, height, 16, between)}" fill="#86D6DE" opacity=".7"/>`,
    `<path d="${drops(124, height, 16, between)}" fill="#FFFFFF"/>`,
    at({ x: -132, y: height }, pillar(140, height - 8)),
    at({ x: 136, y: height }, pillar(150, height - 70)),
  );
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
