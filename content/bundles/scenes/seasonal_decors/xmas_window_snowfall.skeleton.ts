import { type Motion, skeleton } from '../../../../tools/packer/skeleton';

const [WIDTH, HEIGHT, FLAKES, SECONDS] = [2400, 1400, 60, 9];
/** Steps that spread points evenly over a plane, without rows. */
const [ACROSS, DOWN] = [0.7549, 0.5698];

const names = Array.from({ length: FLAKES }, (_, index) => `flake${index}`);
const each = <T>(make: (index: number) => T) =>
  Object.fromEntries(names.map((name, index) => [name, make(index)]));

/** Each starts at its own height, leaves at the bottom and comes in again at the top. */
function fall(index: number): Motion {
  const done = 0.01 + 0.98 * ((index * DOWN) % 1);
  const leaves = (1 - done) * SECONDS;
  const start = [0, -done * HEIGHT] as const;
  return {
    move: [
      [0, start],
      [leaves, [0, -HEIGHT], 'linear'],
      [leaves + 0.01, [0, 0], 'jump'],
      [SECONDS, start, 'linear'],
    ],
    turn: [
      [0, 0],
      [SECONDS / 2, index % 2 ? 90 : -90],
      [SECONDS, 0],
    ],
  };
}

export default skeleton<string, string, string>({
  width: WIDTH,
  height: HEIGHT,
  bones: each((index) => ({
    at: [(((index * ACROSS) % 1) - 0.5) * WIDTH, HEIGHT / 2],
    scale: 0.5 + (index % 4) / 6,
  })),
  slots: each((index) => ({ bone: names[index]!, picture: 'xmas_flake_png' })),
  animations: { animation: each(fall) },
});
