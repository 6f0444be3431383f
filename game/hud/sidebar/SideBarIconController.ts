/*
 * Links the model of a side bar icon to the nodes that draw it. On attach it looks up the named
 * children, fills the model's listener slots with its own answers and, if the model names target
 * types, registers the node with the aims. After that the model calls a listener, and the answer
 * rebuilds a named child or hands the work to SideBarIconBehavior. A rebuild may replace a child,
 * so `icon` and `mark` are stored again after theirs. The slot calls in too, for the attention
 * jump and for hints.
 */
import type { Node } from '#engine';
import { toArray } from '../../core/lists';
import { ComponentMap } from '../../media/ComponentMap';
import type { Spine } from '../../media/Spine';
import { Reward } from '../../player/rewards/Reward';
import { ComponentUtils } from '../../scenes/components/ComponentUtils';
import { Rebuildable } from '../../scenes/components/Rebuildable';
import { COLORS } from '../../ui/styles/colors';
import { vandrel } from '../../vandrel';
import type { Attention } from '../Attention';
import type { IconHook } from './SideBarIcon';
import { SideBarIconBehavior } from './SideBarIconBehavior';
import { SideBarIconSource } from './SideBarIconSource';
import { SideBarProgressController } from './SideBarProgressController';

/** A deadline is worked out from two looks at the clock. */
const SAME_DEADLINE_MS = 100;

/** Keeps the view of a side bar icon in step with its model. */
export class SideBarIconController extends SideBarIconSource {
  static readonly SLOT_SHOW_DURATION = 1.2;

  bg?: Node;
  mark?: Attention;
  icon?: Spine;
  attentionJumped = false;
  private behavior!: SideBarIconBehavior;
  /** End of the timer in the title; 0 without one. */
  private shownDeadline = 0;

  override onAttach(): void {
    const { node, model } = this;
    // Has to be set before the steps below, since decorating, colouring, the finger and the jump
    // of the mark go through it.
    this.behavior = ComponentMap.get(node, SideBarIconBehavior)!;
    this.bg = this.find('bg');
    this.mark = this.find('mark');
    this.icon = this.find('icon');
    if (this.bg) this.behavior.decorate(this.bg);
    this.applyIcon();
    this.takeHooks();
    // Records the deadline without a rebuild, so a later timer call with the same deadline can
    // leave the title alone.
    this.noteDeadline();
    if (model.finger) this.turnOnFinger();
    this.updateAttentionCounter();
    this.showAttentionAnimation();
    const types = model.getTargetTypes();
    const { control: controls, noTargetDelta, canBeOffscreen } = model;
    if (types) vandrel.aims.registerTarget(types, node, { controls, noTargetDelta, canBeOffscreen });
  }

  private takeHooks(): void {
    const { node, model } = this;
    const answers: Partial<Record<IconHook, () => void>> = {
      onShowIconListener: this.showIcon,
      onUnlockListener: this.unlock,
      onEnableListener: this.enable,
      onDisableListener: this.disable,
      onAttentionOnListener: this.turnOnAttention,
      onAttentionOffListener: this.turnOffAttention,
      onUpdateAttentionCounter: this.updateAttentionCounter,
      onFingerOnListener: this.turnOnFinger,
      onFingerOffListener: this.turnOffFinger,
      onChangeTitleListener: this.updateTitle,
      onStartTimerListener: this.startTimer,
      onRemoveTimerListener: this.updateTitle,
      onChangePlaceListener: this.updatePlace,
      onChangeProgressListener: this.updateProgress,
    };
    for (const [hook, answer] of Object.entries(answers)) {
      // The methods were taken off the instance without binding, so `this` is given back here.
      // Arguments of the listener are dropped on the way.
      model[hook as IconHook] = node.createListener(() => answer.call(this));
    }
    // Kept out of the table because its arguments and its result matter: the caller learns from
    // the boolean whether `done` will come.
    model.onReceiveIncomeListener = node.createListener((amount, done) =>
      this.showIncomeAnimation(amount, done),
    );
    model.onGetView = node.createListener(() => node);
  }

  private find<Child extends Node>(name: string): Child | undefined {
    return ComponentUtils.findChildByName(this.node, name) as Child | undefined;
  }

  private rebuild<Child extends Node>(name: string): Child | undefined {
    // Needs a Rebuildable on the node. The child may be absent afterwards, so a caller that caches
    // it must store the result, even when that is undefined.
    return ComponentMap.get(this.node, Rebuildable)!.rebuildChild(name) as Child | undefined;
  }

  // The picture

  showIcon(): void {
    this.icon = this.rebuild('icon');
    this.applyIcon();
  }

  applyIcon(picture = this.model.getSideBarIcon()): void {
    const { icon, model, behavior } = this;
    if (!icon || !picture) return;
    behavior.playIcon(icon, picture, !model.locked);
    // The order decides the colour: a model that is both locked and disabled ends up with the
    // disabled colour, because that one is set last.
    if (model.locked) behavior.setIconColor(icon, this.settings.lockColor);
    if (model.disabled) this.disable();
  }

