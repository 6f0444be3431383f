import type { MakersServers } from './MakersServers';

export interface Profile {
  id: string;
  name: string;
  avatar?: string;
}

const LONGEST_NAME = 50;

/** Whoever knows a guest's id can read the progress: it must never reach other players. */
export const isGuest = (id: string): boolean => id.startsWith('__');

/** What others may get to see. One on a stranger's own server could be of any size, and would tell who looks at it. */
export function publishPhoto(servers: MakersServers, address: unknown): string | undefined {
  const photo = /\/photos\/([^/?#]+)$/.exec(String(address))?.[1];
  if (photo) return `${servers.url}/photos/${photo}`;
  return String(address).startsWith('#avatars/') ? String(address) : undefined;
}

/** Players write their profiles themselves. */
export function publish<P extends Omit<Profile, 'id'>>(servers: MakersServers, profile: P): P {
  const name = [...String(profile.name ?? '')].slice(0, LONGEST_NAME).join('');
  return { ...profile, name, avatar: publishPhoto(servers, profile.avatar) };
}
