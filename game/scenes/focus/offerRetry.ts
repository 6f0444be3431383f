import type { LoadErrors } from '../../bundles/FileLoads';
import { once } from '../../core/callbacks';
import { ErrorHandler } from '../../network/ErrorHandler';
import { HtmlRestartWindow } from '../../network/HtmlRestartWindow';
import { vandrel } from '../../vandrel';

interface LoadFailure {
  errors?: LoadErrors;
  /** How many the caller has made. */
  retries: number;
  onRetry(): void;
}

/** After a load that failed: the restart dialog, under a focus on top of the one that waits for the load. */
export function offerRetry(focus: string, failure: LoadFailure): void {
  const { focusManager } = vandrel;
  const isUp = ErrorHandler.restartWindowShown;
  const isSeen = HtmlRestartWindow.isShown() || focusManager.currentWindow() instanceof vandrel.RestartWindow;
  // A focus without a dialog would take all input for good: this failure joins the dialog that is up.
  if (isUp && isSeen) {
    ErrorHandler.showRestartWindow(failure);
    return;
  }
  // Nobody could press a dialog that lies under the window that failed, and nothing may be stacked on an important
  // focus. The page's dialog needs neither.
  if (isUp || focusManager.getState().important) {
    ErrorHandler.showRestartWindow({ ...failure, isGameBroken: true });
    return;
  }
  const action = (endFocus: () => void) => {
    const state = focusManager.getState();
    const onRetry = once(() => {
      endFocus();
      failure.onRetry();
    });
    // Whoever closes all windows leaves the focus standing, and the load below it still waits.
    const onClosed = () => setTimeout(() => focusManager.stack.includes(state) && onRetry(), 0);
    ErrorHandler.showRestartWindow({ ...failure, onRetry, onClosed });
  };
  focusManager.display({ focus, stack: true, action });
}
