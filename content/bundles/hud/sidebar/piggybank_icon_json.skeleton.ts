import { type Motion, skeleton } from '../../../../tools/packer/skeleton';
import { GLASS_STAGES } from '../../../kit/pig';
import { ICON_HOP } from '../../../kit/sideIcon';

const POP: Motion = {
  scale: [
    [0, 0.7],
    [0.15, 1.25, 'out'],
    [0.5, 1, 'overshoot'],
  ],
};

/** Each stage rests, and pops up when it is reached. The empty one is reached after the last. */
const animations = GLASS_STAGES.flatMap((stage) => {
  const show: Motion['show'] = [[0, `glass_pig_${stage}`]];
  return [
    [`idle_${stage}`, { icon: { ...ICON_HOP, show } }],
    [`open_${stage || GLASS_STAGES.length}`, { icon: { ...POP, show } }],
  ];
});

export default skeleton<string, string, string>({
  width: 100,
  height: 100,
  bones: { icon: { at: [0, -45] } },
  slots: { icon: { bone: 'icon', picture: 'glass_pig_0', at: [0, 45] } },
  animations: Object.fromEntries(animations),
});
