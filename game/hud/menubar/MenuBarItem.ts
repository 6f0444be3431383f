import type { FrameHandle, Node } from '#engine';
import { EMPTY_FUNCTION } from '../../core/callbacks';
import { runCleaners } from '../../core/cleaners';
import type { ControlName } from '../../scenes/focus/HudControls';
import { vandrel } from '../../vandrel';

type Counter = 'Gold' | 'Coins' | 'Avatar' | 'Lives' | 'Wands' | 'Workers' | 'BonusRoundTimer';
export type MenuBarItemName = `${Counter}Item`;

declare module '../../scenes/focus/HudControls' {
  interface Controls extends Record<`MenuBar${MenuBarItemName}${'' | '.Plus'}`, true> {}
}

/** Subscribes `update` to whatever may change the answer, with the item as the owner. */
type Updater = (this: MenuBarItem, update: () => void) => void;

export interface MenuBarItemConfig {
  name: MenuBarItemName;
  availableOnScenes?: readonly string[];
  hiddenByDefault?: boolean | readonly string[];
  /** The kind of reward that lands on it. */
  targets?: string;
  value?(): number;
  updater?: Updater;
  isClickable?(): boolean;
  clickableUpdater?: Updater;
  /** Shown while it can be pressed. */
  plusButton?: boolean;
  /** Whether it wears the red badge. */
  attention?(): boolean;
  attentionUpdater?: Updater;
  onClickWindow?(): new () => Node;
  icon(): FrameHandle;
  sparks?: boolean;
  /** When the number rises, and when it falls. */
  incEffect?: string;
  decEffect?: string;
}

/** One counter of the menu bar. Its view puts itself into the hooks. */
export class MenuBarItem {
  stopped = true;
  clickable = false;
  plusButton = false;
  attention = false;
  onAttentionOnListener: () => void = EMPTY_FUNCTION;
  onAttentionOffListener: () => void = EMPTY_FUNCTION;
  onChangeText: () => void = EMPTY_FUNCTION;
  onUpdateClickable: () => void = EMPTY_FUNCTION;
  onUpdatePlusButton: () => void = EMPTY_FUNCTION;

  constructor(readonly config: MenuBarItemConfig) {}

  getName(): string {
    return this.config.name;
  }
  getControlName(): ControlName {
    return `MenuBar${this.config.name}`;
  }
  getTargetTypes(): MenuBarItemConfig['targets'] {
    return this.config.targets;
  }
  getCurrentValue(): { amount: number } {
    return { amount: this.config.value?.() || 0 };
  }

  isAvailableOnScene(): boolean {
    return vandrel.environment.hasScene([...(this.config.availableOnScenes ?? [])]);
  }

  init(): void {
    const { updater, attentionUpdater, clickableUpdater } = this.config;
    const update = () => {
      this.updateClickable();
      this.updatePlusButton();
    };
    this.stopped = false;
    updater?.call(this, () => this.onChangeText());
    attentionUpdater?.call(this, () => this.updateAttention());
    clickableUpdater?.call(this, update);
    update();
    this.updateAttention();
  }

  updateAttention(): void {
    const attention = Boolean(this.config.attention?.());
    if (this.stopped || attention === this.attention) return;
    this.attention = attention;
    if (attention) this.onAttentionOnListener();
    else this.onAttentionOffListener();
  }

  updateClickable(): void {
    const clickable = this.config.isClickable?.() ?? true;
    if (clickable === this.clickable) return;
    this.clickable = clickable;
    this.onUpdateClickable();
  }

  updatePlusButton(): void {
    const plusButton = Boolean(this.config.plusButton) && this.clickable;
    if (plusButton === this.plusButton) return;
    this.plusButton = plusButton;
    this.onUpdatePlusButton();
  }

  canActionNow(): boolean {
    return !vandrel.focusManager.isFocused();
  }

  /** The item stays in view above its window. */
  action(): void {
    const Window = this.config.onClickWindow?.();
    if (!Window) return;
    const control = this.getControlName();
    vandrel.focusManager.showWindow({ focus: `${control}Window`, control }, () => new Window());
  }

  stop(): void {
    this.stopped = true;
  }

  clean(): void {
    this.stop();
    runCleaners(this);
  }
}
