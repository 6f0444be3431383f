import type { IdChange, LoginOptions, ShareData } from '#connector';
import { cutText } from '../../../common/values';
import { Messages } from '../../bundles/Messages';
import { whenAllInitialized } from '../../core/initialized';
import { registerPlacement, TRIGGERS } from '../../core/placements';
import { vandrelEvents } from '../../core/vandrelEvents';
import type { NotificationOptions } from '../../hud/notices/Notification';
import { Avatar } from '../../ui/widgets/Avatar';
import { vandrel } from '../../vandrel';
import { PlatformLogic } from '../platform/PlatformLogic';
import { getShareData } from '../sharing/shareData';
import { adoptGuest, switchAccount, wipeAndReload } from './changeOfUser';
import { SignInPurchaseWindow } from './SignInPurchaseWindow';
import { SignInViralWindow } from './SignInViralWindow';
import { SignInWindow } from './SignInWindow';

const MAX_NAME_LENGTH = 50;
const WINDOWS = { plain: SignInWindow, viral: SignInViralWindow, purchase: SignInPurchaseWindow };

export interface EnforceLoginOptions {
  /** Asks for a real account, not only for an id. */
  strict?: boolean;
  /** Also where the platform could sign in without one. */
  withWindow?: boolean;
  /** What the window says that the account is for. */
  signInWindow?: 'viral' | 'purchase';
  /** Key of a text. */
  errorMessage?: string;
}

/** What the game does around the connector's sign-in and sharing. */
export const SocialManager = {
  getShareData,

  // Signing in

  login(done: (isLoggedIn: boolean) => void, options?: LoginOptions): void {
    const { loading, abExperiments } = vandrel;
    if (connector.platform.oneOf(connector.MICROSOFT)) loading.show();
    abExperiments.allLogEvent(vandrelEvents.STATS.LOGIN_OPEN);
    connector.social.loginCallback((isLoggedIn) => {
      loading.hide();
      if (isLoggedIn) abExperiments.allLogEvent(vandrelEvents.STATS.LOGIN_SUCCESS);
      done(isLoggedIn);
    }, options);
  },

  /** Before whatever needs an account. `done` gets one of the connector's codes. */
  enforceLogin(done: (code: number) => void, options: EnforceLoginOptions = {}): void {
    const { social, CODE_SUCCEED, CODE_FAILED } = connector;
    const { strict, withWindow, signInWindow = 'plain', errorMessage } = options;
    const { flags, focusManager, notification } = vandrel;
    const onSuccess = () => done(CODE_SUCCEED);
    const onFailure = () => done(CODE_FAILED);

    if (flags.nologin) onSuccess();
    else if (!social.isConnected()) {
      notification.create(Messages.get('SocialManager.Initialization'));
      onFailure();
    } else if (social.isLoggedIn({ strict })) onSuccess();
    else if (!withWindow && !social.needWindowForLogin) {
      SocialManager.login((isLoggedIn) => (isLoggedIn ? onSuccess() : onFailure()));
    } else if (focusManager.getState().important) onFailure();
    else {
      const open = () => new WINDOWS[signInWindow]({ onSuccess, onFailure, errorMessage });
      focusManager.showWindow({ focus: 'EnforceSignInWindow', stack: true }, open);
    }
  },

  onFailedLogin(options?: NotificationOptions): void {
    vandrel.notification.create(Messages.get('SocialManager.FailedLogging'), options);
  },

  // What follows a sign-in

  /** Also at the start, for a player who is signed in already: then the two ids are the same. */
  onLogin({ oldId, newId }: IdChange): void {
    const { synchronizer, SYNC_STATUS } = connector;
    if (synchronizer.status === SYNC_STATUS.NEED_LOGIN) synchronizer.setStatus(SYNC_STATUS.INIT);
    if (PlatformLogic.isTmpId(oldId) || PlatformLogic.isDeviceId(oldId)) adoptGuest(oldId!, newId);
    else if (oldId !== newId && !switchAccount(oldId, newId)) return;
    vandrel.dataLoader.processSaveQueue();
    if (synchronizer.started) synchronizer.checkSession();
    whenAllInitialized(SocialManager.onLoginRefreshes);
  },

  onLogout(): void {
    if (connector.platform.oneOf(connector.ARKADIUM)) wipeAndReload();
  },

  onLoginRefreshes(): void {
    connector.player.whenReady(welcome);
    vandrel.restoreProgress.update();
    connector.conversions.trackUserId();
  },

  onPlayerInfoChanged(): void {
    const { name, avatar } = connector.player;
    if (name) vandrel.info.setKeyValue('name', cutText(name, MAX_NAME_LENGTH));
    if (avatar) {
      vandrel.info.setKeyValue('avatar', avatar);
      Avatar.preload(avatar);
    }
    vandrel.miniGame?.refreshItems();
  },

  // Sharing

  /** Without a channel the connector takes its first. */
  share(channel: string | undefined, shareId: string, done: (isShared: boolean) => void): void {
    const { platform, CODE_SUCCEED } = connector;
    const data: ShareData = { ...getShareData(shareId), channel };
    const share = () => platform.shareCallback(data, done);
    if (channel === 'shareNative') outsideFullscreen(share);
    else enforceViralLogin((code) => (code === CODE_SUCCEED ? outsideFullscreen(share) : done(false)));
  },

  inviteFriends(shareId: string, done: (isShared: boolean) => void, payload?: unknown): void {
    const data = getShareData(shareId);
    if (payload !== undefined) data.payload = payload;
    connector.platform.inviteFriends(data, done, { login: enforceViralLogin });
  },
};

export function enforceViralLogin(done: (code: number) => void): void {
  SocialManager.enforceLogin(done, { signInWindow: 'viral' });
}

/** A portal's own dialogs do not show over a page that fills the screen. */
export function outsideFullscreen(open: () => void): void {
  if (connector.platform.isExitFullscreenAvailable()) connector.platform.exitFullscreen(open);
  else open();
}

function welcome(): void {
  const { id, firstName, name, avatar } = connector.player;
  const userName = firstName || name;
  if (!userName || vandrel.flags.nologin) return;
  const image = new Avatar({ id, avatar });
  const options = image.width && image.height ? { image } : {};
  vandrel.notification.create(Messages.get('SocialManager.Welcome', { userName }), options);
}

declare module '../../core/config' {
  interface Availables {
    CHECK_CONNECTION: Availability;
  }
}

registerPlacement('checkConnection', {
  type: TRIGGERS.FREE_FOCUS,
  throttled: true,
  interval: '7 days',
  filter: () =>
    !vandrel.flags.nologin &&
    // Whoever has an account is asked when the server wants to know.
    connector.platform.withTmpID() &&
    connector.social.isConnected() &&
    !connector.social.isLoggedIn() &&
    vandrel.user.checkAvailable(vandrel.config.availables.CHECK_CONNECTION),
  action: () =>
    vandrel.focusManager.display({
      focus: 'checkConnection',
      action: (next) => SocialManager.enforceLogin(() => next(), { withWindow: true }),
    }),
});
