/** The three materials and their edges; the roles are told in `README.md`. */

export const SHADOW = '#3C2D19';

/**
 * A material as the drawings use it: a face shaded from top to bottom over a flat edge.
 */
export interface Candy {
  /** Face: top, bottom. */
  face: readonly [string, string];
  lip: string;
}

/**
 * `satisfies` checks each entry against `Candy` but keeps the keys as they are written, so a
 * colour added here also joins `CandyName`.
 */
export const CANDY = {
  green: { face: ['#8BDD4E', '#35A536'], lip: '#1E7A33' },
  blue: { face: ['#5CC4F5', '#1F7FD0'], lip: '#175A9E' },
  red: { face: ['#FF9A85', '#EC4B4B'], lip: '#B02F3C' },
  purple: { face: ['#C98AEC', '#9138BC'], lip: '#5E2388' },
  gold: { face: ['#FFE680', '#F6A21B'], lip: '#B8620A' },
  wood: { face: ['#D9935A', '#A8622F'], lip: '#6E3B1D' },
  lagoon: { face: ['#3FA5BC', '#1C7A93'], lip: '#0A4557' },
  sand: { face: ['#E4D9C3', '#CBBB9C'], lip: '#A99775' },
} satisfies Record<string, Candy>;

export type CandyName = keyof typeof CANDY;

export const IVORY = { face: ['#FFFDF4', '#FDEBC4'], lip: '#D29C58' } as const;
export const LAGOON = ['#083442', '#0F5468'] as const;