  unlock(): void {
    this.rebuild('lock');
    this.behavior.unlock(this.bg, this.icon);
  }

  enable(): void {
    this.behavior.setIconColor(this.icon, COLORS.WHITE);
  }

  disable(): void {
    this.behavior.setIconColor(this.icon, this.settings.disabledColor);
  }

  // What stands on it

  /** A race tells its icon the time anew with every point of every rival: the timer that shows it already stays. */
  private startTimer(): void {
    // With 50,000 shown and 50,040 coming in, the difference of 40 is under 100 and the title
    // stays; 50,200 would rebuild it. A shown deadline that has passed, which includes the 0 of no
    // timer, rebuilds in any case.
    const isShown = Math.abs(this.model.deadline - this.shownDeadline) < SAME_DEADLINE_MS;
    if (!isShown || this.shownDeadline <= Date.now()) this.updateTitle();
  }

  private noteDeadline(): void {
    // A title hides the timer, so a titled icon notes 0 here even if its model has a deadline.
    this.shownDeadline = this.hasTimer() ? this.model.deadline : 0;
  }

  updateTitle(): void {
    this.noteDeadline();
    this.rebuild('title');
    // The bar is not rebuilt with the title, but its height depends on whether a title or timer is
    // there, so it has to be moved by hand.
    this.find('progress')?.setPosition(this.getProgressPosition());
  }

  updatePlace(): void {
    this.rebuild('place');
  }

  private findProgress(): SideBarProgressController | undefined {
    const bar = this.find('progress');
    return bar && ComponentMap.get(bar, SideBarProgressController);
  }

  updateProgress(): void {
    const { progress } = this.model;
    const bar = this.findProgress();
    // With the same target the existing bar can run on to the new amount. A new target, a missing
    // bar or a progress that has gone leads to a rebuild instead.
    if (progress && bar?.node.getGoal() === progress.target)
      bar.showAmount(progress.amount, this.slotShowDelay());
    else this.rebuild('progress');
  }

  /** Changes wait until the slot has arrived. */
  slotShowDelay(): number {
    // The parent is the slot while the icon sits in one. Whatever action it runs counts, so a slot
    // on its way out gives the delay as well.
    return this.node.parent?.getNumberOfRunningActions() ? SideBarIconController.SLOT_SHOW_DURATION : 0;
  }

  turnOnAttention(): void {
    this.mark = this.rebuild('mark');
    this.updateAttentionCounter();
    // The rebuilt mark has not jumped yet. Without this reset an earlier jump would keep the new
    // one from moving.
    this.attentionJumped = false;
    this.showAttentionAnimation();
  }

  turnOffAttention(): void {
    this.mark = this.rebuild('mark');
  }

  updateAttentionCounter(): void {
    const { mark } = this;
    const count = this.model.getAttentionCounter?.();
    if (mark && count) mark.setAmount(count);
    mark?.amountText?.setVisible(Boolean(count));
    // The plain sign is the last resort. A count of 3 shows the number and hides the sign; a count
    // of 0 hides the number and shows the sign, unless the model has a frame of its own for the
    // counter.
    mark?.getChildByName('sign')?.setVisible(!count && !this.getAttentionFrame());
  }

  showAttentionAnimation(): void {
    // During a focus the flag stays false, so the jump is not lost: the slot asks again the next
    // time it shows.
    if (!this.mark || this.attentionJumped || vandrel.focusManager.isFocused()) return;
    this.behavior.jumpMark(this.mark);
    this.attentionJumped = true;
  }

  turnOnFinger(): void {
    this.behavior.showFinger();
  }

  turnOffFinger(): void {
    this.behavior.hideFinger();
  }

  // Presses and income

  onPressed(): void {
    const { effects, forces, tooltipManager } = vandrel;
    effects.fire('ui.button.haptic');
    forces.closeRunningForce();
    const tooltip = this.model.getToolTip();
    // A tooltip takes the place of the normal press; the model's own `onPressed` is then not
    // called.
    if (tooltip) tooltipManager.onClick(this.node, tooltip);
    else this.model.onPressed();
  }

  showForce(): void {
    const force = this.model.getForce();
    if (force) vandrel.forces.create(this.node, force);
  }

  /** Whether it will call `done`. */
  showIncomeAnimation(amount: number, done: () => void): boolean {
    const { model, behavior } = this;
    const income = model.progress?.income;
    const bar = this.findProgress();
    if (bar && income) {
      // Nothing is animated at a hidden slot, and false tells the caller that `done` will not be
      // called from here.
      if (!behavior.getSlot().isShown) return false;
      behavior.showIncome(new Reward(income, amount), bar.getIncomeTarget(), this.slotShowDelay(), done);
      return true;
    }
    const image = model.getIncomeIcon();
    // The model may name one target type, several or none. The first one is used, and without one
    // there is nowhere to send the reward.
    const [type] = toArray(model.getTargetTypes() as string | string[] | undefined) ?? [];
    if (!image || !type) return false;
    behavior.showReward(image, amount, type, done);
    return true;
  }
}
