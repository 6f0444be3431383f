export type HandsetStorage = Pick<Storage, 'getItem' | 'setItem' | 'removeItem' | 'key' | 'length'>;

/** "no answer" is a tunnel or a dead Wi-Fi: the web view says that it is online, and waits for ever. */
export const NETWORKS = ['online', 'offline', 'no answer'] as const;
export type Network = (typeof NETWORKS)[number];

/** All that the phone needs of the place where it runs: a browser, or the memory of a test. */
export interface Handset {
  /** Shared by all phones of one machine. */
  readonly storage: HandsetStorage;
  /** What the page has written to its console, oldest first. */
  readonly consoleLines: readonly string[];
  answer(method: string, code: number, text: string, callId?: number): void;
  sendEvent(event: string, text: string): void;
  /** The page is paused while it is not visible. */
  setVisible(isVisible: boolean): void;
  readonly network: Network;
  setNetwork(network: Network): void;
  vibrate(pattern: number | number[]): void;
  findRunningVersion(): string | undefined;
  /** The address of the local servers, once the page has started. */
  findServers(): string | undefined;
}

/** The app's two ways into the page. Both are lost while the page is still loading, as on a phone. */
export abstract class ConnectedHandset {
  answer(method: string, code: number, text: string, callId?: number): void {
    globalThis.connector?._platformManager?.getPlugin()?.callCallback(method, code, text, callId);
  }

  findServers(): string | undefined {
    return globalThis.connector?.config?.multiApiURL;
  }

  sendEvent(event: string, text: string): void {
    globalThis.connector?.onNativeEvent?.(event, text);
  }
}
