/*
 * Draws a posed skeleton in one of two ways: as vertices written into the renderer's batch for the
 * GPU, or as parts cut out with clip paths on a 2D canvas. Both walk the slots in draw order, skip
 * those with nothing to show, let the attachment compute its points in the skeleton's space and
 * then apply the node's world transform. The canvas way hands data on through a shared rectangle,
 * so a slot's picture must be found just before its parts are drawn.
 */
import { BlendFactor, renderState } from '../render/graphics';
import {
  BATCH_VERTEX_COUNT,
  type BatchRenderer,
  type BlendFunc,
  VERTEX_WORDS,
  VertexType,
} from '../render/RenderCommand';
import type { Color, Rect } from '../scene/geometry';
import {
  type CanvasPicture,
  CanvasPictures,
  setCanvasBlending,
  setCanvasTransform,
} from '../sprites/canvasPictures';
import type { Attachment } from './attachments';
import type { Skeleton } from './Skeleton';
import type { BlendMode } from './SkeletonFile';
import { type Slot, vertexBuffer } from './SkeletonPose';

/** One skeleton writes many slots between two looks of the renderer at its room. */
const MOST_VERTICES = (BATCH_VERTEX_COUNT - 200) / 2;

const { ONE, SRC_ALPHA, DST_COLOR, ONE_MINUS_SRC_ALPHA, ONE_MINUS_SRC_COLOR } = BlendFactor;
const BLENDS: Record<BlendMode, [premultiplied: BlendFunc, plain: BlendFunc]> = {
  normal: [
    { src: ONE, dst: ONE_MINUS_SRC_ALPHA },
    { src: SRC_ALPHA, dst: ONE_MINUS_SRC_ALPHA },
  ],
  additive: [
    { src: ONE, dst: ONE },
    { src: SRC_ALPHA, dst: ONE },
  ],
  multiply: [
    { src: DST_COLOR, dst: ONE_MINUS_SRC_ALPHA },
    { src: DST_COLOR, dst: ONE_MINUS_SRC_ALPHA },
  ],
  screen: [
    { src: ONE, dst: ONE_MINUS_SRC_COLOR },
    { src: ONE, dst: ONE_MINUS_SRC_COLOR },
  ],
};

/**
 * A blend mode that the table lacks falls back to the node's own blending.
 */
function blendOf(node: Skeleton, slot: Slot, premultiplied: boolean): BlendFunc {
  return BLENDS[slot.data.blend]?.[premultiplied ? 0 : 1] ?? node.blendFunc;
}

/** The node's colour with those of the slot and its picture, packed for a vertex. */
function packTint(node: Skeleton, slot: Slot, { color: own }: Attachment, premultiplied: boolean): number {
  const { displayedColor: shown, displayedOpacity } = node;
  const { color } = slot;
  // Opacity counts to 255, the alphas of slot and picture to 1: opacity 255 with alphas 0.5 and 1
  // gives 0.5.
  const alpha = (displayedOpacity / 255) * color.a * own.a;
  const k = premultiplied ? alpha : 1;
  const r = shown.r * color.r * own.r * k;
  const g = shown.g * color.g * own.g * k;
  const b = shown.b * color.b * own.b * k;
  // Red lands in the lowest byte and alpha in the highest. The bit operators cut off fractions, so
  // 127.5 becomes 127, and a result that turns negative keeps its bits when stored in the
  // Uint32Array.
  return ((alpha * 255) << 24) | (b << 16) | (g << 8) | r;
}

function isVisible({ attachment, color }: Slot): boolean {
  return !!attachment && color.a > 0 && attachment.color.a > 0 && attachment.vertexCount > 0;
}

export function uploadSkeleton(
  node: Skeleton,
  premultiplied: boolean,
  renderer: BatchRenderer,
  floats: Float32Array,
  words: Uint32Array,
  textureIndices: Float32Array,
): void {
  const { worldTransform: m, vertexZ, programState } = node;
  const { drawOrder } = node.pose;
  for (let i = 0; i < drawOrder.length; i++) {
    const slot = drawOrder[i]!;
    if (!isVisible(slot)) continue;
    const attachment = slot.attachment!;
    const { vertexCount: count, uvs, triangles, region } = attachment;
    if (!region.texture.loaded) continue;
    const blend = blendOf(node, slot, premultiplied);
    let place = renderer.batchTexture(node, region.texture, blend, programState);
    // Drawing what has gathered makes room. The place must then be asked for anew, as the first
    // answer belongs to the batch just drawn.
    if (place.vertexOffset + count > MOST_VERTICES) {
      renderer._batchRendering();
      place = renderer.batchTexture(node, region.texture, blend, programState);
    }
    const { texId, vertexOffset } = place;
    const color = packTint(node, slot, attachment, premultiplied);
    const points = vertexBuffer(attachment);
    attachment.computeWorldVertices(slot, points);
    // One running index serves both arrays, so they have to be views of the same memory: position,
    // packed colour and texture coordinates fill six words per vertex.
    let at = vertexOffset * VERTEX_WORDS;
    for (let vertex = 0; vertex < count; vertex++) {
      // Quads go to the GPU as upper left, lower left, upper right, lower right.
      const corner = (triangles ? vertex : QUAD[vertex]!) * 2;
      const x = points[corner]!;
      const y = points[corner + 1]!;
      floats[at++] = m.a * x + m.c * y + m.tx;
      floats[at++] = m.b * x + m.d * y + m.ty;
      floats[at++] = vertexZ;
      words[at++] = color;
      floats[at++] = uvs[corner]!;
      floats[at++] = uvs[corner + 1]!;
      textureIndices[vertexOffset + vertex] = texId;
    }
    if (triangles) renderer._increaseBatchingSize(count, VertexType.CUSTOM, triangles);
    else renderer._increaseBatchingSize(count);
  }
}

