import type { FrameHandle, Node } from '#engine';
import { bundles } from '../../bundles/catalogue';
import type { VirtualJson } from '../../bundles/VirtualJson';
import { EMPTY_FUNCTION } from '../../core/callbacks';
import { runCleaners } from '../../core/cleaners';
import { intervalToString, parseInterval } from '../../core/intervals';
import type { ControlName } from '../../scenes/focus/HudControls';
import { type Services, vandrel } from '../../vandrel';
import type { CountDown } from '../timers/CountDown';

type Counter = 'Gold' | 'Coins' | 'Avatar' | 'Lives' | 'Wands' | 'Workers' | 'BonusRoundTimer';
export type MenuBarItemName = `${Counter}Item`;

declare module '../../scenes/focus/HudControls' {
  interface Controls extends Record<`MenuBar${MenuBarItemName}${'' | '.Plus'}`, true> {}
}

/** Subscribes `update` to whatever may change the answer, with the item as the owner. */
type Updater<Update = () => void> = (this: MenuBarItem, update: Update) => void;
/** A function is asked each time the value is needed. */
type Asked<T> = T | (() => T);

export type ItemForce = Parameters<Services['forces']['create']>[1] & { productKey?: string };

export interface ItemValue {
  amount: number;
  /** Shown behind a slash. */
  total?: number;
  /** Until when there is no limit. */
  time?: number;
}

export interface MenuBarItemConfig {
  name: MenuBarItemName;
  modelClass?: new (config: MenuBarItemConfig) => MenuBarItem;
  prefab?: VirtualJson;
  availableOnScenes?: Asked<readonly string[]>;
  hiddenByDefault?: boolean | readonly string[];
  /** The kinds of reward that land on it. */
  targets?: Asked<string | string[]>;
  value?(): number;
  updater?: Updater<(withoutDelta?: boolean) => void>;
  isClickable?(): boolean;
  clickableUpdater?: Updater;
  /** Shown only while it can be pressed. */
  plusButton?: Asked<boolean>;
  /** Whether it wears the red badge. */
  attention?(): boolean;
  attentionUpdater?: Updater;
  /** False: a press does nothing. */
  filter?(): boolean;
  onClickWindow?(): (new (options: object) => Node) | undefined;
  onClickOptions?: Asked<Record<string, unknown>>;
  force?: ItemForce;
  icon?: Asked<FrameHandle>;
  sparks?: boolean;
  /** When the number rises, and when it falls. */
  incEffect?: Asked<string>;
  decEffect?: Asked<string>;
  sticker?(): 'premium' | undefined;
  /** In place of the number. */
  totalIcon?: Asked<FrameHandle | undefined>;
  highlightTotal?(): boolean;
  /** True: a rise by one is silent. */
  muteRegenerateLivesSound?(): boolean;
  /** Debug builds: a tap on the icon. */
  onDebugClick?(): void;
}

const ONE_HOUR = parseInterval('1 hour');
const ONE_DAY = parseInterval('1 day');
/** A time's text counts a second that has begun as a whole one. */
const ROUNDING_MS = 1000;

export function ask<T>(value: Asked<T>): T {
  return typeof value === 'function' ? (value as () => T)() : value;
}

/** One counter of the menu bar. Its view puts itself into the hooks. */
export class MenuBarItem {
  stopped = true;
  clickable = false;
  plusButton = false;
  /** Undefined until it was first asked in a scene. */
  attention?: boolean;
  finger = false;
  timer: CountDown | false = false;
  /** The time's text has words, which drawn digits cannot show. */
  timerTTF = false;
  timerShowHours = false;

  onChangeText: (options: { withoutDelta?: boolean }) => void = EMPTY_FUNCTION;
  onShowForce: (force: ItemForce) => void = EMPTY_FUNCTION;
  onUpdateSticker: () => void = EMPTY_FUNCTION;
  onAttentionOnListener: () => void = EMPTY_FUNCTION;
  onAttentionOffListener: () => void = EMPTY_FUNCTION;
  onFingerOnListener: () => void = EMPTY_FUNCTION;
  onFingerOffListener: () => void = EMPTY_FUNCTION;
  onUpdateClickable: () => void = EMPTY_FUNCTION;
  onUpdatePlusButton: () => void = EMPTY_FUNCTION;
  onChangeTimer?: (isAsBefore: boolean) => void;
  onRefreshTimer?: () => void;
  onAction?: () => void;

  constructor(readonly config: MenuBarItemConfig) {}

