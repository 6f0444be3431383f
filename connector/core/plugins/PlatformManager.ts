/*
 * Gives the game one object to call, whatever platform it runs on: calls go to the first installed
 * plugin, and that plugin's events are raised again as the manager's own. The arrow fields hand
 * their calls on unchanged, while the methods after them add a rule, such as waiting for the
 * connection, counting starts and stops, or coping with a platform that lacks an optional method.
 * Waiting is done by `whenConnected` of the base class. What reads the `platform` getter needs an
 * installed plugin; what uses `getPlugin()` works without one.
 */
import { connector } from '../connector';
import type { NativeCallback, NativeListener } from '../platform/NativeBridge';
import type { SafePadding } from '../platform/PageLife';
import {
  type CodeCallback,
  type FlagCallback,
  type PayloadCallback,
  Platform,
  type VibrationOptions,
} from '../platform/Platform';
import type { PlatformEvents } from '../platform/PlatformEvents';
import { PlatformDetector } from './detectors';
import type { ManagerEvents } from './events';
import { PluginsManager } from './PluginsManager';

/**
 * These are the names in `PlatformEvents`. The compiler does not notice when one is missing here,
 * so an event added there must be added here too, or the game will not hear it through the
 * manager.
 */
const FORWARDED_EVENTS = [
  'attributionChanged',
  'audioToggle',
  'backButtonPressed',
  'gameReady',
  'levelStart',
  'levelEnd',
  'pause',
  'resume',
  'windowBlur',
  'windowFocus',
  'pendingRequestsFreeze',
  'updateFrameSize',
  'updateSafePadding',
  'userIdChanged',
] as const;

export interface PlatformManagerEvents extends ManagerEvents, PlatformEvents {
  /**
   * This and `gameplayStop` are raised by the manager itself when its counter says so; they are
   * not forwarded from the platform.
   */
  gameplayStart: [];
  gameplayStop: [];
  'share:start': [channel: string];
  share: [isShared: boolean, channel?: string];
}

/** Speaks for the platform that the game runs on. Before start-up has installed a platform, most calls raise. */
export class PlatformManager extends PluginsManager<Platform, PlatformManagerEvents> {
  /** Below zero when more stops than starts were told. */
  gameplayStartCounter = 0;
  /**
   * Set by the first accepted `notifyGameReady`, even if the platform is not connected yet.
   */
  notifyGameReadyDone = false;

  constructor() {
    super({ detector: PlatformDetector });
  }

  /**
   * The exclamation mark only quiets the compiler: with no plugin installed this is undefined, and
   * using it raises. It is looked up on every call, so a replaced platform takes over at once.
   */
  private get platform(): Platform {
    return this.plugins[0]!;
  }

  /**
   * The base class runs this before the plugin's `onCreated`, so events that the platform raises
   * there already reach the game.
   */
  override onPluginInstalled(plugin: Platform): void {
    super.onPluginInstalled(plugin);
    for (const event of FORWARDED_EVENTS) plugin.proxyEvent(this, event);
  }

  // What the platform answers by itself.

  isPaused = () => this.platform.isPaused();
  /**
   * As arrow fields these can be passed around as bare functions without losing `this`. For the
   * same reason a subclass cannot reach them through `super`.
   */
  isAudioEnabled = () => this.platform.isAudioEnabled();
  hasAudioControls = () => this.platform.hasAudioControls();
  needWindowForLogin = () => this.platform.needWindowForLogin();
  getUserID = () => this.platform.getUserID();
  setUserID = (id: string) => this.platform.setUserID(id);
  isShareCheckBoxAvailable = () => this.platform.isShareCheckBoxAvailable();
  pause = () => this.platform.pause();
  resume = () => this.platform.resume();
  isPageHidden = () => this.platform.isPageHidden();
  isTester = () => this.platform.isTester();
  openUrl = (address: string) => this.platform.openUrl(address);
  hasVibration = () => this.platform.hasVibration();
  vibrate = (options: VibrationOptions) => this.platform.vibrate(options);
  locationReload = () => this.platform.locationReload();
  parseOtherWays = (callback: (promo?: unknown) => void) => this.platform.parseOtherWays(callback);
  isFullscreenAvailable = () => this.platform.isFullscreenAvailable();
  isExitFullscreenAvailable = () => this.platform.isExitFullscreenAvailable();
  getSafePadding = (): SafePadding | undefined => this.platform.getSafePadding();
  getFrameSize = () => this.platform.getFrameSize();
  getLocalStoragePrefix = () => this.platform.getLocalStoragePrefix();
  canReview = () => this.platform.canReview();
  requestReview = (callback: CodeCallback) => this.platform.requestReview(callback);
  isLatestVersionCheckSupported = () => this.platform.isLatestVersionCheckSupported();
  checkLatestVersion: Platform['checkLatestVersion'] = (callback) =>
    this.platform.checkLatestVersion(callback);
  canCreateShortcut = () => this.platform.canCreateShortcut();
  canCreateShortcutAsync = (callback: FlagCallback) => this.platform.canCreateShortcutAsync(callback);
  createShortcut = (callback?: CodeCallback) => this.platform.createShortcut(callback);
  getShortcutMissionReward = (callback: FlagCallback) => this.platform.getShortcutMissionReward(callback);
  canStartEntranceMission = () => this.platform.canStartEntranceMission();
  startEntranceMission = (callback?: CodeCallback) => this.platform.startEntranceMission(callback);
  getEntranceMissionReward = (callback: FlagCallback) => this.platform.getEntranceMissionReward(callback);
  canPassPayload = () => this.platform.canPassPayload();
  hasPublisherPlayerId = () => this.platform.hasPublisherPlayerId();
  canSwitchGame = () => this.platform.canSwitchGame();
  switchGame: Platform['switchGame'] = (...args) => this.platform.switchGame(...args);
  /**
   * These three come from the class and not from the installed platform, and are read once, when
   * the manager is constructed.
   */
  getGameUrl = Platform.getGameUrl;
  getRateUrl = Platform.getRateUrl;
  getExternalUrl = Platform.getExternalUrl;

