import {
  loader,
  Skeleton,
  type SkeletonAtlas,
  type SkeletonData,
  type SkeletonFile,
  TextAtlas,
} from '#engine';
import { bundles } from '../bundles/catalogue';
import { VirtualJson } from '../bundles/VirtualJson';
import { vandrel } from '../vandrel';

declare module '../hud/skins/SkinManager' {
  interface SkinSlots {
    spine: VirtualJson;
  }
}

/** A data item of a bundle, or the key of a file that was loaded for itself. */
export type SkeletonSource = VirtualJson | string;

/** What the first node leaves on the handle for the later ones. It goes with the bundle. */
export interface CachedSkeleton {
  data: SkeletonData;
  atlas: true;
}

/** The handle that holds the data; one of a bundle that nobody has loaded stays as it is. */
export function resolveSkeleton<T extends SkeletonSource>(source: T): T {
  if (!(source instanceof VirtualJson) || !source.isLoaded()) return source;
  return (source.resolve() as T | undefined) ?? source;
}

/** The file as the bundle holds it; nothing while it is not loaded. */
export function findSkeletonFile(source: SkeletonSource): SkeletonFile | undefined {
  const found = resolveSkeleton(source);
  if (found instanceof VirtualJson) return found.getJson<SkeletonFile | undefined>();
  return loader.get(found) as SkeletonFile | undefined;
}

export function findCached(source: SkeletonSource): CachedSkeleton | undefined {
  return source instanceof VirtualJson ? source.getCachedData<CachedSkeleton | undefined>() : undefined;
}

export function hasAnimation(name: string, source: SkeletonSource): boolean {
  return name in (findSkeletonFile(source)?.animations ?? {});
}

export function hasSkin(name: string, source: SkeletonSource): boolean {
  return name in (findSkeletonFile(source)?.skins ?? {});
}

/** The one that the active skins show in its place. */
export function chooseBySkin(json: VirtualJson): VirtualJson {
  return vandrel.skins.getSlot('spine', { json })!;
}

/** Parses a file once for each load of its bundle. */
export function createSkeleton(source: SkeletonSource, givenAtlas?: SkeletonAtlas | string): Skeleton {
  const atlas = findAtlas(source, givenAtlas);
  try {
    const skeleton = new Skeleton(findCached(source)?.data ?? findSkeletonFile(source)!, atlas);
    if (source instanceof VirtualJson) source.setCachedData({ data: skeleton.data, atlas: true });
    return skeleton;
  } catch (error) {
    console.error(error);
    const path = vandrel.config.debugMode ? `\n${getSourcePath(source)}` : '';
    throw new Error(`${source}${path}\n${error instanceof Error ? error.message : error}`);
  }
}

export function getSourcePath(source: SkeletonSource): string {
  return (source instanceof VirtualJson && source.originalPath()) || '';
}

function findAtlas(source: SkeletonSource, given?: SkeletonAtlas | string): SkeletonAtlas {
  const { bundleLoader } = vandrel;
  const name = source instanceof VirtualJson ? source.bundleName : undefined;
  const isLoaded = name !== undefined && bundleLoader.isLoaded(name);
  // The first scene shows itself before the loader has its bundle.
  if (name && name !== 'loading_scene' && !isLoaded) {
    throw new Error(`Json ${source} bundle ${name} not loaded stack${bundleLoader.deleteStack[name] ?? ''}`);
  }
  if (!name && !given) throw new Error(`Can't find bundle for json - ${source} in bundles cache `);
  const atlas = typeof given === 'string' ? readAtlas(given) : (given ?? bundles[name!]?.atlas);
  if (!atlas) throw new Error(`Atlas ${source} bundle ${name} not loaded ${isLoaded}`);
  return atlas;
}

function readAtlas(key: string): SkeletonAtlas | undefined {
  const text = loader.get(key) as string | undefined;
  return text === undefined ? undefined : new TextAtlas(text, key);
}

/** Takes a slot out of the loaded file. Nodes that exist, and those made from what is parsed already, keep it. */
export function removeSlot(file: SkeletonFile, name: string): void {
  const { slots = [], skins = {}, animations = {} } = file as Mutable;
  const index = slots.findIndex((slot) => slot.name === name);
  if (index >= 0) slots.splice(index, 1);
  for (const skin of Object.values(skins)) delete skin[name];
  for (const animation of Object.values(animations)) if (animation.slots) delete animation.slots[name];
}

interface Mutable {
  slots?: { name: string }[];
  skins?: Record<string, Record<string, unknown>>;
  animations?: Record<string, { slots?: Record<string, unknown> }>;
}
