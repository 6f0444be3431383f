import { isNodeOrElement } from './page';

const LEVELS = ['log', 'warn', 'debug', 'info', 'error'] as const;

/** For hosts that cannot read the console of their web view. The Android app can, and never starts this. */
export const WebViewConsole = {
  init(): void {
    for (const level of LEVELS) console[level] = WebViewConsole.createMethod(`ConsolePlugin.${level}`);
  },

  createMethod(method: string): (...values: unknown[]) => void {
    return (...values) => {
      // A part of the page cannot cross the bridge.
      if (values.some(isNodeOrElement)) return;
      const [message, ...params] = values;
      connector.platform.callNative(method, { message, params });
    };
  },
};
