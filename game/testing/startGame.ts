/**
 * The whole game without a browser: the real start-up and the real connector, on the local phone, against the local
 * servers, under a fake clock. Only screen and sound are replaced (`screen.ts`). It all ends with the test.
 *
 *   const app = startGame({ level: 20, coins: 100 });  // on no scene yet: `app.showMap()`, or words/testing/Player
 *   vandrel.user.spendHard('hint', 40);
 *   pass(2000);                                        // frames and timers: now it is stored
 *   skip(DAY);                                         // the phone is put away: the page stops, its token ends
 *   app.restart();                                     // killed: only what has reached the phone is left
 *   app.dieAfterWrites(2);                             // killed in the middle of a save
 *   app.windows; app.closeWindow();                    // windows are opened and closed, but never built
 *   app.phone.react(…); app.servers.faults.add(…); app.isOnline = false;
 *   startGame({ name: 'anna', servers: app.servers }); // a second phone; one runs at a time, `app.restart()` goes back
 *   collectErrors(() => app.restart());                // anywhere else a reported error fails the test
 *   provide({ forces });                               // in the place of a service, over restarts too
 *
 * A restart puts back all tables and static members that the rooms export; a module's own `let` it cannot reach.
 */
import './catalogue';
import '../boot/fillNamespace';
import { onTestFinished, vi } from 'vitest';
import { director, hooks, type Node } from '#engine';
import { connector as realConnector } from '../../connector/core/connector';
import { createConnector } from '../../connector/core/createConnector';
import { builtInConfig } from '../../connector/core/start/builtInConfig';
import { createMemoryStorage } from '../../connector/core/storage/testing/createMemoryStorage';
import { describePlayer } from '../../local/describePlayer';
import type { PhoneSettings } from '../../local/host/settings';
import { MakersServers } from '../../local/servers/MakersServers';
import { createRequestClass } from '../../local/testing/createRequestClass';
import { TestPhone } from '../../local/testing/TestPhone';
import { version } from '../../package.json';
import { bootConfig, connectorAttributes } from '../../page/bootConfig';
import type { Deployment } from '../../page/deployments/Deployment';
import { localDeployment } from '../../page/deployments/local';
import { LogTimeStart } from '../boot/LogTimeStart';
import { onStart } from '../boot/start';
import { bundles } from '../bundles/catalogue';
import { clamp } from '../core/texts';
import { rescaleLegacyCoins } from '../features/legacy_coins';
import type { UserRecord } from '../levels/model/User';
import { Effects } from '../media/Effects';
import { RewardsConfig } from '../player/rewards/RewardsConfig';
import { levels, type Vandrel, vandrel } from '../vandrel';
import { publishPacks } from '../words/testing/packs';
import { rememberState } from './moduleState';
import { openPage } from './page';
import { replaceScreen, showEmptyScene } from './screen';

/** Midnight of a Monday, wherever the machine stands. */
export const START_TIME = new Date(2026, 5, 1).getTime();
const FRAME_MS = 50;
const LONGEST_START_MS = 60_000;
/** Android stops a page so long after it was hidden. */
const FREEZE_AFTER_MS = 3000;
const BUILD = { version, buildTime: new Date(START_TIME).toISOString() };
const DEPLOYMENT = localDeployment('https://servers.test');

export interface GameStart {
  /** As the player counts. Without it, and without `coins` and `user`, the player is new. */
  level?: number;
  coins?: number;
  user?: UserRecord;
  /** Further records of that player, by their whole keys. */
  stored?: Record<string, unknown>;
  /** Name of the phone, and so of its owner's account. */
  name?: string;
  settings?: Partial<PhoneSettings>;
  servers?: MakersServers;
  isOnline?: boolean;
  /** Without it no network has an ad, so that none comes between a test and its subject. */
  hasAds?: boolean;
  /** The engine is slow: the connector has so long to itself before the game begins. */
  gameDelayMs?: number;
  /** Addresses other than those of the local servers. */
  deployment?: Partial<Deployment>;
  /** Before each start: the phone is there, the page is not. */
  prepare?(app: App): void;
}

// The table reads its bundle while it loads, which the imports of a test may have brought about before the catalogue.
if (!RewardsConfig.Boosters) {
  Object.assign(RewardsConfig, structuredClone(bundles.rewardsconfig!.jsons.rewardsconfig_json!.getJson()));
  rescaleLegacyCoins({ ...RewardsConfig });
}
const unloadGame = rememberState([vandrel, levels, hooks, realConnector, builtInConfig], [bundles, director]);

const provided = new Set<string>();
let isSetUp = false;
let running: App | undefined;
let collected: string[] | undefined;

