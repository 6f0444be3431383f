import { attempt, throttle } from '../../core/callbacks';
import { throwAsync } from '../../core/errors';
import { whenAllInitialized } from '../../core/initialized';
import { hasPassed, parseInterval } from '../../core/intervals';
import { type OrFunction, PLACEMENTS, type Placement, TRIGGERS } from '../../core/placements';
import { shape } from '../../core/shapes';
import { vandrelEvents } from '../../core/vandrelEvents';
import { TYPES } from '../../player/store/storageKeys';
import { vandrel } from '../../vandrel';

const PLACEMENTS_RECORD = shape.record({
  /** By name: when it was last started. */
  lastStarts: shape.table(shape.amount()),
  onceStarts: shape.table(shape.flag()),
});

interface ThrottleState {
  count: number;
  leftTime: number;
  held: readonly string[];
}

const resolve = <T extends string | boolean>(value: OrFunction<T> | undefined): T | undefined =>
  typeof value === 'function' ? value() : value;

/**
 * Decides what happens when the app starts, comes back, or has nothing else on the screen. Windows open one at a time:
 * the first that wants to; the others wait until the focus is free again.
 */
export class Placements {
  static readonly STARTUP = TRIGGERS.STARTUP;
  static readonly ONSHOW = TRIGGERS.ONSHOW;
  static readonly INTERMEDIATE = TRIGGERS.INTERMEDIATE;
  static readonly AFTER_GAME_FINISH = TRIGGERS.AFTER_GAME_FINISH;
  static readonly FREE_FOCUS_MAIN = TRIGGERS.FREE_FOCUS_MAIN;
  static readonly FREE_FOCUS_GAME = TRIGGERS.FREE_FOCUS_GAME;
  static readonly FREE_FOCUS_OTHER = TRIGGERS.FREE_FOCUS_OTHER;
  static readonly SYSTEM_FAULT = TRIGGERS.SYSTEM_FAULT;
  static readonly ONSHOW_OR_STARTUP = TRIGGERS.ONSHOW_OR_STARTUP;
  static readonly INTERMEDIATE_OR_AFTER_FINISH = TRIGGERS.INTERMEDIATE_OR_AFTER_FINISH;
  static readonly FREE_FOCUS = TRIGGERS.FREE_FOCUS;

  /** So many throttled windows, then none until an interval has passed since the last of them. */
  static readonly THROTTLE_LIMIT = 2;
  static readonly THROTTLE_INTERVAL = '1 minute';
  static readonly THROTTLE_INTERVAL_FAST = '5 seconds';

  /** By name. Each is added by its owner while the scripts load (`registerPlacement`). */
  static readonly ENTRIES = PLACEMENTS;

  readonly data = Placements.ENTRIES;
  sortedKeys: string[] = [];
  /** By the triggers asked for. */
  keysByType = new Map<number, string[]>();
  lastStarts: Record<string, number> = {};
  onceStarts: Record<string, boolean> = {};
  throttledCount = 0;
  throttledTime = 0;
  /** By the throttle, at the latest trigger. */
  heldPlacements: string[] = [];

  constructor() {
    this.sortKeys();
    this.load();
    whenAllInitialized(() => this.start());
  }

  private start(): void {
    this.run(Placements.STARTUP);
    vandrel.gameManager.on(
      'resume',
      throttle(1000, () => this.run(Placements.ONSHOW)),
    );
    const outdated = Object.keys(this.lastStarts).filter((name) => !this.data[name]?.interval);
    for (const name of outdated) delete this.lastStarts[name];
    if (outdated.length) this.save();
  }

  // The order

  sortKeys(): void {
    const priorityOf = (name: string) => this.data[name]!.priority ?? 0;
    this.sortedKeys = Object.keys(this.data).sort((a, b) => priorityOf(b) - priorityOf(a));
    this.keysByType.clear();
  }

  listKeys(triggers: number): readonly string[] {
    let names = this.keysByType.get(triggers);
    if (!names) {
      names = this.sortedKeys.filter((name) => this.data[name]!.type & triggers);
      this.keysByType.set(triggers, names);
    }
    return names;
  }

  // The turn of each

  run(triggers: number, options: { skipDelayFromStart?: boolean } = {}): void {
    if (!vandrel.allInitialized) return;
    this.refreshThrottle();
    this.heldPlacements = [];
    let needsSave = false;
    for (const name of this.listKeys(triggers)) {
      const entry = this.data[name]!;
      if (!attempt(() => this.canStart(name, entry, options.skipDelayFromStart))) continue;
      attempt(() => entry.action());
      if (attempt(() => this.remember(name, entry))) needsSave = true;
      if (!needsFreeFocus(entry) || !vandrel.focusManager.isFocused()) continue;
      this.onShown(name, entry);
      break;
    }
    if (needsSave) this.save();
  }

