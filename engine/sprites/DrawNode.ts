/*
 * Collects filled convex outlines in the node's own space and draws them in one colour each.
 * Polygons, rectangles and segments all end up as entries of one list, which stays until it is
 * cleared. For WebGL each outline is cut into triangles that sample a single white pixel, so they
 * can go through the same batches as pictures; for a 2D canvas it is filled as a path. Both ways
 * mix in the node's displayed colour and opacity at drawing time, so a change of tint needs no new
 * shapes.
 */
import { BlendFactor, renderState } from '../render/graphics';
import { type BatchRenderer, type RenderCommand, VERTEX_WORDS, VertexType } from '../render/RenderCommand';
import { Texture } from '../render/Texture';
import { changes } from '../scene/changes';
import type { Color, Point } from '../scene/geometry';
import { Node } from '../scene/Node';
import { setCanvasBlending, setCanvasTransform } from './canvasPictures';

interface Shape {
  /** A convex outline in the node's space, x and y in turn. */
  corners: number[];
  /**
   * The node's own copy, with parts from 0 to 255; a missing alpha counts as 255.
   */
  color: Color;
}

/** Triangles for one request of batch room, well below what is always left free. */
const MOST_CORNERS = 60;
/**
 * The source factor is ONE because `pack` has already multiplied the colours by alpha.
 */
const BLEND = { src: BlendFactor.ONE, dst: BlendFactor.ONE_MINUS_SRC_ALPHA };

/**
 * Shared by all nodes and made at the first draw, so loading the module needs no `document`.
 */
let white: Texture | undefined;
/** One white pixel lets plain colours share a batch with pictures. */
function whiteTexture(): Texture {
  if (!white) {
    const canvas = document.createElement('canvas');
    canvas.width = 1;
    canvas.height = 1;
    const context = canvas.getContext('2d')!;
    context.fillStyle = '#fff';
    context.fillRect(0, 0, 1, 1);
    white = Texture.fromImage(canvas);
  }
  return white;
}

/** Plain shapes: convex polygons and segments. */
export class DrawNode extends Node implements RenderCommand {
  programState = null;
  private shapes: Shape[] = [];

  constructor() {
    super();
    this.renderCommand = this;
  }

  clear(): void {
    this.shapes = [];
    changes.picture = true;
  }

  /**
   * The fill goes in first, so the outline lies on top of it. It needs three points or more, and
   * they must form a convex outline, as it is drawn as a fan. The outline closes itself: the
   * remainder leads from the last point back to the first.
   */
  drawPoly(points: readonly Point[], fill: Color | null, lineWidth: number, line: Color): void {
    if (fill && points.length > 2) this.add(fill, points);
    if (lineWidth <= 0) return;
    for (let i = 0; i < points.length; i++) {
      this.drawSegment(points[i]!, points[(i + 1) % points.length]!, lineWidth, line);
    }
  }
  /**
   * The line colour falls back to the fill, so an outline without a fill needs a colour of its
   * own.
   */
  drawRect(from: Point, to: Point, fill: Color | null, lineWidth = 0, line: Color = fill!): void {
    this.drawPoly([from, { x: to.x, y: from.y }, to, { x: from.x, y: to.y }], fill, lineWidth, line);
  }
  /** The ends reach half the width beyond the points, so that the corners of an outline close. */
  drawSegment(from: Point, to: Point, width: number, color: Color): void {
    // (x, y) is half the width along the segment and (-y, x) the same across it. From (0, 0) to
    // (10, 0) with width 2 the corners are (-1, 1), (-1, -1), (11, -1) and (11, 1).
    const length = Math.hypot(to.x - from.x, to.y - from.y);
    const half = width / 2;
    // A segment without length has no direction and would divide by zero; it becomes a square as
    // wide as the line.
    const x = length ? ((to.x - from.x) / length) * half : half;
    const y = length ? ((to.y - from.y) / length) * half : 0;
    this.add(color, [
      { x: from.x - x - y, y: from.y - y + x },
      { x: from.x - x + y, y: from.y - y - x },
      { x: to.x + x + y, y: to.y + y - x },
      { x: to.x + x - y, y: to.y + y + x },
    ]);
  }

