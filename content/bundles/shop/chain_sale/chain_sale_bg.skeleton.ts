/*
 * Builds the moving water behind the lots as one skeleton with two animations, one for a row and
 * one for a column. Every inhabitant has a bone and a slot of its own, a place for each of the two
 * layouts, and one drift that serves both. From place and drift the keys of its motion are worked
 * out. Each motion ends where it began, so the loop has no jump.
 */
import { type Motion, type Pair, skeleton } from '../../../../tools/packer/skeleton';
import { COLUMN, ROW } from './measures';

/** After so long everything is back where it was. */
const LOOP_SECONDS = 12;

interface Place {
  /**
   * From the middle of the skeleton, with y upwards.
   */
  at: Pair;
  /** Where its head points: counter-clockwise from up. */
  turn?: number;
  size?: number;
}

interface Drift {
  /** Ahead and back again, so often in a loop. */
  times: number;
  /**
   * How far it goes along its heading; a negative way leads backwards first.
   */
  way?: number;
  /**
   * How far it rocks to either side of its turn.
   */
  degrees?: number;
}

/**
 * Several inhabitants can share a picture, as the two fish do, and still move on their own.
 */
const PICTURES = {
  flower: 'lily_flower_png',
  leaf: 'lily_png',
  turtle: 'turtle_png',
  fish: 'fish_png',
  young: 'fish_png',
  wave0: 'wave_png',
  wave1: 'wave_png',
  wave2: 'wave_png',
  wave3: 'wave_png',
};
type Inhabitant = keyof typeof PICTURES;
/**
 * The order of the keys is also the order of the slots, after the water.
 */
const INHABITANTS = Object.keys(PICTURES) as Inhabitant[];

/**
 * The counts differ so that they do not all move in step, but each comes out even within the loop.
 */
const DRIFTS: Record<Inhabitant, Drift> = {
  flower: { times: 2, degrees: 3 },
  leaf: { times: 2, degrees: -5 },
  turtle: { times: 2, way: 16, degrees: 4 },
  fish: { times: 3, way: 18, degrees: 5 },
  young: { times: 4, way: 14, degrees: 7 },
  wave0: { times: 1, way: 14 },
  wave1: { times: 1, way: -12 },
  wave2: { times: 1, way: 12 },
  wave3: { times: 1, way: -14 },
};

/**
 * All stand near the left or right edge, beside the lots; in a row they stand above and below
 * instead.
 */
const IN_COLUMN: Record<Inhabitant, Place> = {
  flower: { at: [256, 430], size: 0.85 },
  leaf: { at: [266, 176], turn: -130 },
  turtle: { at: [-262, 164], turn: -176, size: 0.75 },
  fish: { at: [264, -150], turn: -186, size: 0.92 },
  young: { at: [256, -240], turn: -190, size: 0.7 },
  wave0: { at: [262, 60], turn: -90 },
  wave1: { at: [-262, 440], turn: -90 },
  wave2: { at: [-264, -164], turn: -90 },
  wave3: { at: [256, -450], turn: -90 },
};
const IN_ROW: Record<Inhabitant, Place> = {
  flower: { at: [-240, 158], size: 0.85 },
  leaf: { at: [660, 168], turn: -130 },
  turtle: { at: [232, -166], turn: -80, size: 0.75 },
  fish: { at: [-262, -168], turn: -84, size: 0.92 },
  young: { at: [-180, -184], turn: -90, size: 0.7 },
  wave0: { at: [-630, 180], turn: -90 },
  wave1: { at: [230, 172], turn: -90 },
  wave2: { at: [-610, -178], turn: -90 },
  wave3: { at: [620, -180], turn: -90 },
};

function drift({ at: [x, y], turn = 0, size = 1 }: Place, { times, way = 0, degrees = 0 }: Drift): Motion {
  const angle = (turn * Math.PI) / 180;
  // Up turned counter-clockwise gives -sin and cos. A wave at [-630, 180] with a turn of -90 and a
  // way of 14 goes to [-616, 180], which is to the right.
  const ahead: Pair = [Math.round(x - way * Math.sin(angle)), Math.round(y + way * Math.cos(angle))];
  // Twice as many steps as times, and one key more to come home: two times give keys at 0, 3, 6, 9
  // and 12 seconds, ahead at 3 and 9.
  const turns = Array.from({ length: 2 * times + 1 }, (_, index) => ({
    second: (index * LOOP_SECONDS) / (2 * times),
    isAhead: index % 2 === 1,
  }));
  return {
    move: turns.map(({ second, isAhead }) => [second, isAhead ? ahead : [x, y]]),
    turn: turns.map(({ second, isAhead }) => [second, isAhead ? turn + degrees : turn - degrees]),
    scale: [[0, size]],
  };
}

const live = (water: string, places: Record<Inhabitant, Place>) => ({
  water: { show: [[0, water]] as const },
  ...Object.fromEntries(INHABITANTS.map((name) => [name, drift(places[name], DRIFTS[name])])),
});

/** The water around the stones: a row of them, or on an upright screen a column. */
export default skeleton<string, string, string>({
  width: ROW.width,
  height: COLUMN.height,
  bones: { water: {}, ...Object.fromEntries(INHABITANTS.map((name) => [name, {}])) },
  slots: {
    water: { bone: 'water', picture: 'water_row_png' },
    ...Object.fromEntries(INHABITANTS.map((name) => [name, { bone: name, picture: PICTURES[name] }])),
  },
  animations: {
    animation: live('water_row_png', IN_ROW),
    animation_vertical: live('water_column_png', IN_COLUMN),
  },
});
