import { type Motion, skeleton } from '../../tools/packer/skeleton';

export const ICON_HOP: Motion = {
  scale: [
    [0, 1],
    [0.12, [1.1, 0.88]],
    [0.3, [0.94, 1.08], 'out'],
    [0.5, [1.06, 0.94], 'in'],
    [0.75, 1, 'overshoot'],
  ],
  move: [
    [0, [0, 0]],
    [0.12, [0, 0]],
    [0.3, [0, 14], 'out'],
    [0.5, [0, 0], 'in'],
  ],
  turn: [
    [0.12, 0],
    [0.24, 7],
    [0.38, -7],
    [0.5, 0],
  ],
};

/** An icon of the side bar: now and then it hops once, so that the map stays calm. */
export function sideIcon(picture: string) {
  return skeleton({
    width: 100,
    height: 100,
    bones: { icon: { at: [0, -45] } },
    slots: { icon: { bone: 'icon', picture, at: [0, 45] } },
    animations: {
      animation: {
        icon: ICON_HOP,
      },
    },
  });
}
