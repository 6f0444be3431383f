import { beforeEach, describe, expect, it, vi } from 'vitest';
import { director, Node, Scene, type SpriteFrame, Texture } from '#engine';
import { vandrel } from '../../vandrel';
import type { PointerHandler } from '../input/PointerHandler';
import type { PointerOptions } from '../input/PointerOptions';
import { removeState, setState } from '../input/targetStates';
import { Button, type ButtonSettings } from './Button';

const fired: string[] = [];

function frame(width: number, height: number): { getSpriteFrame(): SpriteFrame } {
  const rect = { x: 0, y: 0, width, height };
  const record = { texture: Texture.empty(width, height), rect, offset: { x: 0, y: 0 }, originalSize: rect };
  return { getSpriteFrame: () => ({ ...record, rotated: false }) };
}

const skin = { button_png: frame(120, 110), button_on_png: frame(120, 110), button_off_png: frame(120, 110) };

beforeEach(() => {
  fired.length = 0;
  director.runScene(new Scene());
  Object.assign(vandrel, {
    effects: { fire: (name: string) => fired.push(name) },
    pointerManager: {
      create: (target: Node, options: PointerOptions) => ({ target, options, setEnabled: vi.fn() }),
    },
  });
});

function makeButton(settings: ButtonSettings = {}): Button {
  const button = new Button({ type: skin, ...settings });
  director.getRunningScene()!.addChild(button);
  return button;
}

describe('a click', () => {
  const sounds: [name: string, settings: ButtonSettings, effects: string[]][] = [
    ['only trembles', {}, ['ui.button.haptic']],
    ['sounds first when asked to', { click_effect: true }, ['ui.button.click', 'ui.button.haptic']],
    ['sounds with false too', { click_effect: false }, ['ui.button.click', 'ui.button.haptic']],
    ['does not with an empty option', { click_effect: undefined }, ['ui.button.haptic']],
  ];
  it.each(sounds)('%s', (_, settings, effects) => {
    makeButton({ ...settings, onClicked: () => fired.push('clicked') }).action();
    expect(fired).toEqual([...effects, 'clicked']);
  });

  it('does nothing on a hidden screen or a disabled button', () => {
    const button = makeButton();
    button.disable();
    button.action();
    button.enable();
    director.getRunningScene()!.setVisible(false);
    button.action();
    expect(fired).toEqual([]);
  });
});

describe('its picture', () => {
  const shown = (button: Button) => (button.background as { virtualResource?: unknown }).virtualResource;

  it('follows the states', () => {
    const button = makeButton({ selectOnClick: true });
    const seen = [shown(button)];
    button.setBright(false);
    seen.push(shown(button));
    button.action();
    seen.push(shown(button));
    expect(seen).toEqual([skin.button_png, skin.button_off_png, skin.button_on_png]);
    expect(fired).toEqual(['ui.button.haptic']);
  });

  it('takes the normal one for a skin without an inactive picture', () => {
    const button = makeButton({ type: { button_png: skin.button_png }, disabled: true });
    expect(shown(button)).toBe(skin.button_png);
  });

  it('swaps the contents', () => {
    const [content, contentOff] = [new Node(), new Node()];
    const button = makeButton({ content, contentOff });
    button.disable();
    expect([content.visible, contentOff.visible]).toEqual([false, true]);
  });
});

it('the content sinks with the pressed face, and comes back to its place however short the tap', () => {
  const content = new Node();
  const button = makeButton({ content, width: 300, height: 110 });
  const rest = content.y;
  const handler = { target: button } as unknown as PointerHandler;
  setState(handler, 'pressed');
  button.onStatePressed();
  director.actionManager.update(0.01);
  expect(content.y).toBeLessThan(rest);
  button.disable();
  button.resize(400, 120);
  for (let frames = 0; frames < 10; frames++) director.actionManager.update(0.02);
  expect([content.y, button.scale]).toEqual([rest + 5, 1]);
});

it('is let go when its window closes under the finger, and starts no movement there', () => {
  const content = new Node();
  const button = makeButton({ content });
  const handler = { target: button } as unknown as PointerHandler;
  setState(handler, 'pressed');
  button.onStatePressed();
  button.removeFromParent();
  removeState(handler, 'pressed');
  button.onStateReleased();
  expect(content.getNumberOfRunningActions()).toBe(0);
});

it('leaves room around its content in shares of its height', () => {
  const button = makeButton({ width: 260, height: 100 });
  expect(button.calcInnerRect()).toEqual({ x: 30, y: 5, width: 200, height: 90 });
});
