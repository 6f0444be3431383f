import { Messages } from '../../bundles/Messages';
import type { Next } from '../../core/ActionPlayer';
import { registerPlacement, TRIGGERS } from '../../core/placements';
import { getRunningScene } from '../../media/runningScene';
import type { FocusStep } from '../../scenes/focus/FocusManager';
import { windowStep } from '../../scenes/focus/windowStep';
import { LoaderScene } from '../../scenes/loader/LoaderScene';
import { Scenes } from '../../scenes/stage/Scenes';
import { SignInWindow } from '../../social/login/SignInWindow';
import { SocialManager } from '../../social/login/SocialManager';
import { vandrel } from '../../vandrel';
import { type ConflictOptions, ConflictWindow } from './ConflictWindow';
import { CorruptedWindow } from './CorruptedWindow';
import { joinWithOwn, previewConflictCopy, replaceProgress, takeConflictCopy } from './takeProgress';

const SETTLING = ['ConflictWindow', 'CorruptedWindow', 'ImportProgressWindow'];

/** What the placements do about the synchronizer's states, and when. */
export const SyncPlacements = {
  wantsImport(): boolean {
    const isBusy = vandrel.focusManager.findWindow([SignInWindow, ConflictWindow, CorruptedWindow]);
    return Boolean(vandrel.wantsImportProgress) && !isBusy && isSceneReady();
  },

  showImport(): void {
    const { synchronizer, SYNC_STATUS } = connector;
    const shown = vandrel.wantsImportProgress!;
    const callback = () => {
      // Another import has taken its place meanwhile, and gets a window of its own.
      if (vandrel.wantsImportProgress !== shown) return;
      vandrel.wantsImportProgress = undefined;
      vandrel.tutorial.stop('ImportProgress');
      // A guest who has signed in since has agreed on a session with the server, and the guest's own is of no use.
      const session = synchronizer.status === SYNC_STATUS.IDLE ? synchronizer.session : shown.newSession;
      // Sent before the server is asked again: a lesser progress would lose against the one that it replaces.
      replaceProgress(session, joinWithOwn(shown.remoteSnapshot), true);
      const isTaken = synchronizer.status === SYNC_STATUS.IDLE;
      Scenes.SceneRefresh();
      shown.callback(isTaken);
    };
    takeFocus('ImportProgressWindow', [compareStep(() => joinWithOwn(shown.remoteSnapshot), callback)]);
  },

  hasConflict(): boolean {
    const { synchronizer, SYNC_STATUS } = connector;
    const { status, conflictData } = synchronizer;
    if (!conflictData || status !== SYNC_STATUS.PULL) return false;
    return !vandrel.focusManager.findFocus(SETTLING) && isSceneReady();
  },

  /** The conflict's record stays until the pull: a window that is swept away before it has loaded comes again. */
  resolveConflict(): void {
    const { focusManager, tutorial, notification } = vandrel;
    const { synchronizer, SYNC_STATUS } = connector;
    const shown = synchronizer.conflictData!;
    const makeRoom = (next: Next) => {
      tutorial.stop('ConflictWindow');
      focusManager.closeAllWindows();
      if (synchronizer.corrupted) {
        focusManager.showWindow({ focus: 'CorruptedWindow', stack: true }, () => new CorruptedWindow());
      }
      next();
    };
    // Another account may sign in behind each of the windows.
    const isOpen = () => synchronizer.status === SYNC_STATUS.PULL && synchronizer.conflictData === shown;
    const take = () => {
      if (!isOpen()) return;
      takeConflictCopy();
      Scenes.SceneRefresh();
    };
    const takeUnasked = (next: Next) => {
      take();
      // The change of scenes drops what waits to be shown.
      focusManager.whenFreeFocus(() => notification.create(Messages.get('Synchronizer.SyncInNotification')));
      next();
    };
    // Who has won nothing here since has nothing to compare.
    const compare = compareStep(previewConflictCopy, take);
    const settle = (next: Next) => {
      if (!isOpen()) next();
      else if (shown.isUntouched) takeUnasked(next);
      else compare(next);
    };
    takeFocus('ConflictWindow', [makeRoom, settle]);
  },

  /** Somebody has signed in behind the window: what it compares is not theirs. */
  closeOutdated(): void {
    const { focusManager } = vandrel;
    const window = focusManager.findFocus('ConflictWindow')?.window;
    if (window) focusManager.closeWindow(window);
  },

  hasCloudConflict(): boolean {
    const { dataLoader, focusManager } = vandrel;
    return (
      Boolean(dataLoader.needsReload) && !focusManager.findFocus('CloudConflictWindow') && isSceneReady()
    );
  },

  showCloudConflict(): void {
    const copies = connector.cloudStorage.conflictData as ConflictOptions;
    vandrel.focusManager.showWindow(
      { focus: 'CloudConflictWindow', stack: true },
      () => new ConflictWindow({ ...copies, callback: () => connector.platform.locationReload() }),
    );
  },

  needsLogin(): boolean {
    const { synchronizer, SYNC_STATUS } = connector;
    return synchronizer.status === SYNC_STATUS.NEED_LOGIN && !synchronizer.needLoginRunned;
  },

  askForLogin(): void {
    const { synchronizer, social } = connector;
    vandrel.focusManager.display({
      focus: 'SynchronizerNeedLogin',
      actions: [
        (next) => {
          synchronizer.needLoginRunned = true;
          if (social.isLoggedIn()) next();
          else
            SocialManager.enforceLogin(() => next(), {
              withWindow: true,
              errorMessage: 'SignInWindow.TryAgain',
            });
        },
        (next) => {
          synchronizer.checkSession();
          next();
        },
      ],
    });
  },
};

