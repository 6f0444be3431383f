import { throttle } from '../../core/callbacks';
import type { Subscription } from '../../core/EventEmitter';
import { ComponentMap } from '../../media/ComponentMap';
import { getRunningScene } from '../../media/runningScene';
import type { WindowNode } from '../../scenes/components/WindowNode';
import { vandrel } from '../../vandrel';

const PAUSE_MS = 250;

/** Holds the window that is to close when it is shown. */
let early: Subscription | undefined;

/** What the back button of the device and the Escape key do: close the window on top, end a choice, or leave the scene. */
export const ReturnAction = throttle(PAUSE_MS, () => {
  cancelEarly();
  if (vandrel.rewardedAdsManager?.adIsRunning()) return;
  const window = vandrel.focusManager
    .listWindows()
    .filter(({ closed }) => !closed)
    .pop();
  if (window) {
    if (isShown(window)) leave(window);
    else leaveWhenShown(window);
    return;
  }
  const { openLetterBooster } = vandrel.Game.currentGame ?? {};
  if (openLetterBooster?.isActive()) {
    // The screen offers "Cancel", but for its lesson, which can't be left.
    if (!vandrel.forces.isRunningForce()) openLetterBooster.cancel();
    return;
  }
  const scene = getRunningScene();
  if (scene && !(scene instanceof vandrel.LoaderScene)) scene.sceneComponent?.closeAction();
});

function cancelEarly(): void {
  early?.clear();
  early = undefined;
}

function leave(window: WindowNode): void {
  if (window.closeByHardwareBackButton) window.closeByHardwareBackButton();
  else if (vandrel.config.debugMode && !vandrel.tutorial.isActive()) vandrel.forces.closeRunningForce();
}

/** Not while its files are on their way, nor while the window above it closes. */
function isShown(window: WindowNode): boolean {
  const { focusManager, WindowComponent } = vandrel;
  if (focusManager.currentWindow() !== window) return false;
  return ComponentMap.get(window, WindowComponent)?.isWindowLoaded() ?? true;
}

/**
 * Until then it takes no input: on a slow phone the key would be lost. Another window that comes first cancels it, and so
 * does a lesson, which is about to point at something in the window.
 */
function leaveWhenShown(window: WindowNode): void {
  early = vandrel.eventBus.on('window_shown', () => {
    cancelEarly();
    if (isShown(window) && !vandrel.tutorial.isActive()) window.closeByHardwareBackButton?.();
  });
}
