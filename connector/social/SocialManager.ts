import { connector } from '../core/connector';
import { CODE_FAILED } from '../core/constants';
import type { ShareData } from '../core/platform/Platform';
import { SocialDetector } from '../core/plugins/detectors';
import type { ManagerEvents } from '../core/plugins/events';
import { PluginsManager } from '../core/plugins/PluginsManager';
import type {
  AnswerCallback,
  FriendsCallback,
  LoginEvents,
  LoginOptions,
  ProfileCallback,
  Social,
} from './Social';

export interface InviteOptions {
  login?(callback: (code: number) => void): void;
}

export interface SocialManagerEvents extends ManagerEvents, LoginEvents {
  joinCommunity: [hasJoined: boolean];
  request: [isSent: boolean];
  'error:request': [code: number];
}

/** Signing in goes through the plugin. Share channels are still to be built: every call-back hears that there is none. */
export class SocialManager extends PluginsManager<Social, SocialManagerEvents> {
  constructor() {
    super({ detector: SocialDetector });
  }

  private get social(): Social {
    return this.plugins[0]!;
  }

  override onPluginInstalled(plugin: Social): void {
    super.onPluginInstalled(plugin);
    plugin.proxyEvent(this, 'login');
    plugin.proxyEvent(this, 'logout');
  }

  isSupportsNativeRequest = () => this.social.isSupportsNativeRequest();
  isSupportsNativeCommunityJoin = () => this.social.isSupportsNativeCommunityJoin();
  isLoggedIn = (options?: LoginOptions) => this.social.isLoggedIn(options);
  login: Social['login'] = (callback, options) => this.social.login(callback, options);
  logout = () => this.social.logout();
  hasLeaderBoard = () => this.social.hasLeaderBoard();
  listFriends = (callback: FriendsCallback) => this.social.listFriends(callback);
  listInvitableFriends = (callback: FriendsCallback) => this.social.listInvitableFriends(callback);
  canCheckInvitees = () => this.social.canCheckInvitees();
  aboutUser = (id: string, callback: ProfileCallback) => this.social.aboutUser(id, callback);
  listAvailable = () => this.social.listAvailable();
  markAchievement = (data: unknown) => this.connected?.markAchievement?.(data);
  invalidateAccessToken = () => this.social.invalidateAccessToken?.();
  getMobagePlatformLogin = () => this.social.mobagePlatformLogin;

  showLeaderBoard(data: unknown, callback: AnswerCallback): void {
    if (this.connected?.showLeaderBoard) this.connected.showLeaderBoard(data, callback);
    else callback(CODE_FAILED);
  }

  askFriendsPermission(callback: AnswerCallback): void {
    if (this.connected?.askFriendsPermission) this.connected.askFriendsPermission(callback);
    else callback(CODE_FAILED);
  }

  sendActivity(data: unknown, callback: AnswerCallback): void {
    if (this.connected?.sendActivity) this.connected.sendActivity(data, callback);
    else callback(CODE_FAILED);
  }

  /** Comes with every touch of the page, also before there is a plugin. */
  notifyActive(): void {
    this.getPlugin()?.notifyActive();
  }

  canJoinCommunity(): boolean {
    return false;
  }

  joinCommunity(callback?: (hasJoined: boolean) => void, _nativeOnly?: boolean): void {
    this.trigger('joinCommunity', false);
    callback?.(false);
  }

  listShareChannels(): string[] {
    return [];
  }

  share(data: ShareData | undefined, callback: (isShared: boolean) => void): void {
    connector._platformManager.trigger('share', false, data?.channel);
    callback(false);
  }

  inviteFriends(data?: ShareData, callback?: (isShared: boolean) => void, _options?: InviteOptions): void {
    this.share(data, (isShared) => callback?.(isShared));
  }

  checkInvitees(callback: (code: number, ids: string[]) => void): void {
    callback(CODE_FAILED, []);
  }

  request(_data: unknown, callback: AnswerCallback): void {
    this.trigger('error:request', CODE_FAILED);
    this.trigger('request', false);
    callback(CODE_FAILED);
  }

  private get connected(): Social | undefined {
    return this.social.isConnected() ? this.social : undefined;
  }
}
