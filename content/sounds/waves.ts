/** What instruments are made of. Whatever rings is a sum of fading sine waves; whatever rustles is narrow noise. */

export const RATE = 44100;

/** Loudness from 0 to 1 of the way. */
type Shape = (way: number) => number;

export const struck: Shape = (way) => (1 - way) ** 3;
export const brushed: Shape = (way) => Math.sin(Math.PI * way ** 0.6) ** 2;

/** The same numbers in every build, so that an unchanged sound gives an unchanged file. */
export function dice(seed: number): () => number {
  let state = seed;
  return () => {
    state = (state + 0x6d2b79f5) | 0;
    let x = Math.imul(state ^ (state >>> 15), 1 | state);
    x = (x + Math.imul(x ^ (x >>> 7), 61 | x)) ^ x;
    return ((x ^ (x >>> 14)) >>> 0) / 2 ** 32;
  };
}

export type Mode = readonly [hertz: number, level: number, fadeSeconds: number];

/** Sums modes, each of which fades by 60 dB in its time. `attack` in seconds. */
export function ring(modes: readonly Mode[], attack = 0.001): Float32Array {
  const out = new Float32Array(Math.ceil(RATE * Math.max(...modes.map(([, , fade]) => fade))));
  for (const [hertz, level, fade] of modes) if (hertz <= 15000) addMode(out, hertz, level, fade);
  const rise = attack * RATE;
  for (let i = 0; i < rise; i++) out[i]! *= Math.sin((Math.PI / 2) * (i / rise)) ** 2;
  return out;
}

function addMode(out: Float32Array, hertz: number, level: number, fade: number): void {
  const length = Math.floor(fade * RATE);
  const keep = 0.001 ** (1 / length);
  const turn = 2 * keep * Math.cos((2 * Math.PI * hertz) / RATE);
  let before = 0;
  let now = level * keep * Math.sin((2 * Math.PI * hertz) / RATE);
  for (let i = 1; i < length; i++) {
    out[i]! += now * Math.min(1, (length - i) / (length * 0.2));
    const next = turn * now - keep * keep * before;
    before = now;
    now = next;
  }
}

/** Noise round a frequency that may glide. */
export function hiss(
  hertz: number,
  to: number,
  seconds: number,
  narrow: number,
  shape: Shape,
  seed = 1,
): Float32Array {
  const out = new Float32Array(Math.ceil(seconds * RATE));
  const random = dice(seed);
  let low = 0;
  let band = 0;
  for (let i = 0; i < out.length; i++) {
    const way = i / out.length;
    const g = Math.tan((Math.PI * Math.min(15000, hertz * (to / hertz) ** way)) / RATE);
    const high = (random() * 2 - 1 - (1 / narrow + g) * band - low) / (1 + g / narrow + g * g);
    const middle = g * high + band;
    low += 2 * g * middle;
    band = g * high + middle;
    out[i] = (middle / narrow) * shape(way);
  }
  return out;
}

export type Layer = readonly [samples: Float32Array, level: number, delaySeconds?: number];

export function layer(...sounds: Layer[]): Float32Array {
  const ends = sounds.map(([samples, , delay = 0]) => samples.length + Math.ceil(delay * RATE));
  const out = new Float32Array(Math.max(...ends));
  for (const [samples, level, delay = 0] of sounds) {
    const start = Math.floor(delay * RATE);
    for (let i = 0; i < samples.length; i++) out[start + i]! += samples[i]! * level;
  }
  return out;
}

/** So many little sounds with random pitch, loudness and time. `dense` pulls them to the start. */
export function swarm(
  count: number,
  seconds: number,
  dense: number,
  make: (random: () => number) => Float32Array,
  seed: number,
): Float32Array {
  const random = dice(seed);
  const little = (): Layer => {
    const delay = random() ** dense * seconds;
    return [make(random), 0.3 + 0.7 * random(), delay];
  };
  return layer(...Array.from({ length: count }, little));
}
