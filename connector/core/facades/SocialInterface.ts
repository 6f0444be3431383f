/*
 * Lets the game log the player in, reach friends and communities and send requests through the
 * current social manager. Getters report what is supported, while login, joining and requests come
 * with a callback or as a promise.
 */
import type { AnswerCallback, LoginOptions } from '../../social/Social';
import { connector } from '../connector';
import { forward, SHARED, settle } from './forward';

const findManager = () => connector._socialManager;

export interface SocialInterface extends ReturnType<typeof createSocialInterface> {}

export function createSocialInterface() {
  const methods = forward(
    findManager,
    ...SHARED,
    'isLoggedIn',
    'logout',
    'hasLeaderBoard',
    'showLeaderBoard',
    'askFriendsPermission',
    'listFriends',
    'canCheckInvitees',
    'listInvitableFriends',
    'aboutUser',
    'sendActivity',
    'markAchievement',
    'invalidateAccessToken',
    'listAvailable',
    'notifyActive',
  );

  const facade = {
    ...methods,
    get isSupportsNativeRequest() {
      return findManager().isSupportsNativeRequest();
    },
    get isSupportsNativeCommunityJoin() {
      return findManager().isSupportsNativeCommunityJoin();
    },
    get canJoinCommunity() {
      return findManager().canJoinCommunity();
    },
    // The one getter here that asks the platform manager.
    get needWindowForLogin() {
      return connector._platformManager.needWindowForLogin();
    },
    get mobagePlatformLogin() {
      return findManager().getMobagePlatformLogin();
    },

    // The one operation whose call-back comes first.
    loginCallback: (callback: (isLoggedIn: boolean) => void, options?: LoginOptions) =>
      findManager().login(callback, options),
    // The options go behind the callback, in the order that loginCallback and the manager expect.
    login: (options?: LoginOptions) => settle<boolean>((callback) => facade.loginCallback(callback, options)),

    joinCommunityCallback: (callback: (hasJoined: boolean) => void) => findManager().joinCommunity(callback),
    // The extra true is all that sets this apart from joinCommunityCallback; it has no promise
    // form.
    joinCommunityNativeCallback: (callback: (hasJoined: boolean) => void) =>
      findManager().joinCommunity(callback, true),
    joinCommunity: () => settle(facade.joinCommunityCallback),

    requestCallback: (data: unknown, callback: AnswerCallback) => findManager().request(data, callback),
    // A promise carries a single value, so only the first argument given to the callback arrives.
    request: (data: unknown) => settle<number>((callback) => facade.requestCallback(data, callback)),
  };
  return facade;
}
