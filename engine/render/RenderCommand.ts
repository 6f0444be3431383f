import type { Rect } from '../scene/geometry';
import type { BatchSlot } from './Batch';
import type { ProgramState } from './ProgramState';
import type { Texture } from './Texture';

/**
 * What draws one node. A drawable node is usually its own command: it implements this interface and sets
 * `this.renderCommand = this` in its constructor.
 *
 * A `uploadData` that draws a textured thing looks like this:
 *
 *     const { texId, vertexOffset } = renderer.batchTexture(this, texture, this.getBlendFunc(), this.programState);
 *     let at = vertexOffset * VERTEX_WORDS;
 *     floats[at++] = x; // world coordinates: `this.worldTransform` is up to date here
 *     floats[at++] = y;
 *     floats[at++] = this.vertexZ;
 *     words[at++] = packColor(this);
 *     floats[at++] = u;
 *     floats[at++] = v;
 *     textureIndices[vertexOffset] = texId; // … and the next vertices
 *     return 4;
 *
 * `renderer` is the `WebGLRenderer` that is handed in. Nothing here may allocate: it runs every frame.
 */
export interface RenderCommand {
  /** The program and its uniforms; null for the sprites' own, which shares batches with them. */
  programState: ProgramState | null;
  /**
   * WebGL: writes the vertices and returns how many. They are counted as quads of four (corners 0 1 2, 2 1 3).
   * Whoever draws triangles counts them itself with `renderer._increaseBatchingSize` and returns 0.
   */
  uploadData(
    renderer: BatchRenderer,
    floats: Float32Array,
    words: Uint32Array,
    textureIndices: Float32Array,
  ): number;
  /** Canvas: draws the node. The context's transform is free to be set; `scaleX` is pixels per design unit. */
  rendering(context: CanvasRenderingContext2D, scaleX: number, scaleY: number): void;
}

export interface BlendFunc {
  src: number;
  dst: number;
}

export const VertexType = { QUAD: 0, TRIANGLE: 1, CUSTOM: 2 } as const;
export type VertexType = (typeof VertexType)[keyof typeof VertexType];

/** Words of 32 bits for each vertex: x, y, z, packed colour, u, v. */
export const VERTEX_WORDS = 6;
export const BATCH_VERTEX_COUNT = 65000;

/** The renderer as commands see it. */
export interface BatchRenderer {
  /**
   * Joins the pending batch, which is drawn first when it can't take the texture, the blending or the program.
   * The answer is one reused record: read it before the next call.
   */
  batchTexture(
    command: RenderCommand,
    texture: Texture,
    blend: BlendFunc,
    state: ProgramState | null,
  ): Readonly<BatchSlot>;
  /** Draws and empties the pending batch. Ask `batchTexture` again afterwards: texture indices start anew. */
  _batchRendering(): void;
  /** Cuts off what lies outside the rectangle in world coordinates. Draw the pending batch first. */
  setScissor(rect: Readonly<Rect> | null): void;
  /** Counts written vertices. `CUSTOM` takes triangle indices relative to the first vertex written. */
  _increaseBatchingSize(count: number, type?: VertexType, indices?: ArrayLike<number>): void;
}
