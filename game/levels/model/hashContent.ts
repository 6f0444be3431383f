import { hashCode } from '../../core/texts';

/** They may change while the puzzle stays the same one. */
const IGNORED = new Set([
  'episodeNo',
  'levelNo',
  'version',
  'hard',
  'paint',
  'extra',
  'gold',
  'hash',
  'hashes',
  'comments',
  'translate',
  'definitions',
  'bundles',
  'horizontalCards',
]);

/** Tells one puzzle from another, in whatever order its members are written. */
export function hashContent(content: object): number {
  return hashCode(
    JSON.stringify(content, (key, value: unknown) => (IGNORED.has(key) ? undefined : sort(value))),
  );
}

function sort(value: unknown): unknown {
  if (typeof value !== 'object' || value === null || Array.isArray(value)) return value;
  return Object.fromEntries(Object.entries(value).sort(([a], [b]) => (a < b ? -1 : 1)));
}
