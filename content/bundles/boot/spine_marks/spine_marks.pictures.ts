/*
 * Draws two plates with dark signs. Tinting multiplies colours, so the white takes the tint while
 * the sign stays dark.
 */
import { picture, plate } from '../../../kit/draw';

/** White, to be tinted. */
const mark = (sign: string) =>
  picture(
    56,
    56,
    plate(0, 0, 52, 52, 14, 'fill="#FFFFFF" stroke="#222222" stroke-width="3"') +
      `<path d="${sign}" fill="none" stroke="#222222" stroke-width="4" stroke-linecap="round" stroke-linejoin="round"/>`,
  );

export default {
  scale_mark: mark('M-13 13L13 -13M1 -13H13V-1M-1 13H-13V1'),
  verts_mark: mark('M0 -15L15 12H-15ZM-7.5 -1.5H7.5L0 12Z'),
};
