import { director, type Node } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { VirtualJson } from '../../bundles/VirtualJson';
import { ActionPlayer, type Next, type Step } from '../../core/ActionPlayer';
import { attempt, EMPTY_FUNCTION } from '../../core/callbacks';
import { registerPlacement, TRIGGERS } from '../../core/placements';
import { ComponentMap } from '../../media/ComponentMap';
import { getMovingNode, getRunningScene } from '../../media/runningScene';
import { ConsoleStream } from '../../network/ConsoleStream';
import { doOrGiveUp, orGiveUp } from '../../network/giveUp';
import { vandrel } from '../../vandrel';
import { ComponentUtils } from '../components/ComponentUtils';
import { waitForLaterPages } from '../components/sceneBundles';
import type { SceneNode } from '../components/sceneNode';
import { LoaderScene } from '../loader/LoaderScene';
import { instantiate } from '../prefabs/build';
import { PointerView } from './PointerView';
import { SceneComponent } from './SceneComponent';
import { Transition, type TransitionController } from './Transition';

/** So long a load may take without a curtain. */
const CURTAIN_DELAY_MS = 50;

const wait =
  (ms: number): Step =>
  (next) =>
    void setTimeout(next, ms);

/** A step that is left out unless the condition holds. */
const only = (condition: boolean, step: Step): Step | undefined => (condition ? step : undefined);

/** Puts one scene in the place of another. */
export class Scenes {
  /** Until the game's canvas has been shown. */
  firstScene = true;
  /** To be called when a node that others keep clear of shows or hides. The running scene listens. */
  onAvoidNodeVisibilityChanged: () => void = EMPTY_FUNCTION;

  static readonly GetRunningScene = getRunningScene;
  static readonly GetMovingNode = getMovingNode;

  static GetSceneComponent<C>(type: abstract new (...args: never[]) => C): C | undefined {
    const scene = getRunningScene();
    return scene ? ComponentMap.get(scene as Node, type) : undefined;
  }

  /** Nothing heavy has to come first. */
  static CanTransitionFast(scene: SceneNode): boolean {
    return (scene.bundles ?? []).every(
      (name) => vandrel.bundleLoader.isSingleLoaded(name) || !bundles[name]?.meta.heavy,
    );
  }

  /** After another progress of the player has taken the place of the one on the screen. */
  static SceneRefresh(): void {
    vandrel.flags.reset();
    vandrel.tutorial.stop('SceneRefresh');
    if (connector.social.isLoggedIn()) connector._socialManager.getPlugin()?.onLogin?.();
    connector.synchronizer.checkSession();
    const action = (next: Next) => vandrel.meta.gotoMainLocation(next);
    vandrel.focusManager.distract({ focus: 'sceneRefresh', action });
  }

  startGameAndShowCanvas(next: Next): void {
    if (!this.firstScene) {
      next();
      return;
    }
    this.firstScene = false;
    vandrel.resolution.showCanvas();
    connector.platform.startGameCallback(next);
  }

