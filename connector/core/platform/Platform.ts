import { connector } from '../connector';
import { CODE_FAILED, SOURCES } from '../constants';
import { SimpleDataLoader } from '../storage/SimpleDataLoader';
import { getRequestParameters } from '../utils/addresses';
import { waitNoMore } from '../utils/callbacks';
import { isAddressPart } from '../utils/values';
import type { NativeCallback } from './NativeBridge';
import { PageLife } from './PageLife';
import { getExternalUrl, getGameUrl, getGroupUrl, getRateUrl } from './pages';
import { coverDeviceId, SECRET_KEY_REGEXP, stripSecretKeys } from './secrets';

/** Digits of a temporary user id. */
const TMP_ID_RANGE = 1e15;
const RELOAD_LATEST_MS = 1000;
const EXIT_FULLSCREEN_MS = 100;
const OPENING_MS = 1000;

export type CodeCallback = (code: number) => void;
export type FlagCallback = (flag: boolean) => void;
/** What the player was brought here by: the parameters of a link or of an advertisement. */
export type Payload = Record<string, unknown>;
export type PayloadCallback = (payload?: Payload) => void;

export interface ShareData {
  title?: string;
  text?: string;
  url?: string;
  image?: string;
  channel?: string;
  payload?: unknown;
  [key: string]: unknown;
}

export interface VibrationOptions {
  /** Milliseconds: one duration, or durations and pauses in turn. */
  pattern: number | number[];
}

/** The host that runs the game, with what every host can do. A concrete platform overrides what its host offers. */
export class Platform extends PageLife {
  static readonly SECRET_KEY_REGEXP = SECRET_KEY_REGEXP;
  static readonly stripSecretKeys = stripSecretKeys;
  static readonly getGroupUrl = getGroupUrl;
  static readonly getGameUrl = getGameUrl;
  static readonly getRateUrl = getRateUrl;
  static readonly getExternalUrl = getExternalUrl;

  /** Payments and ads differ by country here. */
  needsCountry = false;
  _userID?: string;
  payloadCallbacks?: PayloadCallback[];
  private openingUrl?: string;

  // Only some hosts have these; the manager asks first.
  closeApplication?(): void;
  reportLoadingProgress?(percent: number): void;
  startGame?(callback: () => void): void;
  notifyGameReady?(): void;
  gameplayStart?(argument?: unknown): void;
  gameplayStop?(argument?: unknown): void;
  scheduleNotification?(push: {
    id: number;
    title?: string;
    message?: string;
    seconds: number;
    payload: Payload;
  }): void;
  listGames?(): Promise<unknown[]>;

  initialize(callback: () => void): void {
    this._initialize(callback);
  }

  _initialize(callback: () => void): void {
    callback();
  }

  needWindowForLogin(): boolean {
    return false;
  }

  /** True for a new player, who gets a temporary id. */
  loadUserId(): boolean {
    const isId = (value: unknown) => isAddressPart(value) || typeof value === 'number';
    this._userID = connector.dataLoader.read(SimpleDataLoader.TYPES.USER_ID, isId)?.toString();
    if (this._userID) return false;
    this.setUserID(this.generateTmpId());
    return true;
  }

  setUserID(id: string): void {
    const oldId = this._userID;
    if (id === oldId) return;
    console.log('Platform.setUserID', coverDeviceId(oldId), coverDeviceId(id));
    this._userID = id;
    connector.dataLoader.save(SimpleDataLoader.TYPES.USER_ID, id);
    this.trigger('userIdChanged', { oldId, newId: id });
  }

  getUserID(): string | undefined {
    return this._userID;
  }

  /** All that guards a guest's save on the server is that nobody guesses this id. */
  generateTmpId(): string {
    const [high, low] = crypto.getRandomValues(new Uint32Array(2)) as unknown as [number, number];
    const fraction = (high + low / 2 ** 32) / 2 ** 32;
    return `__${Math.floor(fraction * TMP_ID_RANGE)}`;
  }

  isTester(): boolean {
    const { source, deviceID } = connector.info;
    const testers = connector.config.testers?.[source];
    // The lists come from a remote file, and every start asks.
    const has = (list: unknown, id?: string) => Boolean(id) && Array.isArray(list) && list.includes(id);
    return has(testers?.ids, this._userID) || has(testers?.deviceIds, deviceID);
  }

  openUrl(address: string): void {
    // The game is still there when the second of two quick taps comes.
    if (this.openingUrl === address) return;
    this.openingUrl = address;
    setTimeout(() => window.open(address, '_blank'), 0);
    setTimeout(() => {
      this.openingUrl = undefined;
    }, OPENING_MS);
  }

