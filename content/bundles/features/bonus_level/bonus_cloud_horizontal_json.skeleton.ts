import { bonusClouds } from '../../../kit/bonusChest';

/** A column that grows out of the lower edge of the screen. */
export default bonusClouds(
  [300, 500],
  [-180, -100, -20, 60, 135, 205].map((y, index) => ({
    at: [index % 2 ? 14 : -8, y],
    scale: [1.15, 1, 0.9, 0.9, 1, 1.15][index]!,
  })),
);
