import { ConnectorActionPlayer, type Step } from '../core/ConnectorActionPlayer';
import { connector } from '../core/connector';
import { CODE_FAILED, CODE_SUCCEED, SOURCES } from '../core/constants';
import { guessPlatformURL } from '../core/environment/guessPlatformURL';
import { ERRORS } from '../core/errors';
import type { ShareData } from '../core/platform/Platform';
import { getGroupUrl } from '../core/platform/pages';
import { SocialDetector } from '../core/plugins/detectors';
import type { ManagerEvents } from '../core/plugins/events';
import { PluginsManager } from '../core/plugins/PluginsManager';
import { SYNC_STATUS } from '../core/sync/Synchronizer';
import type {
  AnswerCallback,
  FriendsCallback,
  LoginEvents,
  LoginOptions,
  ProfileCallback,
  SignInAnswer,
  Social,
} from './Social';
import { SHARE_CHANNELS, type ShareChannelName } from './shareChannels';

/** Portals on which the game has a community. */
const WITH_COMMUNITY = [
  SOURCES.OK,
  SOURCES.OKBRIDGE,
  SOURCES.INSTANT,
  SOURCES.VK,
  SOURCES.MM,
  SOURCES.MOBAGE,
  SOURCES.SP_MOBAGE,
  SOURCES.DRAUGIEM,
  SOURCES.FOTOSTRANA,
];

/** A server that refuses each new token too would have the phone asked without a pause. */
const RENEW_AT_MOST_EVERY_MS = 15_000;
/** Most failures of the phone pass at once. */
const ASK_AGAIN_AFTER_MS = 20_000;
/** What the phone cannot tell so often in a row, which takes some three minutes of play, only the player can. */
const MOST_DOUBTS = 5;

export interface InviteOptions {
  /** The game's own way to sign in, for a channel that needs it. */
  login?(callback: (code: number) => void): void;
}

export interface SocialManagerEvents extends ManagerEvents, LoginEvents {
  joinCommunity: [hasJoined: boolean];
  request: [isSent: boolean];
  'error:request': [code: number];
}

/** Signing in, friends, sharing and the community. It holds one plugin at a time. */
export class SocialManager extends PluginsManager<Social, SocialManagerEvents> {
  /** When the sync server has refused the player last. By the date, which goes on while the phone sleeps. */
  private refusalTime = 0;
  /** How often in a row the phone could not tell who is signed in, though the server wants to know. */
  private doubts = 0;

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
  /** Says the phone, and the server has not proved it wrong. */
  isLoggedIn = (options?: LoginOptions) =>
    this.social.isLoggedIn(options) && connector.synchronizer.status !== SYNC_STATUS.NEED_LOGIN;
  login: Social['login'] = (callback, options) => this.social.login(callback, options);
  logout = () => this.social.logout();
  hasLeaderBoard = () => this.social.hasLeaderBoard();
  listFriends = (callback: FriendsCallback) => this.social.listFriends(callback);
  listInvitableFriends = (callback: FriendsCallback) => this.social.listInvitableFriends(callback);
  canCheckInvitees = () => this.social.canCheckInvitees();
  aboutUser = (id: string, callback: ProfileCallback) => this.social.aboutUser(id, callback);
  listAvailable = () => this.social.listAvailable();
  markAchievement = (data: unknown) => this.connected?.markAchievement?.(data);
  getMobagePlatformLogin = () => this.social.mobagePlatformLogin;

  /**
   * The sync server does not believe who plays here. `onSignedOut` runs when only the player can help: the phone says so,
   * or cannot tell for a while, though there must be a network.
   */
  invalidateAccessToken(onSignedOut: () => void = () => {}): void {
    const { platform, timeouts, synchronizer } = connector;
    if (platform.withTmpID() || platform.withDeviceID()) return;
    if (Math.abs(Date.now() - this.refusalTime) < RENEW_AT_MOST_EVERY_MS) return;
    this.refusalTime = Date.now();
    this.renew((answer) => {
      if (answer === 'unknown') this.doubts++;
      if (answer === 'out' || this.doubts >= MOST_DOUBTS) onSignedOut();
      else if (this.doubts === 1) timeouts.setTimeout(() => synchronizer.checkSession(), ASK_AGAIN_AFTER_MS);
    });
  }

