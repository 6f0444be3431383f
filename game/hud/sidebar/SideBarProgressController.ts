/*
 * Feeds the progress bar of an icon and animates what lands on it. The controller reads the
 * model's progress once on creation, answers the prefab from it and, if there is an income,
 * registers the income icon as a target. New amounts go through the controller to the behavior,
 * which waits for the given delay and then runs the bar to the amount. When an income lands, the
 * behavior pulses the icon and adds sparks.
 */
import { CallFunc, DelayTime, type FrameHandle, type Node, Sequence } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { collectPulse } from '../../media/animations/moves';
import { ComponentMap } from '../../media/ComponentMap';
import { Spine } from '../../media/Spine';
import { ComponentUtils } from '../../scenes/components/ComponentUtils';
import { ScriptComponent } from '../../scenes/components/ScriptComponent';
import { resolveProperty } from '../../scenes/prefabs/references';
import { vandrel } from '../../vandrel';
import type { ScaledProgressBar } from '../bars/ScaledProgressBar';
import type { IconProgress, SideBarIcon } from './SideBarIcon';

/** The bar under a side bar icon. */
export class SideBarProgressController extends ScriptComponent<{ model: unknown }, ScaledProgressBar> {
  declare model: SideBarIcon;
  declare progress: IconProgress;
  incomeIcon?: Node;
  private behavior!: SideBarProgressBehavior;

  override onCreate(): void {
    this.model = resolveProperty(this.options.model, this.context);
    // The model must have a progress by now. The object is kept, so the goal and amount given
    // below come from it even if the model takes another one later.
    this.progress = this.model.progress!;
  }

  override onAttach(): void {
    const { node, model, progress } = this;
    this.behavior = ComponentMap.get(node, SideBarProgressBehavior)!;
    const icon = ComponentUtils.findChildByName(node, 'incomeIcon');
    this.incomeIcon = icon;
    // Without an icon or an income nothing can land here, and no target is registered.
    if (!icon || !progress.income) return;
    const animate = (landing: unknown) =>
      this.behavior.animateIncome(icon, (landing as { delta?: number }).delta ?? 1, progress.incomeEffect);
    vandrel.aims.registerTarget('sideBarIncome', icon, { controls: model.control, animate });
  }

  getBar(): FrameHandle | undefined {
    return this.progress.bar ?? bundles.progress_bar!.frames.bar_green_small;
  }
  getBackground(): FrameHandle | undefined {
    return this.progress.bg ?? bundles.progress_bar!.frames.bg_dark_small;
  }
  getGoal(): number {
    return this.progress.target;
  }
  getAmount(): number {
    return this.progress.amount;
  }
  getIncomeTarget(): Node {
    // Without an income icon the reward flies to the bar itself.
    return this.incomeIcon ?? this.node;
  }

  showAmount(amount: number, delaySeconds: number): void {
    this.behavior.showAmount(amount, delaySeconds);
  }
}

/**
 * Marks the waiting change of the amount, so that it can be stopped without touching other actions
 * of the bar.
 */
const WAIT_TAG = 1;

export class SideBarProgressBehavior extends ScriptComponent<object, ScaledProgressBar> {
  showAmount(amount: number, delaySeconds: number): void {
    const { node } = this;
    // An earlier amount that still waits would be shown after this one.
    node.stopActionByTag(WAIT_TAG);
    const show = new CallFunc(() => node.setPercentage(amount, { animated: true }));
    // A delay of 0 takes the same way, so the tag is set in that case too and a later call can
    // find the action.
    node.runAction(new Sequence(new DelayTime(delaySeconds), show)).setTag(WAIT_TAG);
  }

  animateIncome(icon: Node, delta: number, effect?: string): void {
    collectPulse(icon, delta);
    const sparks = new Spine(bundles.animations_library!.jsons.sparks_json!);
    sparks.setSkin('yellow');
    // A delta of 1 plays the single spark, 2 or more the multiple one.
    sparks.setAnimation(0, delta > 1 ? 'multiple' : 'single');
    sparks.setCompleteListenerRemove();
    sparks.setPosition(icon.x, icon.y);
    // The sparks hang on the bar but use the icon's coordinates, which match as long as the icon
    // is a direct child of the bar.
    this.node.addChild(sparks, icon.getLocalZOrder());
    if (effect) vandrel.effects.fire(effect);
  }
}
