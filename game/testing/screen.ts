/** What stands in the place of screen and sound. Whatever decides, stores or pays stays the game's own. */

import { vi } from 'vitest';
import { DelayTime, director, Node, Scene, view } from '#engine';
import * as loading from '../boot/loadResources';
import { BundleLoader } from '../bundles/BundleLoader';
import { bundles } from '../bundles/catalogue';
import type { Next } from '../core/ActionPlayer';
import { EMPTY_FUNCTION } from '../core/callbacks';
import type { Timeout } from '../core/Timeouts';
import { BonusLevelComponent } from '../features/bonus_level';
import { Notification, TooltipManager } from '../hud/notices';
import * as roadToPlay from '../levels/game/roadToPlay';
import type { Level } from '../levels/model/Level';
import { animateOutcome } from '../levels/outcome/animateOutcome';
import * as rewardsList from '../levels/rewards/RewardsListComponent';
import { GameSceneComponent } from '../levels/scene/GameSceneComponent';
import { Audio } from '../media/Audio';
import { Effects } from '../media/Effects';
import * as watching from '../media/frameWatch';
import { ResolutionManager } from '../media/ResolutionManager';
import { ErrorHandler } from '../network/ErrorHandler';
import { Plot } from '../scenes/stage/Plot';
import { Scenes } from '../scenes/stage/Scenes';
import { WindowComponent } from '../scenes/windows/WindowComponent';
import * as adOverlay from '../shop/ads/RewardedAdOverlay';
import { ForceView } from '../tutorials';
import { Environment } from '../ui/Environment';
import { InputDispatcher } from '../ui/input/InputDispatcher';
import { Shaders } from '../ui/shaders/Shaders';
import { Avatar } from '../ui/widgets/Avatar';
import { levels, vandrel } from '../vandrel';
import type { OpenLetterOptions } from '../words/board/Board';
import { BoardTutorialHelper } from '../words/tutorials/BoardTutorial';
import type { WordGame } from '../words/WordGame';

export const FLIGHT_MS = 600;
export const VERDICT_MS = 1100;
const CLEAR_MS = 200;
const SCENE_SIZE = { width: 750, height: 1334 };

/** Once for a test. */
export function replaceScreen(onWindow: (window: Node) => void): void {
  vi.spyOn(loading, 'loadResources').mockImplementation((done) => {
    vandrel.resolution.setupDesignResolution();
    done();
  });
  vi.spyOn(BundleLoader.prototype, 'loadBundle').mockImplementation((name, options) =>
    options?.onSuccess?.(bundles[name]!),
  );
  silence(BundleLoader.prototype, 'preloadBundles', 'deleteBundle');
  silence(Audio.prototype, 'insertDisk', 'playSound', 'resumeAudioContext');
  silence(Effects.prototype, 'fire');
  // Messages stay in `notification.queue`.
  silence(Notification.prototype, 'processQueue');
  silence(TooltipManager.prototype, '_show');
  silence(ForceView.prototype, 'createFinger', 'createPointer', 'createDialogue', 'createTapToContinue');
  // Without views the lessons have nothing to point at. `words/testing/lessons.ts` brings both.
  vi.spyOn(BoardTutorialHelper, 'listTutorialWords').mockReturnValue([]);
  silence(Shaders, 'initialize');
  silence(Avatar, 'preload');
  silence(BonusLevelComponent.prototype, 'showUp', 'receiveRewards');
  silence(InputDispatcher.prototype, 'initialize');
  silence(view, 'adjustViewPort');
  silence(ResolutionManager.prototype, 'showCanvas');
  silence(watching, 'watchFrame');
  vi.spyOn(ResolutionManager.prototype, 'setupDesignResolution').mockImplementation(function (
    this: ResolutionManager,
  ) {
    this.bgSize = SCENE_SIZE;
    this.sceneRect = { x: 0, y: 0, ...SCENE_SIZE };
    this.resolutionInitialized = true;
  });
  // The dialog of a start that failed; the error itself is reported.
  silence(ErrorHandler, 'showRestartWindow');

  vi.spyOn(Plot, 'onStartup').mockImplementation((next) => void next?.());
  vi.spyOn(Scenes.prototype, 'replaceScene').mockImplementation((_scene, done) => showMap(done));
  vi.spyOn(roadToPlay, 'openGameScene').mockImplementation(showLevel);

  // A window waits for its pictures for ever: it holds its focus and closes as always, but is never built.
  silence(WindowComponent, 'showLoading', 'hideLoading');
  vi.spyOn(WindowComponent.prototype, 'load').mockImplementation(function (this: WindowComponent) {
    onWindow(this.node);
  });
  vi.spyOn(rewardsList, 'RewardsListComponent').mockImplementation(UnseenRewards as never);
  const { initialize } = adOverlay.RewardedAdOverlay;
  Object.assign(vi.spyOn(adOverlay, 'RewardedAdOverlay').mockImplementation(UnseenOverlay as never), {
    initialize,
  });
}

function silence<Owner extends object>(owner: Owner, ...methods: (keyof Owner & string)[]): void {
  for (const method of methods) {
    vi.spyOn(owner as Record<string, () => void>, method as string).mockImplementation(EMPTY_FUNCTION);
  }
}

function UnseenOverlay(): Node {
  return new Node();
}

function UnseenRewards(): Node {
  return Object.assign(new Node(), { receiveRewardsAction: () => new DelayTime(0) });
}

export function showEmptyScene(playIntro = (done: Next): unknown => done()): Scene {
  const scene = Object.assign(new Scene(), { sceneComponent: { playIntro, isSceneReady: () => true } });
  director.runScene(scene);
  return scene;
}

function showMap(done: Next): void {
  showEmptyScene();
  vandrel.environment.setScene(Environment.SCENE_MAIN);
  vandrel.placements.run(vandrel.Placements.INTERMEDIATE);
  done();
}

function showLevel(level: Level, done: Next, gameOptions?: roadToPlay.GameOptions): void {
  // Without its constructor, which reads a prefab.
  const component: GameSceneComponent = Object.create(GameSceneComponent.prototype);
  const node = showEmptyScene((next) => component.onPlayIntro(next));
  Object.assign(component, { node, level, gameOptions });
  component.onBeforeSceneLoaded();
  node.addCleaner(() => component.onDestroy());
  levels.cookieJar.setShouldRewardInCurrentLevel(true);
  answerAsViews(component.game);
  component.game.on('haveOutcome', () => animateOutcome(component), node);
  done();
}

/** The models wait for their views, which take about so long. */
function answerAsViews({ board, keypad, current }: WordGame): void {
  const { timeouts } = vandrel;
  board.on('showUp', (fill: Next) => fill());
  board.on('openLetter', (_row: number, _column: number, { silent }: OpenLetterOptions, done: Next) => {
    if (silent) done();
    else timeouts.setTimeout(done, FLIGHT_MS);
  });
  board.on('hide', (done: Next) => done());
  keypad.on('hide', (done: Next) => done());
  let verdict: Timeout | undefined;
  const animate = (ms: number) => (_picture: unknown, done: Next) => {
    verdict = timeouts.setTimeout(done, ms);
  };
  current.on('right', animate(VERDICT_MS));
  current.on('wrong', animate(VERDICT_MS));
  current.on('clear', (done: Next) => animate(CLEAR_MS)(undefined, done));
  // A new word cuts the last verdict short.
  current.on('reset', () => timeouts.clearTimeout(verdict));
}
