import { type GL, graphics } from './graphics';
import { BATCH_VERTEX_COUNT, VERTEX_WORDS } from './RenderCommand';
import {
  VERTEX_ATTRIB_COLOR,
  VERTEX_ATTRIB_POSITION,
  VERTEX_ATTRIB_TEX_COORDS,
  VERTEX_ATTRIB_TEX_ID,
} from './ShaderProgram';

const VERTEX_BYTES = VERTEX_WORDS * 4;
/**
 * Buffers are used in turn: one that the GPU still reads for an earlier draw would make the upload wait for it.
 */
const SETS = 8;

interface BufferSet {
  vertices: WebGLBuffer | null;
  textureIndices: WebGLBuffer | null;
  /** Vertices that the two have room for. */
  room: number;
}

/** Takes the written vertices to the GPU. */
export class VertexBuffers {
  private generation = -1;
  private readonly sets: BufferSet[] = [];
  private next = 0;
  private quadIndices: WebGLBuffer | null = null;
  private customIndices: WebGLBuffer | null = null;

  /** Without indices the vertices are quads, whose pattern the GPU holds already. */
  upload(
    gl: GL,
    floats: Float32Array,
    textureIndices: Float32Array,
    vertexCount: number,
    indices: Uint16Array | null,
    indexCount: number,
  ): void {
    if (this.generation !== graphics.generation) this.create(gl);
    const set = this.sets[this.next]!;
    this.next = (this.next + 1) % SETS;
    const grows = vertexCount > set.room;
    if (grows) set.room = Math.min(BATCH_VERTEX_COUNT, Math.max(1024, vertexCount * 2));

    gl.bindBuffer(gl.ARRAY_BUFFER, set.vertices);
    if (grows) gl.bufferData(gl.ARRAY_BUFFER, set.room * VERTEX_BYTES, gl.DYNAMIC_DRAW);
    write(gl, gl.ARRAY_BUFFER, floats, vertexCount * VERTEX_WORDS);
    gl.vertexAttribPointer(VERTEX_ATTRIB_POSITION, 3, gl.FLOAT, false, VERTEX_BYTES, 0);
    gl.vertexAttribPointer(VERTEX_ATTRIB_COLOR, 4, gl.UNSIGNED_BYTE, true, VERTEX_BYTES, 12);
    gl.vertexAttribPointer(VERTEX_ATTRIB_TEX_COORDS, 2, gl.FLOAT, false, VERTEX_BYTES, 16);

    gl.bindBuffer(gl.ARRAY_BUFFER, set.textureIndices);
    if (grows) gl.bufferData(gl.ARRAY_BUFFER, set.room * 4, gl.DYNAMIC_DRAW);
    write(gl, gl.ARRAY_BUFFER, textureIndices, vertexCount);
    gl.vertexAttribPointer(VERTEX_ATTRIB_TEX_ID, 1, gl.FLOAT, false, 4, 0);

    gl.bindBuffer(gl.ELEMENT_ARRAY_BUFFER, indices ? this.customIndices : this.quadIndices);
    if (indices) {
      gl.bufferData(gl.ELEMENT_ARRAY_BUFFER, indices.subarray(0, indexCount), gl.DYNAMIC_DRAW);
    }
  }

  private create(gl: GL): void {
    this.generation = graphics.generation;
    for (let i = 0; i < SETS; i++) {
      this.sets[i] = { vertices: gl.createBuffer(), textureIndices: gl.createBuffer(), room: 0 };
    }
    const quads = BATCH_VERTEX_COUNT / 4;
    const pattern = new Uint16Array(quads * 6);
    for (let quad = 0; quad < quads; quad++) {
      const corner = quad * 4;
      pattern.set([corner, corner + 1, corner + 2, corner + 2, corner + 1, corner + 3], quad * 6);
    }
    this.customIndices = gl.createBuffer();
    this.quadIndices = gl.createBuffer();
    gl.bindBuffer(gl.ELEMENT_ARRAY_BUFFER, this.quadIndices);
    gl.bufferData(gl.ELEMENT_ARRAY_BUFFER, pattern, gl.STATIC_DRAW);
  }
}

function write(gl: GL, target: number, data: Float32Array, length: number): void {
  // The newer form takes a part of the array without making a view of it.
  if ('texStorage2D' in gl) (gl as WebGL2RenderingContext).bufferSubData(target, 0, data, 0, length);
  else gl.bufferSubData(target, 0, data.subarray(0, length));
}
