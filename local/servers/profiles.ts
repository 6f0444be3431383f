import { randomUUID } from 'node:crypto';
import type { MakersServers } from './MakersServers';

export interface Profile {
  id: string;
  name: string;
  avatar?: string;
}

const LONGEST_ID = 200;
const LONGEST_NAME = 50;
const LONGEST_PHOTO = 1000;
/** A family's phones share one address, and whoever makes up a crowd has few. */
const LARGEST_FAMILY = 4;

/**
 * What others may get to see: a copy on this server. A photo elsewhere could be of any size, and tells who looks at it.
 * The address that a sign-in gives may even hold the player's id, as Facebook's does.
 */
export function publishPhoto(servers: MakersServers, address: unknown): string | undefined {
  if (typeof address !== 'string' || address.length > LONGEST_PHOTO) return undefined;
  const photo = /\/photos\/([^/?#]+)$/.exec(address)?.[1];
  if (photo) return `${servers.url}/photos/${photo}`;
  return address.startsWith('#avatars/') ? address : undefined;
}

/** Players write their profiles themselves. */
export function publish<P extends Omit<Profile, 'id'>>(servers: MakersServers, profile: P): P {
  const name = [...String(profile.name ?? '')].slice(0, LONGEST_NAME).join('');
  return { ...profile, name, avatar: publishPhoto(servers, profile.avatar) };
}

export function checkId(id: unknown): string {
  if (typeof id !== 'string' || !id || id.length > LONGEST_ID) throw new Error('No id of a player.');
  return id;
}

/**
 * For every list of players. An id is all that most requests ask for: whoever knows it can score, read letters and
 * take purchases in that player's name. So each player is shown to others under a second id, which opens nothing.
 */
export function showTo(servers: MakersServers, viewer: string | null) {
  const shownIds = servers.openStore<string>('shown-ids');
  return <P extends { id: string } & Sent>({ sender: _, ...player }: P): Omit<P, 'sender'> => {
    const { id } = player;
    if (id === viewer) return player;
    if (!shownIds.get(id)) shownIds.set(id, randomUUID());
    return { ...player, id: shownIds.get(id)! };
  };
}

/** Whom a list has shown under this id. Any other id stays as it is. */
export function findShown(servers: MakersServers, shownId: string): string {
  const shownIds = servers.openStore<string>('shown-ids').list();
  return shownIds.find(([, one]) => one === shownId)?.[0] ?? shownId;
}

interface Sent {
  /** Absent for made-up players, and without a network. */
  sender?: string;
}

/** Whether one more player from the sender's address would crowd out others. */
export function isCrowd(players: readonly Sent[], sender?: string): boolean {
  return sender !== undefined && players.filter((one) => one.sender === sender).length >= LARGEST_FAMILY;
}

/** For lists: of each address the first few. Whoever shares one with thousands is refused nothing. */
export function withoutCrowds<P extends Sent>(players: readonly P[]): P[] {
  const counts = new Map<string, number>();
  return players.filter(({ sender }) => {
    if (sender === undefined) return true;
    const count = (counts.get(sender) ?? 0) + 1;
    counts.set(sender, count);
    return count <= LARGEST_FAMILY;
  });
}
