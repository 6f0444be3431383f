import type { FrameHandle, Node, Size } from '#engine';
import { throwAsync } from '../../core/errors';
import { ComponentMap } from '../../media/ComponentMap';
import { pendingRewards } from '../../player/rewards/PendingRewards';
import { Rebuildable } from '../../scenes/components/Rebuildable';
import { ScriptComponent } from '../../scenes/components/ScriptComponent';
import type { ControlName } from '../../scenes/focus/HudControls';
import { resolveProperty } from '../../scenes/prefabs/references';
import type { PointerHandler } from '../../ui/input/PointerHandler';
import { applyHover, onClick } from '../../ui/input/pointers';
import { FONTS } from '../../ui/styles/fonts';
import { vandrel } from '../../vandrel';
import type { MenuBarItem } from './MenuBarItem';
import { MenuBarItemBehavior } from './MenuBarItemBehavior';
import { MenuBarTextView } from './MenuBarTextView';

/** What a flight tells when its first icon lands. */
interface Landing {
  /** How many icons fly. */
  delta?: number;
  withoutDelta?: boolean;
  showSparks?: boolean;
}

const RISE_SECONDS = 1;
const FALL_SECONDS = 0.3;
/** The number rises for as long as the icon pulses. */
const PULSE_SECONDS = 0.15;
const ICONS_A_PULSE = 1.5;

/** Ties a counter to its item: rewards land on it, and its number waits for them. */
export class MenuBarItemController extends ScriptComponent<{ item: unknown; textSize: Size }> {
  /** Items that have shown less than nothing in this run. */
  static readonly reported = new Set<string>();

  declare item: MenuBarItem;
  declare lastValue: { amount: number };
  iconNode!: Node;
  amount!: MenuBarTextView;
  private behavior!: MenuBarItemBehavior;
  private handlers: PointerHandler[] = [];

  override onCreate(): void {
    this.item = resolveProperty(this.options.item, this.context);
    // The prize of a level is paid before the map is built, and flies only there.
    const type = this.item.getTargetTypes();
    const inFlight = type ? pendingRewards.get(type) : 0;
    this.lastValue = { amount: this.item.getCurrentValue().amount - inFlight };
  }

  override onAttach(): void {
    const { node, item } = this;
    node.avoidNode = 'MenuBarItem';
    this.behavior = ComponentMap.get(node, MenuBarItemBehavior)!;
    this.iconNode = node.getChildByName('icon')!;
    this.amount = node.getChildByName('amount') as MenuBarTextView;
    item.onChangeText = node.createListener(() => this.updateText());
    item.onUpdateClickable = node.createListener(() => this.updateClickable());
    item.onUpdatePlusButton = node.createListener(() => this.updatePlusButton());
    item.onAttentionOnListener = node.createListener(() => this.rebuildChild('attention'));
    item.onAttentionOffListener = item.onAttentionOnListener;
    const types = item.getTargetTypes();
    if (types) {
      const animate = (landing: unknown) => this.onLanded(landing as Landing);
      vandrel.aims.registerTarget(types, this.iconNode, { controls: item.getControlName(), animate });
    }
    this.behavior.decorate(node.getChildByName('bg')!, item.getName());
    this.registerPlusButtonControl();
    this.updateClickable();
  }

  private rebuildChild(name: string): void {
    ComponentMap.get(this.node, Rebuildable)!.rebuildChild(name);
  }

  // For the prefab

  getIcon(): FrameHandle {
    return this.item.config.icon();
  }
  createAmount(): MenuBarTextView {
    const text = new MenuBarTextView(FONTS.MENUBAR_TEXT!, this.options.textSize);
    text.setString(this.lastValue.amount);
    return text;
  }
  hasPlusButton(): boolean {
    return this.item.plusButton;
  }
  hasAttention(): boolean {
    return this.item.attention;
  }
  canActionNow(): boolean {
    return this.item.canActionNow();
  }
  action(): void {
    this.item.action();
  }

  // The number

  private onLanded({ delta = 1, withoutDelta, showSparks = !withoutDelta }: Landing): void {
    this.updateText({ duration: PULSE_SECONDS * Math.ceil(delta / ICONS_A_PULSE), withoutDelta });
    this.behavior.animateIcon(this.iconNode, delta, Boolean(this.item.config.sparks) && showSparks);
  }

  updateText({ duration = RISE_SECONDS, withoutDelta = false } = {}): void {
    const { item, amount, behavior } = this;
    const value = item.getCurrentValue();
    const difference = value.amount - this.lastValue.amount;
    this.lastValue = value;
    this.checkNegative();
    if (!difference) {
      behavior.stopCount(amount);
      amount.setString(value.amount);
      return;
    }
    const effect = difference > 0 ? item.config.incEffect : item.config.decEffect;
    if (effect) vandrel.effects.fire(effect);
    behavior.countAmount(amount, value.amount, difference > 0 ? duration : FALL_SECONDS);
    if (!withoutDelta) behavior.showDelta(difference, amount.x);
  }

  private checkNegative(): void {
    const { reported } = MenuBarItemController;
    const name = this.item.getName();
    const { amount } = this.lastValue;
    if (amount >= 0 || reported.has(name)) return;
    reported.add(name);
    const message = `${name.toUpperCase()} shown=${amount} ${pendingRewards.describe()}`;
    throwAsync({ group: 'MenuBarNegative', message });
  }

  // Presses

  updateClickable(): void {
    const { node } = this;
    for (const handler of this.handlers) handler.remove();
    const filter = () => this.canActionNow();
    this.handlers = this.item.clickable
      ? [onClick(node, () => this.onPressed(), { filter }), applyHover(node, { filter })]
      : [];
  }

  onPressed(): void {
    vandrel.effects.fire('ui.button.haptic');
    this.action();
  }

  updatePlusButton(): void {
    this.rebuildChild('plusButton');
    this.registerPlusButtonControl();
  }

  private registerPlusButtonControl(): void {
    const button = this.node.getChildByName('plusButton');
    if (!button) return;
    const { focusManager } = vandrel;
    const control = `${this.item.getControlName()}.Plus` as ControlName;
    const toggle = (visible: boolean, silent: boolean) =>
      this.behavior.togglePlusButton(button, visible, silent);
    focusManager.registerControl(control, button.createListener(toggle));
    toggle(focusManager.isControlEnabled(control), true);
  }
}