  locationReload(): void {
    connector.ads.closeStickyCallback(waitNoMore(RELOAD_LATEST_MS, () => location.reload()));
  }

  hasVibration(): boolean {
    return 'vibrate' in navigator && connector.info.isMobile;
  }

  vibrate(options: VibrationOptions): void {
    navigator.vibrate?.(options.pattern);
  }

  isShareSupported(): boolean {
    return false;
  }

  isShareCheckBoxAvailable(): boolean {
    return true;
  }

  shareNative(data: ShareData, callback: NativeCallback): void {
    const { title, text, url } = data;
    this.callNative('MessagesPlugin.inviteFriends', { title, message: text, link: url }, callback);
  }

  canReview(): boolean {
    return false;
  }

  requestReview(callback: CodeCallback): void {
    if (this.isConnected()) this._requestReview(callback);
    else callback(CODE_FAILED);
  }

  _requestReview(callback: CodeCallback): void {
    callback(CODE_FAILED);
  }

  isLatestVersionCheckSupported(): boolean {
    return false;
  }

  checkLatestVersion(callback: (code: number, data?: { version?: string }) => void): void {
    callback(CODE_FAILED);
  }

  canCreateShortcut(): boolean {
    return this.isConnected() && this._canCreateShortcut();
  }

  _canCreateShortcut(): boolean {
    return false;
  }

  canCreateShortcutAsync(callback: FlagCallback): void {
    if (this.isConnected()) this._canCreateShortcutAsync(callback);
    else callback(false);
  }

  _canCreateShortcutAsync(callback: FlagCallback): void {
    callback(this._canCreateShortcut());
  }

  createShortcut(callback?: CodeCallback): void {
    callback?.(CODE_FAILED);
  }

  getShortcutMissionReward(callback: FlagCallback): void {
    if (this.isConnected()) this._getShortcutMissionReward(callback);
    else callback(false);
  }

  _getShortcutMissionReward(callback: FlagCallback): void {
    callback(false);
  }

  canStartEntranceMission(): boolean {
    return this.isConnected() && this._canStartEntranceMission();
  }

  _canStartEntranceMission(): boolean {
    return false;
  }

  startEntranceMission(callback?: CodeCallback): void {
    callback?.(CODE_FAILED);
  }

  getEntranceMissionReward(callback: FlagCallback): void {
    if (this.isConnected()) this._getEntranceMissionReward(callback);
    else callback(false);
  }

  _getEntranceMissionReward(callback: FlagCallback): void {
    callback(false);
  }

  getAccessToken(): string | undefined {
    return undefined;
  }

  /** Goes behind the project's id in every storage key. */
  getLocalStoragePrefix(): string {
    return '';
  }

  hasAudioControls(): boolean {
    return false;
  }

  isAudioEnabled(): boolean | undefined {
    return undefined;
  }

  isFullscreenAvailable(): boolean {
    return this.oneOf(SOURCES.DRAUGIEM) && 'requestFullscreen' in document.documentElement;
  }

  isExitFullscreenAvailable(): boolean {
    return this.isFullscreenAvailable();
  }

  toggleFullScreen(): void {
    if (document.fullscreenElement) this.exitFullscreen();
    else void document.documentElement.requestFullscreen();
  }

  exitFullscreen(callback?: () => void): void {
    if (document.fullscreenElement) {
      void document.exitFullscreen();
      setTimeout(() => callback?.(), EXIT_FULLSCREEN_MS);
    } else {
      callback?.();
    }
  }

  getFrameSize(): { width: number; height: number } {
    const { width, height } = document.body.getBoundingClientRect();
    return width && height ? { width, height } : { width: window.innerWidth, height: window.innerHeight };
  }

  /** Everybody who asks while the answer is on its way gets the same one. */
  parsePayload(callback: PayloadCallback): void {
    if (this.payloadCallbacks) {
      this.payloadCallbacks.push(callback);
      return;
    }
    this.payloadCallbacks = [callback];
    this._parsePayload((payload) => {
      const waiting = this.payloadCallbacks ?? [];
      this.payloadCallbacks = undefined;
      const stripped = stripSecretKeys(payload);
      for (const answer of waiting) answer(stripped);
    });
  }

  _parsePayload(callback: PayloadCallback): void {
    callback(connector.info.isNative ? undefined : getRequestParameters());
  }

  parseOtherWays(callback: (promo?: unknown) => void): void {
    callback();
  }

  canPassPayload(): boolean {
    return false;
  }

  hasPublisherPlayerId(): boolean {
    return false;
  }

  canSwitchGame(): boolean {
    return false;
  }

  switchGame(address: string, _payload?: unknown, _callback?: (code: unknown) => void): void {
    connector.platform.openUrl(address);
  }
}
