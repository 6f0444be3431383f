import type { Point } from '#engine';

/** In degrees, the preferred first. */
const TURNS = [0, -55, 55, -80, 80, -105, 105];

// What the hand of the skeleton covers while it drags, seen from the spot that it shows.
const LEAN_DEGREES = 9;
const FINGER = { from: 42, to: 120, radius: 15 };
const PALM = { at: 172, radius: 75 };

/** Of a letter, in units of the scene. */
const LETTER_RADIUS = 25;
/** On the letters and between them. */
const LOOKS_PER_MOVE = 2;

/**
 * How the hand has to be turned so that it stays on the screen, and the letters to which it still leads stay readable.
 * The points are those of the scene.
 */
export function chooseDragTurn(points: readonly Point[], scale: number): number {
  let best = { degrees: 0, hidden: Number.POSITIVE_INFINITY };
  for (const degrees of TURNS) {
    const hidden = countHidden(points, degrees, scale);
    if (hidden < best.hidden) best = { degrees, hidden };
  }
  return best.degrees;
}

function countHidden(points: readonly Point[], degrees: number, scale: number): number {
  let count = 0;
  for (const [index, from] of points.entries()) {
    const left = points.slice(index + 1);
    const [to = from] = left;
    for (let look = 0; look < LOOKS_PER_MOVE; look++) {
      const share = look / LOOKS_PER_MOVE;
      const spot = { x: from.x + (to.x - from.x) * share, y: from.y + (to.y - from.y) * share };
      count += left.filter((letter) => isCovered(letter, spot, degrees, scale)).length;
      if (spot.y < PALM.at * scale * Math.cos(toRadians(degrees))) count++;
    }
  }
  return count;
}

/** Whether a hand that shows `spot` lies on the letter. */
function isCovered(letter: Point, spot: Point, degrees: number, scale: number): boolean {
  const radians = toRadians(degrees);
  const [x, y] = [letter.x - spot.x, letter.y - spot.y];
  // Along the hand, which hangs below its fingertip unless it is turned, and across it.
  const along = -x * Math.sin(radians) - y * Math.cos(radians);
  const across = x * Math.cos(radians) - y * Math.sin(radians);
  const beyond = along - Math.min(Math.max(along, FINGER.from * scale), FINGER.to * scale);
  return (
    Math.hypot(beyond, across) < FINGER.radius * scale + LETTER_RADIUS ||
    Math.hypot(along - PALM.at * scale, across) < PALM.radius * scale + LETTER_RADIUS
  );
}

function toRadians(degrees: number): number {
  return ((degrees - LEAN_DEGREES) * Math.PI) / 180;
}
