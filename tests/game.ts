/**
 * Whole-game tests: the real page on a phone, with all servers, played by touch. They read like play:
 *
 *   play('the first level leads to the second', {}, async (player) => {
 *     await player.joins('tea');
 *     await player.sees('Level 2');
 *   });
 */
import { build } from 'esbuild';
import type { BrowserContext, CDPSession, Page } from 'playwright-core';
import { afterAll, expect, test } from 'vitest';
import { hashCode } from '../game/core/texts';
import type { UserRecord } from '../game/levels/User';
import type { PhoneHost, Reaction } from '../local/host/PhoneHost';
import { type GameServer, startGameServer } from '../tools/gameServer';
import { scriptOptions } from '../tools/scripts';
import { closeBrowser, openBrowser } from './browser';
import type { Spot } from './eyes.page';

export const LAYOUTS = {
  upright: { width: 375, height: 667 },
  square: { width: 768, height: 768 },
  wide: { width: 844, height: 390 },
};

export interface PlayOptions {
  layout?: keyof typeof LAYOUTS;
  language?: string;
  /** Where a returning player stands, counted as they count. Without it the player is new. */
  level?: number;
  /** What else the phone has stored of a returning player. */
  user?: UserRecord;
  /** How many times faster than life animations run. */
  pace?: number;
  /** Seconds of waiting pass in no time. */
  skipsWaits?: boolean;
  /** Runs before the page opens: faults of the network, of the phone, of the browser. */
  before?: (player: Player) => unknown;
  /** Errors that the test brings about, by a part of their text. */
  expectedErrors?: RegExp;
}

/** Machines that run many tests at once draw few frames. */
const PATIENCE_MS = 30_000;
const LEVELS_PER_EPISODE = 15;

let server: Promise<GameServer> | undefined;
let eyesScript: Promise<string> | undefined;

/** One game server for each test file. */
export function openServer(): Promise<GameServer> {
  server ??= startGameServer();
  return server;
}