  private canStart(name: string, entry: Placement, skipDelayFromStart?: boolean): boolean {
    if (this.onceStarts[name] && resolve(entry.once)) return false;
    const interval = resolve(entry.interval);
    if (interval && !isOver(name, interval, this.lastStarts[name] ?? 0)) return false;
    const delay = skipDelayFromStart ? undefined : resolve(entry.delayFromStart);
    if (delay && !isOver(name, delay, vandrel.timeStart!)) return false;
    if (entry.filter && !entry.filter()) return false;
    if (vandrel.config.demoMode || (needsFreeFocus(entry) && vandrel.focusManager.isFocused())) return false;
    if (!entry.throttled || vandrel.gameModes.noPlacementsThrottle) return true;
    if (this.throttledCount < Placements.THROTTLE_LIMIT) return true;
    this.heldPlacements.push(name);
    return false;
  }

  /** Whether there is something to store. */
  private remember(name: string, entry: Placement): boolean {
    const isOnce = Boolean(resolve(entry.once));
    if (entry.interval) this.lastStarts[name] = Date.now();
    if (isOnce) this.onceStarts[name] = true;
    return isOnce || entry.interval !== undefined;
  }

  private onShown(name: string, { throttled }: Placement): void {
    const { config, eventBus, focusManager, metrics, abExperiments } = vandrel;
    if (config.debugMode) eventBus.trigger('runPlacement', name);
    if (!throttled) return;
    this.addThrottledStart();
    const { SHOWN } = vandrelEvents.PLACEMENTS;
    const fields = { itemId: focusManager.getFocus() };
    metrics.logEvent(SHOWN, fields);
    abExperiments.allLogEvent(SHOWN, fields);
  }

  /** Called when nothing holds the screen any more. */
  onFocusLostListenerPlacements(): void {
    const { environment, meta } = vandrel;
    const { FREE_FOCUS_MAIN, FREE_FOCUS_GAME, FREE_FOCUS_OTHER } = Placements;
    if (environment.isMainScene() && meta.getSelectedLocation()?.locationConfig.isMain) {
      this.run(FREE_FOCUS_MAIN);
    } else this.run(environment.isGameScene() ? FREE_FOCUS_GAME : FREE_FOCUS_OTHER);
  }

  // The distance between windows that nobody asked for

  getThrottleInterval(): number {
    const { THROTTLE_INTERVAL, THROTTLE_INTERVAL_FAST } = Placements;
    const isFast = vandrel.gameModes.fastPlacementsThrottle;
    return parseInterval(isFast ? THROTTLE_INTERVAL_FAST : THROTTLE_INTERVAL);
  }

  resetThrottle(): void {
    this.throttledCount = 0;
    this.throttledTime = 0;
    this.heldPlacements = [];
  }

  refreshThrottle(): void {
    if (hasPassed(this.getThrottleInterval(), this.throttledTime)) this.resetThrottle();
  }

  addThrottledStart(): void {
    this.throttledCount++;
    this.throttledTime = Date.now();
  }

  getThrottleState(): ThrottleState {
    this.refreshThrottle();
    const end = this.throttledTime && this.throttledTime + this.getThrottleInterval();
    return {
      count: this.throttledCount,
      leftTime: Math.max(0, end - Date.now()),
      held: this.heldPlacements,
    };
  }

  // What is stored

  load(): void {
    const { onceStarts, lastStarts } = vandrel.dataLoader.read(TYPES.PLACEMENTS, PLACEMENTS_RECORD);
    this.onceStarts = onceStarts;
    this.lastStarts = lastStarts;
    this.resetThrottle();
  }

  /** What belongs to one run of the app is not stored. */
  getInfo(): { lastStarts: Record<string, number> } {
    return { lastStarts: this.lastStarts };
  }

  save(): void {
    vandrel.dataLoader.save(TYPES.PLACEMENTS, this.getInfo());
  }

  resetAllPlacements(): void {
    this.lastStarts = {};
    this.onceStarts = {};
    this.resetThrottle();
    this.save();
  }
}

/** The others run whatever is on the screen, and end no turn. */
function needsFreeFocus({ type }: Placement): boolean {
  return Boolean(type & Placements.FREE_FOCUS) && !(type & Placements.SYSTEM_FAULT);
}

/** A wait that was misspelt lets the entry start, and a developer hears of it. */
function isOver(name: string, interval: string, since: number): boolean {
  if (vandrel.config.debugMode && Number.isNaN(parseInterval(interval)))
    throwAsync(`Placement "${name}" waits for "${interval}", which has no number`);
  return hasPassed(interval, since);
}