const QUAD = [1, 0, 2, 3];
/**
 * Goes round the edge, as the clip path needs; the GPU's order would make the outline cross
 * itself.
 */
const QUAD_OUTLINE = [0, 1, 2, 3];

/** Shared by all parts while one of them is drawn. */
const part: Rect = { x: 0, y: 0, width: 0, height: 0 };
const tint: Color = { r: 0, g: 0, b: 0, a: 255 };

/** The page, or a copy of the slot's part of it in the colour that the slot has now. */
function findPicture({ displayedColor: shown }: Skeleton, slot: Slot, attachment: Attachment): CanvasPicture {
  const { region, color: own } = attachment;
  const { texture, page, rotate } = region;
  // The texture may differ in size from what the atlas states: a page 64 wide with a texture of 32
  // pixels gives 0.5, and a region at x 2 then starts at pixel 1.
  const scale = texture.pixelWidth / page.width;
  part.x = region.x * scale;
  part.y = region.y * scale;
  // A rotated region lies on its side in the page, so 10 by 20 takes up 20 by 10 there.
  part.width = (rotate ? region.height : region.width) * scale;
  part.height = (rotate ? region.width : region.height) * scale;
  tint.r = shown.r * slot.color.r * own.r;
  tint.g = shown.g * slot.color.g * own.g;
  tint.b = shown.b * slot.color.b * own.b;
  slot.pictures ??= new CanvasPictures();
  return slot.pictures.get(texture, part, tint, false);
}

/** Without a GPU each part is cut out of the page, or out of a copy in its colour. */
export function drawSkeleton(
  node: Skeleton,
  context: CanvasRenderingContext2D,
  scaleX: number,
  scaleY: number,
): void {
  for (const slot of node.pose.drawOrder) {
    const { attachment } = slot;
    if (!attachment || !isVisible(slot) || !attachment.region.texture.image) continue;
    setCanvasBlending(
      context,
      blendOf(node, slot, true),
      node.displayedOpacity * slot.color.a * attachment.color.a,
    );
    const points = vertexBuffer(attachment);
    attachment.computeWorldVertices(slot, points);
    const picture = findPicture(node, slot, attachment);
    const { triangles } = attachment;
    const corners = triangles ? 3 : 4;
    const outlines = triangles ?? QUAD_OUTLINE;
    for (let first = 0; first < outlines.length; first += corners) {
      setCanvasTransform(context, node.worldTransform, scaleX, scaleY);
      drawPart(context, picture, attachment, points, outlines, first, corners);
    }
  }
}

/** Draws what of the page lies between three or four corners, bent to where the first three have gone. */
function drawPart(
  context: CanvasRenderingContext2D,
  picture: CanvasPicture,
  { uvs, region }: Attachment,
  points: Float32Array,
  outlines: ArrayLike<number>,
  start: number,
  corners: number,
): void {
  const first = outlines[start]! * 2;
  const second = outlines[start + 1]! * 2;
  const third = outlines[start + 2]! * 2;
  const { pixelWidth, pixelHeight } = region.texture;
  // Pixels of the page, and where they go; the canvas counts y downwards.
  const u = uvs[first]! * pixelWidth;
  const v = uvs[first + 1]! * pixelHeight;
  const u1 = uvs[second]! * pixelWidth - u;
  const v1 = uvs[second + 1]! * pixelHeight - v;
  const u2 = uvs[third]! * pixelWidth - u;
  const v2 = uvs[third + 1]! * pixelHeight - v;
  // Twice the signed area of the first three corners in the page. At zero there is nothing to
  // show, and the divisions below would have no result.
  const area = u1 * v2 - u2 * v1;
  if (area === 0) return;
  const x = points[first]!;
  const y = -points[first + 1]!;
  const x1 = points[second]! - x;
  const y1 = -points[second + 1]! - y;
  const x2 = points[third]! - x;
  const y2 = -points[third + 1]! - y;
  // Solves for the matrix that carries both edges from the page to their new places. Edges (10, 0)
  // and (0, 10) that become (20, 0) and (0, 20) give an area of 100, so a and d are 20 * 10 / 100
  // = 2, and b and c are 0.
  const a = (x1 * v2 - x2 * v1) / area;
  const b = (y1 * v2 - y2 * v1) / area;
  const c = (x2 * u1 - x1 * u2) / area;
  const d = (y2 * u1 - y1 * u2) / area;
  context.save();
  context.beginPath();
  for (let i = start; i < start + corners; i++) {
    const corner = outlines[i]! * 2;
    context.lineTo(points[corner]!, -points[corner + 1]!);
  }
  // The clip comes before the transform because its path is in the skeleton's space, while the
  // image is placed in pixels of the page. Clips only ever shrink, so without the restore below
  // the next triangle would be cut to the overlap.
  context.clip();
  context.transform(a, b, c, d, x - a * u - c * v, y - b * u - d * v);
  // Puts the part's spot in the picture onto its spot in the page, which is where the matrix
  // expects it.
  context.drawImage(picture.image, part.x - picture.x, part.y - picture.y);
  context.restore();
  renderState.drawCalls++;
}
