import { vi } from 'vitest';
import { createMemoryStorage } from '../../connector/core/storage/testing/createMemoryStorage';

const USER_AGENT = 'Mozilla/5.0 (Linux; Android 14; wv) AppleWebKit/537.36 Chrome/120.0 Mobile Safari/537.36';
export const SCREEN = { width: 412, height: 915 };

export interface PageOptions {
  /** Attributes of the connector's script element, without "data-". */
  attributes: Record<string, string>;
  Request: typeof XMLHttpRequest;
  isOnline(): boolean;
  onReload(): void;
}

function createElement() {
  const nothing = () => {};
  return Object.assign(new EventTarget(), {
    style: {},
    classList: { add: nothing, remove: nothing, toggle: nothing },
    appendChild: nothing,
    append: nothing,
    remove: nothing,
    setAttribute: nothing,
    getContext: () => null,
    getBoundingClientRect: () => SCREEN,
  });
}

/** As much of a browser as game and connector ask for when nothing is drawn. Listeners of an earlier page are gone. */
export function openPage({ attributes, Request, isOnline, onReload }: PageOptions): void {
  const events = new EventTarget();
  const send = (address: string, body?: string) => {
    const request = new Request();
    request.open('POST', address);
    request.send(body);
    return true;
  };
  const globals = {
    window: globalThis,
    top: globalThis,
    addEventListener: events.addEventListener.bind(events),
    removeEventListener: events.removeEventListener.bind(events),
    dispatchEvent: events.dispatchEvent.bind(events),
    location: Object.assign(new URL('https://game.test/'), { reload: onReload }),
    navigator: {
      userAgent: USER_AGENT,
      language: 'en',
      platform: 'Linux armv8l',
      sendBeacon: send,
      get onLine() {
        return isOnline();
      },
    },
    document: Object.assign(new EventTarget(), {
      hidden: false,
      referrer: '',
      body: createElement(),
      head: createElement(),
      documentElement: createElement(),
      currentScript: {
        src: '',
        getAttribute: (name: string) => attributes[name.replace('data-', '')] ?? null,
      },
      createElement,
      getElementById: (id: string) => (id === 'GameCanvas' ? createElement() : null),
      querySelector: () => null,
      querySelectorAll: () => [],
      hasFocus: () => true,
    }),
    screen: SCREEN,
    innerWidth: SCREEN.width,
    innerHeight: SCREEN.height,
    devicePixelRatio: 1,
    getComputedStyle: () => ({}),
    localStorage: createMemoryStorage(),
    XMLHttpRequest: Request,
    // No request of a test may leave the machine; the connector falls back to `sendBeacon`.
    fetch: undefined,
    connectorInitStarted: undefined,
    connectorInited: undefined,
    onConnectorInitStart: undefined,
    onConnectorInit: undefined,
  };
  for (const [name, value] of Object.entries(globals)) vi.stubGlobal(name, value);
}
