/*
 * Builds two animations over one set of eighteen coins: the first moves them all, the second every
 * third one. Bones, slots and motions are tied together by the coin's name.
 */
import { type Key, type Motion, type Pair, skeleton } from '../../../../tools/packer/skeleton';

/** Coins fall past the window: many at first, then one now and then. They start above the screen's top edge. */
const COUNT = 18;
const FALL = 1900;

/**
 * The remainder scatters the coins without chance: index 1 gives 17 and index 2 gives -346. No two
 * of the eighteen share an x, and sizes run from 0.6 to 1.08.
 */
const columns = Array.from({ length: COUNT }, (_, index) => ({
  name: `coin${index}`,
  x: ((index * 397) % 760) - 380,
  size: 0.6 + ((index * 3) % 5) * 0.12,
}));

function rain(seconds: number, which: (index: number) => boolean): Record<string, Motion> {
  // The order is counted after the filter, so coins left out take up no turn.
  return Object.fromEntries(
    columns
      .filter((_, index) => which(index))
      .map(({ name }, order) => {
        const start = Math.round((order * seconds * 40) / COUNT) / 100;
        const end = start + 1.5;
        // A coin that starts at once gets no waiting key, which would be a second one at time 0.
        const wait: Key<Pair>[] = start ? [[0, [0, 0]]] : [];
        return [
          name,
          {
            move: [...wait, [start, [0, 0]], [end, [0, -FALL], 'in']],
            turn: [
              [0, 0],
              [end, order % 2 ? 300 : -300, 'linear'],
            ],
          },
        ];
      }),
  );
}

export default skeleton<string, string, string>({
  width: 760,
  height: 120,
  bones: Object.fromEntries(columns.map(({ name, x, size }) => [name, { at: [x, 120], scale: size }])),
  slots: Object.fromEntries(columns.map(({ name }) => [name, { bone: name, picture: 'coin_png' }])),
  animations: { animation: rain(2.4, () => true), idle: rain(8, (index) => index % 3 === 0) },
});
