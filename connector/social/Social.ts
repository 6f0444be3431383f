import { connector } from '../core/connector';
import { CODE_FAILED, CODE_SUCCEED, SOURCES, STATUS_CONNECTED, type Status } from '../core/constants';
import type { ShareData } from '../core/platform/Platform';
import type { IdChange } from '../core/platform/PlatformEvents';
import { coverDeviceId } from '../core/platform/secrets';
import { BasePlugin, type PluginOptions } from '../core/plugins/BasePlugin';
import type { PluginEvents } from '../core/plugins/events';
import { waitNoMore } from '../core/utils/callbacks';

/** Within the 20 seconds that a plugin has for connecting. A silent sign-in needs a network, and may be slow. */
const PHONE_LATEST_MS = 18_000;

export interface Profile {
  id?: string | number;
  name?: string;
  firstName?: string;
  lastName?: string;
  avatar?: string;
  currency?: string;
  /** Whether this friend plays the game. */
  inApp?: boolean;
  [key: string]: unknown;
}

export interface LoginOptions {
  /** Asks for a real account, not only for an id. */
  strict?: boolean;
  /** Which of several logins: a name out of `listAvailable`. */
  source?: string;
  [key: string]: unknown;
}

/** Who is signed in, as far as anybody knows without asking the player: the account, nobody, or nobody can tell. */
export type SignInAnswer = 'in' | 'out' | 'unknown';

export type FriendsCallback = (code: number, friends?: Profile[]) => void;
export type ProfileCallback = (code: number, profile?: Profile) => void;
export type AnswerCallback = (code: number, data?: unknown) => void;

export interface LoginEvents {
  login: [change: IdChange];
  logout: [];
}

/** A place where players sign in and have friends. */
export class Social extends BasePlugin<PluginEvents & LoginEvents> {
  notifyActiveListener?: () => void;
  /** How often the player has answered here who plays. */
  private signIns = 0;

  // Only some places have these; the manager asks first.
  mobagePlatformLogin?: unknown;
  showLeaderBoard?(data: unknown, callback: AnswerCallback): void;
  askFriendsPermission?(callback: AnswerCallback): void;
  sendActivity?(data: unknown, callback: AnswerCallback): void;
  markAchievement?(data: unknown): void;

  constructor(pluginName: string, options?: PluginOptions) {
    super('social', pluginName, options);
  }

  isLoggedIn(_options?: LoginOptions): boolean {
    return false;
  }

  /** Looks for a better sign-in than the present one, without asking the player. Most places have no other. */
  refresh(done: (answer: SignInAnswer) => void): void {
    if (this.isLoggedIn()) done('in');
    else done(this.isConnected() ? 'out' : 'unknown');
  }

  /** A failure, as in a tunnel, says nothing about the account: the last sign-in stands. */
  protected askPhone(method: string, done: (answer: SignInAnswer) => void): void {
    const { signIns } = this;
    const finish = waitNoMore(PHONE_LATEST_MS, done, 'unknown');
    connector.platform.callNative(method, (code, details: object) => {
      // Nor does an older answer about whoever has signed in meanwhile.
      if (code === CODE_SUCCEED && signIns === this.signIns) {
        this.onAuthDetails(details);
        finish(this.isLoggedIn() ? 'in' : 'out');
      } else finish('unknown');
    });
  }

  /** Whoever is asked to sign in has no sign-in that holds, so a cancelled one leaves nobody signed in. */
  protected onAskedPlayer(done: () => void) {
    return (code: number, details: object): void => {
      if (code === CODE_SUCCEED) this.signIns++;
      this.onAuthDetails(code === CODE_SUCCEED ? details : {});
      done();
    };
  }

  onAuthDetails(_details: object): void {}

  _getUserID(): string | undefined {
    return undefined;
  }

  getAccessToken(): string | undefined {
    return undefined;
  }

  isShareSupported(): boolean {
    return false;
  }

  isInviteSupported(): boolean {
    return false;
  }

  isSupportsNativeRequest(): boolean {
    return false;
  }

