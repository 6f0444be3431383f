/** Colour and opacity, from 0 to 1. */
export interface Tint {
  r: number;
  g: number;
  b: number;
  a: number;
}

/** From rrggbb or rrggbbaa; white without a text. */
export function readTint(text = 'ffffffff'): Tint {
  const part = (at: number) => Number.parseInt(text.slice(at, at + 2) || 'ff', 16) / 255;
  return { r: part(0), g: part(2), b: part(4), a: part(6) };
}

export function copyTint(from: Readonly<Tint>, to: Tint): void {
  to.r = from.r;
  to.g = from.g;
  to.b = from.b;
  to.a = from.a;
}
