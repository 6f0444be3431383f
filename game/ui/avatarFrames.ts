import { bundles } from '../bundles/catalogue';

/** The pictures that a player may choose from, in the bundle's order. */
export function listAvatarFrames(): string[] {
  const names = Object.keys(bundles.avatars?.frames ?? {});
  return names.filter((name) => name.startsWith('avatar_') && !name.endsWith('_big'));
}
