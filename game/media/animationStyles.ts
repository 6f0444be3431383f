/**
 * Sizes and times of the animations, in units of the scene. The style tables take them in and fit them to the screen,
 * so read them when an animation is made.
 */
export const COLLECT_ANIMATION = {
  /** How far a flight may bow sideways. */
  height: 700,
  /** Units a second. */
  speed: 2600,
};

/** Coins of a cloud that stand on one ellipse. */
export interface CoinRing {
  radiusX: number;
  radiusY: number;
  count: number;
  scale: number;
  /** Degrees. */
  baseAngle?: number;
}

const CENTER = { x: { align: 'center' }, y: { align: 'center' } } as const;

/** The sizes of a coin cloud; its tables have one entry for each. */
export const CoinCloud = { SMALL: 0, MEDIUM: 1, BIG: 2 } as const;

const rings = (...list: [radiusX: number, radiusY: number, count: number, scale: number][]): CoinRing[] =>
  list.map(([radiusX, radiusY, count, scale]) => ({ radiusX, radiusY, count, scale }));

export const STANDART_ANIMATIONS = {
  squeezeJump: { jumpHeight: 180 },
  shake: { dx: 1, dy: 1 },
  shift: { shift: 25 },
  hovering: { offsetY: 25, particles: CENTER },
  jumpCollect: {
    jump: {
      height: 200,
      right: { x1: 50, x2: 150, y1: -50, y2: -100 },
      left: { x1: -50, x2: -150, y1: -50, y2: -100 },
      both: { x1: -50, x2: 50, y1: -50, y2: -100 },
    },
  },
  coinCloud: {
    text: { scale: 1, position: CENTER },
    sparks: { position: CENTER },
    coins: [
      rings([80, 80, 6, 1]),
      rings([40, 40, 8, 0.8], [15, 15, 3, 1]),
      rings([100, 140, 16, 0.8], [70, 98, 12, 1], [40, 55, 6, 1.3]),
    ],
    showTextTime: [0.6, 1, 1],
  },
  showUp: { fromBottom: { x: 0, y: -35 } },
};
