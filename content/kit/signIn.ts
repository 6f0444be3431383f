import type { Pair } from '../../tools/packer/skeleton';
import { at, picture } from './draw';
import { hero, type PoseName } from './hero';
import { stagedPrize } from './prize';
import { LIGHTS } from './scene';
import { spark } from './sparkles';
import { halfStage } from './stage';

const BOX = { x: -210, y: -162, width: 420, height: 310 };
const STAGE = { width: 548, height: 340 };

/** Pictures of a sign-in window: Penna beside what an account is good for, drawn about 190 wide around 0, 0. */
export function signInPictures(pose: PoseName, gain: string): Record<string, string> {
  const shapes = at({ x: 98, y: 30 }, gain) + at({ x: -88, y: 140, scale: 0.6 }, hero(pose));
  return {
    beach_png: halfStage({ ...STAGE, light: LIGHTS.morning, sun: 20, shore: -70, shadow: [-138, 190] }),
    sign_in_png: picture(BOX.width, BOX.height, shapes, BOX),
    spark_png: spark(44),
  };
}

/** Off the arrow in the cloud, which a white glint would give a second head. */
const GLINTS: readonly Pair[] = [
  [-130, 80],
  [135, 10],
  [60, -35],
  [150, 80],
];

export const signInSkeleton = () =>
  stagedPrize(
    { stage: 'beach_png', size: STAGE, prize: 'sign_in_png', foot: -140, rise: 147, glints: GLINTS },
    'open',
  );
