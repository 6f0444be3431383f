import {
  type Bone,
  type Key,
  type Motion,
  type Pair,
  type Slot,
  skeleton,
} from '../../tools/packer/skeleton';
import { boxOf, type Change, PARTS, type Part, POSES, type PoseName, pictureKey } from './hero';

/** Penna as a skeleton: every pose is an animation that goes on breathing. */

/** Size of `hero.svg`; its middle is the skeleton's. */
const SIZE = { width: 300, height: 506 };
const MIDDLE: Pair = [190, 197];

/** Two breaths, long enough that she does not blink at every one. */
const LOOP = 4.8;

/** The file's own root belongs to the skeleton. */
const boneName = (bone: string) => (bone === 'root' ? 'stand' : bone);

function offset(part: Part, look: string): Pair {
  const { x, y, width, height } = boxOf(part.bone, look);
  return [x + width / 2 - part.pivot[0], part.pivot[1] - (y + height / 2)];
}

/** How much each bone sways while she rests, and how late it follows the breath, in seconds. */
const SWAY: Record<string, { degrees: number; late: number }> = {
  head: { degrees: 1.2, late: 0 },
  wing_left: { degrees: -2, late: 0 },
  wing_right: { degrees: 2, late: 0 },
  tail: { degrees: 4, late: 0.1 },
  tuft: { degrees: 5, late: 0.1 },
  quill: { degrees: 4, late: 0.1 },
};

const waves = <T>(late: number, low: T, high: T): Key<T>[] => [
  [0, low],
  [LOOP / 4 + late, high],
  [LOOP / 2 + late, low],
  [(LOOP * 3) / 4 + late, high],
  [LOOP, low],
];

function eyes(bone: string, look: string): Motion['show'] {
  const open = pictureKey(bone, look);
  if (look) return [[0, open]];
  return [
    [0, open],
    [3.7, pictureKey(bone, 'shut')],
    [3.82, open],
  ];
}

/** About seven changes a second, with a pause as after a sentence. */
function speech(): Motion['show'] {
  const keys: [number, string][] = [];
  for (let index = 0; index < 26; index++) {
    keys.push([index * 0.14, pictureKey('beak_lower', index % 2 ? '' : 'open')]);
  }
  keys.push([26 * 0.14, pictureKey('beak_lower')]);
  return keys;
}

function hops(): Key<Pair>[] {
  const keys: Key<Pair>[] = [[0, [0, 0]]];
  for (let hop = 0; hop < LOOP; hop += 1.2) {
    keys.push([hop + 0.3, [0, 34], 'out'], [hop + 0.6, [0, 0], 'in'], [hop + 1.2, [0, 0]]);
  }
  return keys;
}

function moveBone(poseName: PoseName, part: Part): Motion {
  const change: Change = POSES[poseName][part.bone] ?? {};
  const { turn = 0, shift = [0, 0], stretch = [1, 1], look = '' } = change;
  const motion: Motion = {};
  const sway = SWAY[part.bone];
  if (sway) motion.turn = waves(sway.late, -turn, -turn + sway.degrees);
  else if (turn) motion.turn = [[0, -turn]];
  if (poseName === 'happy' && part.bone === 'root') motion.move = hops();
  else if (shift[0] || shift[1]) motion.move = [[0, [shift[0], -shift[1]]]];
  if (part.bone === 'body') {
    motion.scale = waves<Pair>(0, stretch, [stretch[0] * 0.992, stretch[1] * 1.02]);
  } else if (change.stretch) motion.scale = [[0, stretch]];
  if (part.bone.startsWith('eye')) motion.show = eyes(part.bone, look);
  else if (part.bone === 'beak_lower' && poseName === 'talking') motion.show = speech();
  else if (part.looks.size) {
    motion.show = [[0, part.looks.has(look) ? pictureKey(part.bone, look) : null]];
  }
  return motion;
}

export function heroSkeleton() {
  const bones: Record<string, Bone> = {};
  const slots: Record<string, Slot> = {};
  for (const part of PARTS) {
    const parent = PARTS.find(({ bone }) => bone === part.parent);
    const from = parent?.pivot ?? MIDDLE;
    bones[boneName(part.bone)] = {
      parent: parent && boneName(parent.bone),
      at: [part.pivot[0] - from[0], from[1] - part.pivot[1]],
    };
    const placed = [...part.looks.keys()].map((look) => ({
      picture: pictureKey(part.bone, look),
      at: offset(part, look),
    }));
    if (!placed.length) continue;
    slots[part.bone] = {
      bone: part.bone,
      picture: part.looks.has('') ? pictureKey(part.bone) : undefined,
      others: placed,
    };
  }
  const poses = Object.keys(POSES) as PoseName[];
  const animations = Object.fromEntries(
    poses.map((pose) => [
      pose,
      Object.fromEntries(PARTS.map((part) => [boneName(part.bone), moveBone(pose, part)])),
    ]),
  );
  // In a dialogue her name plate lies here, so that all but her feet shows above the panel.
  bones.person_anchor = { at: [0, -170] };
  return skeleton<string, string, string>({ ...SIZE, bones: inOrder(bones), slots, animations });
}

/** A bone stands after the one that it hangs on. */
function inOrder(bones: Record<string, Bone>): Record<string, Bone> {
  const sorted: Record<string, Bone> = {};
  const add = (name: string) => {
    if (sorted[name]) return;
    const { parent } = bones[name]!;
    if (parent) add(parent);
    sorted[name] = bones[name]!;
  };
  for (const name of Object.keys(bones)) add(name);
  return sorted;
}
