import { round } from '../draw';

/** Three blades of grass or rice, a path to be stroked. */
export function tuft(x: number, y: number, height: number): string {
  const foot = `M${round(x)} ${round(y)}`;
  const blade = (side: number, up: number) =>
    `${foot}q${round(side * 0.1)} ${round(-up * 0.7)} ${round(side)} ${round(-up)}`;
  return blade(-height * 0.6, height) + blade(height * 0.1, height * 1.5) + blade(height * 0.7, height * 0.9);
}
