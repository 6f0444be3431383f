import { afterEach, expect, test, vi } from 'vitest';
import { director } from '#engine';
import { EventEmitter } from '../core/EventEmitter';
import { vandrel } from '../vandrel';
import { GameManager } from './GameManager';

afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

test('time stands still while the app is in the background, and each change is told once', () => {
  const platform = Object.assign(new EventEmitter(), { oneOf: () => false });
  vi.spyOn(console, 'log').mockImplementation(() => {});
  vi.stubGlobal('connector', { platform, info: {} });
  Object.assign(vandrel, {
    config: {},
    gameModes: {},
    audio: { pause() {}, resume() {}, resumeAudioContext: vi.fn() },
  });
  const told: string[] = [];
  const manager = new GameManager();
  for (const event of ['pause', 'resume'] as const) manager.on(event, () => told.push(event));
  platform.trigger('resume');
  platform.trigger('pause');
  platform.trigger('pause');
  expect([director.isPaused(), told]).toEqual([true, ['pause']]);
  platform.trigger('resume');
  expect([director.isPaused(), told]).toEqual([false, ['pause', 'resume']]);
  expect(vandrel.audio.resumeAudioContext).toHaveBeenCalledTimes(2);
});

test('a game that is made in the background begins paused, before there is any sound', () => {
  const platform = Object.assign(new EventEmitter(), { oneOf: () => false, isPaused: true });
  vi.spyOn(console, 'log').mockImplementation(() => {});
  vi.stubGlobal('connector', { platform, info: {} });
  Object.assign(vandrel, { config: {}, gameModes: {}, audio: undefined });
  new GameManager();
  expect(director.isPaused()).toBe(true);
  director.resume();
});
