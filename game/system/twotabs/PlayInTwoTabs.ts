import { throttle } from '../../core/callbacks';
import { PseudoRandom } from '../../core/PseudoRandom';
import { isLocalhost } from '../../core/page';
import { vandrelEvents } from '../../core/vandrelEvents';
import { Placements } from '../../missions/placements/Placements';
import { TYPES } from '../../player/store/storageKeys';
import { switchOffStores } from '../../player/store/switchOffStores';
import { vandrel } from '../../vandrel';

const SESSIONS = 1e9;
const CHECK_THROTTLE_MS = 500;

/**
 * Two pages of one browser share their storage, and the older would write its past over the newer one's play. So each
 * stores a number of its own, and whoever finds another there writes no more. An app runs only once: there it is inert.
 */
export class PlayInTwoTabs {
  /** Undefined while inert. */
  session?: string;
  sessionExpired = false;
  wantsTwoTabsWindow = false;
  readonly checkSessionThrottled = throttle(CHECK_THROTTLE_MS, () => this.checkSession());

  constructor() {
    this.resetSession();
    for (const store of [vandrel.dataLoader, connector.dataLoader]) {
      store.onBeforeSaveListener = () => this.checkSession();
    }
    connector.synchronizer.on('changeStatus', () => this.checkSessionThrottled());
    connector.platform.on('resume', () => this.checkSessionThrottled());
  }

  resetSession(): void {
    this.session = undefined;
    if (connector.info.isNative) return;
    const { dataLoader } = vandrel;
    const session = String(Math.floor(PseudoRandom.mathRandom() * SESSIONS) + 1);
    dataLoader._saveProcess(TYPES.CLIENT_SESSION, session, { raw: true });
    if (dataLoader.enabled) this.session = session;
  }

  checkSession(): void {
    const { importMode, adminMode, editorMode } = vandrel.config;
    if (!this.session || this.sessionExpired || isLocalhost() || importMode || adminMode || editorMode)
      return;
    const stored = readSession();
    if (stored && stored !== this.session) this.setSessionExpired();
  }

  /** Also true while inert. */
  isSessionAlive(): boolean {
    this.checkSession();
    return !this.sessionExpired;
  }

  setSessionExpired(): void {
    if (this.sessionExpired) return;
    this.sessionExpired = true;
    this.wantsTwoTabsWindow = true;
    switchOffStores();
    vandrel.metrics.logEvent(vandrelEvents.DEBUG.CLEARANCE.LOCALSTORAGE_SESSION_EXPIRED);
    // Early in the start there are none yet; the first free focus shows the window then.
    vandrel.placements?.run(Placements.SYSTEM_FAULT);
  }
}

/** Past the store's cache, which knows only this page's number. */
function readSession(): string | null | undefined {
  try {
    return vandrel.dataLoader.localStorage.getItem(TYPES.CLIENT_SESSION);
  } catch (error) {
    console.warn("can't read session", error);
    return undefined;
  }
}
