import { join } from 'node:path';
import type { SkeletonFile } from '../../engine/skeleton/SkeletonFile';
import type { Folder } from '../packer/folders';
import { readFolders } from '../packer/folders';
import type { Problems } from '../packer/problems';
import { root } from '../paths';

export type Kind = 'frames' | 'jsons' | 'urls';

/** By the word for one of them, as in `{ bundle, frame }`. */
export const KINDS: Record<string, Kind> = { frame: 'frames', json: 'jsons', url: 'urls' };

/** What the content offers, under the names by which the game asks for it. */
export class Inventory {
  readonly folders: ReadonlyMap<string, Folder>;
  /** Effects of all bundles, by name. */
  readonly effects: ReadonlySet<string>;
  private readonly keys: ReadonlySet<string>;

  constructor(folders: ReadonlyMap<string, Folder>) {
    this.folders = folders;
    const all = [...folders.values()];
    this.effects = new Set(all.flatMap(({ data }) => Object.keys(data.get('effectsmap_json')?.data ?? {})));
    this.keys = new Set(all.flatMap((folder) => [...keysOf(folder)]));
  }

  static async read(problems: Problems): Promise<Inventory> {
    const sounds = { minify: false, makeSound: () => Promise.resolve(Buffer.alloc(0)) };
    return new Inventory(await readFolders(join(root, 'content/bundles'), sounds, problems));
  }

  /** Also what other folders pack into the bundle. */
  has(bundle: string, kind: Kind, key: string): boolean {
    return this.partsOf(bundle).some((folder) => tableOf(folder, kind).has(key));
  }

  /** In whatever bundle. */
  hasKey(key: string): boolean {
    return this.keys.has(key);
  }

  partsOf(bundle: string): Folder[] {
    return [...this.folders.values()].filter(
      ({ name, settings }) => name === bundle || settings.injectTo?.includes(bundle),
    );
  }

  /** The English texts of all bundles; the other languages must have the same keys. */
  texts(language = 'en'): Map<string, string> {
    const texts = new Map<string, string>();
    for (const folder of this.folders.values()) {
      for (const [key, text] of Object.entries(folder.texts.get(language)?.texts ?? {})) {
        texts.set(key, String(text));
      }
    }
    return texts;
  }

  /** A data item of that form, from the bundle or from what is packed into it. */
  skeleton(bundle: string, key: string): SkeletonFile | undefined {
    const [found] = this.partsOf(bundle).flatMap(({ data }) => data.get(key) ?? []);
    return found?.data as SkeletonFile | undefined;
  }

  /** Animations of all skeletons. */
  animations(): Set<string> {
    const data = [...this.folders.values()].flatMap((folder) => [...folder.data.values()]);
    return new Set(
      data.flatMap(({ data: value }) => {
        const { bones, animations } = (value ?? {}) as Partial<SkeletonFile>;
        return bones && animations ? Object.keys(animations) : [];
      }),
    );
  }

  /** Everything that could have been meant, for messages. */
  similar(key: string): string | undefined {
    const near = [...this.keys].map((known) => [distance(known, key), known] as const);
    const [best] = near.sort(([a], [b]) => a - b);
    return best && best[0] <= Math.max(2, key.length / 4) ? best[1] : undefined;
  }
}

function tableOf({ pictures, data, files }: Folder, kind: Kind): ReadonlyMap<string, unknown> {
  return kind === 'frames' ? pictures : kind === 'jsons' ? data : files;
}

function* keysOf({ pictures, data, files }: Folder): Iterable<string> {
  yield* pictures.keys();
  yield* data.keys();
  yield* files.keys();
}

/** How many letters must change to make one word of the other. */
function distance(a: string, b: string): number {
  if (Math.abs(a.length - b.length) > 6) return 99;
  let row = Array.from({ length: b.length + 1 }, (_, i) => i);
  for (let i = 1; i <= a.length; i++) {
    const next = [i];
    for (let j = 1; j <= b.length; j++) {
      next[j] = Math.min(next[j - 1]! + 1, row[j]! + 1, row[j - 1]! + (a[i - 1] === b[j - 1] ? 0 : 1));
    }
    row = next;
  }
  return row[b.length]!;
}
