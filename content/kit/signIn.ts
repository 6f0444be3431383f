import { at, picture } from './draw';
import { hero, type PoseName } from './hero';
import { prizeSkeleton } from './prize';
import { rays, spark } from './sparkles';

const BOX = { x: -210, y: -162, width: 420, height: 310 };

/** Pictures of a sign-in window: Penna beside what an account is good for, drawn about 190 wide around 0, 0. */
export function signInPictures(pose: PoseName, gain: string): Record<string, string> {
  const shapes = at({ x: 98, y: 30 }, gain) + at({ x: -88, y: 140, scale: 0.6 }, hero(pose));
  return {
    sign_in_png: picture(BOX.width, BOX.height, shapes, BOX),
    rays_png: rays(300, '#FFE680'),
    spark_png: spark(44),
  };
}

export const signInSkeleton = () => prizeSkeleton(BOX.width, 300, 'sign_in_png', 'open');
