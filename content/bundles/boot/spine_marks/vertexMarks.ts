/*
 * Hangs a coloured mark on a skeleton that has many mesh vertices, and only with certain resource
 * sets. `markVertices` counts the vertices, turns the count into a colour and stops when there is
 * none.
 */
import { type Color, color, type SkeletonFile, Sprite } from '#engine';
import { bundles, Layout, type Spine, styles, UI, vandrel } from '#game';

/** The resource files of test servers and of an own machine. */
const MARKED_SETS = ['highstaging', 'highstagingpng', 'highlocal'];
const MARKED_FROM = 400;
const RED_FROM = 2500;

/** Vertices of the heaviest skin. Only meshes count. */
export function countVertices({ skins = {} }: SkeletonFile): number {
  // `uvs` holds two numbers for each vertex, so half its length is the count; attachments without
  // `uvs` add nothing.
  const counts = Object.values(skins).map((skin) =>
    Object.values(skin)
      .flatMap((slot) => Object.values(slot))
      .reduce((sum, { uvs = [] }) => sum + uvs.length / 2, 0),
  );
  // The 0 keeps a file without skins from giving -Infinity.
  return Math.max(0, ...counts);
}

export function getVertexColor(vertices: number): Color | undefined {
  if (vertices < MARKED_FROM) return undefined;
  if (vertices >= RED_FROM) return color(255, 0, 0);
  const share = (vertices - MARKED_FROM) / (RED_FROM - MARKED_FROM);
  // Runs from green at 400 towards red: 1450 vertices are a share of 0.5 and give (163, 165, 69).
  // From 2500 on the colour is pure red.
  return color(Math.round(70 + 185 * share), Math.round(255 - 181 * share), Math.round(63 + 11 * share));
}

function areVerticesMarked(): boolean {
  const { resolutionName = '' } = vandrel.resolution;
  return MARKED_SETS.includes(resolutionName) && UI.ImageFont.IsApplicable(styles.FONTS.WHITE_TEXT!, '*');
}

/** A click on the mark hands the node to the browser's console. */
export function markVertices(node: Spine): void {
  if (!areVerticesMarked()) return;
  const vertices = countVertices(node.data);
  const tint = getVertexColor(vertices);
  if (!tint) return;
  const mark = new Sprite(bundles.spine_marks!.frames.verts_mark);
  mark.setColor(tint);
  UI.onClick(mark, () => console.log(`${node.jsonName}: ${vertices} vertices`, node));
  const marks = new Layout([mark], { direction: UI.VERTICAL });
  marks.name = 'vertexMarks';
  marks.setPosition(node.width, node.height);
  node.addChild(marks);
  node.vertexMarks = marks;
}
