/*
 * Both shapes use the shared beach painters in morning light, each with one decoration placed for
 * its own canvas.
 */
import { levelBeach, wideLevelBeach } from '../beaches';
import { LIGHTS } from '../scene';
import type { Place } from './Place';

/** Where the island begins for every player. */
export const beach: Place = {
  upright: () => levelBeach(LIGHTS.morning, [{ kind: 'hibiscus', x: 735, y: 1488, size: 1 }]),
  wide: () => wideLevelBeach(LIGHTS.morning, [{ kind: 'shell', x: 850, y: 1040, size: 0.7 }]),
};
