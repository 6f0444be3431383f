/*
 * Makes small effect pictures, each drawn in a box of 100 by 100 around 0, 0. The size that a
 * caller asks for therefore only scales the result, and every shape has to stay within 50 of the
 * middle, its outline included.
 */
import { fade, glow, picture, round } from './draw';

/** White light and smoke, tinted where they are used. */

export const spark = (size: number) =>
  picture(size, size, '<path d="M0 -50Q5 -5 50 0Q5 5 0 50Q-5 5 -50 0Q-5 -5 0 -50Z" fill="#FFFFFF"/>', {
    x: -50,
    y: -50,
    width: 100,
    height: 100,
  });

export const shine = (size: number) =>
  picture(size, size, `<circle r="50" fill="${glow('#FFFFFF/.95', '#FFFFFF/.55@.4', '#FFFFFF/0')}"/>`, {
    x: -50,
    y: -50,
    width: 100,
    height: 100,
  });

/**
 * With half its outline the circle reaches 47.5, which leaves 2.5 free before the edge of the box.
 */
export const ring = (size: number) =>
  picture(size, size, '<circle r="44" fill="none" stroke="#FFFFFF" stroke-width="7"/>', {
    x: -50,
    y: -50,
    width: 100,
    height: 100,
  });

export const puff = (size: number) =>
  picture(
    size,
    size,
    `<path d="M-26 30C-48 30 -50 4 -33 0C-38 -26 -8 -38 2 -22C18 -38 44 -20 36 0C50 8 44 30 26 30Z" fill="${fade('#FFFFFF', '#EAF3EE')}"/>`,
    { x: -50, y: -50, width: 100, height: 100 },
  );

/** Rays that turn behind a prize. They end softly, so that no edge shows. */
export function rays(size: number, colour: string): string {
  const count = 14;
  let path = '';
  for (let index = 0; index < count; index++) {
    // Gives the point on the circle of radius 50 that lies `part` of a step after the ray's start.
    // A step is 360 / 14, about 25.7 degrees, and a ray ends at part 0.5, so rays and gaps are
    // equally wide.
    const corner = (part: number) => {
      const angle = ((index + part) * 2 * Math.PI) / count;
      return `${round(50 * Math.cos(angle))} ${round(50 * Math.sin(angle))}`;
    };
    path += `M0 0L${corner(0)}L${corner(0.5)}Z`;
  }
  const light = glow(`${colour}/.85`, `${colour}/.4@.5`, `${colour}/0`);
  const shapes = `<circle r="34" fill="${glow(`${colour}/.8`, `${colour}/0`)}"/><path d="${path}" fill="${light}"/>`;
  return picture(size, size, shapes, { x: -50, y: -50, width: 100, height: 100 });
}

/** Six-cornered star of confetti weight. */
export const star = (size: number) =>
  picture(
    size,
    size,
    `<path d="M0 -42L12 -15L41 -13L19 6L26 35L0 19L-26 35L-19 6L-41 -13L-12 -15Z" fill="${fade('#FFF3AE', '#F6A21B')}" stroke="#C9780E" stroke-width="5" stroke-linejoin="round"/>`,
    { x: -50, y: -50, width: 100, height: 100 },
  );
