import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ConnectorRestClient, type RestFailure } from '../ConnectorRestClient';
import type { Synchronizer } from './Synchronizer';
import { createSynchronizer } from './testing/createSynchronizer';

interface Post {
  path: string;
  body: Record<string, unknown>;
  succeed(reply: unknown): void;
  fail(failure: RestFailure): void;
}

const FORBIDDEN = { status: 403, errorMessage: 'forbidden' };
const OFFLINE = { status: 0, errorMessage: '' };

let posts: Post[];
const lastPost = () => posts.at(-1)!;

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'log').mockImplementation(() => {});
  posts = [];
  vi.spyOn(ConnectorRestClient, 'post').mockImplementation((address, body, succeed, fail) => {
    const path = address.replace('http://sync/', '');
    posts.push({ path, body: body as Post['body'], succeed: succeed!, fail: fail! });
  });
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

/** In step with the server, with two tables. */
function createIdle(stored = {}) {
  const tables = {
    coins: { getInfo: () => 5, updateInfo: vi.fn() },
    words: { getInfo: () => 'tea', updateInfo: vi.fn() },
  };
  const device = createSynchronizer(tables, stored);
  lastPost().succeed({});
  return { ...device, tables };
}

test('a session check gets the player, the session and the token into the right places', () => {
  const { player, synchronizer } = createSynchronizer({}, { SYNC_SESSION: { session: 'a/b?' } });
  expect(lastPost()).toMatchObject({
    path: 'newsync/me/a%2Fb%3F',
    body: { level: 1, accessToken: 'undefined', source: 'android', localStorageEnabled: true },
  });
  // The sign-in ended while the check was on its way.
  player.token = 'token';
  lastPost().fail(FORBIDDEN);
  expect(lastPost().body.accessToken).toBe('token');
  lastPost().fail(FORBIDDEN);
  expect([posts.length, synchronizer.status]).toEqual([2, 'error']);
  player.token = undefined;
  vi.advanceTimersByTime(60_000);
  lastPost().fail(FORBIDDEN);
  expect(synchronizer.status).toBe('needLogin');
});

const replies: [name: string, reply: unknown, status: string, conflict?: object][] = [
  ['in step', {}, 'idle'],
  [
    'an older server',
    { key: 'k1', sync: { coins: 7 } },
    'conflict',
    { newSession: 'k1', remoteSnapshot: { coins: 7 } },
  ],
  ['new names before old ones', { session: 'new', key: 'old' }, 'conflict', { newSession: 'new' }],
  ['a network that answers by itself', '', 'error'],
  ['a copy that is none', { session: 's', snapshot: 'gone' }, 'error'],
];
test.each(replies)('a session check is answered by %s', (_name, reply, status, conflict = {}) => {
  const { synchronizer } = createSynchronizer({});
  lastPost().succeed(reply);
  expect(synchronizer.status).toBe(status);
  expect(synchronizer.conflictData ?? {}).toMatchObject(conflict);
});

test('what is to be sent waits until the game has come up', () => {
  const { synchronizer } = createIdle();
  let isBusy = true;
  synchronizer.options!.isBusy = () => isBusy;
  synchronizer.push('next');
  vi.advanceTimersByTime(10_000);
  expect(posts).toHaveLength(1);
  isBusy = false;
  vi.advanceTimersByTime(3000);
  expect(lastPost()).toMatchObject({ path: 'sync/me/next', body: { coins: 5, words: 'tea' } });
});

