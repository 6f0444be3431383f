/**
 * Parses particle descriptions and simulates the particles in one flat float array.
 * readDescription turns loose keys into an emission with either a gravity or a radius part, and
 * that part decides what the last four numbers of a particle mean. `add` draws random values once
 * at birth and stores changes per second, so `move` only has to add them up. Living particles fill
 * the front of the array without gaps, and an index is good only until the next `move`. `read`,
 * `alpha` and `pack` hand the results to the drawing code.
 */
const RADIANS = Math.PI / 180;

/** A value and how far the particles' own may lie from it, either way. */
type Range = readonly [middle: number, variance: number];

/** How particles are born and move, from a description. Angles in degrees, colours from 0 to 1. */
export interface Emission {
  capacity: number;
  x: number;
  y: number;
  /** Seconds; below 0 without end. */
  duration: number;
  /** Particles a second. */
  rate: number;
  blendSource: number;
  blendDestination: number;
  angle: Range;
  life: Range;
  offsetX: Range;
  offsetY: Range;
  startColor: readonly Range[];
  endColor: readonly Range[];
  startSize: Range;
  endSize: Range;
  startSpin: Range;
  endSpin: Range;
  gravity: {
    x: number;
    y: number;
    speed: Range;
    radial: Range;
    tangential: Range;
    turnsToDirection: boolean;
  } | null;
  radius: { start: Range; end: Range; turn: Range } | null;
}

/** Reads what particle designers export; nothing when there is no usable mode. */
export function readDescription(description: Readonly<Record<string, unknown>>): Emission | undefined {
  // Missing keys and text that is no number become 0; numbers written as text are accepted.
  const number = (key: string) => Number(description[key]) || 0;
  const range = (key: string, variance = `${key}Variance`): Range => [number(key), number(variance)];
  // The variance comes before the part in the key: startColorRed goes with startColorVarianceRed.
  const colors = (key: string) =>
    ['Red', 'Green', 'Blue', 'Alpha'].map((part) => range(key + part, `${key}Variance${part}`));
  const capacity = Math.floor(number('maxParticles'));
  // Accepts 0 and "0" alike. A missing type becomes NaN and is refused below.
  const mode = Number.parseInt(String(description.emitterType), 10);
  if (capacity <= 0 || (mode !== 0 && mode !== 1)) return undefined;
  // Its middle value also sets the birth rate: 100 particles that live 2 seconds need 50 births a
  // second to keep the store about full. A middle of 0 or less gives a rate of 0, so nothing is
  // born.
  const life = range('particleLifespan');
  const isDirection = String(description.rotationIsDir).toLowerCase();
  return {
    capacity,
    x: number('sourcePositionx'),
    y: number('sourcePositiony'),
    duration: number('duration'),
    rate: life[0] > 0 ? capacity / life[0] : 0,
    blendSource: number('blendFuncSource'),
    blendDestination: number('blendFuncDestination'),
    angle: range('angle'),
    life,
    offsetX: [0, number('sourcePositionVariancex')],
    offsetY: [0, number('sourcePositionVariancey')],
    startColor: colors('startColor'),
    endColor: colors('finishColor'),
    startSize: range('startParticleSize'),
    endSize: range('finishParticleSize'),
    startSpin: range('rotationStart'),
    endSpin: range('rotationEnd'),
    gravity:
      mode === 0
        ? {
            x: number('gravityx'),
            y: number('gravityy'),
            speed: range('speed'),
            radial: range('radialAcceleration', 'radialAccelVariance'),
            tangential: range('tangentialAcceleration', 'tangentialAccelVariance'),
            turnsToDirection: isDirection === 'true' || isDirection === '1',
          }
        : null,
    radius:
      mode === 1
        ? { start: range('maxRadius'), end: [number('minRadius'), 0], turn: range('rotatePerSecond') }
        : null,
  };
}

/**
 * Evenly spread between middle minus variance and middle plus variance: [10, 3] gives values from
 * 7 up to 13.
 */
const pick = ([middle, variance]: Range) => middle + variance * (Math.random() * 2 - 1);
const clamp = (value: number) => Math.min(1, Math.max(0, value));

