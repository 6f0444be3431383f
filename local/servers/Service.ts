import type { ControlOwner } from '../controls';

export interface Request {
  /** Without the project's name before it, and without the query. */
  path: string;
  query: URLSearchParams;
  body: string;
  /**
   * The address that it came from; absent without a network. Behind a proxy, only the proxy knows it. Of an IPv6
   * address, take the first half: a phone chooses the rest anew whenever it likes.
   */
  sender?: string;
  /** The body as a record; anything else, or a longer one, is answered with 400. */
  json<T = Record<string, unknown>>(longest?: number): T;
}

export interface Answer {
  status: number;
  /** Sent as JSON; absent for an empty answer. */
  body?: unknown;
  /** A page, in place of the body. */
  html?: string;
  /** A picture, in place of the body. */
  svg?: string;
}

/** Most records have a few hundred characters. Anybody can send one, and most are stored. */
const LONGEST_RECORD = 30_000;
/** Of a whole progress. */
export const LONGEST_SAVE = 1_000_000;

export function refuseLong(text: string, longest = LONGEST_RECORD): void {
  if (text.length > longest) throw new Error('The record is too long.');
}

/** For records that grow: with a new field in each request, a few hundred would fill the disk. */
export function extend<Known extends object>(known: Known | undefined, news: object): Known {
  const record = { ...known, ...news } as Known;
  refuseLong(JSON.stringify(record));
  return record;
}

export const ACCEPTED: Answer = { status: 200 };
export const NOT_FOUND: Answer = { status: 404, body: 'not found' };

export function succeed(body: unknown): Answer {
  return { status: 200, body };
}

export function showPage(html: string): Answer {
  return { status: 200, html };
}

/** One of the maker's servers. */
export interface Service extends ControlOwner {
  routes?: Route[];
}

export interface Route {
  pattern: string;
  answer(parts: Record<string, string>, request: Request): Answer;
}

type PartNames<Pattern> = Pattern extends `${string}:${infer Rest}`
  ? Rest extends `${infer Name}/${infer Tail}`
    ? Name | PartNames<Tail>
    : Rest extends `${infer Name}?`
      ? Name
      : Rest
  : never;

/**
 * `route('POST /sync/:user/:session?', ({ user, session }, request) => …)`. A last part with "?" may be empty; a last
 * "*" stands for anything, and gives way to routes without one. "/quillery" or "/quillery-rest" may come before it all.
 */
export function route<Pattern extends `${'GET' | 'POST' | 'DELETE'} /${string}`>(
  pattern: Pattern,
  answer: (parts: Record<PartNames<Pattern>, string>, request: Request) => Answer,
): Route {
  return { pattern, answer };
}

/** The named parts of the path; undefined when the route is not meant. */
export function matchRoute(
  { pattern }: Route,
  method: string,
  path: string,
): Record<string, string> | undefined {
  const [verb, shape = ''] = pattern.split(' ');
  if (verb !== method) return undefined;
  const wanted = split(shape);
  const given = split(path);
  const parts: Record<string, string> = {};
  for (const [index, piece] of wanted.entries()) {
    if (piece === '*') return parts;
    const text = given[index];
    if (piece.startsWith(':') && (text || piece.endsWith('?'))) {
      parts[piece.replace(/[:?]/g, '')] = decodeURIComponent(text ?? '');
    } else if (piece !== text) return undefined;
  }
  return given.length > wanted.length ? undefined : parts;
}

function split(path: string): string[] {
  return path.split('/').filter(Boolean);
}