  isSupportsNativeCommunityJoin(): boolean {
    return false;
  }

  hasLeaderBoard(): boolean {
    return false;
  }

  canJoinCommunity(callback: (canJoin: boolean) => void): void {
    callback(false);
  }

  joinCommunity(callback: AnswerCallback): void {
    callback(CODE_FAILED);
  }

  override onStatusChanged(status: Status): void {
    if (this.isLoggedIn()) {
      if (status === STATUS_CONNECTED) this.onLogin();
      return;
    }
    // Where nobody signs in, the device's id leads to the same save after a new installation.
    const { MICROSOFT, RUSTORE, PCSTORE, MSIX } = SOURCES;
    const { deviceID } = connector.info;
    if (deviceID && connector.platform.oneOf(MICROSOFT, RUSTORE, PCSTORE, MSIX)) {
      connector.platform.setUserID(deviceID);
    }
  }

  /** From now on the player is who the account says. */
  onLogin(): void {
    const oldId = connector.platform.getUserID();
    const newId = this._getUserID();
    console.log('Social.onLogin', coverDeviceId(oldId), coverDeviceId(newId));
    if (!newId) return;
    connector.platform.setUserID(newId);
    this.deleteAllRequests();
    connector._playerManager.refresh();
    this.trigger('login', { oldId, newId });
  }

  login(callback: (isLoggedIn: boolean) => void, options?: LoginOptions): void {
    console.log('Social.login');
    this._login(() => {
      const isLoggedIn = this.isLoggedIn();
      console.log(isLoggedIn ? 'Social.login success' : 'Social.login fail');
      if (isLoggedIn) this.onLogin();
      callback(isLoggedIn);
    }, options);
  }

  _login(done: () => void, _options?: LoginOptions): void {
    done();
  }

  logout(): void {}

  invite(_data: ShareData, callback: AnswerCallback): void {
    callback(CODE_FAILED);
  }

  request(_data: unknown, callback: AnswerCallback): void {
    callback(CODE_FAILED);
  }

  share(_data: ShareData, callback: AnswerCallback): void {
    callback(CODE_FAILED);
  }

  listFriends(callback: FriendsCallback): void {
    if (connector.social.isConnected()) this._listFriends(markFriends(true, callback));
    else callback(CODE_FAILED);
  }

  _listFriends(callback: FriendsCallback): void {
    callback(CODE_FAILED);
  }

  /** Only a place that lists friends can tell which of the invited have come. */
  canCheckInvitees(): boolean {
    return this._listFriends !== Social.prototype._listFriends;
  }

  listInvitableFriends(callback: FriendsCallback): void {
    if (connector.social.isConnected()) this._listInvitableFriends(markFriends(false, callback));
    else callback(CODE_FAILED);
  }

  _listInvitableFriends(callback: FriendsCallback): void {
    callback(CODE_FAILED);
  }

  _aboutMe(callback: ProfileCallback): void {
    this.aboutUser('me', callback);
  }

  aboutUser(id: string, callback: ProfileCallback): void {
    if (connector.social.isConnected()) this._aboutUser(id, callback);
    else callback(CODE_FAILED);
  }

  _aboutUser(_id: string, callback: ProfileCallback): void {
    callback(CODE_FAILED);
  }

  deleteAllRequests(): void {}

  /** Runs with the player's next touch: some windows open only then. */
  setNotifyActiveListener(listener: () => void): void {
    this.notifyActiveListener = listener;
  }

  notifyActive(): void {
    const listener = this.notifyActiveListener;
    if (!listener) return;
    console.log('Social notifyActive');
    this.notifyActiveListener = undefined;
    listener();
  }

  listAvailable(): string[] {
    return [this.pluginName];
  }
}

function markFriends(inApp: boolean, callback: FriendsCallback): FriendsCallback {
  return (code, friends) => {
    if (code === CODE_SUCCEED) for (const friend of friends ?? []) friend.inApp = inApp;
    callback(code, friends);
  };
}
