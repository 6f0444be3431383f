import type { Matrix } from '../scene/geometry';
import { type AtlasRegion, writeRegionUv } from './SkeletonAtlas';
import type { AttachmentRecord } from './SkeletonFile';
import type { Slot } from './SkeletonPose';
import { readTint, type Tint } from './Tint';

const RADIANS = Math.PI / 180;

/** A picture that a slot can show. */
export interface Attachment {
  /** The key under which its slot asks for it. */
  readonly name: string;
  readonly path: string;
  readonly region: AtlasRegion;
  readonly color: Tint;
  readonly uvs: Float32Array;
  readonly vertexCount: number;
  /** Nothing for a quad, whose corners are: lower left, upper left, upper right, lower right. */
  readonly triangles: Uint16Array | null;
  /** Writes x and y of each vertex, in the skeleton's space. */
  computeWorldVertices(slot: Slot, out: Float32Array): void;
}

/** A whole picture, fixed to one bone. */
export class RegionAttachment implements Attachment {
  readonly color: Tint;
  readonly uvs = new Float32Array(8);
  readonly vertexCount = 4;
  readonly triangles = null;
  /** The corners, in the bone's space. */
  private readonly corners = new Float32Array(8);

  constructor(
    readonly name: string,
    readonly path: string,
    readonly region: AtlasRegion,
    record: AttachmentRecord,
  ) {
    const { x = 0, y = 0, rotation = 0, scaleX = 1, scaleY = 1 } = record;
    const { width = region.originalWidth, height = region.originalHeight } = record;
    this.color = readTint(record.color);
    // The box of what is left of the picture after trimming.
    const pixelX = (width / region.originalWidth) * scaleX;
    const pixelY = (height / region.originalHeight) * scaleY;
    const left = (region.offsetX - region.originalWidth / 2) * pixelX;
    const bottom = (region.offsetY - region.originalHeight / 2) * pixelY;
    const right = left + region.width * pixelX;
    const top = bottom + region.height * pixelY;
    const cosine = Math.cos(rotation * RADIANS);
    const sine = Math.sin(rotation * RADIANS);
    const uLeft = region.offsetX / region.originalWidth;
    const uRight = uLeft + region.width / region.originalWidth;
    const vBottom = 1 - region.offsetY / region.originalHeight;
    const vTop = vBottom - region.height / region.originalHeight;
    const put = (corner: number, cornerX: number, cornerY: number, u: number, v: number) => {
      this.corners[corner * 2] = cornerX * cosine - cornerY * sine + x;
      this.corners[corner * 2 + 1] = cornerX * sine + cornerY * cosine + y;
      writeRegionUv(this.uvs, corner * 2, region, u, v);
    };
    put(0, left, bottom, uLeft, vBottom);
    put(1, left, top, uLeft, vTop);
    put(2, right, top, uRight, vTop);
    put(3, right, bottom, uRight, vBottom);
  }

  computeWorldVertices(slot: Slot, out: Float32Array): void {
    const { corners } = this;
    const { a, b, c, d, tx, ty } = slot.bone.world;
    for (let i = 0; i < 8; i += 2) {
      const x = corners[i]!;
      const y = corners[i + 1]!;
      out[i] = a * x + c * y + tx;
      out[i + 1] = b * x + d * y + ty;
    }
  }
}

/** The points of a mesh: fixed to the slot's bone, or pulled by several bones with weights. */
export interface MeshShape {
  readonly uvs: readonly number[];
  readonly triangles: Uint16Array;
  /** x and y for each vertex; for weighted ones x, y and weight for each of its bones. */
  readonly points: Float32Array;
  /** For each vertex the number of its bones and their indices; nothing without weights. */
  readonly bones: Uint16Array | null;
}

export function readMeshShape({ uvs = [], triangles = [], vertices = [] }: AttachmentRecord): MeshShape {
  if (vertices.length === uvs.length) {
    return { uvs, triangles: Uint16Array.from(triangles), points: Float32Array.from(vertices), bones: null };
  }
  const bones: number[] = [];
  const points: number[] = [];
  for (let at = 0; at < vertices.length; ) {
    const count = vertices[at++]!;
    bones.push(count);
    for (const end = at + count * 4; at < end; at += 4) {
      bones.push(vertices[at]!);
      points.push(vertices[at + 1]!, vertices[at + 2]!, vertices[at + 3]!);
    }
  }
  return {
    uvs,
    triangles: Uint16Array.from(triangles),
    points: Float32Array.from(points),
    bones: Uint16Array.from(bones),
  };
}

/** A picture on a net of triangles that bones and timelines bend. */
export class MeshAttachment implements Attachment {
  readonly color: Tint;
  readonly uvs: Float32Array;
  readonly vertexCount: number;
  readonly triangles: Uint16Array;

  constructor(
    readonly name: string,
    readonly path: string,
    readonly region: AtlasRegion,
    record: AttachmentRecord,
    /** Shared with linked meshes: timelines that bend the one bend the others. */
    readonly shape: MeshShape,
  ) {
    this.color = readTint(record.color);
    this.triangles = shape.triangles;
    this.vertexCount = shape.uvs.length / 2;
    this.uvs = new Float32Array(shape.uvs.length);
    for (let i = 0; i < shape.uvs.length; i += 2) {
      writeRegionUv(this.uvs, i, region, shape.uvs[i]!, shape.uvs[i + 1]!);
    }
  }

  /** Numbers that a deform timeline gives: x and y for each point. */
  get deformLength(): number {
    const { points, bones } = this.shape;
    return bones ? (points.length / 3) * 2 : points.length;
  }

  computeWorldVertices(slot: Slot, out: Float32Array): void {
    const { points, bones } = this.shape;
    const deform = slot.deformOf(this);
    if (bones) this.pullVertices(slot, points, bones, deform, out);
    else {
      const { a, b, c, d, tx, ty } = slot.bone.world;
      for (let i = 0; i < points.length; i += 2) {
        const x = points[i]! + (deform ? deform[i]! : 0);
        const y = points[i + 1]! + (deform ? deform[i + 1]! : 0);
        out[i] = a * x + c * y + tx;
        out[i + 1] = b * x + d * y + ty;
      }
    }
  }

  private pullVertices(
    slot: Slot,
    points: Float32Array,
    bones: Uint16Array,
    deform: Float32Array | null,
    out: Float32Array,
  ): void {
    const poseBones = slot.pose.bones;
    let point = 0;
    let shift = 0;
    let written = 0;
    for (let at = 0; at < bones.length; ) {
      let worldX = 0;
      let worldY = 0;
      for (const end = at + bones[at]!; at < end; point += 3, shift += 2) {
        const m: Matrix = poseBones[bones[++at]!]!.world;
        const x = points[point]! + (deform ? deform[shift]! : 0);
        const y = points[point + 1]! + (deform ? deform[shift + 1]! : 0);
        const weight = points[point + 2]!;
        worldX += (m.a * x + m.c * y + m.tx) * weight;
        worldY += (m.b * x + m.d * y + m.ty) * weight;
      }
      at++;
      out[written++] = worldX;
      out[written++] = worldY;
    }
  }
}
