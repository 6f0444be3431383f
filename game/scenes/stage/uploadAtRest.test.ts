import { expect, test } from 'vitest';
import { director, Scene, type Texture, textureCache } from '#engine';
import type { VirtualResource } from '../../bundles/VirtualResource';
import { vandrel } from '../../vandrel';
import { uploadAtRest } from './uploadAtRest';

const NAMES = ['first', 'second', 'third'];

/** Lets the game run for so many seconds, and tells which pictures went to the GPU in each frame. */
function listUploads(uploads: string[], seconds: number): string[][] {
  return Array.from({ length: seconds * 10 }, () => {
    director.mainLoop(0.1);
    return uploads.splice(0);
  }).filter((names) => names.length);
}

test('pictures go to the GPU one by one, and none while a window is open or has just been', () => {
  const uploads: string[] = [];
  for (const name of NAMES) {
    const texture = textureCache.addImage(name, { width: 1, height: 1 } as HTMLCanvasElement);
    Object.assign(texture, { prepare: () => uploads.push(name) } satisfies Partial<Texture>);
  }
  let isFocused = false;
  const waiting: (() => void)[] = [];
  Object.assign(vandrel, {
    focusManager: {
      isFocused: () => isFocused,
      whenFreeFocus: (callback: () => void) => waiting.push(callback),
    },
  });
  const scene = new Scene();
  director.runScene(scene);
  const files = NAMES.map((name) => ({ getUrl: () => name }) as VirtualResource);
  // The two lists of a scene share one queue.
  uploadAtRest(scene, () => files.slice(0, 1))();
  uploadAtRest(scene, () => files.slice(1))();

  expect(listUploads(uploads, 1)).toEqual([]);
  expect(listUploads(uploads, 2.1)).toEqual([['first']]);
  isFocused = true;
  expect(listUploads(uploads, 5)).toEqual([]);
  isFocused = false;
  for (const goOn of waiting) goOn();
  expect(listUploads(uploads, 1)).toEqual([]);
  expect(listUploads(uploads, 4)).toEqual([['second'], ['third']]);
});
