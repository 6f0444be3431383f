import type { ConnectorTimer } from '../core/ConnectorTimeouts';
import { connector } from '../core/connector';
import { CODE_SUCCEED, SOURCES } from '../core/constants';
import type { StatusCallback } from '../core/plugins/BasePlugin';
import { timeredThrottle } from '../core/utils/callbacks';
import { parseInterval } from '../core/utils/values';
import { type ProfileCallback, Social } from './Social';

const ID_PREFIX = 'android_';
const REFRESH_EVERY = '10 minutes';
const REFRESH_AT_MOST_EVERY = '10 seconds';
/** Also when the server refuses each new token: it is asked again with every one. */
const RENEW_AT_MOST_EVERY_MS = 30_000;

interface AuthDetails {
  userId?: string;
  accessToken?: string;
}

/** The account of the device. */
export class AndroidSocial extends Social {
  userId?: string;
  accessToken?: string;
  readonly refreshThrottled = timeredThrottle(parseInterval(REFRESH_AT_MOST_EVERY), () => this.renew());
  /** Keeps the token from running out, as long as the app is in the foreground. */
  readonly refreshInterval: ConnectorTimer = connector.timeouts.setInterval(() => {
    if (this.isConnected()) this.refreshThrottled();
  }, parseInterval(REFRESH_EVERY));
  /** When the server refused a token last. By the clock, which goes on while the phone sleeps. */
  private refusalTime = 0;

  constructor() {
    super(SOURCES.ANDROID);
  }

  static isAvailable(): boolean {
    return connector.platform.oneOf(SOURCES.ANDROID, SOURCES.GPG);
  }

  static isAndroidUserId(id: string | undefined): boolean {
    return Boolean(id?.startsWith(ID_PREFIX));
  }

  override onRemoved(): void {
    connector.timeouts.clearInterval(this.refreshInterval);
  }

  override _connect(callback: StatusCallback): void {
    this.refresh((code) => callback(this.judgeAnswer(code)));
  }

  refresh(callback?: (code: number) => void): void {
    this.authorize('AndroidSocialPlugin.refresh', callback);
  }

  override invalidateAccessToken(): void {
    if (Math.abs(Date.now() - this.refusalTime) < RENEW_AT_MOST_EVERY_MS) return;
    this.refusalTime = Date.now();
    this.renew(() => {
      connector.timeouts.setTimeout(() => {
        this.refusalTime = 0;
        this.invalidateAccessToken();
      }, RENEW_AT_MOST_EVERY_MS);
    });
  }

  override _login(callback: () => void): void {
    this.authorize('AndroidSocialPlugin.login', callback);
  }

  onAuthDetails({ userId, accessToken }: AuthDetails): void {
    const isSignedIn = userId && accessToken;
    this.userId = isSignedIn ? ID_PREFIX + userId : undefined;
    this.accessToken = isSignedIn ? accessToken : undefined;
  }

  override isLoggedIn(): boolean {
    return Boolean(this.userId && this.accessToken);
  }

  override _getUserID(): string | undefined {
    return this.userId;
  }

  override getAccessToken(): string | undefined {
    return this.accessToken;
  }

  override _aboutMe(callback: ProfileCallback): void {
    connector.platform.callNative('AndroidSocialPlugin.aboutMe', callback);
  }

  private renew(onFailure?: () => void): void {
    const { platform, synchronizer, _socialManager } = connector;
    const { accessToken } = this;
    this.refresh((code) => {
      // Among several logins on offer, it is for the player to choose.
      if (_socialManager.getPlugin() !== this) return;
      if (code !== CODE_SUCCEED) onFailure?.();
      else if (this.userId && this.userId !== platform.getUserID()) this.onLogin();
      else if (this.accessToken !== accessToken) synchronizer.checkSession();
    });
  }

  private authorize(method: string, callback?: (code: number) => void): void {
    connector.platform.callNative(method, (code, answer: AuthDetails) => {
      // A failure, as in a tunnel, says nothing about the account: the last sign-in stands.
      if (code === CODE_SUCCEED) this.onAuthDetails(answer);
      callback?.(code);
    });
  }
}
