import { RATE } from './waves';

/** A strip of stereo sound. On a loop, what rings past the end goes on at the start. */
export class Tape {
  readonly left: Float32Array;
  readonly right: Float32Array;

  constructor(
    seconds: number,
    private readonly isLoop = false,
  ) {
    this.left = new Float32Array(Math.round(seconds * RATE));
    this.right = new Float32Array(this.left.length);
  }

  /** `pan` from -1 (left) to 1 (right). */
  lay(samples: Float32Array, seconds: number, level: number, pan = 0): void {
    const { left, right, isLoop } = this;
    const size = left.length;
    const start = Math.round(seconds * RATE);
    const end = isLoop ? samples.length : Math.min(samples.length, size - start);
    const toLeft = level * Math.cos(((pan + 1) * Math.PI) / 4);
    const toRight = level * Math.sin(((pan + 1) * Math.PI) / 4);
    let at = start % size;
    for (let i = 0; i < end; i++) {
      left[at]! += samples[i]! * toLeft;
      right[at]! += samples[i]! * toRight;
      if (++at === size) at = 0;
    }
  }

  /** Fades the first and the last seconds, so that neither end clicks. */
  fade(first: number, last: number): void {
    for (const samples of [this.left, this.right]) {
      for (let i = 0; i < first * RATE; i++) samples[i]! *= i / (first * RATE);
      for (let i = 0; i < last * RATE; i++) samples[samples.length - 1 - i]! *= i / (last * RATE);
    }
  }

  /** A small wooden room: crossed echoes that fade within `fade` seconds. */
  room(wet: number, fade: number): void {
    const { left, right, isLoop } = this;
    const dryLeft = left.slice();
    const dryRight = right.slice();
    const echoes = [0.0113, 0.0167, 0.0213, 0.0271].map((seconds) => new Echo(seconds, fade));
    const [one, two, three, four] = echoes as [Echo, Echo, Echo, Echo];
    // The start of a loop hears its end, so the first round only fills the room.
    for (let round = isLoop ? 0 : 1; round < 2; round++) {
      for (let i = 0; i < left.length; i++) {
        const a = one.hear();
        const b = two.hear();
        const c = three.hear();
        const d = four.hear();
        one.send(a + b + c + d, dryLeft[i]!);
        two.send(a - b + c - d, dryRight[i]!);
        three.send(a + b - c - d, dryLeft[i]!);
        four.send(a - b - c + d, dryRight[i]!);
        if (round === 0) continue;
        left[i]! += wet * (a + c);
        right[i]! += wet * (b + d);
      }
    }
  }
}

/** One wall of the room: what is sent comes back later, softer and duller. */
class Echo {
  private readonly line: Float32Array;
  private readonly keep: number;
  private at = 0;
  private soft = 0;

  constructor(seconds: number, fade: number) {
    this.line = new Float32Array(Math.round(seconds * RATE));
    this.keep = 0.5 * 0.001 ** (this.line.length / RATE / fade);
  }

  hear(): number {
    this.soft += 0.45 * (this.line[this.at]! - this.soft);
    return this.soft;
  }

  send(echo: number, dry: number): void {
    this.line[this.at] = echo * this.keep + dry;
    if (++this.at === this.line.length) this.at = 0;
  }
}
