/** Maps the share of time that has passed to the share of the way that is done. */
export type Easing = (progress: number) => number;

/** How far the "back" curves swing beyond their ends. */
const OVERSHOOT = 1.70158;
const OVERSHOOT_BOTH = OVERSHOOT * 1.525;

export const easeIn =
  (rate: number): Easing =>
  (t) =>
    t ** rate;

export const easeOut =
  (rate: number): Easing =>
  (t) =>
    t ** (1 / rate);

export const easeInOut =
  (rate: number): Easing =>
  (t) =>
    t < 0.5 ? 0.5 * (2 * t) ** rate : 1 - 0.5 * (2 - 2 * t) ** rate;

const sineIn: Easing = (t) => 1 - Math.cos((t * Math.PI) / 2);
const sineOut: Easing = (t) => Math.sin((t * Math.PI) / 2);
const sineInOut: Easing = (t) => 0.5 - 0.5 * Math.cos(t * Math.PI);
export const easeSineIn = (): Easing => sineIn;
export const easeSineOut = (): Easing => sineOut;
export const easeSineInOut = (): Easing => sineInOut;

const backIn = (t: number, overshoot: number) => t * t * ((overshoot + 1) * t - overshoot);
const backHalf: Easing = (t) => 2 * t * t * ((OVERSHOOT_BOTH + 1) * 2 * t - OVERSHOOT_BOTH);
const backInOut: Easing = (t) => (t < 0.5 ? backHalf(t) : 1 - backHalf(1 - t));
export const easeBackIn =
  (overshoot = OVERSHOOT): Easing =>
  (t) =>
    backIn(t, overshoot);
export const easeBackOut =
  (overshoot = OVERSHOOT): Easing =>
  (t) =>
    1 - backIn(1 - t, overshoot);
export const easeBackInOut = (): Easing => backInOut;

export const easeElasticOut =
  (period = 0.3): Easing =>
  (t) =>
    t === 0 || t === 1 ? t : 1 + 2 ** (-10 * t) * Math.sin(((t - period / 4) * 2 * Math.PI) / period);

/** Four parabolas, each a quarter as high as the one before. */
const bounceOut: Easing = (t) => {
  if (t === 1) return 1;
  if (t < 1 / 2.75) return 7.5625 * t * t;
  if (t < 2 / 2.75) return 7.5625 * (t - 1.5 / 2.75) ** 2 + 0.75;
  if (t < 2.5 / 2.75) return 7.5625 * (t - 2.25 / 2.75) ** 2 + 0.9375;
  return 7.5625 * (t - 2.625 / 2.75) ** 2 + 0.984375;
};
export const easeBounceOut = (): Easing => bounceOut;

const cubicOut: Easing = (t) => 1 - (1 - t) ** 3;
const quadraticOut: Easing = (t) => t * (2 - t);
export const easeCubicActionOut = (): Easing => cubicOut;
export const easeQuadraticActionOut = (): Easing => quadraticOut;