/** The numbers of one particle, one after the other in the list. */
const LIFE = 0;
const X = 1;
const Y = 2;
const BIRTH_X = 3;
const BIRTH_Y = 4;
/**
 * Four numbers, red, green, blue and alpha, as has COLOR_STEP, hence the gaps up to 9 and 13.
 */
const COLOR = 5;
const COLOR_STEP = 9;
const SIZE = 13;
const SIZE_STEP = 14;
const SPIN = 15;
const SPIN_STEP = 16;
/** Gravity: velocity and accelerations. Radius: angle, its step, radius, its step. */
const MOTION = 17;
/**
 * Must equal MOTION plus its four numbers; a new field has to raise it, or neighbouring particles
 * overwrite each other.
 */
const STRIDE = 21;

export class Particles {
  count = 0;
  private readonly data: Float32Array;
  private readonly shown = { x: 0, y: 0, size: 0, rotation: 0, birthX: 0, birthY: 0 };

  constructor(readonly capacity: number) {
    this.data = new Float32Array(capacity * STRIDE);
  }

  add(emission: Emission, birthX: number, birthY: number): void {
    // When full, the new particle is dropped and the living ones stay untouched.
    if (this.count >= this.capacity) return;
    const { data } = this;
    const at = this.count++ * STRIDE;
    // The steps below divide by this, so it must stay above 0 even when the variance reaches below
    // it.
    const life = Math.max(0.0001, pick(emission.life));
    data[at + LIFE] = life;
    data[at + X] = pick(emission.offsetX);
    data[at + Y] = pick(emission.offsetY);
    data[at + BIRTH_X] = birthX;
    data[at + BIRTH_Y] = birthY;
    for (let part = 0; part < 4; part++) {
      const start = clamp(pick(emission.startColor[part]!));
      data[at + COLOR + part] = start;
      // Change per second. From 1 to 0 over a life of 2 seconds the step is -0.5. Both ends are
      // clamped first, so the course between them stays within 0 to 1.
      data[at + COLOR_STEP + part] = (clamp(pick(emission.endColor[part]!)) - start) / life;
    }
    const size = Math.max(0, pick(emission.startSize));
    data[at + SIZE] = size;
    data[at + SIZE_STEP] = (Math.max(0, pick(emission.endSize)) - size) / life;
    const spin = pick(emission.startSpin);
    data[at + SPIN] = spin;
    data[at + SPIN_STEP] = (pick(emission.endSpin) - spin) / life;
    const angle = pick(emission.angle) * RADIANS;
    if (emission.gravity) {
      const speed = pick(emission.gravity.speed);
      // In this mode the angle is only the direction of the first velocity and is not stored.
      data[at + MOTION] = Math.cos(angle) * speed;
      data[at + MOTION + 1] = Math.sin(angle) * speed;
      data[at + MOTION + 2] = pick(emission.gravity.radial);
      data[at + MOTION + 3] = pick(emission.gravity.tangential);
    } else if (emission.radius) {
      const radius = pick(emission.radius.start);
      data[at + MOTION] = angle;
      data[at + MOTION + 1] = pick(emission.radius.turn) * RADIANS;
      data[at + MOTION + 2] = radius;
      data[at + MOTION + 3] = (pick(emission.radius.end) - radius) / life;
    }
  }

  move(emission: Emission, dt: number): void {
    const { data } = this;
    // `i` moves on only for survivors. If particle 1 of 5 dies, particle 4 is copied over it, the
    // count falls to 4, and index 1 is handled again, so the copied one gets its step in this pass
    // too.
    for (let i = 0; i < this.count; ) {
      const at = i * STRIDE;
      data[at + LIFE]! -= dt;
      if (data[at + LIFE]! <= 0) {
        // The last one takes the place; the order among particles does not show.
        this.count--;
        data.copyWithin(at, this.count * STRIDE, (this.count + 1) * STRIDE);
        continue;
      }
      if (emission.gravity) this.fall(at, emission.gravity, dt);
      else this.circle(at, dt);
      for (let part = 0; part < 4; part++) data[at + COLOR + part]! += data[at + COLOR_STEP + part]! * dt;
      // Rounding or a last long step could take a shrinking particle below 0, which would draw it
      // mirrored.
      data[at + SIZE] = Math.max(0, data[at + SIZE]! + data[at + SIZE_STEP]! * dt);
      data[at + SPIN]! += data[at + SPIN_STEP]! * dt;
      i++;
    }
  }

