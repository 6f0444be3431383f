import { type Key, type Motion, type Pair, type Placed, skeleton } from '../../tools/packer/skeleton';
import { type Flight, fly } from './burst';
import { stageSlots } from './stage';

const breath: Key<number | Pair>[] = [
  [0, 1],
  [1.2, 1.04],
  [2.4, 1],
];

const GLINTS: readonly Pair[] = [
  [-105, 70],
  [110, 95],
  [-70, -80],
  [95, -60],
  [5, 125],
];

const glitter = (glints = GLINTS) =>
  fly(
    glints.map(([x, y], index): Flight => {
      return {
        picture: 'spark_png',
        from: [x, y],
        to: [x, y + 6],
        start: 0.3 + index * 1.1,
        seconds: 0.7,
        turn: 60,
      };
    }),
  );

const popUp: Motion = {
  scale: [
    [0, 0.3],
    [0.35, 1, 'overshoot'],
  ],
  alpha: [
    [0, 0],
    [0.12, 1],
  ],
};

interface StagedPrize {
  stage: string;
  size: { width: number; height: number };
  prize: string;
  /** Where the prize stands, and from there the middle of its picture. */
  foot: number;
  rise: number;
  /** What else stands there, behind the prize and before it. */
  back?: Record<string, Placed>;
  front?: Record<string, Placed>;
  /** Where it glints, for a prize on which the usual places are white. */
  glints?: readonly Pair[];
}

const put = (things: Record<string, Placed> = {}) =>
  Object.fromEntries(Object.entries(things).map(([name, thing]) => [name, { bone: 'stage', ...thing }]));

/** A prize that stands on the sand of its stage. */
export function stagedPrize(description: StagedPrize, appears?: string) {
  const { stage, size, prize, foot, rise, back, front, glints } = description;
  const sparks = glitter(glints);
  const idle: Record<string, Motion> = { prize: { scale: loop(breath, 7.2) }, ...sparks.motions };
  return skeleton<string, string, string>({
    ...size,
    bones: { stage: {}, prize: { at: [0, foot] }, ...sparks.bones },
    slots: {
      ...stageSlots('stage', stage, size.width),
      ...put(back),
      prize: { bone: 'prize', picture: prize, at: [0, rise] },
      ...put(front),
      ...sparks.slots,
    },
    animations: appears ? { [appears]: { prize: popUp }, idle } : { animation: idle },
  });
}

/** A prize in front of turning rays, with a glint here and there. */
export function prizeSkeleton(
  width: number,
  height: number,
  picture: string,
  appears?: string,
  loopName = 'animation',
) {
  const sparks = glitter();
  const rays: Motion = {
    turn: [
      [0, 0],
      [24, 360, 'linear'],
    ],
  };
  const idle: Record<string, Motion> = { rays, prize: { scale: loop(breath, 24) }, ...sparks.motions };
  const showUp: Record<string, Motion> = {
    rays: {
      scale: [
        [0, 0.1],
        [0.15, 0.1],
        [0.5, 1, 'overshoot'],
      ],
    },
    prize: popUp,
  };
  return skeleton<string, string, string>({
    width,
    height,
    bones: { rays: {}, prize: { at: [0, -height * 0.3] }, ...sparks.bones },
    slots: {
      rays: { bone: 'rays', picture: 'rays_png', scale: height / 200 },
      prize: { bone: 'prize', picture, at: [0, height * 0.3] },
      ...sparks.slots,
    },
    animations: appears ? { [appears]: showUp, idle } : { [loopName]: idle },
  });
}

/** Repeats a motion until the longer one beside it ends. */
function loop<T>(keys: readonly Key<T>[], seconds: number): Key<T>[] {
  const length = keys[keys.length - 1]![0];
  const turns = Math.round(seconds / length);
  return Array.from({ length: turns }, (_, turn) =>
    keys
      .slice(turn ? 1 : 0)
      .map(([time, value]): Key<T> => [Math.round((time + turn * length) * 100) / 100, value]),
  ).flat();
}
