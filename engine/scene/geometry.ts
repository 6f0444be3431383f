export interface Point {
  x: number;
  y: number;
}
export interface Size {
  width: number;
  height: number;
}
export interface Rect extends Point, Size {}
export interface Color {
  r: number;
  g: number;
  b: number;
  a?: number;
}
/** x' = a x + c y + tx, y' = b x + d y + ty */
export interface Matrix {
  a: number;
  b: number;
  c: number;
  d: number;
  tx: number;
  ty: number;
}

export const point = (x = 0, y = 0): Point => ({ x, y });
export const size = (width = 0, height = 0): Size => ({ width, height });
export const rect = (x = 0, y = 0, width = 0, height = 0): Rect => ({ x, y, width, height });
export const color = (r: number, g: number, b: number, a = 255): Color => ({ r, g, b, a });
export const identity = (): Matrix => ({ a: 1, b: 0, c: 0, d: 1, tx: 0, ty: 0 });

export function rectContains(r: Rect, p: Point): boolean {
  return p.x >= r.x && p.x <= r.x + r.width && p.y >= r.y && p.y <= r.y + r.height;
}

export function transformPoint(m: Matrix, p: Point, out: Point = { x: 0, y: 0 }): Point {
  const { x, y } = p;
  out.x = m.a * x + m.c * y + m.tx;
  out.y = m.b * x + m.d * y + m.ty;
  return out;
}

/** The transform that does `first`, then `then`. `out` may be one of the two. */
export function multiply(first: Matrix, then: Matrix, out: Matrix = identity()): Matrix {
  const { a, b, c, d, tx, ty } = first;
  const { a: ta, b: tb, c: tc, d: td, tx: ttx, ty: tty } = then;
  out.a = a * ta + b * tc;
  out.b = a * tb + b * td;
  out.c = c * ta + d * tc;
  out.d = c * tb + d * td;
  out.tx = tx * ta + ty * tc + ttx;
  out.ty = tx * tb + ty * td + tty;
  return out;
}

/** A flattened transform (scale 0) has no inverse: everything then maps to one point instead of to NaN. */
export function invert(m: Matrix, out: Matrix = identity()): Matrix {
  const { a, b, c, d, tx, ty } = m;
  const determinant = a * d - b * c;
  const k = determinant === 0 ? 0 : 1 / determinant;
  out.a = k * d;
  out.b = -k * b;
  out.c = -k * c;
  out.d = k * a;
  out.tx = k * (c * ty - d * tx);
  out.ty = k * (b * tx - a * ty);
  return out;
}

/** The upright box around the transformed rectangle. */
export function transformRect(m: Matrix, r: Rect): Rect {
  const right = r.x + r.width;
  const top = r.y + r.height;
  const x1 = m.a * r.x + m.c * r.y;
  const x2 = m.a * right + m.c * r.y;
  const x3 = m.a * r.x + m.c * top;
  const x4 = m.a * right + m.c * top;
  const y1 = m.b * r.x + m.d * r.y;
  const y2 = m.b * right + m.d * r.y;
  const y3 = m.b * r.x + m.d * top;
  const y4 = m.b * right + m.d * top;
  const x = Math.min(x1, x2, x3, x4);
  const y = Math.min(y1, y2, y3, y4);
  return {
    x: x + m.tx,
    y: y + m.ty,
    width: Math.max(x1, x2, x3, x4) - x,
    height: Math.max(y1, y2, y3, y4) - y,
  };
}

/** The same turn in degrees between -180 and 180. */
export function shorterWay(degrees: number): number {
  return degrees - 360 * Math.round(degrees / 360);
}
