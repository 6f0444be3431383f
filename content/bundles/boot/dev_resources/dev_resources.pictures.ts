import { picture, plate } from '../../../kit/draw';

export default {
  border: picture(24, 24, plate(0, 0, 20, 20, 0, 'fill="none" stroke="#FFFFFF" stroke-width="4"')),
};
