import { throttle } from '../../core/callbacks';
import { getRunningScene } from '../../media/runningScene';
import { vandrel } from '../../vandrel';

const PAUSE_MS = 250;

/** What the back button of the device and the Escape key do: close the window on top, else leave the scene. */
export const ReturnAction = throttle(PAUSE_MS, () => {
  if (vandrel.rewardedAdsManager?.adIsRunning()) return;
  const window = vandrel.focusManager.currentWindow();
  if (window && !window.closed) {
    if (window.closeByHardwareBackButton) window.closeByHardwareBackButton();
    else if (vandrel.config.debugMode && !vandrel.tutorial.isActive()) vandrel.forces.closeRunningForce();
    return;
  }
  const scene = getRunningScene();
  if (scene && !(scene instanceof vandrel.LoaderScene)) scene.sceneComponent?.closeAction();
});
