import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { vandrel } from '../../vandrel';
import { createStore } from '../testing/createStore';
import { type Start, startPlayer } from '../testing/startPlayer';

const device = createStore();
let start: Start;

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'log').mockImplementation(() => {});
  device.stored.clear();
  start = startPlayer(device);
});
afterEach(() => {
  vi.clearAllTimers();
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

const wait = () => vi.advanceTimersByTime(5000);

test('changes are gathered, and a fact that stays the same is not sent again', () => {
  vandrel.info.setKeyValue('email', 'a@b.c');
  vandrel.info.setKeyValue('texture', 4096);
  wait();
  vandrel.info.setKeyValue('email', 'a@b.c');
  wait();
  vandrel.info.onChangeUserId();
  wait();
  const all = ['/info/player-123', { email: 'a@b.c', texture: 4096 }];
  expect(start.posts).toEqual([all, all]);
});

test('what the server has not taken is sent later, also by the next run', () => {
  start.isOnline = false;
  vandrel.info.setKeyValue('email', 'a@b.c');
  wait();
  vandrel.dataLoader.processSaveQueue();
  start = startPlayer(device);
  wait();
  vandrel.dataLoader.processSaveQueue();
  expect(start.posts).toEqual([['/info/player-123', { email: 'a@b.c' }]]);
  start = startPlayer(device);
  wait();
  expect([start.posts, vandrel.info.getValue('email')]).toEqual([[], 'a@b.c']);
});
