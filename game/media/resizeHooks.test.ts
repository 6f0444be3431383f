import { expect, test, vi } from 'vitest';
import { Node } from '#engine';
import { callResizeHooks } from './resizeHooks';

test('a view that fails to follow a turn of the screen leaves the others in the new layout', () => {
  vi.useFakeTimers();
  const scene = new Node();
  const followed: string[] = [];
  const add = (name: string, onResize: () => void) =>
    scene.addChild(Object.assign(new Node(), { name, onResize }));
  add('first', () => followed.push('first'));
  add('broken', () => {
    throw new Error('no room');
  });
  add('last', () => followed.push('last'));
  callResizeHooks(scene);
  expect(followed).toEqual(['first', 'last']);
  expect(() => vi.runAllTimers()).toThrow('no room');
  vi.useRealTimers();
});