  /** One reused record; rotation in radians clockwise. */
  read(i: number): Readonly<typeof this.shown> {
    const { data, shown } = this;
    const at = i * STRIDE;
    // The record is overwritten by the next call, so take the values out before reading another
    // particle.
    shown.x = data[at + X]!;
    shown.y = data[at + Y]!;
    shown.birthX = data[at + BIRTH_X]!;
    shown.birthY = data[at + BIRTH_Y]!;
    shown.size = data[at + SIZE]!;
    shown.rotation = data[at + SPIN]! * RADIANS;
    return shown;
  }

  alpha(i: number): number {
    return clamp(this.data[i * STRIDE + COLOR + 3]!);
  }

  /** The colour word of a vertex. */
  pack(i: number, opacity: number, premultiplied: boolean): number {
    const { data } = this;
    const at = i * STRIDE + COLOR;
    // The node's opacity, from 0 to 1, scales alpha, and through `k` also the colours when they
    // are premultiplied.
    const alpha = this.alpha(i) * opacity;
    const k = 255 * (premultiplied ? alpha : 1);
    const blue = clamp(data[at + 2]!) * k;
    const green = clamp(data[at + 1]!) * k;
    // Alpha is in the top byte and red in the lowest; the bit operators cut off fractions.
    // Premultiplied red at alpha 0.5 gives 127 in both, 0x7F00007F. An alpha of 128 or more makes
    // the number negative, but a Uint32Array stores the same bits.
    return ((alpha * 255) << 24) | (blue << 16) | (green << 8) | (clamp(data[at]!) * k);
  }

  private fall(at: number, gravity: NonNullable<Emission['gravity']>, dt: number): void {
    const { data } = this;
    const x = data[at + X]!;
    const y = data[at + Y]!;
    // At the birthplace itself the distance is 0; dividing by 1 instead gives no direction rather
    // than NaN.
    const distance = Math.hypot(x, y) || 1;
    const outX = x / distance;
    const outY = y / distance;
    const radial = data[at + MOTION + 2]!;
    const tangential = data[at + MOTION + 3]!;
    // Radial acceleration points away from the birthplace, tangential a quarter turn
    // counterclockwise from that.
    const speedX = data[at + MOTION]! + (outX * radial - outY * tangential + gravity.x) * dt;
    const speedY = data[at + MOTION + 1]! + (outY * radial + outX * tangential + gravity.y) * dt;
    data[at + MOTION] = speedX;
    data[at + MOTION + 1] = speedY;
    // Uses the new velocity. With a speed of 100 upwards, gravity of -200 and a dt of 0.1, the
    // speed becomes 80 and y grows by 8.
    data[at + X] = x + speedX * dt;
    data[at + Y] = y + speedY * dt;
    // The minus turns a counterclockwise angle into the clockwise degrees kept here: flying
    // straight up gives -90.
    if (gravity.turnsToDirection) data[at + SPIN] = -Math.atan2(speedY, speedX) / RADIANS;
  }

  private circle(at: number, dt: number): void {
    const { data } = this;
    const angle = data[at + MOTION]! + data[at + MOTION + 1]! * dt;
    const radius = data[at + MOTION + 2]! + data[at + MOTION + 3]! * dt;
    data[at + MOTION] = angle;
    data[at + MOTION + 2] = radius;
    // Position follows from angle and radius alone, so the offsets picked at birth are
    // overwritten. Angle 0 with radius 50 lies at (-50, 0), left of the birthplace.
    data[at + X] = -Math.cos(angle) * radius;
    data[at + Y] = -Math.sin(angle) * radius;
  }
}
