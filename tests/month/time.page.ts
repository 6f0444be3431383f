/**
 * The page's time stands still until the robot lets it pass: timers, frames, dates and chance. While a file or an answer
 * is really on its way no frame runs, so a month takes minutes and is the same month on a slow machine. Runs in the page,
 * before its scripts.
 */
import { hashCode } from '../../game/core/texts';
import { createRandom } from '../../tools/random';

interface Timer {
  at: number;
  everyMs?: number;
  run(): void;
}

const FRAME_MS = 50;
const LONGEST_DELAY_MS = 300;
/** In the machine's time. */
const LOAD_PATIENCE_MS = 60_000;
const TIME_KEY = 'robot-time';

const machine = {
  setTimeout: setTimeout.bind(globalThis),
  clearTimeout: clearTimeout.bind(globalThis),
  setItem: Storage.prototype.setItem,
};
const timers = new Map<number, Timer>();
const frames = new Map<number, FrameRequestCallback>();
const loads = new Map<object, string>();
const turns = new MessageChannel();
let [seed, now, pageStart, lastId] = [0, 0, 0, 0];
let onLoaded = () => {};

function replaceTimers(): void {
  const add =
    (repeats: boolean) =>
    (callback: (...args: unknown[]) => void, ms = 0, ...args: unknown[]) => {
      // A timer that sets itself again at once must not hold the time.
      const delay = Math.max(1, Math.round(ms) || 0);
      timers.set(++lastId, {
        at: now + delay,
        everyMs: repeats ? delay : undefined,
        run: () => callback(...args),
      });
      return lastId;
    };
  const clear = (id: number) => void timers.delete(id);
  Object.assign(globalThis, {
    setTimeout: add(false),
    setInterval: add(true),
    clearTimeout: clear,
    clearInterval: clear,
    requestAnimationFrame(callback: FrameRequestCallback) {
      frames.set(++lastId, callback);
      return lastId;
    },
    cancelAnimationFrame: (id: number) => void frames.delete(id),
  });
  performance.now = () => now - pageStart;
  globalThis.Date = new Proxy(Date, {
    construct: (target, args, subclass) => Reflect.construct(target, args.length ? args : [now], subclass),
    get: (target, name) => (name === 'now' ? () => now : Reflect.get(target, name)),
  });
}

/** Anew in each frame: one draw more or less, for a sound that was late, then changes nothing that follows. */
function seedChance(): void {
  Math.random = createRandom(hashCode(`${seed} ${now}`));
}

function awaitLoad(load: object, name: string, end: Promise<unknown>): void {
  const forget = () => {
    loads.delete(load);
    if (!loads.size) onLoaded();
  };
  loads.set(load, name);
  end.then(forget, forget);
}

function whenAny(target: EventTarget, ...events: string[]): Promise<unknown> {
  return new Promise((resolve) => {
    for (const event of events) target.addEventListener(event, resolve, { once: true });
  });
}

function watchPromise(owner: object, name: string): void {
  const method = Reflect.get(owner, name) as (...args: unknown[]) => Promise<unknown>;
  Reflect.set(owner, name, function (this: unknown, ...args: unknown[]) {
    const result = method.apply(this, args);
    awaitLoad(result, name, result);
    return result;
  });
}

function watchLoads(): void {
  for (const name of ['fetch', 'createImageBitmap']) watchPromise(globalThis, name);
  watchPromise(FontFace.prototype, 'load');
  watchPromise(HTMLImageElement.prototype, 'decode');
  for (const { prototype } of [HTMLImageElement, HTMLScriptElement]) {
    const source = Object.getOwnPropertyDescriptor(prototype, 'src')!;
    Object.defineProperty(prototype, 'src', {
      ...source,
      set(this: HTMLElement, address: string) {
        if (address) awaitLoad(this, address, whenAny(this, 'load', 'error'));
        source.set!.call(this, address);
      },
    });
  }
}

/** In the page's time a request would take none at all, and no window would ever wait for its bundle. */
function delayRequests(): void {
  const { send, abort } = XMLHttpRequest.prototype;
  const waiting = new WeakMap<XMLHttpRequest, ReturnType<typeof setTimeout>>();
  XMLHttpRequest.prototype.send = function (body) {
    const leave = () => {
      // The machine's seconds are not the page's.
      this.timeout = 0;
      awaitLoad(this, 'a request', whenAny(this, 'loadend'));
      send.call(this, body);
    };
    waiting.set(this, setTimeout(leave, Math.abs(hashCode(`${now} ${seed}`)) % LONGEST_DELAY_MS));
  };
  XMLHttpRequest.prototype.abort = function () {
    clearTimeout(waiting.get(this));
    abort.call(this);
  };
}

function nextTask(): Promise<unknown> {
  return new Promise((resolve) => {
    turns.port1.onmessage = resolve;
    turns.port2.postMessage(null);
  });
}

async function awaitLoads(): Promise<void> {
  for (await nextTask(); loads.size; await nextTask()) {
    await new Promise<void>((resolve, reject) => {
      const giveUp = () => reject(new Error(`Never loaded: ${[...loads.values()].join(', ')}`));
      const timer = machine.setTimeout(giveUp, LOAD_PATIENCE_MS);
      onLoaded = () => {
        machine.clearTimeout(timer);
        resolve();
      };
    });
  }
}

function attempt(run: () => void): void {
  try {
    run();
  } catch (error) {
    reportError(error);
  }
}

function findDue(until: number): [id: number, timer: Timer] | undefined {
  let due: [number, Timer] | undefined;
  for (const entry of timers) if (entry[1].at <= until && (!due || entry[1].at < due[1].at)) due = entry;
  return due;
}

async function runFrame(): Promise<void> {
  const end = now + FRAME_MS;
  seedChance();
  for (let due = findDue(end); due; due = findDue(end)) {
    const [id, timer] = due;
    now = Math.max(now, timer.at);
    if (timer.everyMs) timer.at = now + timer.everyMs;
    else timers.delete(id);
    attempt(timer.run);
  }
  now = end;
  // A page in the background gets no frames.
  for (const [id, frame] of document.hidden ? [] : [...frames]) {
    if (frames.delete(id)) attempt(() => frame(performance.now()));
  }
  await awaitLoads();
}

const control = {
  /** A page that starts again goes on where the last one has ended. */
  install(monthSeed: number, firstMorning: number): void {
    if (top !== window || !location.protocol.startsWith('http')) return;
    seed = monthSeed;
    now = pageStart = Number(localStorage.getItem(TIME_KEY) ?? firstMorning);
    replaceTimers();
    seedChance();
    watchLoads();
    delayRequests();
  },

  /** Frame by frame, for so long or until it is enough. */
  async pass(ms: number, isEnough?: () => unknown): Promise<void> {
    await awaitLoads();
    for (const end = now + ms; now < end && !isEnough?.(); ) await runFrame();
    control.jump(0);
  },

  /** As for a phone that sleeps: what is overdue then runs once. */
  jump(ms: number): void {
    now += ms;
    machine.setItem.call(localStorage, TIME_KEY, String(now));
  },
};

declare global {
  var pageTime: typeof control;
}

globalThis.pageTime = control;
