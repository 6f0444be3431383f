import { RATE } from './waves';

/** What the ear would say, in numbers. A sound is a list of one or two channels. */
export type Channels = readonly Float32Array[];

export const decibels = (value: number): number => 20 * Math.log10(Math.max(value, 1e-9));

export function peakOf(channels: Channels): number {
  let peak = 0;
  for (const samples of channels) for (const value of samples) peak = Math.max(peak, Math.abs(value));
  return peak;
}

/** The ear's weighting of ITU-R BS.1770 at 44100 Hz: a shelf above 1.7 kHz, then less of what is very low. */
const EAR = [
  [1.530841, -2.65098, 1.169079, -1.663655, 0.712595],
  [1, -2, 1, -1.98917, 0.989199],
] as const;

function weigh(samples: Float32Array): Float64Array {
  const out = Float64Array.from(samples);
  for (const [b0, b1, b2, a1, a2] of EAR) {
    let x1 = 0;
    let x2 = 0;
    let y1 = 0;
    let y2 = 0;
    for (let i = 0; i < out.length; i++) {
      const x = out[i]!;
      const y = b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
      x2 = x1;
      x1 = x;
      y2 = y1;
      y1 = y;
      out[i] = y;
    }
  }
  return out;
}

/** Power of each 0.4 s, every 0.1 s. One channel counts as heard from both sides. */
function powersOf(channels: Channels): number[] {
  const step = 0.1 * RATE;
  const sides = channels.length === 1 ? 2 : 1;
  const steps = new Float64Array(Math.ceil(channels[0]!.length / step));
  for (const samples of channels) {
    weigh(samples).forEach((value, i) => {
      steps[Math.floor(i / step)]! += sides * value * value;
    });
  }
  const count = Math.max(1, Math.floor(channels[0]!.length / step) - 3);
  return Array.from({ length: count }, (_, first) => sum(steps.subarray(first, first + 4)) / (4 * step));
}

const sum = (values: ArrayLike<number>) => Array.from(values).reduce((total, value) => total + value, 0);
const mean = (values: readonly number[]) => sum(values) / values.length;
const lufs = (power: number) => -0.691 + 10 * Math.log10(power + 1e-12);

/** In LUFS. An effect is as loud as its loudest moment, */
export const loudestMoment = (channels: Channels): number => lufs(Math.max(...powersOf(channels)));

/** music as its mean, without the pauses. */
export function loudnessOf(channels: Channels): number {
  const heard = powersOf(channels).filter((power) => lufs(power) > -70);
  const gate = lufs(mean(heard)) - 10;
  return lufs(mean(heard.filter((power) => lufs(power) > gate)));
}

/** dBFS; encoding may add a little. */
const CEILING = -2;

/** Brings a sound to its loudness, or as near as its highest peak allows. */
export function level(
  channels: Channels,
  loudness: number,
  measure: (channels: Channels) => number,
): Channels {
  const wanted = loudness - measure(channels);
  const gain = 10 ** (Math.min(wanted, CEILING - decibels(peakOf(channels))) / 20);
  return channels.map((samples) => samples.map((value) => value * gain));
}
