import { SILENT_PATH } from '../../servers/network';
import { ConnectedHandset, type Handset, type Network } from '../Handset';

const KEPT_LINES = 50;
/** Browsers refuse this port at once, as they refuse every address without a network. */
const NOWHERE = 'http://127.0.0.1:1/';

export class BrowserHandset extends ConnectedHandset implements Handset {
  readonly consoleLines = keepConsole();
  network: Network = 'online';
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
  setNetwork(network: Network): void {
    if (!this.hasSwitch) this.installSwitch();
    this.network = network;
    window.dispatchEvent(new Event(navigator.onLine ? 'online' : 'offline'));
  }

  vibrate(pattern: number | number[]): void {
    navigator.vibrate?.(pattern);
  }

  findRunningVersion(): string | undefined {
    return document.querySelector<HTMLElement>('script[data-app-version]')?.dataset.appVersion;
  }

  private installSwitch(): void {
    this.hasSwitch = true;
    Object.defineProperty(navigator, 'onLine', { configurable: true, get: () => this.network !== 'offline' });
    const { fetch } = window;
    window.fetch = (address, options) => fetch(this.redirect(address), options);
    const { open } = XMLHttpRequest.prototype;
    const redirect = this.redirect.bind(this);
    XMLHttpRequest.prototype.open = function (method: string, address: string | URL, ...rest: unknown[]) {
      Reflect.apply(open, this, [method, redirect(address), ...rest]);
    };
  }

  private redirect<Address>(address: Address): Address | string {
    const { origin } = new URL(String(address), location.href);
    if (this.network === 'online' || origin === location.origin) return address;
    return this.network === 'offline' ? NOWHERE : origin + SILENT_PATH;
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
