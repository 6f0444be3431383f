import { beforeEach, expect, test, vi } from 'vitest';
import { connector } from '../core/connector';
import type { NativeCallback } from '../core/platform/NativeBridge';
import { WebViewFacebook } from './WebViewFacebook';

let open: { apiMethod: string; answer: NativeCallback }[];
let social: WebViewFacebook;

beforeEach(() => {
  vi.spyOn(console, 'log').mockImplementation(() => {});
  open = [];
  const callNative = (_method: string, { apiMethod }: { apiMethod: string }, answer: NativeCallback) =>
    open.push({ apiMethod, answer });
  Object.assign(connector, { platform: { callNative, withTmpID: () => false, getUserID: () => 'known' } });
  social = new WebViewFacebook();
  social.onAuthDetails({ userID: '1', accessToken: 'opens-the-account' });
});

test('graph calls reach the host one at a time, and a failed one answers and makes way', () => {
  const codes: number[] = [];
  for (const path of ['first', 'second']) social.api(path, (code) => codes.push(code));
  expect(open.map(({ apiMethod }) => apiMethod)).toEqual(['first']);
  open[0]!.answer(1, {});
  open[1]!.answer(0, {});
  expect(codes).toEqual([1, 0]);
});

test.each([
  ['a list without end', 99, 0, 20],
  ['a later page that fails', 3, 0, 3],
  ['a first page that fails', 0, 1, 0],
])('paging ends at %s', (_name, goodPages, code, length) => {
  const answers: number[][] = [];
  social.pagingLoading('/list?', (result, entries) => answers.push([result, entries.length]));
  const page = { data: [{ id: '2' }], paging: { next: 'more', cursors: { after: 'x' } } };
  for (const [index, call] of open.entries()) call.answer(index < goodPages ? 0 : 1, page);
  expect(answers).toEqual([[code, length]]);
});

test('a gaming login keeps the id that the player has, and no token is logged', () => {
  social.onAuthDetails({ userID: '1', accessToken: 'opens-the-account', graphDomain: 'gaming' });
  expect([social._getUserID(), social.getAccessToken()]).toEqual(['known', 'instant_1|opens-the-account']);
  expect(vi.mocked(console.log).mock.calls.join()).not.toContain('opens-the-account');
});

test.each([
  ['a guest', true, '__1'],
  ['whoever has signed in so before', false, '1'],
])('a gaming login without an id of the portal signs %s in by the usual account', (_name, isGuest, id) => {
  Object.assign(connector.platform, { withTmpID: () => isGuest, getUserID: () => id });
  social.onAuthDetails({ userID: '1', accessToken: 'token', graphDomain: 'gaming' });
  expect([social._getUserID(), social.getAccessToken()]).toEqual(['1', 'token']);
});
