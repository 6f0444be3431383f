import type { ConnectorTimer } from '../core/ConnectorTimeouts';
import { connector } from '../core/connector';
import { SOURCES, STATUS_CONNECTED } from '../core/constants';
import type { StatusCallback } from '../core/plugins/BasePlugin';
import { timeredThrottle } from '../core/utils/callbacks';
import { parseInterval } from '../core/utils/values';
import { type ProfileCallback, type SignInAnswer, Social } from './Social';

const ID_PREFIX = 'android_';
const REFRESH_EVERY = '10 minutes';
const REFRESH_AT_MOST_EVERY = '10 seconds';

interface AuthDetails {
  userId?: string;
  accessToken?: string;
}

/** The account of the device. */
export class AndroidSocial extends Social {
  userId?: string;
  accessToken?: string;
  readonly refreshThrottled = timeredThrottle(parseInterval(REFRESH_AT_MOST_EVERY), () =>
    connector._socialManager.renew(),
  );
  /** Keeps the token from running out, as long as the app is in the foreground. */
  readonly refreshInterval: ConnectorTimer = connector.timeouts.setInterval(() => {
    if (connector._socialManager.getPlugin() === this) this.refreshThrottled();
  }, parseInterval(REFRESH_EVERY));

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
    this.refresh(() => callback(STATUS_CONNECTED));
  }

  override refresh(done: (answer: SignInAnswer) => void): void {
    this.askPhone('AndroidSocialPlugin.refresh', done);
  }

  override _login(callback: () => void): void {
    connector.platform.callNative('AndroidSocialPlugin.login', this.onAskedPlayer(callback));
  }

  override onAuthDetails({ userId, accessToken }: AuthDetails): void {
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
}