const failures: [name: string, answer: (post: Post) => void][] = [
  ['no connection', (post) => post.fail(OFFLINE)],
  ['"not saved"', (post) => post.succeed(0)],
  ['another error', (post) => post.succeed({ error: 5 })],
  ['no answer at all', () => vi.advanceTimersByTime(2 * 60_000)],
];
test.each(failures)('after %s a send keeps its tables, and waits a minute', (_name, answer) => {
  const { synchronizer, events, readStored } = createIdle();
  synchronizer.addSendTask('coins');
  vi.advanceTimersByTime(2000);
  expect(lastPost()).toMatchObject({ path: 'sync/me/a', body: { coins: 5 } });
  expect(readStored('SYNC_TRANSPORT')).toEqual({ sendTasks: ['coins'] });
  answer(lastPost());
  synchronizer.addSendTask('words');
  vi.advanceTimersByTime(58_000);
  expect(posts).toHaveLength(2);
  vi.advanceTimersByTime(4000);
  expect(lastPost().body).toEqual({ coins: 5, words: 'tea' });
  // Neither the failure nor the passes that were held back were a success.
  expect(events).toEqual(['changeStatus idle', 'send:error']);
  lastPost().succeed('');
  expect(events.at(-1)).toBe('send:success');
  expect(readStored('SYNC_TRANSPORT')).toEqual({ sendTasks: [] });
});

test('a table that changes during a send is sent again', () => {
  const { synchronizer, readStored } = createIdle();
  synchronizer.addSendTask('coins');
  synchronizer.send();
  synchronizer.addSendTask('coins', 'unknown');
  lastPost().succeed({});
  expect(readStored('SYNC_TRANSPORT')).toEqual({ sendTasks: ['coins', 'unknown'] });
  synchronizer.send();
  expect(lastPost().body).toEqual({ coins: 5 });
});

test('an expired session is renewed at once, and keeps what was to be sent until the server has judged', () => {
  const { synchronizer, events, readStored } = createIdle({ SYNC_SESSION: { session: 'old' } });
  synchronizer.addSendTask('coins');
  synchronizer.send();
  lastPost().succeed({ error: 99 });
  expect(lastPost().path).toBe('newsync/me/old');
  expect(events).toEqual(['changeStatus idle', 'changeStatus init']);
  expect([readStored('SYNC_SESSION'), readStored('SYNC_TRANSPORT')]).toEqual([
    { session: 'old' },
    { sendTasks: ['coins'] },
  ]);
});

test('an expired session is also renewed when the server says so with the status of a failure', () => {
  const { synchronizer } = createIdle({ SYNC_SESSION: { session: 'old' } });
  synchronizer.addSendTask('coins');
  synchronizer.send();
  lastPost().fail({ status: 409, responseText: '{"error": 99}', errorMessage: '' });
  expect(lastPost().path).toBe('newsync/me/old');
});

test('a server that refuses every session is asked a few times a minute', () => {
  const { synchronizer } = createIdle();
  synchronizer.on('checkSession:conflict', () => synchronizer.push(synchronizer.conflictData!.newSession));
  synchronizer.addSendTask('coins');
  for (let seconds = 0; seconds < 600; seconds++) {
    vi.advanceTimersByTime(1000);
    const asked = lastPost();
    asked.succeed(asked.path.startsWith('newsync') ? { session: `s${seconds}` } : { error: 99 });
  }
  expect(posts.length).toBeGreaterThan(20);
  expect(posts.length).toBeLessThan(60);
});

test.each([
  ['is taken', {}],
  ['is refused', { error: 99 }],
])('a full push that waits for the next start goes out before the server judges, and %s', (_name, reply) => {
  const stored = { SYNC_SESSION: { session: 'old' }, SYNC_TRANSPORT: { sendTasks: [], syncOut: true } };
  createSynchronizer({ coins: { getInfo: () => 5 } }, stored);
  lastPost().succeed(reply);
  expect(posts.map(({ path }) => path)).toEqual(['sync/me/old', 'newsync/me/old']);
});

