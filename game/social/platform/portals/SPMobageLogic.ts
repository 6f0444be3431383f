import type { Node } from '#engine';
import type { Timeout } from '../../../core/Timeouts';
import { getRunningScene } from '../../../media/runningScene';
import { vandrel } from '../../../vandrel';
import { PlatformLogic } from '../PlatformLogic';
import { LoginScreen } from './LoginScreen';

const CHECK_INTERVAL_MS = 300;

/** That portal lets nobody play before they have signed in. */
export class SPMobageLogic extends PlatformLogic {
  private wasShown = false;
  private onClosed?: () => void;
  private checks?: Timeout;
  private screen?: Node;

  constructor() {
    super();
    connector.social.on('login', () => this.closeLoginScreen());
  }

  override showLoginScreen(done: () => void): void {
    const isNeedless = this.wasShown || connector.social.isLoggedIn();
    this.wasShown = true;
    if (isNeedless) {
      done();
      return;
    }
    const { timeouts, bundleLoader, ResourceProcessor } = vandrel;
    this.onClosed = done;
    this.checks = timeouts.setInterval(() => {
      if (!bundleLoader.isLoaded(ResourceProcessor.calcAlwaysNeed())) return;
      timeouts.clearInterval(this.checks);
      this.createLoginScreen();
    }, CHECK_INTERVAL_MS);
  }

  createLoginScreen(): void {
    this.screen = new LoginScreen(() => this.closeLoginScreen());
    getRunningScene()!.addChild(this.screen, LoginScreen.ZORDER);
    vandrel.focusManager.setEventNodes(this.screen);
    // The page's loading picture may still be in its place.
    vandrel.resolution.showCanvas();
  }

  closeLoginScreen(): void {
    const { onClosed } = this;
    if (this.checks) vandrel.timeouts.clearInterval(this.checks);
    this.screen?.removeFromParent();
    this.checks = this.screen = this.onClosed = undefined;
    onClosed?.();
  }
}
