import { type GL, graphics, renderState } from './graphics';
import type { ProgramState } from './ProgramState';
import type { Projection } from './Projection';
import { BATCH_VERTEX_COUNT, type BlendFunc, VERTEX_WORDS, VertexType } from './RenderCommand';
import type { Texture } from './Texture';
import { VertexBuffers } from './VertexBuffers';

export interface BatchSlot {
  /** What the vertices must carry as their texture's index. */
  texId: number;
  /** Vertices already in the batch: where to start writing. */
  vertexOffset: number;
}

/** Room that is always left for a command that asks for a slot without saying how much it will write. */
const SPARE_VERTICES = 200;

/** Vertices that go to the GPU in one draw call: one blending, one program state, a few textures. */
export class Batch {
  readonly floats: Float32Array;
  readonly words: Uint32Array;
  readonly textureIndices = new Float32Array(BATCH_VERTEX_COUNT);
  readonly textures: Texture[] = [];
  blendSrc = -1;
  blendDst = -1;
  glProgramState: ProgramState | null = null;
  vertexCount = 0;

  private lastTexture: Texture | null = null;
  /** Textures keep their index with the number of the batch: a look-up a sprite would cost more than its corners. */
  private number = 1;
  private readonly slot: BatchSlot = { texId: 0, vertexOffset: 0 };
  private readonly buffers = new VertexBuffers();
  /** Filled once something other than quads has joined. */
  private readonly indices = new Uint16Array(BATCH_VERTEX_COUNT * 3);
  private indexCount = 0;
  private onlyQuads = true;

  constructor() {
    const memory = new ArrayBuffer(BATCH_VERTEX_COUNT * VERTEX_WORDS * 4);
    this.floats = new Float32Array(memory);
    this.words = new Uint32Array(memory);
  }

  /** Joins the batch; what is pending is drawn first when it can't take this in. */
  take(gl: GL, projection: Projection, texture: Texture, blend: BlendFunc, state: ProgramState): BatchSlot {
    const { slot } = this;
    if (
      this.glProgramState !== state ||
      this.blendSrc !== blend.src ||
      this.blendDst !== blend.dst ||
      this.vertexCount > BATCH_VERTEX_COUNT - SPARE_VERTICES
    ) {
      this.draw(gl, projection);
    } else if (texture === this.lastTexture) {
      slot.vertexOffset = this.vertexCount;
      return slot;
    }
    if (texture.batchNumber !== this.number) {
      if (this.textures.length >= state.program.textureCount) this.draw(gl, projection);
      texture.batchNumber = this.number;
      texture.batchIndex = this.textures.length;
      this.textures.push(texture);
    }
    this.glProgramState = state;
    this.blendSrc = blend.src;
    this.blendDst = blend.dst;
    this.lastTexture = texture;
    slot.texId = texture.batchIndex;
    slot.vertexOffset = this.vertexCount;
    return slot;
  }

  addQuads(vertexCount: number): void {
    if (!this.onlyQuads) this.indexQuads(this.vertexCount, vertexCount);
    this.vertexCount += vertexCount;
  }

  addTriangles(vertexCount: number, type: VertexType, given?: ArrayLike<number>): void {
    if (this.onlyQuads) {
      this.onlyQuads = false;
      this.indexQuads(0, this.vertexCount);
    }
    const { indices, vertexCount: first } = this;
    const count = type === VertexType.CUSTOM && given ? given.length : vertexCount;
    for (let i = 0; i < count; i++) {
      indices[this.indexCount++] = first + (type === VertexType.CUSTOM && given ? given[i]! : i);
    }
    this.vertexCount += vertexCount;
  }

  draw(gl: GL, projection: Projection): void {
    const { vertexCount, glProgramState: state } = this;
    if (vertexCount > 0 && state?.program.apply(gl, projection, state.uniforms)) {
      const { textures } = this;
      for (let unit = 0; unit < textures.length; unit++) textures[unit]!.bind(gl, unit);
      // Browsers warn of every sampler without a texture, also of those that no vertex asks for.
      for (let unit = textures.length; unit < state.program.textureCount; unit++) {
        if (!graphics.boundTextures[unit]) textures[0]!.bind(gl, unit);
      }
      gl.blendFunc(this.blendSrc, this.blendDst);
      const indices = this.onlyQuads ? null : this.indices;
      const count = this.onlyQuads ? (vertexCount / 4) * 6 : this.indexCount;
      this.buffers.upload(gl, this.floats, this.textureIndices, vertexCount, indices, count);
      gl.drawElements(gl.TRIANGLES, count, gl.UNSIGNED_SHORT, 0);
      renderState.drawCalls++;
    }
    this.clear();
  }

  clear(): void {
    this.vertexCount = 0;
    this.indexCount = 0;
    this.onlyQuads = true;
    this.textures.length = 0;
    this.number++;
    this.lastTexture = null;
    this.blendSrc = -1;
    this.blendDst = -1;
    this.glProgramState = null;
  }

  private indexQuads(first: number, vertexCount: number): void {
    const { indices } = this;
    for (let corner = first; corner < first + vertexCount; corner += 4) {
      const at = this.indexCount;
      indices[at] = corner;
      indices[at + 1] = corner + 1;
      indices[at + 2] = corner + 2;
      indices[at + 3] = corner + 2;
      indices[at + 4] = corner + 1;
      indices[at + 5] = corner + 3;
      this.indexCount = at + 6;
    }
  }
}
