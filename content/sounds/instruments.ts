import { brushed, hiss, layer, type Mode, RATE, ring, struck, swarm } from './waves';

export interface Touch {
  /** How hard it is played, from 0 to 1. */
  force?: number;
  /** The pitch at the end, in hertz. */
  to?: number;
  seconds?: number;
}

/** Gives one mono note. */
export type Instrument = (hertz: number, touch: Touch) => Float32Array;

/** How much the small wooden body of a ukulele helps a frequency. */
function resonance(hertz: number): number {
  return 0.6 + hertz / 2200 + 1.1 / (1 + ((hertz - 400) / 130) ** 2) + 0.9 / (1 + ((hertz - 680) / 200) ** 2);
}

/** The bubble under a drop rings, and rises as it closes. */
const drop: Instrument = (hertz, { to = hertz * 1.7, seconds = 0.12 }) => {
  const out = new Float32Array(Math.ceil(seconds * RATE));
  let phase = 0;
  for (let i = 0; i < out.length; i++) {
    const way = i / out.length;
    phase += (2 * Math.PI * hertz * (to / hertz) ** (way * way)) / RATE;
    out[i] = Math.sin(phase) * Math.min(1, i / 60) * (1 - way) ** 2;
  }
  return out;
};

export const instruments = {
  /** A rosewood bar, tuned so that its overtones are 4 and 10 times the pitch; they die early. A soft mallet. */
  marimba(hertz, { force = 0.6 }) {
    const fade = Math.min(3.5, 1.1 * (523 / hertz) ** 0.95);
    const bar: Mode[] = [
      [hertz, 1, fade],
      [hertz * 3.96, 0.45 * force, fade * 0.24],
      [hertz * 9.8, 0.2 * force, fade * 0.08],
    ];
    return layer(
      [ring(bar, 0.0015), 1],
      [hiss(700, 500, 0.018, 1, struck), 0.35 * force],
      [hiss(2600, 1600, 0.005, 1, struck), 0.3 * force],
    );
  },

  /** A nylon string, plucked by a finger at a fifth of its length. Two close tunings make it sing. */
  ukulele(hertz, { force = 0.6 }) {
    const modes: Mode[] = [
      [395, 0.1, 0.09],
      [690, 0.05, 0.06],
    ];
    const fade = 2.6 * (262 / hertz) ** 0.5;
    for (let n = 1; n < 16 && n * hertz < 9000; n++) {
      const pluck = (Math.sin(n * Math.PI * 0.22) / n) * Math.exp(-n / (5 + 12 * force));
      const level = pluck * resonance(n * hertz);
      const stretched = n * hertz * Math.sqrt(1 + 4e-5 * n * n);
      modes.push([stretched, level, (0.6 * fade) / (1 + 0.18 * (n - 1))]);
      modes.push([stretched * 1.0006, level * 0.6, (1.2 * fade) / (1 + 0.3 * (n - 1))]);
    }
    return layer([ring(modes, 0.0015), 0.8], [hiss(2600, 1500, 0.006, 1, struck), 0.12 * force]);
  },

  /** A phone plays only its second and third overtone, so these are strong. */
  bass: (hertz) =>
    ring(
      [
        [hertz, 0.8, 3.5],
        [hertz * 2, 0.7, 2.4],
        [hertz * 3, 0.4, 1.4],
        [hertz * 4, 0.2, 0.8],
        [hertz * 5, 0.1, 0.5],
      ],
      0.006,
    ),

  /** A block of wood; low ones sound hollow. */
  knock(hertz, { force = 0.6 }) {
    const fade = 0.07 * (500 / hertz) ** 0.6;
    const wood: Mode[] = [
      [hertz, 1, fade * 1.6],
      [hertz * 2.57, 0.5 * force, fade * 0.7],
      [hertz * 4.6, 0.3 * force, fade * 0.4],
    ];
    return layer([ring(wood, 0.0007), 1], [hiss(hertz * 3, hertz * 2, 0.008, 1, struck), 0.5 * force]);
  },

  /** A small glass: its overtones grow with the square of their number. */
  bell: (hertz, { force = 0.6 }) =>
    ring(
      [
        [hertz, 1, 0.9],
        [hertz * 1.004, 0.4, 1.1],
        [hertz * 2.32, 0.4 * force, 0.45],
        [hertz * 4.25, 0.25 * force, 0.2],
        [hertz * 6.63, 0.15 * force, 0.08],
      ],
      0.001,
    ),

  /** Thin shells that touch. */
  shell: (hertz, { force = 0.6 }) =>
    ring(
      [
        [hertz, 1, 0.16],
        [hertz * 1.73, 0.7 * force, 0.11],
        [hertz * 2.41, 0.5 * force, 0.07],
        [hertz * 3.3, 0.3 * force, 0.04],
      ],
      0.0006,
    ),

  drop,

  /** Seeds in a gourd, one stroke. */
  shaker: (hertz, { seconds = 0.07 }) =>
    hiss(hertz, hertz * 1.1, seconds, 1.5, (way) => Math.min(1, way * 5) * (1 - way) ** 2, 7),

  /** A stroke through leaves: soft air and many small ticks. */
  leaves(hertz, { to = hertz, seconds = 0.3 }) {
    const tick = (random: () => number) =>
      hiss(hertz * (0.7 + random()), to, 0.006, 2, struck, random() * 1e6);
    return layer(
      [hiss(hertz, to, seconds, 1.6, brushed, 3), 0.5],
      [swarm(Math.round(seconds * 110), seconds * 0.85, 0.8, tick, 11), 1],
    );
  },

  /** Water that is stirred: air, then bubbles. */
  splash(hertz, { to = hertz / 2, seconds = 0.35 }) {
    const bubble = (random: () => number) => drop(500 + 900 * random(), { seconds: 0.06 });
    return layer(
      [hiss(hertz, to, seconds, 0.8, struck, 5), 0.7],
      [swarm(9, seconds * 0.7, 1.3, bubble, 13), 0.35],
    );
  },

  /** A biscuit: a burst of dry crumbs. */
  crunch(hertz, { seconds = 0.14 }) {
    const crumb = (random: () => number) =>
      hiss(hertz * (0.6 + random()), hertz * 0.6, 0.009, 1.5, struck, random() * 1e6);
    return swarm(26, seconds, 1.6, crumb, 17);
  },
} satisfies Record<string, Instrument>;

export type InstrumentName = keyof typeof instruments;