  /** For a step of a focus: `done` is usually its `next`. */
  replaceScene(target: SceneNode | VirtualJson, done: Next): void {
    const scene = target instanceof VirtualJson ? doOrGiveUp(() => instantiate(target) as SceneNode) : target;
    const component = scene.sceneComponent!;
    const { focusManager, config, bannerAd, platformLogic } = vandrel;
    if (!focusManager.isFocused()) {
      focusManager.debugMessage(`Trying to replace scene without user focus! ${component.sceneName}`);
    }
    if (config.editorMode || config.demoMode) vandrel.silentIntro = true;
    clearOverlays();
    const startTime = Date.now();
    const old = getRunningScene()!;
    const isFromLoader = old instanceof LoaderScene;
    /** The page's own picture stays until the new scene is there. */
    const isBareLoader = old instanceof LoaderScene && !old.loaderBackground?.isVisible();
    const hasPreroll = isFromLoader && !vandrel.user.isFirstSession();
    const showPreroll = (next: Next) => vandrel.rewardedAdsManager.showPreroll(next);
    const showCanvas = (next: Next) => this.startGameAndShowCanvas(next);
    let curtain!: Node;
    let controller!: TransitionController;
    /** The curtain, which lies on a later page, stays open. */
    const isAtHand = isFromLoader && vandrel.bundleLoader.isLoaded(component.bundles ?? []);
    scene.notLoaded = true;

    const endOldScene = (next: Next) => {
      scene.isAboutToShow = true;
      old.isAboutToRemove = true;
      old.sceneComponent!.destructor();
      bannerAd.check();
      vandrel.lazyAssets.unload();
      component.prepareBundles(old);
      curtain = Transition.create(old as Node);
      controller = ComponentUtils.findComponentByName(
        curtain,
        'TransitionController',
      ) as TransitionController;
      old.sceneComponent!.transitionAnimationDidStart();
      next();
    };

    const loadAndSwap = (next: Next) => {
      const isFast = isBareLoader || Scenes.CanTransitionFast(scene);
      let isLoaded = false;
      const load = (loaded: Next) =>
        component.load(() => {
          isLoaded = true;
          loaded();
        });
      const close = (closed: Next) => {
        if (isLoaded) closed();
        else controller.show(closed, vandrel.silentIntro);
      };
      const swap = (swapped: Next) => {
        bannerAd.check();
        component.onResizeWhileNotLoaded();
        runInPlaceOf(old, scene, curtain);
        swapped();
      };
      const swapBehindCurtain = [
        wait(isAtHand ? 0 : CURTAIN_DELAY_MS),
        close,
        only(isFast && hasPreroll && !isBareLoader, showPreroll),
        wait(0),
        orGiveUp(swap),
        only(!isFast, ActionPlayer.parallel([load, only(hasPreroll && !isBareLoader, showPreroll)])),
      ];
      // Under the focus, the swap waits for the window of a failed load, which would go with the old scene.
      const swapInTurn = (swapped: Next) => runUnderFocus(swapBehindCurtain, swapped);
      new ActionPlayer(ActionPlayer.parallel([swapInTurn, only(isFast, load)])).play(next);
    };

    const completeScene = (next: Next) => {
      scene.notLoaded = false;
      component.handleSceneLoaded();
      vandrel.resolution.resizeScene(false, true);
      bannerAd.updateStablePadding();
      if (config.debugMode) console.log(`scene loading time ${Date.now() - LoaderScene.start}ms`);
      // Nobody draws a paused game otherwise.
      if (director.isPaused()) director.mainLoop(0);
      ConsoleStream.sendLoadingTime(`scene ${component.sceneName} ${Date.now() - startTime}ms`);
      next();
    };

    const finish = (next: Next) => {
      curtain.removeFromParent();
      scene.isAboutToShow = false;
      vandrel.notification.processQueue();
      connector.platform.notifyGameReady();
      const { preloadBundles } = component.options;
      if (preloadBundles) vandrel.bundleLoader.preloadBundles([...preloadBundles]);
      component.loadOtherPictures();
      vandrel.eventBus.trigger('scene_shown');
      next();
    };

    const steps: (Step | undefined)[] = [
      only(!isBareLoader, showCanvas),
      (next) => waitForLaterPages(next, isAtHand ? component.atlasPages : undefined),
      // Half a scene has no button that leads out of it.
      ...[endOldScene, loadAndSwap, completeScene].map(orHalt),
      (next) => (platformLogic.showLoginScreen ? platformLogic.showLoginScreen(next) : next()),
      (next) => controller.hide(next),
      showCanvas,
      only(hasPreroll && isBareLoader, showPreroll),
      finish,
    ];
    runUnderFocus(steps, done);
  }
}

/** A focus goes on after a step that throws; the intro and the lessons of half a scene must not. */
function orHalt(step: Step): Step {
  return (next, fail) => attempt(() => orGiveUp(step)(next, fail));
}

function runUnderFocus(steps: readonly (Step | undefined)[], done: Next): void {
  vandrel.focusManager.compound(
    done,
    steps.filter((step) => step !== undefined).map((step) => (next: Next) => step(next, EMPTY_FUNCTION)),
  );
}

function clearOverlays(): void {
  vandrel.notification.clear();
  const { FingerView } = vandrel;
  FingerView.remove(FingerView.currentFinger, true);
  if (PointerView.currentPointer) PointerView.remove(PointerView.currentPointer);
  vandrel.centerHint.remove();
  vandrel.tooltipManager.clear();
  vandrel.availableMove.clear();
}

/** Curtain and retained nodes go over to the new scene; nothing of the old one stays in memory. */
function runInPlaceOf(old: SceneNode, scene: SceneNode, curtain: Node): void {
  curtain.replaceParent(scene as Node);
  for (const node of SceneComponent.RETAINED_NODES) node.replaceParentSamePlace(scene as Node);
  director.runScene(scene);
  old.sceneComponent!.unload(scene);
  const nodes: Node[] = [old as Node];
  for (let node = nodes.pop(); node; node = nodes.pop()) {
    nodes.push(...node.children);
    node.removeAllChildren(false);
  }
  vandrel.focusManager.resetWindows();
}

registerPlacement('displaySceneIntro', {
  type: TRIGGERS.FREE_FOCUS,
  priority: 100,
  filter: () => !getRunningScene()!.introShown,
  action() {
    const scene = getRunningScene()!;
    vandrel.focusManager.display({
      focus: 'Scene.intro',
      actions: [
        (next) => {
          scene.introShown = true;
          scene.sceneComponent!.playIntro(next, vandrel.silentIntro);
        },
        (next) => {
          vandrel.restoreProgress.update();
          vandrel.silentIntro = false;
          next();
        },
      ],
    });
  },
});
