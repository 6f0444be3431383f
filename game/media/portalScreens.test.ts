import { expect, onTestFinished, test, vi } from 'vitest';
import { pass, startGame } from '../testing/startGame';
import { InputDispatcher } from '../ui/input/InputDispatcher';
import { vandrel } from '../vandrel';
import * as gameContainer from './gameContainer';
import { ResolutionManager } from './ResolutionManager';
import { resolutions } from './resolutions';

function startOn(source: string): void {
  startGame();
  // The real ones in place of those for a game without a screen.
  vi.restoreAllMocks();
  Object.assign(connector.info, { source, isNative: false });
}

test.each([
  ['vk', true],
  ['youtube', false],
  ['gdcom', false],
])('on %s an upright phone turns a game for wide screens: %s', (source, isRotated) => {
  startOn(source);
  vi.spyOn(gameContainer, 'getGameContainer').mockReturnValue(document.body);
  vandrel.config.orientation = 'horizontal';
  const resolution = new ResolutionManager();
  resolution.setupDesignResolution({ width: 100, height: 100 });
  expect(resolution.isRotated).toBe(isRotated);
});

test.each([
  ['yandex', 1],
  ['vk', 0],
])(
  'on %s a change of the frame is looked at %i times within a moment, and once in the end',
  (source, looks) => {
    startOn(source);
    const resolution = new ResolutionManager();
    const look = vi.spyOn(resolution as unknown as { checkFrame(): void }, 'checkFrame').mockReturnValue();
    resolution.checkResize();
    pass(49);
    expect(look).toHaveBeenCalledTimes(looks);
    pass(1);
    expect(look).toHaveBeenCalledTimes(1);
  },
);

test.each([
  ['android', true],
  ['msix', false],
])('on %s a lost capture ends a touch: %s', (source, isHeard) => {
  startOn(source);
  vi.stubGlobal('matchMedia', () => ({}));
  const events: string[] = [];
  const canvas = { style: {}, addEventListener: (event: string) => events.push(event) };
  new InputDispatcher().initialize(canvas as unknown as HTMLCanvasElement);
  expect(events.includes('lostpointercapture')).toBe(isHeard);
});

test.each([
  ['vk', true],
  ['wechat', false],
])("on %s the game sets the container's class: %s", (source, isSet) => {
  startOn(source);
  const toggle = vi.spyOn(document.body.classList, 'toggle');
  vi.spyOn(gameContainer, 'getGameContainer').mockReturnValue(document.body);
  new ResolutionManager().setupDesignResolution({ width: 100, height: 100 });
  expect(toggle.mock.calls.length > 0).toBe(isSet);
});

test.each([
  ['instant', true, '100vh'],
  ['instant', false, undefined],
  ['vk', true, undefined],
])("on %s, inside its app: %s, the page's body is %s high", (source, isInApp, height) => {
  startOn(source);
  Object.assign(connector.info, { isInApp });
  vi.spyOn(gameContainer, 'getGameContainer').mockReturnValue(document.body);
  vi.spyOn(gameContainer, 'placeGameCanvas').mockReturnValue();
  const resolution = new ResolutionManager();
  vi.spyOn(resolution as unknown as { _updateEngine(): void }, '_updateEngine').mockReturnValue();
  resolution.setupDesignResolution();
  expect(document.body.style.height).toBe(height);
});

test.each([
  ['vk', 'high', 1],
  ['mbga', 'low', 1],
  ['gamesnack', 'high', 1.5],
])('on %s a screen of 915 takes the files "%s", and scenes %d times as wide', (source, name, widening) => {
  startOn(source);
  resolutions.low = { scale: 0.65, id: 'low', height: 867, webp: true };
  onTestFinished(() => void delete resolutions.low);
  Object.assign(vandrel.platformLogic, { screenHeight: 860 });
  const usual = vandrel.styles.SCENE_MAX_WIDTH;
  const resolution = new ResolutionManager();
  vi.spyOn(resolution, 'setupDesignResolution').mockReturnValue();
  vi.spyOn(vandrel.UI, 'updateSizes').mockReturnValue();
  resolution.setupResolutionScale();
  expect([resolution.resolutionName, vandrel.styles.SCENE_MAX_WIDTH / usual]).toEqual([name, widening]);
});
