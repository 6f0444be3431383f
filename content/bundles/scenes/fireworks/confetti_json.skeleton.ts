/*
 * Builds the skeleton of a confetti burst in which each of the 72 bits has its own bone, slot and
 * motion. The loop picks picture and colour by index, and flutter() derives the whole flight from
 * the same index. No random numbers are used, so each build gives the same animation.
 */
import {
  type Bone,
  type Key,
  type Motion,
  type Pair,
  type Slot,
  skeleton,
} from '../../../../tools/packer/skeleton';

const COUNT = 72;
const PICTURES = ['strip', 'dot', 'strip', 'curl', 'leaf'];
const COLOURS = ['ffd84a', 'ff7a6b', '5cc4f5', 'c98aec', 'fffdf4', '8bdd4e'];
const START: Pair = [0, 60];
const BURST_SECONDS = 0.45;
const SWAYS = 4;

/** Between 0 and 1, evenly spread but in no order, and the same at every run. */
const scatter = (index: number, step: number) => (index * step) % 1;

/** Shot up from the middle; then it sways down, turning over as paper does. */
function flutter(index: number): Motion {
  // Runs from -0.08 to 1.08 times pi: a half circle upwards that dips a little below the
  // horizontal on both sides.
  const angle = Math.PI * (1.16 * scatter(index + 1, 0.618) - 0.08);
  // The square root moves more bits outwards, as the outer rings have more room to fill.
  const reach = 0.35 + 0.65 * Math.sqrt(scatter(index + 1, 0.755));
  const x = Math.round(620 * reach * Math.cos(angle));
  const y = Math.round(START[1] + 560 * reach * Math.sin(angle));
  const swaySeconds = 0.42 + 0.2 * scatter(index, 0.57);
  const end = BURST_SECONDS + SWAYS * swaySeconds;
  const side = index % 2 ? 1 : -1;
  const move: Key<Pair>[] = [
    [0, START],
    [BURST_SECONDS, [x, y], 'out'],
  ];
  const scale: Key<Pair>[] = [
    [0, [0.3, 0.3]],
    [BURST_SECONDS, [1, 1], 'out'],
  ];
  for (let sway = 1; sway <= SWAYS; sway++) {
    const second = BURST_SECONDS + sway * swaySeconds;
    // The four sways end 120, 310, 500 and 690 below the top of the flight.
    const fallen = 190 * sway - 70;
    move.push([second, [x + side * (sway % 2 ? 34 : -14), y - fallen], sway === 1 ? 'in' : 'linear']);
    // Halfway through a sway the bit is squeezed to a quarter of its height, which looks like
    // paper seen edge-on.
    scale.push([second - swaySeconds / 2, [1, 0.25]], [second, [1, 1]]);
  }
  const turn = Array.from(
    { length: 6 },
    (_, i): Key<number> => [(end * i) / 5, 47 * index + side * 110 * i, 'linear'],
  );
  const alpha: Key<number>[] = [
    [0, 1],
    [end - 0.5, 1],
    [end, 0, 'linear'],
  ];
  return { move, scale, turn, alpha };
}

const bones: Record<string, Bone> = {};
const slots: Record<string, Slot> = {};
const motions: Record<string, Motion> = {};
for (let index = 0; index < COUNT; index++) {
  const name = `bit${index}`;
  const kind = PICTURES[index % PICTURES.length];
  // Leaves keep the colours of their picture.
  const colour = kind === 'leaf' ? undefined : COLOURS[index % COLOURS.length];
  bones[name] = {};
  slots[name] = { bone: name, picture: `confetti_${kind}_png`, colour };
  motions[name] = flutter(index);
}

export default skeleton({ width: 1300, height: 1334, bones, slots, animations: { animation1: motions } });
