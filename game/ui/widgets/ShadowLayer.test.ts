/*
 * Checks the size, fades and order of the shadow layer by driving its model and moving the action
 * clock by hand. Each test gets a new scene, model and layer.
 */
import { beforeEach, expect, it } from 'vitest';
import { director, Scene } from '#engine';
import { vandrel } from '../../vandrel';
import { ShadowModel } from '../ShadowModel';
import { ShadowLayer } from './ShadowLayer';

let layer: ShadowLayer;

beforeEach(() => {
  director.runScene(new Scene());
  Object.assign(vandrel, {
    resolution: { getBgRect: () => ({ x: -20, y: 0, width: 750, height: 1334 }) },
    WindowComponent: { WINDOWS_ZORDER: 22 },
    shadow: new ShadowModel(),
  });
  layer = new ShadowLayer();
  layer.subscribeToModel();
});

const pass = (seconds: number) => {
  // Ten small steps, like frames, let a sequence go on from one action to the next.
  for (let step = 0; step < 10; step++) director.actionManager.update(seconds / 10);
};

it('covers more than the screen', () => {
  expect([layer.x, layer.y, layer.width, layer.height]).toEqual([-30, -10, 770, 1354]);
});

it('darkens the scene once, however often it is asked, and clears it', () => {
  const { shadow } = vandrel;
  shadow.show();
  pass(0.15);
  shadow.show();
  pass(0.1);
  // Had the second call restarted the fade of 0.2 seconds, it would be only halfway after 0.1.
  expect([layer.opacity, layer.visible]).toEqual([150, true]);
  shadow.hide();
  pass(0.25);
  expect([layer.opacity, layer.visible]).toEqual([0, false]);
});

it('never darkens for a window that is there at once', () => {
  vandrel.shadow.show(true);
  pass(0.5);
  vandrel.shadow.hide();
  // After 0.5 seconds the delay of 0.8 is still running, so hiding comes before any darkening.
  expect(layer.opacity).toBe(0);
  pass(0.25);
  expect(layer.visible).toBe(false);
});

it('ends with its scene', () => {
  vandrel.shadow.moveUp();
  expect(layer.zIndex).toBe(30);
  layer.removeFromParent();
  vandrel.shadow.moveDown();
  // A layer that still listened would now be at 22 - 3 = 19.
  expect(layer.zIndex).toBe(30);
});
