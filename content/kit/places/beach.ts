import { levelBeach, wideLevelBeach } from '../beaches';
import { LIGHTS } from '../scene';
import type { Place } from './Place';

/** Where the island begins for every player. */
export const beach: Place = {
  // The word that is joined stands before the sea, from shore to shore: nothing may float there and look out behind it.
  upright: () => levelBeach(LIGHTS.morning, [{ kind: 'hibiscus', x: 735, y: 1500, size: 1 }]),
  wide: () =>
    wideLevelBeach(LIGHTS.morning, [
      { kind: 'island', x: 840, y: 818, size: 1 },
      { kind: 'sailboat', x: 1610, y: 812, size: 0.8 },
      { kind: 'shell', x: 850, y: 1040, size: 0.7 },
    ]),
};
