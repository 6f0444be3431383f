/*
 * Puts scripts into the page and tells whether the page sits in a frame. `loadSdk` adds one script
 * element at a time; an error or 30 seconds of silence ends an attempt and starts the next, until
 * one loads or none is left.
 */
import { once } from './callbacks';

const SCRIPT_TIMEOUT_MS = 30000;

export function isIFrame(): boolean {
  return window.top !== window;
}

export interface LoadSdkOptions {
  onSuccess?: () => void;
  onFailure?: () => void;
  /** Attempts in all; 3 when not given. */
  attempt?: number;
  crossorigin?: boolean;
  attrs?: Record<string, string>;
}

/** Loads a script of another maker. It never throws; one of the call-backs runs, once. */
export function loadSdk(address: string, options: LoadSdkOptions = {}): void {
  const onSuccess = once(options.onSuccess);
  const onFailure = once(options.onFailure);

  function attempt(left: number): void {
    const script = document.createElement('script');
    if (options.crossorigin !== false) script.setAttribute('crossorigin', 'anonymous');
    script.type = 'text/javascript';
    script.src = address;
    for (const [name, value] of Object.entries(options.attrs ?? {})) script.setAttribute(name, value);
    const timer = setTimeout(failed, SCRIPT_TIMEOUT_MS);
    function failed() {
      clearTimeout(timer);
      // Without its handlers, a script that answers after its timeout can neither report success
      // nor start a further attempt.
      script.onload = script.onerror = null;
      // The count is looked at after an attempt, so 0 still makes one.
      if (left <= 1) {
        onFailure();
        return;
      }
      script.remove();
      attempt(left - 1);
    }
    script.onload = () => {
      clearTimeout(timer);
      onSuccess();
    };
    script.onerror = failed;
    document.body.appendChild(script);
  }
  attempt(options.attempt ?? 3);
}
