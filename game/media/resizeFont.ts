import { WideMode } from './WideMode';

const FACTORS = { [WideMode.VERTICAL]: 0.625, [WideMode.SQUARE]: 0.85, [WideMode.HORIZONTAL]: 1 };

export interface SizedFont {
  name?: string;
  size: number;
  lineHeight?: number;
  color?: unknown;
  stroke?: unknown;
}

/** A smaller font for narrow screens; without its shadow, which would look heavy there. */
export function resizeFont({ name, size, lineHeight, color, stroke }: SizedFont, mode: WideMode): SizedFont {
  const factor = FACTORS[mode];
  const font: SizedFont = { name, size: size * factor, color, stroke };
  if (lineHeight) font.lineHeight = lineHeight * factor;
  return font;
}