  getName(): MenuBarItemName {
    return this.config.name;
  }
  getControlName(): ControlName {
    return `MenuBar${this.config.name}`;
  }
  getTargetTypes(): string | string[] | undefined {
    return ask(this.config.targets);
  }
  getCurrentValue(): ItemValue {
    return { amount: this.config.value?.() || 0 };
  }
  getPrefab(): VirtualJson {
    return this.config.prefab ?? bundles.menubar!.jsons.menubar_item_prefab_json!;
  }
  getSticker(): 'premium' | undefined {
    return this.config.sticker?.();
  }

  isAvailableOnScene(): boolean {
    return vandrel.environment.hasScene([...(ask(this.config.availableOnScenes) ?? [])]);
  }

  // Life

  init(): void {
    const { updater, attentionUpdater, clickableUpdater } = this.config;
    this.stopped = false;
    this.attention = undefined;
    this.plusButton = this.withPlusButton();
    updater?.call(this, (withoutDelta) => this.changeText(withoutDelta));
    attentionUpdater?.call(this, () => this.updateAttention());
    clickableUpdater?.call(this, () => {
      this.updateClickable();
      this.updatePlusButton();
    });
    this.updateClickable();
    this.updateAttention();
    this.customInit();
  }

  /** For subclasses. What they subscribe to with the item as the owner ends with the scene. */
  customInit(): void {}

  stop(): void {
    this.stopped = true;
    this.stopTimer();
  }

  clean(): void {
    this.stop();
    runCleaners(this);
  }

  // What it shows

  changeText(withoutDelta?: boolean): void {
    this.onChangeText({ withoutDelta });
  }

  updateAttention(): void {
    if (this.stopped || !this.config.attention) return;
    const attention = this.config.attention();
    if (attention === this.attention) return;
    this.attention = attention;
    if (attention) this.onAttentionOnListener();
    else this.onAttentionOffListener();
  }

  updateClickable(): void {
    const clickable = this.isClickable();
    if (clickable === this.clickable) return;
    this.clickable = clickable;
    this.onUpdateClickable();
  }

  withPlusButton(): boolean {
    return Boolean(ask(this.config.plusButton)) && this.isClickable();
  }

  updatePlusButton(): void {
    const plusButton = this.withPlusButton();
    if (plusButton === this.plusButton) return;
    this.plusButton = plusButton;
    this.onUpdatePlusButton();
  }

  setFinger(isOn: boolean): void {
    if (isOn === this.finger) return;
    this.finger = isOn;
    if (isOn) this.onFingerOnListener();
    else this.onFingerOffListener();
  }

  // A press

  private isClickable(): boolean {
    return this.config.isClickable?.() ?? true;
  }

  isForceRunning(): boolean {
    const { force } = this.config;
    return force !== undefined && vandrel.forces.isRunningForce(force);
  }

  canActionNow(): boolean {
    return this.isForceRunning() || !vandrel.focusManager.isFocused();
  }

  /** The item stays in view above its window. */
  action(): void {
    const { filter, force, onClickWindow, onClickOptions } = this.config;
    if (filter && !filter()) return;
    const wasForced = this.isForceRunning();
    if (wasForced) vandrel.forces.closeRunningForce();
    this.onAction?.();
    const Window = onClickWindow?.();
    if (!Window) return;
    const control = this.getControlName();
    // The window goes on pointing, at the product.
    const open = () =>
      new Window({ ...ask(onClickOptions), ...(wasForced && force?.productKey && { force }) });
    vandrel.focusManager.showWindow({ focus: `${control}Window`, control }, open);
  }

  // A countdown under the number

  setTimer(timer: CountDown): void {
    this.timer = timer;
    timer.onSecond = () => this.timerRefresh();
    this.timerTTF = this.calcTimerTTF();
  }

  getTimerString(): string {
    return intervalToString(this.getTimeLeft(), this.timerShowHours);
  }

  calcTimerTTF(): boolean {
    const left = this.getTimeLeft() + ROUNDING_MS;
    return left >= ONE_DAY || (!this.timerShowHours && left > ONE_HOUR);
  }

  timerRefresh(): void {
    if (this.calcTimerTTF() === this.timerTTF) this.onRefreshTimer?.();
    else this.updateTimer();
  }

  updateTimer(): void {
    const hadTimer = Boolean(this.timer);
    this.stopTimer();
    this.onChangeTimer?.(Boolean(this.timer) === hadTimer);
    this.onRefreshTimer?.();
  }

  stopTimer(): void {
    if (this.timer) this.timer.stop();
    this.timer = false;
  }

  private getTimeLeft(): number {
    return this.timer ? this.timer.getTimeLeft() : 0;
  }
}
