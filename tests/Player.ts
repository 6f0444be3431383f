import type { BrowserContext, CDPSession, Page } from 'playwright-core';
import type { UserRecord } from '../game/levels/model/User';
import type { PhoneHost, Reaction } from '../local/host/PhoneHost';
import { type GameServer, type GameServerOptions, startGameServer } from '../tools/gameServer';
import { buildScript } from '../tools/scripts';
import { closeBrowser, closeContext, openBrowser } from './browser';
import { readBuiltGame } from './build';
import { describePlayer, skipWaits, store, withoutAds } from './device';
import type { Spot } from './eyes.page';
import type { FrameOptions } from './frames.page';
import { PATIENCE_MS } from './patience';
import { aheadMs, moveClock } from './today';

export { PATIENCE_MS };

export const LAYOUTS = {
  upright: { width: 375, height: 667 },
  square: { width: 768, height: 768 },
  wide: { width: 844, height: 390 },
};

export interface PlayOptions extends FrameOptions {
  layout?: keyof typeof LAYOUTS;
  /** Pixels of the screen for each of the page's. */
  density?: number;
  language?: string;
  /** Without it, the machine's. */
  timezone?: string;
  /** Where a returning player stands, counted as they count. Without it the player is new. */
  level?: number;
  /** What else the phone has stored of a returning player. */
  user?: UserRecord;
  /** A "go to" entry of the panel, in place of all that: there the first start ends. */
  entry?: string;
  /** Without it no network has an ad, so that none comes between a test and its subject. */
  hasAds?: boolean;
  /** Seconds of waiting pass in no time. */
  skipsWaits?: boolean;
  server?: GameServerOptions;
  /** Runs before the page opens: faults of the network, of the phone, of the browser. The start may then never end, so `opens` does not wait for it. */
  before?: (player: Player) => unknown;
  /** For journeys that take longer than a test should, in milliseconds. */
  timeout?: number;
  /** Errors that the test brings about, by a part of their text. */
  expectedErrors?: RegExp;
}

const KEPT_ERRORS = 5;

let server: Promise<GameServer> | undefined;
let pageScripts: Promise<string[]> | undefined;

/** One for each test file, whatever its options say later. */
function openServer(options?: GameServerOptions): Promise<GameServer> {
  const start = async () => {
    const needsOwnBuild = options?.production || options?.watch;
    return startGameServer({ ...options, built: needsOwnBuild ? undefined : await readBuiltGame() });
  };
  server ??= start();
  return server;
}

export async function closeGame(): Promise<void> {
  const opened = server;
  server = undefined;
  await closeBrowser();
  await (await opened)?.close();
}

export class Player {
  /** What the page reported, oldest first. */
  readonly errors: string[] = [];
  private touches!: CDPSession;

  private constructor(
    readonly page: Page,
    readonly game: GameServer,
    private readonly options: PlayOptions,
  ) {}

  static async create(options: PlayOptions = {}): Promise<Player> {
    const [game, browser] = await Promise.all([openServer(options.server), openBrowser()]);
    pageScripts ??= Promise.all(['eyes', 'frames'].map((name) => buildScript(`tests/${name}.page.ts`)));
    const context: BrowserContext = await browser.newContext({
      viewport: LAYOUTS[options.layout ?? 'upright'],
      deviceScaleFactor: options.density,
      locale: options.language ?? 'en',
      timezoneId: options.timezone,
      hasTouch: true,
      isMobile: true,
    });
    context.setDefaultTimeout(PATIENCE_MS);
    if (aheadMs) await context.addInitScript(moveClock, aheadMs);
    const player = new Player(await context.newPage(), game, options);
    player.touches = await context.newCDPSession(player.page);
    const frames: FrameOptions = { pace: options.pace, paints: options.paints, isBlind: options.isBlind };
    const install = `testFrames.install(${JSON.stringify(frames)});`;
    await context.addInitScript([...(await pageScripts), install].join('\n'));
    if (options.level) await context.addInitScript(store, describePlayer(options.level, options.user));
    if (!options.hasAds) await player.lives(withoutAds);
    if (options.skipsWaits) await player.lives(skipWaits);
    player.listen();
    player.paintForScreenshots();
    await options.before?.(player);
    return player;
  }

  private listen(): void {
    this.page.on('pageerror', (error) => this.errors.push(String(error.stack ?? error)));
    this.page.on('console', (message) => {
      if (message.type() === 'error') this.errors.push(`${message.text()} ${message.location().url}`);
    });
  }

  /** The canvas is empty or old until somebody looks. */
  private paintForScreenshots(): void {
    const { page } = this;
    const screenshot = page.screenshot.bind(page);
    page.screenshot = async (options) => {
      if (this.options.isBlind) throw new Error('A blind page has no pictures: ask for `isBlind: false`.');
      await page.evaluate(() => testFrames.paint());
      return screenshot(options);
    };
  }

  /** Taps the icon of the app, or starts it again. */
  async opens(): Promise<void> {
    const { pace, before, entry } = this.options;
    const isFirst = this.page.url() === 'about:blank';
    await this.page.goto(this.game.url + (entry && isFirst ? `?goto=${entry}` : ''));
    if (pace && !before) await this.waitFor('opens the game', () => globalThis.vandrel?.allInitialized, null);
  }

  /** Turns the phone, or takes another one. */
  async turns(layout: keyof typeof LAYOUTS): Promise<void> {
    const size = LAYOUTS[layout];
    await this.page.setViewportSize(size);
    await this.waitFor(
      'sees the screen turn',
      (width) => vandrel.resolution.frameWidth === width,
      size.width,
    );
  }

