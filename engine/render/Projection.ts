import { identity, type Matrix } from '../scene/geometry';

/** Depths from -1024 to 1024 are drawn. */
const DEPTH = 1024;

const UNCHANGED = identity();

/** Takes design units to the target of the drawing. Its version tells each program whether it has the latest. */
export class Projection {
  readonly matrix = new Float32Array(16);
  version = 0;
  private readonly stack: Float32Array[] = [];

  /** Shows 0..width and 0..height, after the transform if there is one. */
  load(width: number, height: number, transform: Readonly<Matrix> = UNCHANGED): void {
    const { a, b, c, d, tx, ty } = transform;
    const m = this.matrix;
    const x = 2 / width;
    const y = 2 / height;
    m.fill(0);
    m[0] = a * x;
    m[1] = b * y;
    m[4] = c * x;
    m[5] = d * y;
    m[10] = -1 / DEPTH;
    m[12] = tx * x - 1;
    m[13] = ty * y - 1;
    m[15] = 1;
    this.version++;
  }
  push(): void {
    this.stack.push(this.matrix.slice());
  }
  pop(): void {
    const last = this.stack.pop();
    if (last) this.matrix.set(last);
    this.version++;
  }
}
