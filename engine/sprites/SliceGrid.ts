import { renderState } from '../render/graphics';
import { VERTEX_WORDS } from '../render/RenderCommand';
import type { Matrix, Rect } from '../scene/geometry';
import type { CanvasPicture } from './canvasPictures';
import { originalSizeOf, type SpriteFrame, writeUv } from './frames';

export interface Insets {
  left: number;
  right: number;
  top: number;
  bottom: number;
}

/** Shared by all grids while one of them is filled or uploaded. */
const columns = new Float32Array(4);
const rows = new Float32Array(4);
const world = new Float32Array(32);

/** The borders of three cells along one axis; insets that don't fit shrink in proportion. */
function divide(out: Float32Array, length: number, first: number, last: number): void {
  const shrink = first + last > length ? length / (first + last) : 1;
  out[0] = 0;
  out[1] = first * shrink;
  out[2] = length - last * shrink;
  out[3] = length;
}

/** Two cells that share a pixel both cover it only in part, and let a hairline of the background through. */
function toWholePixel(at: number, scale: number, start: number): number {
  return (Math.round(at * scale + start) - start) / scale;
}

/** From the top left, each copy at the size of the picture. Leaves the context scaled. */
function fillWithCopies(
  context: CanvasRenderingContext2D,
  image: CanvasImageSource,
  density: number,
  { x, y, width, height }: Rect,
): void {
  context.translate(x, y);
  context.scale(1 / density, 1 / density);
  context.fillStyle = context.createPattern(image, 'repeat')!;
  context.fillRect(0, 0, width * density, height * density);
}

/** The points between which a stretched picture is drawn: 4 x 4 of them, or the 4 corners of a simple one. */
export class SliceGrid {
  /** Two floats a point, row by row from the bottom, each row from left to right. */
  readonly points = new Float32Array(32);
  readonly uvs = new Float32Array(32);
  private side = 4;

  /** Corners keep their size, edges stretch one way, the centre both ways. */
  fillSliced(frame: SpriteFrame, insets: Insets, width: number, height: number): void {
    const { rect } = frame;
    this.side = 4;
    divide(columns, width, insets.left, insets.right);
    divide(rows, height, insets.bottom, insets.top);
    const across = [0, insets.left, rect.width - insets.right, rect.width];
    const down = [rect.height, rect.height - insets.bottom, insets.top, 0];
    for (let point = 0; point < 16; point++) {
      const row = point >> 2;
      const column = point & 3;
      this.points[point * 2] = columns[column]!;
      this.points[point * 2 + 1] = rows[row]!;
      writeUv(this.uvs, point * 2, frame, across[column]!, down[row]!);
    }
  }

  /** The whole frame, with the room that trimming took. */
  fillSimple(frame: SpriteFrame, width: number, height: number): void {
    const { rect, offset } = frame;
    this.side = 2;
    const full = originalSizeOf(frame);
    const scaleX = width / full.width;
    const scaleY = height / full.height;
    const left = ((full.width - rect.width) / 2 + offset.x) * scaleX;
    const bottom = ((full.height - rect.height) / 2 + offset.y) * scaleY;
    for (let corner = 0; corner < 4; corner++) {
      const right = (corner & 1) * rect.width;
      const top = (corner >> 1) * rect.height;
      this.points[corner * 2] = left + right * scaleX;
      this.points[corner * 2 + 1] = bottom + top * scaleY;
      writeUv(this.uvs, corner * 2, frame, right, rect.height - top);
    }
  }

  /** Writes four vertices for each cell and returns how many. */
  upload(
    floats: Float32Array,
    words: Uint32Array,
    textureIndices: Float32Array,
    vertexOffset: number,
    texId: number,
    m: Readonly<Matrix>,
    z: number,
    color: number,
  ): number {
    const { points, uvs, side } = this;
    for (let i = 0; i < side * side * 2; i += 2) {
      const x = points[i]!;
      const y = points[i + 1]!;
      world[i] = m.a * x + m.c * y + m.tx;
      world[i + 1] = m.b * x + m.d * y + m.ty;
    }
    let vertex = vertexOffset;
    let at = vertexOffset * VERTEX_WORDS;
    for (let row = 0; row < side - 1; row++) {
      for (let column = 0; column < side - 1; column++) {
        for (let corner = 0; corner < 4; corner++) {
          const point = ((row + (corner >> 1)) * side + column + (corner & 1)) * 2;
          floats[at] = world[point]!;
          floats[at + 1] = world[point + 1]!;
          floats[at + 2] = z;
          words[at + 3] = color;
          floats[at + 4] = uvs[point]!;
          floats[at + 5] = uvs[point + 1]!;
          textureIndices[vertex++] = texId;
          at += VERTEX_WORDS;
        }
      }
    }
    return vertex - vertexOffset;
  }

  /** The context must have the transform of the node, which is given once more to find the pixels. */
  drawOnCanvas(
    context: CanvasRenderingContext2D,
    picture: CanvasPicture,
    frame: SpriteFrame,
    { a, b, c, d, tx, ty }: Readonly<Matrix>,
    scaleX: number,
    scaleY: number,
  ): void {
    const { points, side } = this;
    const isUpright = b === 0 && c === 0 && a !== 0 && d !== 0;
    for (let i = 0; i < side; i++) {
      const x = points[i * 2]!;
      const y = points[i * side * 2 + 1]!;
      const isInner = isUpright && i > 0 && i < side - 1;
      columns[i] = isInner ? toWholePixel(x, scaleX * a, scaleX * tx) : x;
      rows[i] = isInner ? toWholePixel(y, scaleY * d, scaleY * ty) : y;
    }
    for (let row = 0; row < side - 1; row++) {
      for (let column = 0; column < side - 1; column++) this.drawCell(context, picture, frame, column, row);
    }
    renderState.drawCalls += (side - 1) ** 2;
  }

  private drawCell(
    context: CanvasRenderingContext2D,
    { image, x, y }: CanvasPicture,
    { texture, rect }: SpriteFrame,
    column: number,
    row: number,
  ): void {
    const { uvs, side } = this;
    const from = (row * side + column) * 2;
    const to = from + (side + 1) * 2;
    const sourceX = uvs[from]! * texture.pixelWidth;
    const sourceY = uvs[to + 1]! * texture.pixelHeight;
    const sourceWidth = uvs[to]! * texture.pixelWidth - sourceX;
    const sourceHeight = uvs[from + 1]! * texture.pixelHeight - sourceY;
    const left = columns[column]!;
    const bottom = rows[row]!;
    const width = columns[column + 1]! - left;
    const height = rows[row + 1]! - bottom;
    if (sourceWidth <= 0 || sourceHeight <= 0 || width <= 0 || height <= 0) return;
    if (side === 2 && texture.repeats) {
      fillWithCopies(context, image, texture.density, { x: left, y: -bottom - height, width, height });
      return;
    }
    const atX = sourceX - rect.x + x;
    const atY = sourceY - rect.y + y;
    context.drawImage(image, atX, atY, sourceWidth, sourceHeight, left, -bottom - height, width, height);
  }
}
