import { beforeEach, describe, expect, it, vi } from 'vitest';
import { director, Node, Scene } from '#engine';
import { vandrel } from '../../vandrel';
import { HidingComponent, type HidingOptions } from './HidingComponent';

const SCREEN = { width: 750, height: 1334 };

beforeEach(() => {
  director.runScene(new Scene());
  Object.assign(vandrel, {
    PrefabBuilder: { resolveProperty: (value: unknown) => value },
    resolution: { getBgSize: () => SCREEN },
    scenes: { onAvoidNodeVisibilityChanged: vi.fn() },
  });
});

/** A control of 100 x 100 with its centre there. */
function hide(x: number, y: number, options: HidingOptions = {}): HidingComponent {
  const wrapper = new Node();
  const control = new Node();
  control.setAnchorPoint(0.5, 0.5);
  control.setContentSize(100, 100);
  wrapper.addChild(control);
  wrapper.setPosition(x, y);
  director.getRunningScene()!.addChild(wrapper);
  const component = new HidingComponent(options);
  component.node = wrapper;
  component.onAttach();
  return component;
}

const pass = (seconds: number) => {
  for (let step = 0; step < 10; step++) director.actionManager.update(seconds / 10);
};

describe('a hidden control lies behind the nearest edge', () => {
  const places: [edge: string, x: number, y: number, hidden: [number, number], options?: HidingOptions][] = [
    ['top', 375, 1234, [375, 1434]],
    ['bottom', 375, 100, [375, -100]],
    ['left', 60, 600, [-60, 600]],
    ['right', 690, 600, [810, 600]],
    ['the one it is told', 60, 600, [60, -600], { direction: 'VERTICAL' }],
    ['none', 60, 600, [60, 600], { direction: 'NONE' }],
  ];
  it.each(places)('%s', (_, x, y, [hiddenX, hiddenY], options) => {
    const { target, node } = hide(x, y, options);
    expect(node.convertToWorldSpace(target.getPosition())).toEqual({ x: hiddenX, y: hiddenY });
    expect(target.visible).toBe(false);
  });
});

describe('moving', () => {
  it('comes in and goes out again', () => {
    const component = hide(375, 1234);
    component.show();
    pass(0.5);
    expect([component.target.y, component.target.visible]).toEqual([50, true]);
    component.hide();
    pass(0.2);
    expect([component.target.y, component.target.visible]).toEqual([250, false]);
  });

  it('shown while it leaves, it comes in from outside', () => {
    const component = hide(375, 1234);
    component.show(true);
    component.hide();
    pass(0.05);
    component.show();
    expect(component.target.y).toBe(250);
    pass(0.5);
    expect(component.target.y).toBe(50);
  });

  it('without a way it shrinks, and rests at its own size', () => {
    const component = hide(375, 1234, { direction: 'NONE' });
    component.target.baseScale = 2;
    component.show();
    expect(component.target.scale).toBeCloseTo(1.2);
    pass(0.2);
    component.hide();
    pass(0.1);
    expect(component.target.opacity).toBeLessThan(255);
    pass(0.1);
    const { scale, opacity, visible } = component.target;
    expect([scale, opacity, visible]).toEqual([2, 255, false]);
  });
});