  // What needs a rule of its own.

  callNative(method: string, callback?: NativeCallback): boolean;
  callNative(method: string, options: object | undefined, callback?: NativeCallback): boolean;
  /**
   * The call-back may stand in second or third place. The arguments go on just as they came, so
   * telling the two forms apart is left to the platform.
   */
  callNative(method: string, options?: object | NativeCallback, callback?: NativeCallback): boolean {
    return this.platform.callNative(method, options, callback);
  }

  /** One listener for each channel: a later one replaces it. */
  subscribeNative(channel: string, listener: NativeListener): void {
    this.platform.nativeEventListeners[channel] = listener;
  }

  /**
   * Removes whatever listener the channel has now, even if another caller has replaced the first
   * one. A channel without a listener is no error.
   */
  unsubscribeNative(channel: string): void {
    delete this.platform.nativeEventListeners[channel];
  }

  /**
   * Answers false, and does not raise, while no platform is installed.
   */
  hasNativeLoadingScreen(): boolean {
    return Boolean(this.getPlugin()?.reportLoadingProgress);
  }

  reportLoadingProgress(percent: number): void {
    this.getPlugin()?.reportLoadingProgress?.(percent);
  }

  /**
   * Temporary ids are told by two leading underscores. Without any id the answer is false.
   */
  withTmpID(): boolean {
    return Boolean(this.getUserID()?.startsWith('__'));
  }

  withDeviceID(): boolean {
    const { deviceID } = connector.info;
    // The first check matters: with neither a device id nor a user id, the comparison alone would
    // find two undefined values equal and answer true.
    return Boolean(deviceID) && deviceID === this.getUserID();
  }

  /**
   * A player known only by the device gets the platform's token; anyone else gets that of the main
   * social plugin, or undefined when there is none.
   */
  getAccessToken(): string | undefined {
    if (this.withDeviceID()) return this.platform.getAccessToken();
    return connector._socialManager.getPlugin()?.getAccessToken();
  }

  /**
   * The call-back stays silent for as long as the platform does not connect; `calcPromo` inherits
   * this wait.
   */
  parsePayload(callback: PayloadCallback): void {
    this.whenConnected(() => this.platform.parsePayload(callback));
  }

  /**
   * A promo in the launch payload wins. The platform's other ways are tried only when the payload
   * is missing or its promo is empty.
   */
  calcPromo(callback: (promo?: unknown) => void): void {
    this.parsePayload((payload) => {
      if (payload?.promo) callback(payload.promo);
      else this.parseOtherWays(callback);
    });
  }

  /**
   * The optional method itself is the sign of support: a platform that cannot close the
   * application simply does not define it.
   */
  hasCloseApplication(): boolean {
    return Boolean(this.platform.closeApplication);
  }

  closeApplication(): void {
    this.platform.closeApplication?.();
  }

  toggleFullScreen(): void {
    if (this.isFullscreenAvailable()) this.platform.toggleFullScreen();
  }

  /** Runs the call-back only where fullscreen can be left: ask `isExitFullscreenAvailable` first. */
  exitFullscreen(callback?: () => void): void {
    if (this.isExitFullscreenAvailable()) this.platform.exitFullscreen(callback);
  }

  /**
   * The game waits for the connection in either case. A platform without a start step of its own
   * then lets it go on directly.
   */
  startGame(callback: () => void): void {
    this.whenConnected(() => {
      if (this.platform.startGame) this.platform.startGame(callback);
      else callback();
    });
  }

  notifyGameReady(): void {
    if (!this.platform.notifyGameReady || this.notifyGameReadyDone) return;
    // Set before the wait, so that a second call made before the connection does not queue a
    // second notice.
    this.notifyGameReadyDone = true;
    this.whenConnected(() => this.platform.notifyGameReady?.());
  }

  /**
   * Starts may nest, and only the step from 0 to 1 is told. Start, start, stop, stop takes the
   * counter through 1, 2, 1, 0, so the platform hears one start and one stop. The event is raised
   * right away, even if the platform's own call still waits for the connection.
   */
  gameplayStart(argument?: unknown): void {
    if (!this.platform.gameplayStart) return;
    this.gameplayStartCounter++;
    if (this.gameplayStartCounter !== 1) return;
    this.whenConnected(() => this.platform.gameplayStart?.(argument));
    this.trigger('gameplayStart');
  }

  /**
   * The mirror of `gameplayStart`: only a stop that brings the counter to exactly 0 is told. A
   * platform without this method leaves the counter untouched.
   */
  gameplayStop(argument?: unknown): void {
    if (!this.platform.gameplayStop) return;
    this.gameplayStartCounter--;
    if (this.gameplayStartCounter !== 0) return;
    this.whenConnected(() => this.platform.gameplayStop?.(argument));
    this.trigger('gameplayStop');
  }

  /**
   * Where the platform has no `gameplayStop`, stops are not counted, so the game is taken to be
   * active all the time.
   */
  isGameplayActive(): boolean {
    return this.gameplayStartCounter > 0 || !this.platform.gameplayStop;
  }

  /**
   * A platform that cannot list games, or is not connected yet, gives an empty list at once; this
   * call does not wait for the connection.
   */
  listGames(): Promise<unknown[]> {
    const { platform } = this;
    return platform.listGames && platform.isConnected() ? platform.listGames() : Promise.resolve([]);
  }
}
