/*
 * Turns a list of flights into the bones, slots and motions that a skeleton spreads in beside its
 * own. around can make that list, handing each end point to the caller's function, and fly then
 * writes the tracks.
 */
import type { Bone, Key, Motion, Pair, Slot } from '../../tools/packer/skeleton';

/** Small things that fly: sparks, stars, puffs, coins. Each has a bone and a slot of its own. */

export interface Flight {
  picture: string;
  from?: Pair;
  to: Pair;
  start?: number;
  seconds: number;
  /**
   * The peak: it starts at 0.3 of this and ends at 0.4.
   */
  size?: number;
  /** Counter-clockwise degrees on the way. */
  turn?: number;
  easing?: 'out' | 'in' | 'linear' | 'smooth';
  /**
   * Six hex digits without alpha, since fly appends 00.
   */
  colour?: string;
}

export interface Flights {
  bones: Record<string, Bone>;
  slots: Record<string, Slot>;
  motions: Record<string, Motion>;
}

/**
 * Two bursts in one skeleton need different prefixes, or their names collide.
 */
export function fly(flights: readonly Flight[], prefix = 'bit'): Flights {
  const result: Flights = { bones: {}, slots: {}, motions: {} };
  flights.forEach((flight, index) => {
    const {
      picture,
      from = [0, 0],
      to,
      start = 0,
      seconds,
      size = 1,
      turn = 0,
      easing = 'out',
      colour,
    } = flight;
    const name = `${prefix}${index}`;
    const end = start + seconds;
    // Holds the first value from 0 on; without a delay it would double the start key.
    const wait = <T>(value: T): Key<T>[] => (start ? [[0, value]] : []);
    result.bones[name] = {};
    result.slots[name] = { bone: name, picture, colour: `${colour ?? 'ffffff'}00` };
    result.motions[name] = {
      move: [...wait(from), [start, from], [end, to, easing]],
      scale: [
        ...wait(size * 0.3),
        [start, size * 0.3],
        [start + seconds * 0.35, size, 'out'],
        [end, size * 0.4, 'in'],
      ],
      alpha: [...wait(0), [start, 1, 'jump'], [start + seconds * 0.6, 1], [end, 0, 'linear']],
      ...(turn ? { turn: [...wait(0), [start, 0], [end, turn, 'linear']] } : {}),
    };
  });
  return result;
}

/** Evenly round the middle, but not like a machine. */
export function around(
  count: number,
  radius: number,
  make: (place: Pair, index: number) => Flight,
): Flight[] {
  return Array.from({ length: count }, (_, index) => {
    // Of six, index 1 lands at 1.3 * 60 = 78 degrees instead of 60.
    const angle = ((index + 0.3 * ((index * 7) % 3)) * 2 * Math.PI) / count;
    // Between 0.72 and 1 of the radius, never beyond it.
    const reach = radius * (0.72 + 0.28 * (((index * 5) % 4) / 3));
    return make([Math.round(reach * Math.cos(angle)), Math.round(reach * Math.sin(angle))], index);
  });
}
