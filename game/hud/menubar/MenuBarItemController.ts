import type { Node, Sprite } from '#engine';
import { Messages } from '../../bundles/Messages';
import { throwAsync } from '../../core/errors';
import { toArray } from '../../core/lists';
import { ComponentMap } from '../../media/ComponentMap';
import { pendingRewards } from '../../player/rewards/PendingRewards';
import { ComponentUtils } from '../../scenes/components/ComponentUtils';
import { Rebuildable } from '../../scenes/components/Rebuildable';
import type { ControlName } from '../../scenes/focus/HudControls';
import type { PointerHandler } from '../../ui/input/PointerHandler';
import { applyHover, onClick } from '../../ui/input/pointers';
import type { TextNode } from '../../ui/text/texts';
import { vandrel } from '../../vandrel';
import { ask, type ItemForce, type ItemValue, type MenuBarItem } from './MenuBarItem';
import { MenuBarItemBehavior } from './MenuBarItemBehavior';
import { MenuBarItemSource } from './MenuBarItemSource';
import type { MenuBarTextView } from './MenuBarTextView';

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
export class MenuBarItemController extends MenuBarItemSource {
  /** Items that have shown less than nothing in this run. */
  static readonly reported = new Set<string>();

  iconNode!: Sprite;
  amount!: MenuBarTextView;
  private behavior!: MenuBarItemBehavior;
  private handlers: PointerHandler[] = [];

  static checkNegative(item: MenuBarItem, { amount }: ItemValue): void {
    const { reported } = MenuBarItemController;
    const name = item.getName();
    if (amount >= 0 || reported.has(name)) return;
    reported.add(name);
    const message = `${name.toUpperCase()} shown=${amount} ${pendingRewards.describe()}`;
    throwAsync({ group: 'MenuBarNegative', message });
  }

  override onCreate(): void {
    super.onCreate();
    // The prize of a level is paid before the map is built, and flies only there.
    const types = toArray<string>(this.item.getTargetTypes()) ?? [];
    const inFlight = types.reduce((sum, type) => sum + pendingRewards.get(type), 0);
    const value = this.item.getCurrentValue();
    this.lastValue = { ...value, amount: value.amount - inFlight };
  }

  override onAttach(): void {
    const { node, item } = this;
    node.avoidNode = 'MenuBarItem';
    this.behavior = ComponentMap.get(node, MenuBarItemBehavior)!;
    this.iconNode = node.getChildByName('icon') as Sprite;
    this.amount = node.getChildByName('amount') as MenuBarTextView;
    this.takeHooks();
    const types = item.getTargetTypes();
    if (types) {
      const animate = (landing: unknown) => this.onLanded(landing as Landing);
      vandrel.aims.registerTarget(types, this.iconNode, { controls: item.getControlName(), animate });
    }
    const { onDebugClick } = item.config;
    if (vandrel.config.debugMode && onDebugClick) onClick(this.iconNode, () => onDebugClick());
    this.decorateBg();
    this.registerPlusButtonControl();
    this.updateClickable();
    this.refreshTimer();
    if (item.finger) this.behavior.showFinger();
  }

  private takeHooks(): void {
    const { node, item, behavior } = this;
    item.onChangeText = node.createListener((options) => this.updateText(options));
    item.onShowForce = node.createListener((force) => this.showForce(force));
    item.onAttentionOnListener = node.createListener(() => this.updateAttention());
    item.onAttentionOffListener = item.onAttentionOnListener;
    item.onUpdatePlusButton = node.createListener(() => this.updatePlusButton());
    item.onUpdateSticker = node.createListener(() => this.updateSticker());
    item.onFingerOnListener = node.createListener(() => behavior.showFinger());
    item.onFingerOffListener = node.createListener(() => behavior.hideFinger());
    item.onUpdateClickable = node.createListener(() => this.updateClickable());
    item.onChangeTimer = node.createListener(() => this.updateTimer());
    item.onRefreshTimer = node.createListener(() => this.refreshTimer());
  }

  // The number

  private onLanded({ delta = 1, withoutDelta, showSparks = !withoutDelta }: Landing): void {
    this.updateText({ duration: PULSE_SECONDS * Math.ceil(delta / ICONS_A_PULSE), withoutDelta });
    this.behavior.animateIcon(this.iconNode, delta, Boolean(this.item.config.sparks) && showSparks);
  }

