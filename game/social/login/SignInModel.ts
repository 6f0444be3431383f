import { Messages } from '../../bundles/Messages';
import { EMPTY_FUNCTION, once, wait, waitNoMore } from '../../core/callbacks';
import { vandrel } from '../../vandrel';

const LONGEST_SYNC_MS = 15000;
/** Time to read the greeting, and for the server's copy to be offered before the window's opener goes on. */
const SHORTEST_WAIT_MS = 3000;

export interface SignInOptions {
  /** The player is looking for an older progress, and is told when the account has none. */
  restoreProgress?: boolean;
  onSuccess?(): void;
  onFailure?(): void;
}

/** Tells the opener of a sign-in window, once, whether the player is signed in when it closes. */
export class SignInModel {
  closed = false;
  readonly restoreProgress: boolean;
  readonly onSuccess: () => void;
  readonly onFailure: () => void;
  closeWindow: () => void = EMPTY_FUNCTION;

  constructor(options: SignInOptions = {}) {
    this.restoreProgress = Boolean(options.restoreProgress);
    this.onSuccess = once(options.onSuccess ?? EMPTY_FUNCTION);
    this.onFailure = once(options.onFailure ?? EMPTY_FUNCTION);
  }

  /** After a sign-in the synchronizer gets its chance to fetch the account's progress. */
  handleLoginClick(): void {
    if (this.closed) return;
    const { focusManager, loading, shadow, timeouts } = vandrel;
    focusManager.display({
      focus: 'WaitSync',
      stack: true,
      actions: [
        (next) => {
          shadow.moveUp();
          loading.show();
          const signal = wait(2, () => {
            // Here, not in the next step: another focus may have ended this one meanwhile.
            loading.hide();
            shadow.moveDown();
            next();
          })!;
          waitForSync(signal);
          timeouts.setTimeout(signal, SHORTEST_WAIT_MS);
        },
        (next) => {
          next();
          if (this.restoreProgress && connector.synchronizer.status === connector.SYNC_STATUS.IDLE) {
            vandrel.notification.create(Messages.get('RestoreProgress.progressNotFound'));
          }
          this.closeWindow();
        },
      ],
    });
  }

  handleClose(): void {
    if (this.closed) return;
    this.closed = true;
    if (connector.social.isLoggedIn()) this.onSuccess();
    else this.onFailure();
  }
}

function waitForSync(done: () => void): void {
  const { synchronizer, SYNC_STATUS } = connector;
  if (synchronizer.status !== SYNC_STATUS.INIT) {
    done();
    return;
  }
  synchronizer.once('changeStatus', waitNoMore(LONGEST_SYNC_MS, done));
  synchronizer.checkSession();
}