  /** Asks the phone who is signed in, but never the player, and follows its answer. */
  renew(callback?: (answer: SignInAnswer) => void): void {
    const oldToken = this.social.getAccessToken();
    this.social.refresh((answer) => {
      if (answer !== 'unknown') this.doubts = 0;
      callback?.(answer);
      // A choice of logins may have given its place to the one that it has found.
      const { social } = this;
      if (!social.isLoggedIn()) return;
      if (social._getUserID() !== connector.platform.getUserID()) social.onLogin();
      else if (social.getAccessToken() !== oldToken) connector.synchronizer.checkSession();
    });
  }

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
    return connector.platform.oneOf(WITH_COMMUNITY);
  }

  /** Where the player cannot join from within the game, the community's page opens, unless `nativeOnly`. */
  joinCommunity(callback?: (hasJoined: boolean) => void, nativeOnly?: boolean): void {
    const finish = (code: number) => {
      this.trigger('joinCommunity', code === CODE_SUCCEED);
      callback?.(code === CODE_SUCCEED);
    };
    const openPage = () => {
      if (!nativeOnly) this.openCommunityUrl();
      finish(nativeOnly ? CODE_FAILED : CODE_SUCCEED);
    };
    const { social } = this;
    if (!social.isSupportsNativeCommunityJoin()) openPage();
    else if (!this.isConnected()) finish(CODE_FAILED);
    else social.canJoinCommunity((canJoin) => (canJoin ? social.joinCommunity(finish) : openPage()));
  }

  openCommunityUrl(): void {
    const address = getGroupUrl();
    if (address) connector.platform.openUrl(address);
  }

  enforceLogin(callback: (error?: string) => void): void {
    if (this.isLoggedIn({ strict: true })) callback();
    else this.login((isLoggedIn) => callback(isLoggedIn ? undefined : ERRORS.PURCHASE.LOGIN_FAILED));
  }

  listShareChannels(): ShareChannelName[] {
    const names = Object.keys(SHARE_CHANNELS) as ShareChannelName[];
    return names.filter((name) => SHARE_CHANNELS[name].isAvailable());
  }

  formatShareData(data: ShareData = {}): ShareData {
    return { ...data, title: data.title || document.title, url: data.url || guessPlatformURL() };
  }

  /** Through the channel that the data names, or else the first that is available. */
  share(data: ShareData | undefined, callback: (isShared: boolean) => void): void {
    const wanted = data?.channel;
    const channel = this.listShareChannels().find((name) => !wanted || name === wanted);
    const finish = (code: number) => {
      connector._platformManager.trigger('share', code === CODE_SUCCEED, channel ?? wanted);
      callback(code === CODE_SUCCEED);
    };
    if (!channel) {
      const problem = wanted
        ? `provided share channel not available - ${wanted}`
        : 'no available share channels';
      console.error(`[connector] ${problem}`);
      finish(CODE_FAILED);
      return;
    }

    const { needsLogin, share } = SHARE_CHANNELS[channel];
    const formatted = this.formatShareData(data);
    const logIn: Step = (next, fail) =>
      needsLogin ? this.enforceLogin((error) => (error ? fail() : next())) : next();
    const player = new ConnectorActionPlayer([logIn, (next, fail) => inlineImage(formatted, next, fail)]);
    player.onFailure(() => finish(CODE_FAILED));
    player.play(() => {
      connector._platformManager.trigger('share:start', channel);
      share(formatted, finish);
    });
  }

  chooseInviteChannel(): ShareChannelName {
    const channels = this.listShareChannels();
    if (channels.includes('invite')) return 'invite';
    return channels[Math.floor(Math.random() * channels.length)] ?? 'invite';
  }

  inviteFriends(
    data?: ShareData,
    callback: (isShared: boolean) => void = () => {},
    options: InviteOptions = {},
  ): void {
    const { platform } = connector;
    const channel = this.chooseInviteChannel();
    const share = () => this.share({ ...data, channel }, callback);
    const leaveFullscreen = () =>
      platform.isExitFullscreenAvailable() ? platform.exitFullscreen(share) : share();
    if (!SHARE_CHANNELS[channel].needsLogin || !options.login) leaveFullscreen();
    else options.login((code) => (code === CODE_SUCCEED ? leaveFullscreen() : callback(false)));
  }

  /** The ids of the friends who play, each once. */
  checkInvitees(callback: (code: number, ids: string[]) => void): void {
    this.listFriends((code, friends) => {
      if (code !== CODE_SUCCEED || !friends) {
        callback(code === CODE_SUCCEED ? CODE_FAILED : code, []);
        return;
      }
      const ids = new Set(friends.map((friend) => String(friend.id ?? '')));
      callback(
        code,
        [...ids].filter((id) => id && id !== connector.platform.getUserID()),
      );
    });
  }

  /** The place's own dialog for a request to friends. */
  request(data: unknown, callback: AnswerCallback): void {
    const finish: AnswerCallback = (code, answer) => {
      if (code !== CODE_SUCCEED) this.trigger('error:request', code);
      this.trigger('request', code === CODE_SUCCEED);
      callback(code, answer);
    };
    if (this.connected?.isSupportsNativeRequest()) this.connected.request(data, finish);
    else finish(CODE_FAILED);
  }

  private get connected(): Social | undefined {
    return this.social.isConnected() ? this.social : undefined;
  }
}

/** Some portals take a picture only as data, not by its address. */
function inlineImage(data: ShareData, onDone: () => void, onFailure: () => void): void {
  if (!connector.platform.oneOf(SOURCES.INSTANT, SOURCES.TEST) || !data.image) {
    onDone();
    return;
  }
  connector.utils.loadBase64(data.image, (image) => {
    data.image = image;
    if (image) onDone();
    else onFailure();
  });
}
