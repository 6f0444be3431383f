import { ConnectedHandset, type Handset } from '../Handset';

const KEPT_LINES = 50;
/** Browsers refuse this port at once, as they refuse every address without a network. */
const NOWHERE = 'http://127.0.0.1:1/';

export class BrowserHandset extends ConnectedHandset implements Handset {
  readonly consoleLines = keepConsole();
  private isOnline = true;
  private hasSwitch = false;

  /** Looked up at every use: a page that is still blank may not touch the storage. */
  get storage(): Storage {
    return globalThis.localStorage;
  }

  setVisible(isVisible: boolean): void {
    for (const [name, value] of Object.entries({ hidden: true, visibilityState: 'hidden' })) {
      if (isVisible) Reflect.deleteProperty(document, name);
      else Object.defineProperty(document, name, { configurable: true, value });
    }
    document.dispatchEvent(new Event('visibilitychange', { bubbles: true }));
  }

  /** The page's own files go on coming, as from the web view's cache. */
  setOnline(isOnline: boolean): void {
    if (!this.hasSwitch) this.installSwitch();
    this.isOnline = isOnline;
    window.dispatchEvent(new Event(isOnline ? 'online' : 'offline'));
  }

  vibrate(pattern: number | number[]): void {
    navigator.vibrate?.(pattern);
  }

  findRunningVersion(): string | undefined {
    return document.querySelector<HTMLElement>('script[data-app-version]')?.dataset.appVersion;
  }

  private installSwitch(): void {
    this.hasSwitch = true;
    Object.defineProperty(navigator, 'onLine', { configurable: true, get: () => this.isOnline });
    const isCut = (address: unknown) =>
      !this.isOnline && new URL(String(address), location.href).origin !== location.origin;
    const { fetch } = window;
    window.fetch = (address, options) => fetch(isCut(address) ? NOWHERE : address, options);
    const { open } = XMLHttpRequest.prototype;
    XMLHttpRequest.prototype.open = function (method: string, address: string | URL, ...rest: unknown[]) {
      Reflect.apply(open, this, [method, isCut(address) ? NOWHERE : address, ...rest]);
    };
  }
}

function keepConsole(): string[] {
  const lines: string[] = [];
  for (const level of ['log', 'info', 'warn', 'error'] as const) {
    const write = console[level].bind(console);
    console[level] = (...args: unknown[]) => {
      lines.push(args.map(String).join(' '));
      if (lines.length > KEPT_LINES) lines.shift();
      write(...args);
    };
  }
  return lines;
}