  async sees(text: string): Promise<void> {
    await this.waitFor(`sees "${text}"`, (what) => eyes.sees(what), text);
  }

  /** The counter has caught up with what the player owns. */
  async readsCoins(): Promise<number> {
    const read = () => {
      const shown = eyes.readCoinCounter();
      return shown !== undefined && shown === vandrel.user.gold ? [shown] : null;
    };
    return (await this.waitFor('waits for the counter to show their coins', read, null))[0]!;
  }

  async seesNoMore(text: string): Promise<void> {
    await this.waitFor(`waits for "${text}" to go`, (what) => !eyes.sees(what), text);
  }

  /** A control, by its text or by its name. */
  async taps(what: string): Promise<void> {
    const find = (name: string) => eyes.atRest(eyes.findControl(name));
    const [{ x, y }] = (await this.waitFor(`taps "${what}"`, find, what)) as [Spot];
    await this.page.touchscreen.tap(x, y);
  }

  /** Draws a word on the wheel. */
  async joins(word: string): Promise<void> {
    const find = (letters: string) => eyes.atRest(eyes.findLetters(letters));
    await this.swipes(await this.waitFor(`joins "${word}"`, find, word));
  }

  /** Finds every word of the level, and does what its lessons ask. */
  async solves(): Promise<void> {
    const look = () => {
      const target = eyes.findLessonTarget();
      return target ? eyes.atRest(target) : eyes.listNextWords();
    };
    for (;;) {
      const [next] = await this.waitFor('solves the level', look, null);
      if (!next) return;
      if (typeof next === 'string') await this.joins(next);
      else await this.page.touchscreen.tap(next.x, next.y);
    }
  }

  /** For a test that wants the first level's wheel to take any word. */
  async skipsLesson(): Promise<void> {
    await this.waitFor('waits for the lesson', () => globalThis.vandrel?.forces?.isRunningForce(), null);
    await this.page.evaluate(() => vandrel.tutorial.skip());
    await this.isFree();
  }

  /** The browser hands over one move a frame. */
  async swipes([first, ...others]: Spot[], movesBetween = 2): Promise<void> {
    const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', spot?: Spot) =>
      this.touches.send('Input.dispatchTouchEvent', { type, touchPoints: spot ? [spot] : [] });
    await touch('touchStart', first);
    let { x, y } = first!;
    for (const spot of others) {
      for (let move = 1; move <= movesBetween; move++) {
        const share = move / movesBetween;
        await touch('touchMove', { x: x + (spot.x - x) * share, y: y + (spot.y - y) * share });
      }
      ({ x, y } = spot);
    }
    await touch('touchEnd');
  }

  async pressesBack(): Promise<void> {
    await this.page.evaluate(() => phone.pressBack());
  }

  /** Nothing holds the screen: the next move is the player's. */
  async isFree(): Promise<void> {
    const isFree = () => globalThis.vandrel?.allInitialized && !eyes.listUnrest().length;
    await this.waitFor('waits for a free screen', isFree, null);
  }

  /** Runs in the page before its scripts: a browser without WebGL, a full storage … */
  async lives<A = undefined>(within: (argument: A) => void, argument?: A): Promise<void> {
    await this.page.context().addInitScript(within as never, argument);
  }

  /** How the phone answers one method from the beginning on. */
  async phone(method: string, reaction: Reaction): Promise<void> {
    await this.lives(
      ([name, answer]) => {
        let host: PhoneHost;
        const set = (made: PhoneHost) => {
          host = made;
          host.react(name, answer);
        };
        Object.defineProperty(globalThis, 'phone', { configurable: true, get: () => host, set });
      },
      [method, reaction] as const,
    );
  }

  /** How every test ends. */
  async leaves(): Promise<void> {
    await this.isFree();
    const { expectedErrors } = this.options;
    const unexpected = this.errors.filter((error) => !expectedErrors?.test(error));
    if (unexpected.length) throw new Error(`The page reported errors:\n${unexpected.join('\n')}`);
  }

  close(): Promise<void> {
    return closeContext(this.page.context());
  }

  /** Looks once a frame, also across a reload of the page. */
  async waitFor<A, R>(wish: string, look: (argument: A) => R, argument: A): Promise<NonNullable<R>> {
    try {
      const found = await this.page.waitForFunction(look as never, argument, { timeout: PATIENCE_MS });
      const value = (await found.jsonValue()) as NonNullable<R>;
      // Kept in the page otherwise, for as long as it lives.
      await found.dispose();
      return value;
    } catch (error) {
      throw await this.explain(wish, error);
    }
  }

  /** What the player had before them when they gave up. */
  private async explain(wish: string, cause: unknown): Promise<Error> {
    const state = await this.page.evaluate(() => {
      const { focusManager, environment } = globalThis.vandrel ?? {};
      return {
        texts: globalThis.eyes.readAll(),
        unrest: focusManager ? eyes.listUnrest() : ['the game has not begun'],
        history: focusManager?.focusHistory,
        screen: environment?.getScreen(),
      };
    });
    const lines = [
      `In vain the player ${wish}.`,
      `Screen: ${state.screen}. Texts: ${state.texts.join(' | ')}`,
      `Open: ${state.unrest.join(', ') || 'nothing'}`,
      `Focus history: ${state.history?.join(' ')}`,
      ...this.errors.slice(-KEPT_ERRORS).map((error) => `Page: ${error}`),
    ];
    return new Error(lines.join('\n'), { cause });
  }
}