/** The app on one phone. */
export class App {
  readonly servers: MakersServers;
  /** A new one for each start, over the same storage. */
  phone: TestPhone;
  /** What has happened in this run, oldest first: windows that were opened, metric events, tables that were to be sent. */
  windows: Node[] = [];
  events: [name: string, parameters: unknown][] = [];
  sendTasks: string[] = [];
  /** What has reached the servers in this run. */
  requests: { method: string; path: string; body?: string }[] = [];
  /** The page has asked to be loaded anew: `restart` does that. */
  wantsReload = false;
  private readonly storage = createMemoryStorage();
  private writesToLive = Infinity;

  constructor(private readonly options: GameStart) {
    const { level, coins, user, stored, servers = new MakersServers({ version }), isOnline = true } = options;
    this.servers = servers;
    this.phone = this.createPhone();
    this.isOnline = isOnline;
    if (!options.hasAds) this.phone.plugins.ads.controls.loading.set('no fill');
    if (level === undefined && coins === undefined && !user && !stored) return;
    const texts = describePlayer(level ?? 1, { gold: coins, ...user }, stored);
    for (const [key, text] of Object.entries(texts)) this.phone.appStore.set(key, text);
  }

  /** Kills the app that runs, on whichever phone, and starts this one. */
  restart(): void {
    running?.kill();
    running = this;
    Object.assign(this, { windows: [], events: [], sendTasks: [], requests: [] });
    this.wantsReload = false;
    this.writesToLive = Infinity;
    const { network } = this.phone.handset;
    this.phone = this.createPhone().install();
    this.phone.handset.setNetwork(network);
    this.options.prepare?.(this);
    this.loadPage();
    for (let ms = 0; !vandrel.allInitialized; ms += FRAME_MS) {
      if (ms > LONGEST_START_MS) throw new Error('The game has not started.');
      pass(FRAME_MS);
    }
  }

  /** A phone keeps its network over a restart. `phone.plugins.platform.controls.network` has a third state. */
  get isOnline(): boolean {
    return this.phone.handset.network === 'online';
  }

  set isOnline(isOnline: boolean) {
    this.phone.handset.setNetwork(isOnline ? 'online' : 'offline');
  }

  /** Without a moment to save. The clock may go on meanwhile. */
  kill(): void {
    if (running !== this) return;
    running = undefined;
    this.writesToLive = 0;
    showEmptyScene();
    director.scheduler.unscheduleUpdate(vandrel.timeouts);
    director.resume();
    const now = Date.now();
    vi.clearAllTimers();
    vi.setSystemTime(now);
  }

  /** The phone takes so many more writes. The page runs on, but nothing that it stores or sends arrives. */
  dieAfterWrites(writes: number): void {
    this.writesToLive = writes;
  }

  /** Whether a write was lost since `dieAfterWrites`. */
  get isDead(): boolean {
    return this.writesToLive < 0;
  }

  showMap(): void {
    vandrel.focusManager.display({ focus: 'showMap', action: (next) => vandrel.meta.gotoMainLocation(next) });
    pass(FRAME_MS);
  }

  /** The window on top. */
  get window(): Node | undefined {
    return vandrel.focusManager.currentWindow();
  }

  /** As the player would; whoever has opened it goes on. */
  closeWindow(): void {
    const window = vandrel.focusManager.currentWindow();
    if (!window) throw new Error('No window is open.');
    vandrel.focusManager.closeWindow(window);
    pass(FRAME_MS);
  }

  private createPhone(): TestPhone {
    const { name, settings } = this.options;
    const whileAlive =
      <Args extends unknown[]>(write: (...args: Args) => void) =>
      (...args: Args) => {
        if (this.writesToLive-- > 0) write(...args);
      };
    const storage = Object.assign(Object.create(this.storage), {
      setItem: whileAlive(this.storage.setItem),
      removeItem: whileAlive(this.storage.removeItem),
    });
    return new TestPhone({ name, settings, storage });
  }

  private loadPage(): void {
    const getNetwork = () => (this.isDead ? 'offline' : this.phone.handset.network);
    const deployment = { ...DEPLOYMENT, ...this.options.deployment };
    openPage({
      attributes: connectorAttributes(version, deployment),
      Request: createRequestClass(this.servers, getNetwork),
      isOnline: () => getNetwork() !== 'offline',
      onReload: () => {
        this.wantsReload = true;
      },
    });
    overhear(this.servers, 'answer', (request) => running?.requests.push(request));
    unloadGame();
    vandrel.config = structuredClone(bootConfig(BUILD, deployment));
    vandrel.effects = new Effects();
    LogTimeStart.active = new LogTimeStart();
    showEmptyScene();
    this.noteEvents();
    const { gameDelayMs } = this.options;
    if (gameDelayMs) setTimeout(onStart, gameDelayMs);
    else onStart();

    vi.stubGlobal('CONNECTOR_CONFIG', builtInConfig);
    vi.stubGlobal('connector', createConnector());
    overhear(connector.synchronizer, 'addSendTask', (...tables) => this.sendTasks.push(...tables));
    connector.initialize();
  }