test('a pull calls the tables in their order, and only those that the copy holds take data', () => {
  const calls: string[] = [];
  const table = (name: string, order?: number) => ({
    order,
    beforeUpdate: () => void calls.push(`before ${name}`),
    updateInfo: (data: never) => void calls.push(`${name} ${data}`),
    afterUpdate: () => void calls.push(`after ${name}`),
  });
  const adapters = { last: table('last', 5), plain: table('plain'), first: table('first', -10000) };
  const { synchronizer, readStored } = createSynchronizer(adapters);
  synchronizer.pull('new', { last: 1, first: 2, stranger: 3 });
  expect(calls).toEqual([
    ...['before first', 'before plain', 'before last'],
    ...['first 2', 'last 1'],
    ...['after first', 'after plain', 'after last'],
  ]);
  expect(readStored('SYNC_SESSION')).toEqual({ session: 'new' });
  expect([synchronizer.status, posts.length]).toEqual(['idle', 1]);
});

test('what a table holds is on the device before the server has it, and before the new session counts', () => {
  const seen: unknown[] = [];
  const { synchronizer, readStored } = createSynchronizer(
    { coins: { getInfo: () => 5, updateInfo: () => void seen.push('coins') } },
    { SYNC_SESSION: { session: 'old' } },
    () => {
      seen.push(`flush, ${posts.length} posts, session ${readStored('SYNC_SESSION').session}`);
      return true;
    },
  );
  synchronizer.pull('new', { coins: 7 });
  synchronizer.syncOut();
  expect(seen).toEqual(['coins', 'flush, 1 posts, session old', 'flush, 1 posts, session new']);
  expect(lastPost().path).toBe('sync/me/new');
});

test.each<[name: string, settle: (synchronizer: Synchronizer) => void]>([
  ['a copy that is taken', (synchronizer) => synchronizer.pull('new', { coins: 7 })],
  ['a progress that is kept', (synchronizer) => synchronizer.push('new')],
])('%s, but has not reached the device, leaves the old session there', (_name, settle) => {
  const coins = { getInfo: () => 5, updateInfo() {} };
  const stored = { SYNC_SESSION: { session: 'old' } };
  const { synchronizer, readStored } = createSynchronizer({ coins }, stored, () => false);
  settle(synchronizer);
  expect(readStored('SYNC_SESSION').session).toBe('old');
});

test('a table that refuses the copy brings everything back to where it was', () => {
  vi.stubGlobal('setTimeout', vi.fn());
  const state: Record<string, number> = { coins: 5, words: 1 };
  const table = (name: string) => ({
    getInfo: () => state[name],
    updateInfo(data: number) {
      if (data < 0) throw new Error('refused');
      state[name] = data;
    },
  });
  const adapters = { coins: table('coins'), words: table('words') };
  const { synchronizer, readStored } = createSynchronizer(adapters, { SYNC_SESSION: { session: 'old' } });
  synchronizer.pull('new', { coins: 7, words: -1 });
  expect([state, synchronizer.status]).toEqual([{ coins: 5, words: 1 }, 'error']);
  expect([readStored('SYNC_SESSION').session, readStored('SYNC_TRANSPORT').syncOut]).toEqual(['old', true]);
  vi.unstubAllGlobals();
});

test('tasks of earlier releases are taken over', () => {
  const { readStored } = createIdle({ SYNC: ['coins'] });
  expect([readStored('SYNC'), readStored('SYNC_TRANSPORT')]).toEqual([null, { sendTasks: ['coins'] }]);
  vi.advanceTimersByTime(2000);
  expect(lastPost().body).toEqual({ coins: 5 });
});

test('a table that is too large is reported and still sent', () => {
  const { synchronizer, events, tables } = createIdle();
  tables.words.getInfo = () => 'x'.repeat(65_534);
  synchronizer.addSendTask('words');
  synchronizer.send();
  expect(events.at(-1)).toBe('stream:error synchronizer sync entity too large - 65546, words - 65536');
  expect(lastPost().path).toBe('sync/me/a');
});

test('nothing wakes a disabled synchronizer', () => {
  const { synchronizer, events, login } = createIdle();
  synchronizer.disable();
  synchronizer.disable();
  synchronizer.setStatus('init');
  login();
  vi.advanceTimersByTime(5 * 60_000);
  expect(events).toEqual(['changeStatus idle', 'changeStatus init', 'changeStatus disable']);
  expect(posts).toHaveLength(1);
});
