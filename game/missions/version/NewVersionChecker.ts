import type { Node } from '#engine';
import type { Next } from '../../core/ActionPlayer';
import { hasPassed, parseInterval } from '../../core/intervals';
import { registerPlacement, TRIGGERS } from '../../core/placements';
import { readAs, shape } from '../../core/shapes';
import { Version } from '../../core/Version';
import { vandrelEvents } from '../../core/vandrelEvents';
import { ErrorHandler } from '../../network/ErrorHandler';
import { RestClient } from '../../network/RestClient';
import { TYPES } from '../../player/store/storageKeys';
import { windowStep } from '../../scenes/focus/windowStep';
import { vandrel } from '../../vandrel';

export interface UpgradeWindowOptions {
  canClose: boolean;
  onUpdate(): void;
  onDismiss(): void;
}

const RECORD = shape.record({
  lastVersion: shape.text(),
  latestVersion: shape.text(),
  latestTime: shape.amount(0),
  lastShown: shape.amount(0),
  reloads: shape.count(0),
});
const ANSWER = shape.record({ version: shape.text(), error: shape.unknown() });

/** Finds out whether a newer release exists, and notices when the app has become one. */
export class NewVersionChecker {
  static readonly CHECK_INTERVAL = parseInterval('1 minute');
  static readonly STORE_CHECK_INTERVAL = parseInterval('12 hours');
  static readonly STORE_SHOW_INTERVAL = parseInterval('3 days');
  /** Brought by the feature "upgrade_available_window", which this game does not have. */
  static UpgradeWindow?: new (
    options: UpgradeWindowOptions,
  ) => Node;

  /** The version that ran last. */
  lastVersion?: string;
  /** The newest one known, and since when. */
  latestVersion?: string;
  latestTime = 0;
  /** History of the upgrade window: when it was shown, and how often it has reloaded the page. */
  lastShown = 0;
  reloads = 0;

  lastCheck?: number;
  checking = false;
  /** A newer version was found in this run. */
  checked = false;
  windowShown = false;

  constructor() {
    Object.assign(this, vandrel.dataLoader.read(TYPES.VERSION_CHECKER, RECORD));
  }

  save(): void {
    vandrel.dataLoader.save(TYPES.VERSION_CHECKER, {
      lastVersion: this.lastVersion,
      latestVersion: this.latestVersion,
      latestTime: this.latestTime || undefined,
      lastShown: this.lastShown || undefined,
      reloads: this.reloads || undefined,
    });
  }

  isStoreApp(): boolean {
    return connector.platform.isLatestVersionCheckSupported() && Boolean(connector.utils.guessPlatformURL());
  }

  hasNewVersion(): boolean {
    return isNewer(this.latestVersion);
  }

  /** The store tells its players of updates by itself, so an app from it asks only for testers. */
  check(): void {
    if (this.checking || this.checked || (this.isStoreApp() && !isTester())) return;
    const now = Date.now();
    if (this.lastCheck !== undefined && now < this.lastCheck + this.getCheckInterval()) return;
    this.lastCheck = now;
    this.checking = true;
    this.request();
  }

  getCheckInterval(): number {
    const { CHECK_INTERVAL, STORE_CHECK_INTERVAL } = NewVersionChecker;
    return this.isStoreApp() && !isTester() ? STORE_CHECK_INTERVAL : CHECK_INTERVAL;
  }

  private request(): void {
    const onFailure = () => this.onAnswer(undefined, 'failed');
    const onSuccess = (answer: unknown) => {
      const { version, error } = readAs(ANSWER, answer);
      if (error) onFailure();
      else this.onAnswer(version);
    };
    if (!this.isStoreApp()) {
      const address = `${vandrel.config.staticUrl ?? ''}version.json?_t=${Date.now()}`;
      RestClient.get(address, {}, onSuccess, onFailure, { fullPath: true, ignoreNoRest: true });
    } else if (connector.platform.isLatestVersionCheckSupported()) {
      connector.platform.checkLatestVersion((code, answer) =>
        code === connector.CODE_SUCCEED ? onSuccess(answer) : onFailure(),
      );
    } else RestClient.get(`/latestversion/${connector.info.source}`, {}, onSuccess, onFailure);
  }

  processVersionChange(): void {
    const { version } = vandrel.config;
    if (Version.compare(this.lastVersion, version) >= 0) return;
    if (this.reloads)
      vandrel.metrics.logEvent(vandrelEvents.DEBUG.UPGRADE_SUCCESS, { counter: this.reloads });
    this.lastVersion = version;
    this.forgetLatest();
  }

  showUpgradeWindowIfPossible(): void {
    const { config, environment, focusManager } = vandrel;
    if (!config.features.includes('upgrade_available_window') || this.windowShown) return;
    if (ErrorHandler.isOnlyHtmlWindowAvailable() || !environment.isMainScene() || !this.hasNewVersion())
      return;
    const since = Math.max(this.latestTime, this.lastShown);
    if (this.isStoreApp() && !hasPassed(NewVersionChecker.STORE_SHOW_INTERVAL, since)) return;
    const action = (next: Next) => this.showUpgradeWindow(next);
    focusManager.display({ focus: 'UpgradeAvailableWindow', stack: true, important: true, action });
  }

  showUpgradeWindow(next: Next): void {
    const { UpgradeWindow } = NewVersionChecker;
    if (!UpgradeWindow) {
      next();
      return;
    }
    this.windowShown = true;
    this.lastShown = Date.now();
    this.save();
    const { SYSTEM } = vandrelEvents;
    const itemId = vandrel.environment.getScreen();
    const log = (name: string) => vandrel.metrics.logEvent(name, { itemId });
    log(SYSTEM.UPGRADE_WINDOW);
    const onUpdate = () => {
      log(SYSTEM.UPGRADE_WINDOW_UPDATE);
      this.upgrade();
    };
    const onDismiss = () => log(SYSTEM.UPGRADE_WINDOW_DISMISS);
    windowStep(() => new UpgradeWindow({ canClose: this.isStoreApp(), onUpdate, onDismiss }))(next);
  }

  /** For tools. */
  reset(): void {
    this.lastCheck = undefined;
    this.checking = this.checked = this.windowShown = false;
    this.forgetLatest();
  }

  private onAnswer(version?: string, error?: string): void {
    this.checking = false;
    this.checked = isNewer(version);
    if (this.checked && version !== this.latestVersion) {
      this.latestVersion = version;
      this.latestTime = Date.now();
      this.save();
    }
    if (isTester()) vandrel.metrics.logEvent(vandrelEvents.SYSTEM.VERSION_CHECK, { itemId: version, error });
    this.showUpgradeWindowIfPossible();
  }

  private upgrade(): void {
    if (this.isStoreApp()) {
      connector.platform.openUrl(connector.utils.guessPlatformURL()!);
      return;
    }
    this.reloads++;
    this.save();
    ErrorHandler.reload();
  }

  private forgetLatest(): void {
    this.latestVersion = undefined;
    this.latestTime = this.lastShown = this.reloads = 0;
    this.save();
  }
}

const isNewer = (version?: string) => Version.compare(version, vandrel.config.version) > 0;
const isTester = () => Boolean(vandrel.config.debugMode) || connector.platform.isTester();

registerPlacement('newVersionCheck', {
  type: TRIGGERS.ONSHOW_OR_STARTUP,
  action: () => vandrel.newVersionChecker.check(),
});