  /** From the moment in which start-up makes the logger. */
  private noteEvents(): void {
    if (provided.has('metrics')) return;
    let logger: Vandrel['metrics'] | undefined;
    const set = (made: Vandrel['metrics']) => {
      logger = made;
      overhear(made, 'logEvent', (name, parameters) => this.events.push([name, parameters]));
    };
    Object.defineProperty(vandrel, 'metrics', {
      configurable: true,
      enumerable: true,
      get: () => logger,
      set,
    });
  }
}

export function startGame(options: GameStart = {}): App {
  setUp();
  const app = new App(options);
  app.restart();
  return app;
}

/** Frames and timers go on together. */
export function pass(ms: number): void {
  for (let left = ms; left > 0; left -= FRAME_MS) {
    const step = Math.min(left, FRAME_MS);
    vi.advanceTimersByTime(step);
    if (running) director.mainLoop(step / 1000);
  }
}

interface Absence {
  /** What happens elsewhere while the page stands still. */
  meanwhile?(): void;
  /** For so long the phone itself stays awake. */
  awakeMs?: number;
}

/**
 * The phone is put away for hours or days, or its clock is set; then the game has a second to notice it. Whatever is due
 * while Android has stopped the page runs once at the return. While the phone sleeps too, timers and `performance.now()`
 * stand still, and only the date goes on.
 */
export function skip(ms: number, { meanwhile, awakeMs = 60_000 }: Absence = {}): void {
  const phone = running?.phone;
  const { isForeground = false } = phone ?? {};
  const end = Date.now() + ms;
  phone?.setForeground(false);
  vi.advanceTimersByTime(clamp(ms, 0, FREEZE_AFTER_MS));
  meanwhile?.();
  const stopped = clamp(end - Date.now(), 0, awakeMs);
  vi.setSystemTime(end - stopped);
  fakeClock().jump(stopped);
  phone?.noticeClock();
  phone?.setForeground(isForeground);
  pass(1000);
}

/** The runner's own functions for time cannot leave out what a stopped page misses. */
function fakeClock(): { jump(ms: number): void } {
  return (setInterval as unknown as { clock: { jump(ms: number): void } }).clock;
}

/** The texts of the errors that are reported (`throwAsync`) or thrown by timers meanwhile. */
export function collectErrors(play: () => void): string[] {
  const errors: string[] = [];
  collected = errors;
  try {
    play();
    vi.advanceTimersByTime(1);
  } finally {
    collected = undefined;
  }
  return errors;
}

/** Takes the place of what start-up makes, until the test ends. Given before the start, constructors find it too. */
export function provide(services: Partial<Vandrel>): void {
  for (const [name, service] of Object.entries(services)) {
    Object.defineProperty(vandrel, name, {
      configurable: true,
      enumerable: true,
      get: () => service,
      set() {},
    });
    provided.add(name);
    onTestFinished(() => {
      provided.delete(name);
      Reflect.deleteProperty(vandrel, name);
    });
  }
}

function setUp(): void {
  if (isSetUp) return;
  isSetUp = true;
  if (!vi.isFakeTimers()) vi.useFakeTimers({ now: START_TIME });
  catchTimerErrors();
  for (const name of ['log', 'info'] as const) vi.spyOn(console, name).mockImplementation(() => {});
  publishPacks();
  replaceScreen((window) => running?.windows.push(window));
  onTestFinished(() => {
    isSetUp = false;
    running?.kill();
    // Restored spies would keep every object that was called through them, and with it the whole app.
    vi.clearAllMocks();
    vi.restoreAllMocks();
    vi.unstubAllGlobals();
    vi.useRealTimers();
  });
}

function catchTimerErrors(): void {
  const fakeTimeout = setTimeout;
  vi.stubGlobal('setTimeout', (callback: (...args: unknown[]) => void, ms?: number, ...args: unknown[]) =>
    fakeTimeout(() => {
      try {
        callback(...args);
      } catch (error) {
        if (!collected) throw error;
        collected.push((error as Error).message);
      }
    }, ms),
  );
}

const overheard = new WeakSet<object>();

/** One method of an object, which goes on to do what it did. */
function overhear<Name extends string, Owner extends Record<Name, (...args: never[]) => unknown>>(
  owner: Owner,
  name: Name,
  listener: (...args: Parameters<Owner[Name]>) => void,
): void {
  if (overheard.has(owner)) return;
  overheard.add(owner);
  const method = owner[name];
  owner[name] = ((...args: Parameters<Owner[Name]>) => {
    listener(...args);
    return method.apply(owner, args);
  }) as unknown as Owner[Name];
}