  updateText({ duration = RISE_SECONDS, withoutDelta = false } = {}): void {
    const { node, item, amount, behavior, lastValue } = this;
    const value = item.getCurrentValue();
    MenuBarItemController.checkNegative(item, value);
    const difference = value.amount - lastValue.amount;
    const delta = this.getTimeDelta(value) || difference;
    amount.setHighlightTotal(this.isTotalHighlighted());
    if (difference && value.total === lastValue.total) {
      this.fireAmountEffect(difference);
      behavior.countAmount(amount, value.amount, difference > 0 ? duration : FALL_SECONDS);
    } else {
      behavior.stopCount(amount);
      amount.setString(MenuBarItemController.valueToString(value));
    }
    this.lastValue = value;
    this.updateTotalIcon();
    if (delta && !withoutDelta) behavior.showDelta(delta, node.width - this.settings.bg.width / 2);
  }

  private fireAmountEffect(difference: number): void {
    const { incEffect, decEffect, muteRegenerateLivesSound } = this.item.config;
    if (difference === 1 && muteRegenerateLivesSound?.()) return;
    const effect = ask(difference > 0 ? incEffect : decEffect);
    if (effect) vandrel.effects.fire(effect);
  }

  private getTimeDelta({ time }: ItemValue): string | undefined {
    const change = time ? time - (this.lastValue.time || Date.now()) : 0;
    if (!change) return undefined;
    const { title, toReplace } = vandrel.Product.FormatTimePeriod(Math.abs(change));
    return (change > 0 ? '+' : '') + Messages.get(title!, toReplace);
  }

  // Parts that come and go

  private find(name: string): Node | undefined {
    return ComponentUtils.findChildByName(this.node, name) ?? undefined;
  }

  private rebuild(name: string): Node | undefined {
    return ComponentMap.get(this.node, Rebuildable)!.rebuildChild(name);
  }

  /** Tells whether the part has come or gone. */
  private match(name: string, isWanted: boolean): boolean {
    if (Boolean(this.find(name)) === isWanted) return false;
    this.rebuild(name);
    return true;
  }

  updateAttention(): void {
    this.match('attention', this.hasAttention());
  }

  updateTotalIcon(): void {
    this.match('totalIcon', this.hasTotalIcon());
    this.amount.setVisible(!this.hasTotalIcon());
  }

  updateSticker(): void {
    const { behavior } = this;
    const sticker = this.find('premiumSticker');
    if (Boolean(sticker) === this.hasPremiumSticker()) {
      if (sticker) behavior.pulseSticker(sticker, this.amount);
      return;
    }
    if (sticker) {
      // While it fades, a new one may come.
      sticker.name = '';
      behavior.hideSticker(sticker);
    } else behavior.showSticker(this.rebuild('premiumSticker')!);
    behavior.setIcon(this.iconNode, this.getIcon()!);
    this.updatePlusButton();
  }

  updateTimer(): void {
    this.rebuild('bg');
    this.rebuild('bgTimer');
    this.decorateBg();
    this.refreshTimer();
  }

  refreshTimer(): void {
    const label = (this.find('timer') ?? this.find('timerTTF')) as TextNode | undefined;
    if (!label) return;
    const text = this.item.getTimerString();
    if (text !== label.getString()) this.behavior.setTimerText(label, text, this.settings.timerSize);
  }

  private decorateBg(): void {
    this.behavior.decorate((this.find('bg') ?? this.find('bgTimer'))!, this.item.getName());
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

  showForce(force: ItemForce): void {
    vandrel.forces.create(this.node, force, { importantNodes: [this.node] });
  }

  updatePlusButton(): void {
    if (this.match('plusButton', this.hasPlusButton())) this.registerPlusButtonControl();
  }

  private registerPlusButtonControl(): void {
    const button = this.find('plusButton');
    if (!button) return;
    const { focusManager } = vandrel;
    const control = `${this.item.getControlName()}.Plus` as ControlName;
    const toggle = (visible: boolean, silent: boolean) =>
      this.behavior.togglePlusButton(button, visible, silent);
    focusManager.registerControl(control, button.createListener(toggle));
    toggle(focusManager.isControlEnabled(control), true);
  }
}
