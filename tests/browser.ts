import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import {
  type Browser,
  type BrowserContext,
  type BrowserContextOptions,
  chromium,
  type LaunchOptions,
  type Page,
} from 'playwright-core';
import { ensureChromium } from '../tools/chromium';
import { buildScript } from '../tools/scripts';
import { PATIENCE_MS } from './patience';

const DISABLED_FEATURES = [
  // The browser's own bars are web pages too: they cost every test a process and half of what the game costs.
  ...['InitialWebUI', 'WebUIReloadButton', 'PreloadTopChromeWebUI', 'SpareRendererForSitePerProcess'],
  ...['WebUIOmniboxPopup', 'WebUIOmniboxAimPopup', 'WebUIOmniboxFullPopup'],
  // This list replaces the driver's own, which relies on these.
  ...[
    'AvoidUnnecessaryBeforeUnloadCheckSync',
    'AvoidCorsURLLoaderRestartOnRedirect',
    'DestroyProfileOnBrowserClose',
  ],
  ...['HttpsUpgrades', 'HttpsFirstBalancedModeAutoEnable', 'PaintHolding', 'ThirdPartyStoragePartitioning'],
  ...[
    'LensOverlay',
    'MediaRouter',
    'OptimizationHints',
    'NetworkTimeServiceQuerying',
    'AimEnabled',
    'PreconnectToSearch',
  ],
];

declare global {
  /** Of a worker of the test runner (`worker.ts`). */
  var keptBrowser: { opened?: Promise<Browser> } | undefined;
}

const browser = globalThis.keptBrowser ?? { opened: undefined };
let isMeasuring = false;

/**
 * Before a benchmark opens the browser. Tests put the page together without the emulated GPU, which is far
 * cheaper, but makes the page's own thread read every frame back.
 */
export function prepareForMeasuring(): void {
  isMeasuring = true;
}

/** One browser for all files of a worker; every test gets pages of its own. */
export function openBrowser(): Promise<Browser> {
  browser.opened ??= launch();
  return browser.opened;
}

/** The next test has no use for one that did not start, or has crashed. */
async function launch(): Promise<Browser> {
  const forget = () => {
    browser.opened = undefined;
  };
  try {
    const launched = await chromium.launch(createLaunchOptions());
    return launched.once('disconnected', forget);
  } catch (error) {
    forget();
    throw error;
  }
}

/** A browser with a profile on the disk, as the app's web view has: only such a one keeps compiled scripts. */
export function openProfile(options: BrowserContextOptions): Promise<BrowserContext> {
  return chromium.launchPersistentContext('', { ...createLaunchOptions(), ...options });
}

function createLaunchOptions(): LaunchOptions {
  return {
    executablePath: ensureChromium(),
    args: [
      // The software renderer: the same pixels on every machine, with or without a GPU.
      '--use-angle=swiftshader',
      '--enable-unsafe-swiftshader',
      '--ignore-gpu-blocklist',
      '--autoplay-policy=no-user-gesture-required',
      '--disable-background-networking',
      '--disable-component-update',
      '--disable-sync',
      '--no-first-run',
      `--disable-features=${DISABLED_FEATURES.join(',')}`,
      ...(isMeasuring ? [] : ['--disable-gpu-compositing']),
    ],
  };
}

/** With all its pages. A worker keeps the browser itself for its next file. */
export async function closeBrowser(): Promise<void> {
  const opened = await browser.opened;
  if (globalThis.keptBrowser) await Promise.all(opened?.contexts().map(closeContext) ?? []);
  else await opened?.close();
}

export async function closeContext(context: BrowserContext): Promise<void> {
  // A request that a test holds back would keep the page for ever.
  await Promise.all(context.pages().map((page) => page.unrouteAll({ behavior: 'ignoreErrors' })));
  await context.close();
}

export interface Served {
  url: string;
  close(): void;
}

/** Serves what `answer` gives for a path, as text or bytes; nothing is a 404. */
export async function serve(
  answer: (path: string) => Promise<[type: string, body: string | Buffer] | undefined>,
): Promise<Served> {
  const server: Server = createServer(async (request, response) => {
    const found = await answer(request.url ?? '/');
    response.writeHead(found ? 200 : 404, { 'content-type': found?.[0] ?? 'text/plain' });
    response.end(found?.[1] ?? 'not found');
  });
  await new Promise<void>((listening) => server.listen(0, '127.0.0.1', listening));
  const { port } = server.address() as AddressInfo;
  return {
    url: `http://127.0.0.1:${port}/`,
    close: () => {
      server.closeAllConnections();
      server.close();
    },
  };
}

export interface ModulePage {
  page: Page;
  /** What the page reported as errors; a test that ends with some has found a fault. */
  errors: string[];
  close(): Promise<void>;
}

export interface ModulePageOptions {
  width?: number;
  height?: number;
  deviceScaleFactor?: number;
  /** Scripts that go before the tested one, such as `['engine/page.ts']` for what imports `#engine`. */
  before?: string[];
  /** On each script's tag, such as `data-source="android"`, which the connector reads. */
  attributes?: string;
  files?: (path: string) => Promise<[type: string, body: string | Buffer] | undefined>;
}

/**
 * Opens one TypeScript module in a real page with the canvas "GameCanvas". What the module puts on
 * `globalThis` is there for `page.evaluate`.
 */
export async function openModule(entry: string, options: ModulePageOptions = {}): Promise<ModulePage> {
  const scripts = await Promise.all([...(options.before ?? []), entry].map((file) => buildScript(file)));
  const served = await serve(async (path) => {
    const script = /^\/script(\d+)\.js$/.exec(path);
    if (script) return ['text/javascript; charset=utf-8', scripts[Number(script[1])]!];
    if (path !== '/') return options.files?.(path);
    const tags = scripts
      .map((_, index) => `<script src="script${index}.js" ${options.attributes ?? ''}></script>`)
      .join('');
    return [
      'text/html; charset=utf-8',
      `<!doctype html><meta charset="utf-8"><link rel="icon" href="data:,"><body style="margin:0;overflow:hidden"><canvas id="GameCanvas"></canvas>${tags}`,
    ];
  });
  const context = await (await openBrowser()).newContext({
    viewport: { width: options.width ?? 750, height: options.height ?? 1334 },
    deviceScaleFactor: options.deviceScaleFactor ?? 1,
    hasTouch: true,
  });
  context.setDefaultTimeout(PATIENCE_MS);
  const page = await context.newPage();
  const errors: string[] = [];
  page.on('pageerror', (error) => errors.push(String(error.stack ?? error)));
  page.on('console', (message) => {
    if (message.type() === 'error') errors.push(message.text());
  });
  await page.goto(served.url);
  return {
    page,
    errors,
    close: async () => {
      await context.close();
      served.close();
    },
  };
}
