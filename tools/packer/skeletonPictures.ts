import type { AttachmentRecord } from '../../engine/skeleton/SkeletonFile';
import type { Data } from './folders';
import type { Problems } from './problems';

type Skins = Record<string, Record<string, Record<string, AttachmentRecord>>>;
type Sizes = ReadonlyMap<string, { width: number; height: number }>;

const DRAWN = new Set([undefined, 'region', 'mesh', 'linkedmesh']);

/** Each picture that a skeleton draws, with the attachment that places it; nothing for data that is no skeleton. */
export function attachmentsOf(data: unknown): [picture: string, attachment: AttachmentRecord][] | undefined {
  const { skeleton, bones, skins } = (data ?? {}) as { skeleton?: unknown; bones?: unknown; skins?: Skins };
  if (!skeleton || !Array.isArray(bones)) return undefined;
  return Object.values(skins ?? {})
    .flatMap((slots) => Object.values(slots))
    .flatMap((slot) => Object.entries(slot))
    .filter(([, { type }]) => DRAWN.has(type))
    .map(([key, attachment]) => [attachment.path ?? attachment.name ?? key, attachment]);
}

/**
 * Gives the skeletons among the data the sizes of their pictures, all of which must stand in the same bundle, and
 * returns these pictures.
 */
export function fitSkeletons(data: ReadonlyMap<string, Data>, sizes: Sizes, problems: Problems): Set<string> {
  const found = new Set<string>();
  for (const { file, data: value } of data.values()) {
    for (const [picture, attachment] of attachmentsOf(value) ?? []) {
      const size = sizes.get(picture);
      if (!size) {
        problems.add(file, `shows the picture "${picture}", which is not in its bundle`);
        continue;
      }
      found.add(picture);
      if (attachment.type === 'mesh' && !attachment.vertices)
        Object.assign(attachment, stretch(size, attachment.width!));
      attachment.width ??= size.width;
      attachment.height ??= size.height;
    }
  }
  return found;
}

/** The net of a picture whose middle two units fill what it lacks in width: three quads side by side. */
function stretch({ width, height }: { width: number; height: number }, wanted: number): AttachmentRecord {
  const side = width / 2 - 1;
  const columns = [
    { x: -wanted / 2, u: 0 },
    { x: side - wanted / 2, u: side / width },
    { x: wanted / 2 - side, u: 1 - side / width },
    { x: wanted / 2, u: 1 },
  ];
  return {
    vertices: columns.flatMap(({ x }) => [x, -height / 2, x, height / 2]),
    uvs: columns.flatMap(({ u }) => [u, 1, u, 0]),
    triangles: [0, 2, 4].flatMap((first) => [first, first + 1, first + 2, first + 1, first + 3, first + 2]),
  };
}
