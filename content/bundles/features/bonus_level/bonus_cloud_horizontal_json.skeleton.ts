import { bonusClouds } from '../../../kit/bonusChest';

/** One bank under the chest and its time, and two wisps that trail down to the edge of the screen. */
export default bonusClouds(
  [300, 500],
  [
    { at: [46, -110], scale: 0.36 },
    { at: [-44, -24], scale: 0.56 },
    { at: [-64, 150], scale: 0.85 },
    { at: [60, 160], scale: 0.8 },
    { at: [0, 200], scale: 1.1 },
    { at: [0, 104], scale: 1.1 },
  ],
);
