import { readAs, shape } from '../../core/shapes';

const LONGEST_NAME = 100;

const isId = (value: unknown): value is string | number =>
  typeof value === 'string' || Number.isFinite(value);
/** The frames of any other bundle may not be loaded. */
const isAvatar = (value: unknown): value is string =>
  typeof value === 'string' && (value.startsWith('#avatars/') || !/^[#@]/.test(value));

export interface Participant {
  id: string;
  name?: string;
  avatar?: string;
}

const PROFILE = shape.record({
  id: shape.where(isId),
  name: shape.text(),
  /** The name, in lists of leaders. */
  text: shape.text(),
  avatar: shape.where(isAvatar),
});

/** A server's list of players, each once. They write their profiles themselves, so nothing in one is taken on trust. */
export function readParticipants<Results>(
  list: unknown,
  readResults: (entry: unknown) => Results,
): (Participant & Results)[] {
  const byId = new Map<string, Participant & Results>();
  for (const entry of Array.isArray(list) ? list : []) {
    const { id, text, name = text, avatar } = readAs(PROFILE, entry);
    if (id === undefined || byId.has(String(id))) continue;
    const shortName = name && [...name.trim()].slice(0, LONGEST_NAME).join('');
    byId.set(String(id), { id: String(id), name: shortName, avatar, ...readResults(entry) });
  }
  return [...byId.values()];
}