  /**
   * Returns 0 because the vertices are already counted in the loop, part by part.
   */
  uploadData(
    renderer: BatchRenderer,
    floats: Float32Array,
    words: Uint32Array,
    textureIndices: Float32Array,
  ): number {
    if (this.displayedOpacity === 0) return 0;
    const { a, b, c, d, tx, ty } = this.worldTransform;
    for (let i = 0; i < this.shapes.length; i++) {
      const { corners, color } = this.shapes[i]!;
      const packed = this.pack(color);
      // A fan around the first corner, in parts that surely fit.
      for (let first = 2; first < corners.length - 2; first += MOST_CORNERS * 2) {
        // Room is asked for again for each part, as the offset of the last one is used up. 100
        // points make 98 triangles, in parts of 60 and 38.
        const slot = renderer.batchTexture(this, whiteTexture(), BLEND, null);
        const { texId, vertexOffset } = slot;
        const last = Math.min(first + MOST_CORNERS * 2, corners.length - 2);
        let vertex = vertexOffset;
        for (let corner = first; corner < last; corner += 2) {
          for (let k = 0; k < 3; k++) {
            // Each triangle takes the first corner, the current one and the next. The loops stop
            // one corner before the end, so the next one exists.
            const from = k === 0 ? 0 : corner + (k - 1) * 2;
            const x = corners[from]!;
            const y = corners[from + 1]!;
            const at = vertex * VERTEX_WORDS;
            floats[at] = a * x + c * y + tx;
            floats[at + 1] = b * x + d * y + ty;
            floats[at + 2] = this.vertexZ;
            words[at + 3] = packed;
            // The middle of the white pixel, so the texture leaves the colour as it is.
            floats[at + 4] = 0.5;
            floats[at + 5] = 0.5;
            textureIndices[vertex++] = texId;
          }
        }
        // Has to come before room for the next part is requested, so that the batch knows these
        // vertices are taken.
        renderer._increaseBatchingSize(vertex - vertexOffset, VertexType.TRIANGLE);
      }
    }
    return 0;
  }

  rendering(context: CanvasRenderingContext2D, scaleX: number, scaleY: number): void {
    if (this.displayedOpacity === 0) return;
    setCanvasTransform(context, this.worldTransform, scaleX, scaleY);
    const { displayedColor: tint } = this;
    for (const { corners, color } of this.shapes) {
      setCanvasBlending(context, BLEND, (this.displayedOpacity * (color.a ?? 255)) / 255);
      const [r, g, b] = [color.r * tint.r, color.g * tint.g, color.b * tint.b].map((part) => part / 255);
      context.fillStyle = `rgb(${r},${g},${b})`;
      context.beginPath();
      // The canvas's y runs down and the node's up, hence the minus. The first `lineTo` of an
      // empty path only sets its start, and `fill` closes the outline.
      for (let i = 0; i < corners.length; i += 2) context.lineTo(corners[i]!, -corners[i + 1]!);
      context.fill();
    }
    renderState.drawCalls += this.shapes.length;
  }

  /**
   * Copies the points and the colour, so the caller may reuse its objects afterwards.
   */
  private add(color: Color, points: readonly Point[]): void {
    this.shapes.push({ corners: points.flatMap(({ x, y }) => [x, y]), color: { ...color } });
    changes.picture = true;
  }

  /**
   * Packs red into the lowest byte and alpha into the highest, with the colours multiplied by
   * alpha. Full red with alpha 128 on an untinted, opaque node gives about 128 in both the red and
   * the alpha byte. The shift can make the number negative; the unsigned array stores the same
   * bits.
   */
  private pack(color: Color): number {
    const { displayedColor: tint } = this;
    const alpha = (this.displayedOpacity * (color.a ?? 255)) / 255;
    const k = alpha / 255 / 255;
    const blue = color.b * tint.b * k;
    const green = color.g * tint.g * k;
    return (alpha << 24) | (blue << 16) | (green << 8) | (color.r * tint.r * k);
  }
}
