/*
 * Draws four wide beaches that differ in their light and in a few things added to the shared
 * decor.
 */
import { wideLevelBeach } from '../../../../kit/beaches';
import { LIGHTS } from '../../../../kit/scene';

/**
 * Every place here keeps clear of what a screen may cut off, 310 at the sides and 140 at the
 * bottom.
 */
export default {
  background: wideLevelBeach(LIGHTS.morning, [
    { kind: 'island', x: 840, y: 818, size: 1 },
    { kind: 'sailboat', x: 1610, y: 812, size: 0.8 },
    { kind: 'shell', x: 850, y: 1040, size: 0.7 },
  ]),
  background_2: wideLevelBeach(LIGHTS.noon, [
    { kind: 'sailboat', x: 830, y: 815, size: 0.9 },
    { kind: 'crab', x: 1570, y: 1040, size: 0.8 },
  ]),
  background_hard: wideLevelBeach(LIGHTS.dusk, [{ kind: 'island', x: 1600, y: 818, size: 1 }]),
  background_bonus: wideLevelBeach(LIGHTS.golden, [
    { kind: 'island', x: 840, y: 818, size: 1 },
    { kind: 'shell', x: 1570, y: 1040, size: 0.7 },
  ]),
};