/** Whoever holds it. */
function takeFocus(focus: string, actions: FocusStep[]): void {
  const { focusManager } = vandrel;
  if (focusManager.isFocused()) focusManager.distract({ focus, actions });
  else focusManager.display({ focus, actions });
}

/** The device's side is read when the window opens: play may have gone on since the server was asked. */
function compareStep(getRemote: () => ConflictOptions['remoteSnapshot'], callback: () => void) {
  return windowStep(
    () =>
      new ConflictWindow({
        localSnapshot: connector.synchronizer.getLocalSnapshot(),
        remoteSnapshot: getRemote(),
        callback,
      }),
  );
}

/** Taking the focus from a change of scenes would leave half a scene, and the loader may not even be visible. */
function isSceneReady(): boolean {
  const scene = getRunningScene();
  return !(scene instanceof LoaderScene) && Boolean(scene?.sceneComponent?.isSceneReady());
}

registerPlacement('importProgressWindow', {
  type: TRIGGERS.FREE_FOCUS | TRIGGERS.SYSTEM_FAULT,
  priority: 10002,
  filter: () => SyncPlacements.wantsImport(),
  action: () => SyncPlacements.showImport(),
});

registerPlacement('syncResolveConflict', {
  type: TRIGGERS.FREE_FOCUS | TRIGGERS.SYSTEM_FAULT,
  priority: 10001,
  filter: () => SyncPlacements.hasConflict(),
  action: () => SyncPlacements.resolveConflict(),
});

registerPlacement('cloudConflictWindow', {
  type: TRIGGERS.FREE_FOCUS | TRIGGERS.SYSTEM_FAULT | TRIGGERS.ONSHOW_OR_STARTUP,
  priority: 999,
  filter: () => SyncPlacements.hasCloudConflict(),
  action: () => SyncPlacements.showCloudConflict(),
});

registerPlacement('syncSocialConnectWindow', {
  type: TRIGGERS.FREE_FOCUS | TRIGGERS.SYSTEM_FAULT,
  priority: 11,
  filter: () => SyncPlacements.needsLogin(),
  action: () => SyncPlacements.askForLogin(),
});

registerPlacement('sync', {
  type: TRIGGERS.ONSHOW,
  interval: '30 seconds',
  action: () => connector.synchronizer.checkSession(),
});
