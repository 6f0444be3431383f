import { createContext } from 'node:vm';
import { createRequestClass } from './network';
import type { Simulation } from './Simulation';
import type { Position, State, World } from './state';

const FAILING_TABLE = 'table fails';
/** Reports of what the simulation does to the page on purpose. */
const EXPECTED_ERRORS = new RegExp(`${FAILING_TABLE}|parse json error`);
const STATUSES_TO_HIT = ['conflict', 'pull', 'push'];

class Killed extends Error {}

const createPage = (isAlive: boolean): Page => ({ isAlive, status: 'init', isAsleep: false, listeners: [] });

/** One page's life. A killed page may run on inside its own call, but nothing that it does reaches the device. */
export interface Page {
  isAlive: boolean;
  status: string;
  /** In the background, where no timer runs. */
  isAsleep: boolean;
  /** Of "pause" and "resume". */
  listeners: [event: string, listener: () => void][];
}

/** Keeps its storage while its pages are killed at random moments: between any two writes, and at any time. */
export class Device {
  /** The progress that was last written completely. */
  flushed?: Position;
  private page: Page = createPage(false);
  private readonly stored = new Map<string, string>();
  private writesToLive = Number.POSITIVE_INFINITY;

  constructor(
    readonly name: string,
    private readonly simulation: Simulation,
  ) {}

  open(): void {
    const page = createPage(true);
    this.page = page;
    this.writesToLive = Number.POSITIVE_INFINITY;
    const context = createContext({
      ...this.createTimers(page),
      console: { log() {}, warn() {}, error() {} },
      performance: { now: () => this.simulation.clock.now },
      Date: { now: () => this.simulation.clock.now },
      localStorage: this.createStorage(page),
      XMLHttpRequest: createRequestClass(this.simulation, page),
      world: this.createWorld(page),
    });
    this.guard(page, () => this.simulation.script.runInContext(context));
    const { isRough, random } = this.simulation;
    if (isRough && random() < 0.2) this.sleepWithin(page, 120_000);
    else if (isRough) this.killWithin(page, 120_000);
  }

  restart(): void {
    this.page.isAlive = false;
    this.open();
  }

  private kill(page: Page): void {
    if (!page.isAlive || !this.simulation.isRough) return;
    page.isAlive = false;
    const { clock, random, outcome } = this.simulation;
    outcome.kills[page.status] = (outcome.kills[page.status] ?? 0) + 1;
    clock.after(500 + random() * 20_000, () => {
      if (!this.page.isAlive) this.open();
    });
  }

  private killWithin(page: Page, ms: number): void {
    const { clock, random } = this.simulation;
    clock.after(random() * ms, () => this.kill(page));
  }

  /** For minutes, in which the other device plays on. */
  private sleepWithin(page: Page, ms: number): void {
    const { clock, random } = this.simulation;
    const turn = (isAsleep: boolean) => {
      page.isAsleep = isAsleep;
      const event = isAsleep ? 'pause' : 'resume';
      for (const [name, listener] of page.listeners)
        if (name === event && page.isAlive) this.guard(page, listener);
    };
    clock.after(random() * ms, () => {
      turn(true);
      this.killWithin(page, 500_000);
      clock.after(random() * 300_000, () => turn(false));
    });
  }

  private guard(page: Page, run: () => void): void {
    try {
      run();
    } catch (error) {
      if (!page.isAlive || error instanceof Killed) return;
      const text = String(error);
      if (!EXPECTED_ERRORS.test(text)) this.simulation.fail(this.name, text);
    }
  }

  private createWorld(page: Page): World {
    const { simulation } = this;
    const { random } = simulation;
    let hasFailed = false;
    return {
      onStart: (checksumMatch) => {
        if (checksumMatch === false) simulation.fail(this.name, 'takes its own records for corrupted');
      },
      playOn: (users) => simulation.playOn(users),
      onPlayed: (state) => simulation.remember(state),
      onFlushed: (state: State) => {
        if (!page.isAlive) return;
        simulation.acknowledge(this.name, state, this.flushed);
        this.flushed = structuredClone(state.users);
      },
      onStatus: (status) => {
        page.status = status;
        if (!simulation.isRough || !STATUSES_TO_HIT.includes(status) || random() < 0.5) return;
        if (status === 'conflict') this.killWithin(page, 3000);
        else this.writesToLive = Math.floor(random() * 12);
      },
      onPlatform: (event, listener) => page.listeners.push([event, listener]),
      beforeUpdateInfo: () => {
        // Once in a page: a table refuses the server's copy, not its own data when it gets that back.
        if (!simulation.isRough || hasFailed || random() > 0.02) return;
        hasFailed = true;
        throw new Error(FAILING_TABLE);
      },
      pickDelay: () => random() * 3000,
      pickPlayInterval: () => (simulation.isRough ? 500 + random() * 8000 : Number.POSITIVE_INFINITY),
    };
  }

  private createStorage(page: Page): Storage {
    const { stored } = this;
    const change = (write: () => void) => {
      if (!page.isAlive) throw new Killed();
      const isLast = this.simulation.isRough && this.writesToLive-- <= 0;
      if (!isLast || this.simulation.random() < 0.5) write();
      if (!isLast) return;
      this.kill(page);
      if (!page.isAlive) throw new Killed();
    };
    return {
      get length() {
        return stored.size;
      },
      key: (index) => [...stored.keys()][index] ?? null,
      getItem: (key) => stored.get(key) ?? null,
      setItem: (key, text) => change(() => stored.set(key, text)),
      removeItem: (key) => change(() => stored.delete(key)),
      clear: () => change(() => stored.clear()),
    };
  }

  private createTimers(page: Page): object {
    const { clock } = this.simulation;
    const running = new Set<number>();
    let ids = 0;
    const start = (callback: () => void, ms: number, isRepeating: boolean) => {
      const id = ++ids;
      running.add(id);
      const plan = (delayMs = ms) =>
        clock.after(delayMs, () => {
          if (!page.isAlive || !running.has(id)) return;
          if (page.isAsleep) return plan(1000);
          if (isRepeating) plan();
          else running.delete(id);
          this.guard(page, callback);
        });
      if (ms !== Number.POSITIVE_INFINITY) plan();
      return id;
    };
    const stop = (id: number) => running.delete(id);
    return {
      setTimeout: (callback: () => void, ms = 0) => start(callback, ms, false),
      setInterval: (callback: () => void, ms: number) => start(callback, ms, true),
      clearTimeout: stop,
      clearInterval: stop,
    };
  }
}