async function buildEyes(): Promise<string> {
  const { outputFiles } = await build({ ...scriptOptions('tests/eyes.page.ts', false), write: false });
  return outputFiles![0]!.text;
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
    const [game, browser] = await Promise.all([openServer(), openBrowser()]);
    eyesScript ??= buildEyes();
    const context: BrowserContext = await browser.newContext({
      viewport: LAYOUTS[options.layout ?? 'upright'],
      locale: options.language ?? 'en',
      hasTouch: true,
      isMobile: true,
    });
    const player = new Player(await context.newPage(), game, options);
    player.touches = await context.newCDPSession(player.page);
    await context.addInitScript(await eyesScript);
    if (options.level) await context.addInitScript(store, describePlayer(options.level, options.user));
    if (options.skipsWaits) await player.lives(skipWaits);
    player.listen();
    await options.before?.(player);
    return player;
  }

  private listen(): void {
    this.page.on('pageerror', (error) => this.errors.push(String(error.stack ?? error)));
    this.page.on('console', (message) => {
      if (message.type() === 'error') this.errors.push(`${message.text()} ${message.location().url}`);
    });
  }

  /** Taps the icon of the app, or starts it again. */
  async opens(): Promise<void> {
    await this.page.goto(this.game.url);
    const { pace } = this.options;
    if (pace) {
      await this.page.waitForFunction(() => globalThis.vandrel?.allInitialized, null, {
        timeout: PATIENCE_MS,
      });
      await this.page.evaluate((times) => eyes.hurry(times), pace);
    }
  }

  async sees(text: string): Promise<void> {
    await this.waitFor(`sees "${text}"`, (what) => eyes.sees(what), text);
  }

  async seesNoMore(text: string): Promise<void> {
    await this.waitFor(`still sees "${text}"`, (what) => !eyes.sees(what), text);
  }

  /** A control, by its text or by its name. */
  async taps(what: string): Promise<void> {
    const { x, y } = await this.findAtRest(`finds no control "${what}"`, async () => {
      const spot = await this.page.evaluate((name) => eyes.findControl(name), what);
      return spot && [spot];
    }).then(([spot]) => spot!);
    await this.page.touchscreen.tap(x, y);
  }

  /** Draws a word on the wheel. */
  async joins(word: string): Promise<void> {
    const spots = await this.findAtRest(`cannot join "${word}"`, () =>
      this.page.evaluate((letters) => eyes.findLetters(letters), word),
    );
    await this.swipes(spots);
  }

  async swipes([first, ...others]: Spot[]): Promise<void> {
    const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', spot?: Spot) =>
      this.touches.send('Input.dispatchTouchEvent', { type, touchPoints: spot ? [spot] : [] });
    await touch('touchStart', first);
    let { x, y } = first!;
    for (const spot of others) {
      await touch('touchMove', { x: (x + spot.x) / 2, y: (y + spot.y) / 2 });
      await touch('touchMove', spot);
      ({ x, y } = spot);
    }
    await touch('touchEnd');
  }

  async pressesBack(): Promise<void> {
    await this.page.evaluate(() => phone.pressBack());
  }

  /** Nothing holds the screen: the next move is the player's. */
  async isFree(): Promise<void> {
    await this.waitFor('cannot play on', () => vandrel.allInitialized && !eyes.listUnrest().length, null);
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
    expect(unexpected, 'errors of the page').toEqual([]);
  }

  async close(): Promise<void> {
    await this.page.context().close();
  }

  private async waitFor<A>(wish: string, isDone: (argument: A) => unknown, argument: A): Promise<void> {
    try {
      await this.page.waitForFunction(isDone as never, argument, { timeout: PATIENCE_MS });
    } catch (error) {
      throw await this.explain(wish, error);
    }
  }

  /** Places that have stopped moving. */
  private async findAtRest(problem: string, find: () => Promise<Spot[] | undefined>): Promise<Spot[]> {
    const end = Date.now() + PATIENCE_MS;
    let last = '';
    while (Date.now() < end) {
      const spots = await find();
      const places = JSON.stringify(spots);
      if (spots && places === last) return spots;
      last = places;
      await this.page.waitForTimeout(50);
    }
    throw await this.explain(problem);
  }

  /** What the player had before them when they gave up. */
  private async explain(problem: string, cause?: unknown): Promise<Error> {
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
      `The player ${problem}.`,
      `Screen: ${state.screen}. Texts: ${state.texts.join(' | ')}`,
      `Open: ${state.unrest.join(', ') || 'nothing'}`,
      `Focus history: ${state.history?.join(' ')}`,
      ...this.errors.map((error) => `Page: ${error}`),
    ];
    return new Error(lines.join('\n'), { cause });
  }
}

/** The texts of the device's store, with the checksum that the game expects beside them. */
function describePlayer(number: number, user?: UserRecord): Record<string, string> {
  const episode = Math.floor((number - 1) / LEVELS_PER_EPISODE);
  const level = (number - 1) % LEVELS_PER_EPISODE;
  const texts: Record<string, string> = {
    quillery: JSON.stringify({ registered: Date.now(), version: '1.517.3', episode, level, ...user }),
    quillery_location_stage: String(episode),
    quillery_location_progress: String(level),
  };
  const checksum = Object.values(texts).reduce((sum, text) => sum ^ hashCode(text), 0);
  return { ...texts, quillery_checksum: String(checksum) };
}

/** Runs in the page, before its scripts. A second start finds what the first has stored. */
function store(texts: Record<string, string>): void {
  if (!location.protocol.startsWith('http') || localStorage.getItem('host-app:quillery')) return;
  for (const [key, text] of Object.entries(texts)) localStorage.setItem(`host-app:${key}`, text);
}

/** Runs in the page. */
function skipWaits(): void {
  const { setTimeout: wait } = globalThis;
  const shorten = (callback: () => void, ms = 0) => wait(callback, ms < 1000 ? ms : ms / 30);
  Object.assign(globalThis, { setTimeout: shorten });
}

/** A test of the whole game. It ends with a free screen and without errors. */
export function play(name: string, options: PlayOptions, run: (player: Player) => Promise<unknown>): void {
  test(name, { timeout: 6 * PATIENCE_MS }, async () => {
    const player = await Player.create(options);
    try {
      await player.opens();
      await run(player);
      await player.leaves();
    } finally {
      await player.close();
    }
  });
}

afterAll(async () => {
  await closeBrowser();
  await (await server)?.close();
  server = undefined;
});
