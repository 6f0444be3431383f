import { expect, test, vi } from 'vitest';
import { pass, startGame } from '../testing/startGame';
import { InputDispatcher } from '../ui/input/InputDispatcher';
import { vandrel } from '../vandrel';
import * as gameContainer from './gameContainer';
import { ResolutionManager } from './ResolutionManager';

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
