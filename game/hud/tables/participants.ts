import { cutText } from '../../../common/values';
import { readAs, shape } from '../../core/shapes';
import { isForeignAvatar } from '../../ui/widgets/photos';

const LONGEST_NAME = 100;
const LONGEST_ID = 200;

const isId = (value: unknown): value is string | number =>
  typeof value === 'string' ? value.length <= LONGEST_ID : Number.isFinite(value);

export interface Profile {
  id?: string | number;
  name?: string;
  avatar?: string;
}

export interface Participant extends Profile {
  id: string;
}

const PROFILE = shape.record({
  id: shape.where(isId),
  name: shape.text(),
  /** The name, in lists of leaders. */
  text: shape.text(),
  avatar: shape.where(isForeignAvatar),
});

/** Players write their profiles themselves: nothing in one is taken on trust, and what is kept of it is short. */
export function readProfile(entry: unknown): Profile {
  const { id, text, name = text, avatar } = readAs(PROFILE, entry);
  return { id, name: name && cutText(name.trim(), LONGEST_NAME), avatar };
}

/** A server's list of players, each once. */
export function readParticipants<Results>(
  list: unknown,
  readResults: (entry: unknown) => Results,
): (Participant & Results)[] {
  const byId = new Map<string, Participant & Results>();
  for (const entry of Array.isArray(list) ? list : []) {
    const { id, ...profile } = readProfile(entry);
    if (id === undefined || byId.has(String(id))) continue;
    byId.set(String(id), { ...profile, id: String(id), ...readResults(entry) });
  }
  return [...byId.values()];
}
