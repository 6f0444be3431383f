import { shape } from '../core/shapes';
import { vandrel } from '../vandrel';
import { TYPES } from './store/storageKeys';

/** Switches for work on the game. Players' builds neither keep nor read them, so all of them stay off there. */
export class GameModes {
  noBg = false;
  noSidebar = false;
  noControls = false;
  noToolbar = false;
  noUpMenu = false;
  /** Sound goes on when the page loses the focus. */
  noMute = false;
  /** The game goes on when the page is hidden. */
  noGamePause = false;
  /** No banners from above. */
  noNotifications = false;
  noBoosters = false;
  noTools = false;
  /** Draws what placed things avoid. */
  showAvoidRects = false;
  showPersonSilhouette = false;
  prerollEnabled = false;
  noPlacementsThrottle = false;
  fastPlacementsThrottle = false;
  stopLazyLoading = false;
  /** The wheel of letters. */
  noKeypad = false;
  noCurrent = false;
  noCookieJar = false;
  hideKeypadControls = false;

  load(): void {
    if (vandrel.config.debugMode)
      Object.assign(this, vandrel.dataLoader.read(TYPES.GAME_MODES, shape.table(shape.flag())));
  }

  save(): void {
    vandrel.dataLoader.save(TYPES.GAME_MODES, { ...this });
  }

  toggle(mode: string): void {
    const modes = this as unknown as Record<string, boolean>;
    modes[mode] = !modes[mode];
    this.save();
  }

  listModes(): string[] {
    return Object.keys(this);
  }
}
