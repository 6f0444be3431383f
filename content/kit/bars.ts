import { fade, picture, plate } from './draw';

/**
 * Bars are stretched in their middle third, so that the ends keep their shape. A fill is as high as the bar that
 * it lies in and leaves the bar's rim free by itself.
 */

const FILLS = {
  green: { face: ['#B8F06A', '#46B53C'], lip: '#2A8430' },
  blue: { face: ['#8FE0FF', '#2A8FDC'], lip: '#175A9E' },
  red: { face: ['#FFB1A0', '#EC4B4B'], lip: '#B02F3C' },
  orange: { face: ['#FFD98A', '#F28A1B'], lip: '#B8620A' },
  purple: { face: ['#DDB0F5', '#9138BC'], lip: '#5E2388' },
  gold: { face: ['#FFF0A0', '#F6A21B'], lip: '#C9780E' },
} as const;

export type Fill = keyof typeof FILLS;

/** A `cut` fill ends straight at its right. */
export function barFill(fill: Fill, height: number, rim = Math.round(height * 0.11), cut = false): string {
  const { face, lip } = FILLS[fill];
  const width = Math.round(height * 1.5);
  const [w, h] = [width - 2 * rim, height - 2 * rim];
  const thick = Math.max(2, h * 0.1);
  const shine = h * 0.18;
  return picture(
    cut ? width / 2 : width,
    height,
    [
      plate(0, 0, w, h, h / 2, `fill="${lip}"`),
      plate(0, -thick / 2, w, h - thick, h / 2, `fill="${fade(...face)}"`),
      plate(0, -h * 0.24, w - h * 0.76, shine, shine / 2, 'fill="#FFFFFF" opacity=".5"'),
    ].join(''),
    cut ? { x: -width / 2, y: -height / 2, width: width / 2, height } : undefined,
  );
}

/** The empty bar, sunk into its ground. */
export function barHollow(height: number): string {
  const width = Math.round(height * 1.5);
  return picture(
    width,
    height,
    [
      plate(0, 0, width, height, height / 2, 'fill="#FFFFFF" opacity=".6"'),
      plate(0, -1, width, height - 2, height / 2, `fill="${fade('#083442', '#0F5468')}"`),
    ].join(''),
  );
}

/** The empty loading bar with its wooden rim. */
export function loadingTrack(width: number, height: number): string {
  return [
    plate(0, 2, width, height - 4, height / 2, 'fill="#8A4F26"'),
    plate(0, -1, width, height - 6, height / 2, 'fill="#E8AE6C"'),
    plate(0, -1, width - 18, height - 24, height / 2, `fill="${fade('#083442', '#0F5468')}"`),
  ].join('');
}
