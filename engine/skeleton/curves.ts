import type { CurveRecord } from './SkeletonFile';

/** The height of a curve at equal steps of the time. */
type Heights = Float32Array;
const STEPS = 32;
/** Artists use the same few curves for thousands of keys. */
const known = new Map<string, Heights>();

const STEPPED = new Float32Array(STEPS + 1);

/** How the ways between the keys of one timeline bend. */
export class Curves {
  private readonly bends: (Heights | null)[];

  constructor(keys: readonly { curve?: CurveRecord }[]) {
    this.bends = keys.map(({ curve }) => (curve ? heightsOf(curve) : null));
  }

  /** How much of the way from this key to the next is done, when so much of the time has passed. */
  bend(key: number, share: number): number {
    const heights = this.bends[key];
    if (!heights) return share;
    const at = share * STEPS;
    const step = Math.min(at | 0, STEPS - 1);
    return heights[step]! + (heights[step + 1]! - heights[step]!) * (at - step);
  }
}

function heightsOf(curve: NonNullable<CurveRecord>): Heights {
  if (curve === 'stepped') return STEPPED;
  const key = curve.join();
  let heights = known.get(key);
  if (!heights) {
    const [x1 = 0, y1 = 0, x2 = 1, y2 = 1] = curve;
    heights = Float32Array.from({ length: STEPS + 1 }, (_, step) =>
      bezier(y1, y2, solve(x1, x2, step / STEPS)),
    );
    known.set(key, heights);
  }
  return heights;
}

function bezier(first: number, second: number, t: number): number {
  const rest = 1 - t;
  return 3 * rest * rest * t * first + 3 * rest * t * t * second + t * t * t;
}

/** Where on the curve the time is `x`; the control points' times lie between 0 and 1, so it only grows. */
function solve(first: number, second: number, x: number): number {
  let low = 0;
  let high = 1;
  for (let i = 0; i < 20; i++) {
    const middle = (low + high) / 2;
    if (bezier(first, second, middle) < x) low = middle;
    else high = middle;
  }
  return x >= 1 ? 1 : (low + high) / 2;
}
