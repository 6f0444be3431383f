/*
 * Puts the platform's abilities before the game, among them identity, pausing, fullscreen,
 * shortcuts, missions and sharing. Most calls go to the current platform manager, while sharing
 * and invitations are answered by the social manager. Operations that end in a result code hand
 * that code to their callback form, and their promise form reduces it to true or false.
 */
import { connector } from '../connector';
import { CODE_SUCCEED } from '../constants';
import type { ShareData } from '../platform/Platform';
import { forward, SHARED, settle } from './forward';

const findManager = () => connector._platformManager;

/**
 * One value alone means success, so every other code, whatever its cause, becomes false.
 */
const isSucceeded = (code: number) => code === CODE_SUCCEED;

export interface PlatformInterface extends ReturnType<typeof createPlatformInterface> {}

export function createPlatformInterface() {
  const methods = forward(
    findManager,
    ...SHARED,
    'getUserID',
    'setUserID',
    'withTmpID',
    'withDeviceID',
    'isShareCheckBoxAvailable',
    'getAccessToken',
    'pause',
    'resume',
    'isPageHidden',
    'callNative',
    'subscribeNative',
    'unsubscribeNative',
    'isTester',
    'openUrl',
    'hasVibration',
    'vibrate',
    'locationReload',
    'parsePayload',
    'calcPromo',
    'parseOtherWays',
    'hasCloseApplication',
    'closeApplication',
    'isFullscreenAvailable',
    'toggleFullScreen',
    'isExitFullscreenAvailable',
    'exitFullscreen',
    'reportLoadingProgress',
    'getSafePadding',
    'getFrameSize',
    'getLocalStoragePrefix',
    'canReview',
    'isLatestVersionCheckSupported',
    'checkLatestVersion',
    'canCreateShortcut',
    'getShortcutMissionReward',
    'canStartEntranceMission',
    'getEntranceMissionReward',
    'notifyGameReady',
    'isGameplayActive',
    'gameplayStart',
    'gameplayStop',
    'listGames',
    'canPassPayload',
    'hasPublisherPlayerId',
    'canSwitchGame',
    'switchGame',
    'getGameUrl',
    'getRateUrl',
    'getExternalUrl',
  );
  // SHARED is left out here, so names such as getStatus, connect and on of this facade speak for
  // the platform manager alone.
  const sharing = forward(
    () => connector._socialManager,
    'listShareChannels',
    'inviteFriends',
    'checkInvitees',
  );

  const facade = {
    ...methods,
    ...sharing,
    get isPaused() {
      return findManager().isPaused();
    },
    get isAudioEnabled() {
      return findManager().isAudioEnabled();
    },
    get hasAudioControls() {
      return findManager().hasAudioControls();
    },
    get hasNativeLoadingScreen() {
      return findManager().hasNativeLoadingScreen();
    },

    // Goes to the social manager, although it stands on the platform's facade.
    shareCallback: (data: ShareData, callback: (isShared: boolean) => void) =>
      connector._socialManager.share(data, callback),
    share: (data: ShareData) => settle<boolean>((callback) => facade.shareCallback(data, callback)),

    startGameCallback: (callback: () => void) => findManager().startGame(callback),
    startGame: () => settle<void>((callback) => facade.startGameCallback(callback)),

    requestReviewCallback: (callback: (code: number) => void) => findManager().requestReview(callback),
    // The promise drops the reason for a failure; a caller that needs the exact code uses
    // requestReviewCallback.
    requestReview: () => settle(facade.requestReviewCallback).then(isSucceeded),

    canCreateShortcutCallback: (callback: (canCreate: boolean) => void) =>
      findManager().canCreateShortcutAsync(callback),
    // Needs no isSucceeded, since this callback already receives a boolean.
    canCreateShortcutAsync: () => settle(facade.canCreateShortcutCallback),

    createShortcutCallback: (callback?: (code: number) => void) => findManager().createShortcut(callback),
    // The callback is optional for callers of createShortcutCallback, but settle has to supply
    // one: without it the promise would never resolve.
    createShortcut: () => settle(facade.createShortcutCallback).then(isSucceeded),

    startEntranceMissionCallback: (callback?: (code: number) => void) =>
      findManager().startEntranceMission(callback),
    startEntranceMission: () => settle(facade.startEntranceMissionCallback).then(isSucceeded),
  };
  return facade;
}
