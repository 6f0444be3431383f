import { afterEach, expect, test, vi } from 'vitest';
import { vandrel } from '../vandrel';
import { Audio, type SoundResource } from './Audio';
import type { AudioCommand } from './audio/WebViewAudioEngine';

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

function createFile(url: string): SoundResource {
  const file = { getUrl: () => url, isLazy: () => false, resolve: () => file };
  return file as never;
}

test('a fanfare that the app has played for seconds ends with the pause, and only once', () => {
  vi.useFakeTimers();
  const orders: string[] = [];
  const callNative = (_method: string, { batch }: { batch: AudioCommand[] }) => {
    for (const { action, url } of batch) if (url) orders.push(`${action} ${url}`);
  };
  vi.stubGlobal('connector', {
    platform: { on() {}, oneOf: () => true, callNative },
    info: { isNative: true, audioPluginAvailable: true },
  });
  Object.assign(vandrel, { config: {}, settings: { sound: true }, gameModes: {} });
  const audio = new Audio();
  const pause = () => {
    audio.pause();
    vi.advanceTimersByTime(2000);
  };
  audio.playSound(createFile('fanfare.mp3'));
  vi.advanceTimersByTime(2000);
  pause();
  pause();
  expect(orders).toEqual(['playSound fanfare.mp3', 'stopSound fanfare.mp3']);
});
