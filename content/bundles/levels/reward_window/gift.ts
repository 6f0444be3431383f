import type { Box } from '../../../kit/draw';

/** Of the gift's parts, as they are drawn. A clear edge all round keeps them smooth while they turn. */
export const GIFT_VIEWS = {
  inside: { x: -75, y: -34, width: 150, height: 52 },
  body: { x: -78, y: -1, width: 156, height: 98 },
  lid: { x: -91, y: -100, width: 182, height: 116 },
} satisfies Record<string, Box>;

export const GIFT_SCALE = 1.25;

/** From a height in the drawing to the middle of a part: the skeleton counts upwards. */
export const rise = (from: number, { y, height }: Box) => GIFT_SCALE * (from - y - height / 2);
