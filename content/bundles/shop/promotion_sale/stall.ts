import { skeleton } from '../../../../tools/packer/skeleton';

export interface StallShape {
  /** Between the awning and the counter. */
  lots: number;
  counter: number;
  /** Of the counter, which holds the description. */
  width: number;
}

/** On an upright screen the tiles are taller, and the description takes two lines. */
export const LOW: StallShape = { lots: 690, counter: 130, width: 1150 };
export const TALL: StallShape = { lots: 900, counter: 220, width: 1020 };

/** From the top of the sign to that of the awning, and on to the top of the lots. */
const SIGN_ABOVE = 60;
const AWNING = 178;

/** The posts begin behind the awning. */
export const POSTS_ABOVE_LOTS = 120;
export const calcPictureHeight = ({ lots, counter }: StallShape) => POSTS_ABOVE_LOTS + lots + counter;

export function stallSkeleton(picture: string, shape: StallShape) {
  const { lots, counter } = shape;
  const height = SIGN_ABOVE + AWNING + lots + counter;
  const awning = height / 2 - SIGN_ABOVE;
  const sign = { bone: 'sign', picture: 'sign_png' };
  return skeleton<string, string, string>({
    width: Math.max(1110, shape.width + 50),
    height,
    bones: {
      stall: { at: [0, (calcPictureHeight(shape) - height) / 2] },
      awning: { at: [0, awning] },
      sign: { at: [0, awning - 5] },
    },
    boxes: {
      slot_title: { at: [0, awning], size: [480, 100] },
      slot_lots: { at: [0, awning - AWNING - lots / 2], size: [932, lots] },
      slot_description: { at: [0, (counter - height) / 2 - 12], size: [shape.width - 80, counter - 50] },
    },
    slots: {
      stall: { bone: 'stall', picture },
      awning: { bone: 'awning', picture: 'awning_png', at: [0, -92] },
      // Otherwise the sign is the window's header.
      ...(shape === TALL ? { sign } : {}),
    },
    animations: {
      open: {
        awning: {
          scale: [
            [0, [1, 0.2]],
            [0.5, 1, 'overshoot'],
          ],
        },
      },
      idle: {
        awning: {
          scale: [
            [0, 1],
            [1.4, [1, 1.04]],
            [2.8, 1],
          ],
        },
      },
    },
  });
}
