import { EMPTY_FUNCTION } from '../../core/callbacks';
import { SignInWindow } from '../../social/login/SignInWindow';
import { vandrel } from '../../vandrel';

declare module '../../core/config' {
  interface Availables {
    /** From then on the button is gone. */
    RESTORE_PROGRESS: Availability;
  }
}

/** The way back to the progress of an account, for a player who has just begun on this device. */
export class RestoreProgress {
  /** Its sign-in window is open. */
  opened = false;
  // The button of the running scene fills these.
  onUpdate: () => void = EMPTY_FUNCTION;
  onRemove: () => void = EMPTY_FUNCTION;
  onceRestoreFinished?: () => void;

  constructor() {
    this.update();
  }

  isAvailable(): boolean {
    const { config, flags, user } = vandrel;
    const { social } = connector;
    if (config.adminMode || config.editorMode || flags.nologin) return false;
    if (!social.isConnected() || social.isLoggedIn()) return false;
    return !user.checkAvailable(config.availables.RESTORE_PROGRESS);
  }

  isOpened(): boolean {
    return this.opened;
  }

  isVisible(): boolean {
    const { environment } = vandrel;
    return (
      !this.opened && (environment.isMainScene() || environment.isGameScene() || environment.isComicsScene())
    );
  }

  update(): void {
    if (this.isAvailable()) this.onUpdate();
    else this.onRemove();
  }

  restore(): void {
    const { focusManager } = vandrel;
    if (focusManager.currentWindow() instanceof SignInWindow) return;
    const signIn = (next: () => void) => {
      this.opened = true;
      this.update();
      const onAnswer = () => {
        this.opened = false;
        next();
      };
      new SignInWindow({ restoreProgress: true, onSuccess: onAnswer, onFailure: onAnswer });
    };
    const finish = (next: () => void) => {
      this.update();
      next();
      const waiting = this.onceRestoreFinished;
      this.onceRestoreFinished = undefined;
      waiting?.();
    };
    focusManager.display({
      focus: 'RestoreProgress',
      stack: true,
      keepControls: true,
      actions: [signIn, finish],
    });
  }
}
