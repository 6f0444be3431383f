import { type Motion, skeleton } from '../../tools/packer/skeleton';
import { around, type Flight, fly } from './burst';

/** One picture, and what it does in each animation. */
export function moving(width: number, height: number, picture: string, motions: Record<string, Motion>) {
  const animations = Object.entries(motions).map(([name, body]) => [name, { body }] as const);
  return skeleton<string, string, string>({
    width,
    height,
    bones: { body: {} },
    slots: { body: { bone: 'body', picture } },
    animations: Object.fromEntries(animations),
  });
}

export const STILL: Motion = {
  scale: [
    [0, 1],
    [0.1, 1],
  ],
};

export const breathe = (swell: number, seconds: number): Motion => ({
  scale: [
    [0, 1],
    [seconds / 2, swell],
    [seconds, 1],
  ],
});

/** Sparks on their way, in the animation "animation". The bundle holds "spark_png". */
export function sparks(size: number, flights: readonly Flight[]) {
  const { bones, slots, motions } = fly(flights);
  return skeleton<string, string, string>({
    width: size,
    height: size,
    bones,
    slots,
    animations: { animation: motions },
  });
}

/** Golden sparks that scatter from the middle. */
export const sparkBurst = (radius: number, count = 10) =>
  sparks(
    2 * radius,
    around(count, radius, (to) => ({ picture: 'spark_png', to, seconds: 0.65, turn: 90, colour: 'ffd24a' })),
  );
