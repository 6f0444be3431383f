import { skeleton } from '../../../../tools/packer/skeleton';

/** On an upright screen the counter is so much higher, for a description of two lines. */
export const UPRIGHT_EXTRA = 110;

export function stallSkeleton(picture: string, extra: number) {
  const rise = extra / 2;
  const sign = { bone: 'sign', picture: 'sign_png' };
  return skeleton<string, string, string>({
    width: 1110,
    height: 1110 + extra,
    bones: { stall: { at: [0, -100] }, awning: { at: [0, 490 + rise] }, sign: { at: [0, 485 + rise] } },
    boxes: {
      slot_title: { at: [0, 490 + rise], size: [480, 100] },
      slot_lots: { at: [0, -76 + rise], size: [932, 670] },
      slot_description: { at: [0, -490], size: [940, 70 + extra] },
    },
    slots: {
      stall: { bone: 'stall', picture },
      awning: { bone: 'awning', picture: 'awning_png', at: [0, -92] },
      // Otherwise the sign is the window's header.
      ...(extra ? { sign } : {}),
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
