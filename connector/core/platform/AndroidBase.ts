import { ConnectorActionPlayer } from '../ConnectorActionPlayer';
import { connector } from '../connector';
import { CODE_FAILED, CODE_SUCCEED, SOURCES } from '../constants';
import { readLanguage, SYSTEMS } from '../environment/systems';
import type { PluginOptions } from '../plugins/BasePlugin';
import { WebViewLocalStorage } from '../storage/WebViewLocalStorage';
import { isRecord, isText } from '../utils/values';
import type { NativeData } from './NativeBridge';
import type { SafePadding } from './PageLife';
import { type PayloadCallback, Platform, type VibrationOptions } from './Platform';

const HOST_WAIT_MS = 100;
/** After this many looks something is wrong, though the wait goes on. */
const HOST_WAIT_REPORT = 60;
const CHANNEL = 'AndroidPlatformPlugin';
const ASK_AGAIN_MS = 5000;
/** The advertising id of a player who wants none. */
const EMPTY_DEVICE_ID = '0000';

/** How the player came to install the game. */
export interface Attribution {
  channel?: string;
  campaign?: string;
  network?: string;
  [key: string]: unknown;
}

interface AppSettings {
  defaultLanguage?: string;
  deviceName?: string;
  deviceVersion?: string;
  idfa?: string;
  audioPluginAvailable?: boolean;
  isGoogleTestDevice?: boolean;
  safePadding?: SafePadding;
}

declare global {
  /** Put into the page by the Android app. */
  var AndroidNative: { callNative(method: string, record: string): void } | undefined;
}

/** A web view inside the Android app, which also keeps what the page stores. */
export class AndroidBase extends Platform {
  override needsCountry = true;
  attribution?: Attribution;
  attributionInitialized = false;

  constructor(pluginName: string, options?: PluginOptions) {
    super(pluginName, options);
    connector.info.os = SYSTEMS.OS_ANDROID;
  }

  override _callNative(method: string, record: object): void {
    globalThis.AndroidNative!.callNative(method, JSON.stringify(record));
  }

  override _initialize(callback: () => void): void {
    new ConnectorActionPlayer([
      (next) => this.waitForHost(next),
      (next) => this.readSettings(next),
      (next) => {
        connector.dataLoader.localStorage = new WebViewLocalStorage();
        next();
      },
    ]).play(callback);
  }

  override needWindowForLogin(): boolean {
    return true;
  }

  override checkLatestVersion(callback: (code: number, data?: { version?: string }) => void): void {
    this.callNative('AppUpdatePlugin.checkLatestVersion', (code, data) => {
      if (code === CODE_SUCCEED && !data.error) {
        callback(CODE_SUCCEED, data);
        return;
      }
      this.trigger('stream:error', `AndroidBase.checkLatestVersion ${JSON.stringify(data.error)}`);
      callback(CODE_FAILED);
    });
  }

  override _parsePayload(callback: PayloadCallback): void {
    if (!this.oneOf(SOURCES.ANDROID, SOURCES.AMAZON)) {
      callback();
      return;
    }
    if (this.attributionInitialized) {
      callback(this.attribution);
      return;
    }
    this.callNative('AdjustPlugin.getAttribution', (code, data: Attribution) => {
      // An event may have told of a newer one in the meantime.
      if (!this.attributionInitialized) this.setAttribution(code === CODE_SUCCEED ? data : undefined);
      callback(this.attribution);
    });
  }

  /** The kit's own record comes through, or whatever else a host has made of it. */
  setAttribution(attribution?: Attribution): void {
    this.attribution = isRecord(attribution) ? attribution : undefined;
    if (this.attribution) this.attribution.channel ||= this.attribution.campaign || '';
    this.attributionInitialized = true;
  }

  override closeApplication(): void {
    this.callNative(`${CHANNEL}.closeApplication`);
  }

  override hasVibration(): boolean {
    return true;
  }

  override vibrate(options: VibrationOptions): void {
    this.callNative(`${CHANNEL}.vibrate`, options);
  }

  /** None before the host has sent one. */
  override getSafePadding(): SafePadding | undefined {
    return this.safePadding;
  }

  onNativeEvent(event: string, data: NativeData): void {
    console.log(`AndroidPlatformPlugin.onNativeEvent - ${event}`);
    switch (event) {
      case 'onUpdateSafePadding':
        this.setSafePadding(data.safePadding);
        break;
      case 'onBackButtonPressed':
        this.trigger('backButtonPressed');
        break;
      case 'onAttributionChanged':
        this.setAttribution(data.attribution);
        this.trigger('attributionChanged', this.attribution);
        break;
    }
  }

  private waitForHost(next: () => void, misses = 0): void {
    if (typeof globalThis.AndroidNative?.callNative === 'function') {
      next();
      return;
    }
    if (misses + 1 === HOST_WAIT_REPORT) this.trigger('stream:error', 'Wait AndroidNative 6 sec');
    setTimeout(() => this.waitForHost(next, misses + 1), HOST_WAIT_MS);
  }

  /** Nothing starts without them, so a lost answer is asked for again. */
  private readSettings(next: () => void): void {
    const ask = () =>
      this.callNative(`${CHANNEL}.getAppSettings`, (_code, settings: AppSettings) => {
        clearInterval(asking);
        this.applySettings(settings);
        next();
      });
    const asking = setInterval(ask, ASK_AGAIN_MS);
    ask();
  }

  private applySettings(settings: AppSettings): void {
    const { info } = connector;
    const { defaultLanguage, deviceName, deviceVersion, idfa } = settings;
    // What a host leaves out, or sends in another form, keeps the value that the page has found for itself.
    const isGiven = (value?: string): value is string => isText(value) && value !== '';
    if (isGiven(defaultLanguage)) info.language = readLanguage(defaultLanguage);
    if (isGiven(deviceName)) info.deviceName = deviceName;
    if (isGiven(deviceVersion)) info.deviceVersion = deviceVersion;
    if (isGiven(idfa) && !idfa.startsWith(EMPTY_DEVICE_ID)) info.deviceID = idfa;
    info.audioPluginAvailable = settings.audioPluginAvailable;
    info.isGoogleTestDevice = Boolean(settings.isGoogleTestDevice);
    this.setSafePadding(settings.safePadding);
    this.nativeEventListeners[CHANNEL] = (event, data) => this.onNativeEvent(event, data);
  }
}
