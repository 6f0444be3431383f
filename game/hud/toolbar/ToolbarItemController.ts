import { type AlignmentRule, DelayTime, MoveBy, type Node, ScaleTo, Sequence, Spawn } from '#engine';
import { Messages } from '../../bundles/Messages';
import { VirtualJson } from '../../bundles/VirtualJson';
import { addEntries } from '../../core/addEntry';
import { PseudoRandom } from '../../core/PseudoRandom';
import { getRunningScene } from '../../media/runningScene';
import { Spine } from '../../media/Spine';
import { ComponentUtils } from '../../scenes/components/ComponentUtils';
import { Rebuildable } from '../../scenes/components/Rebuildable';
import { ScriptComponent } from '../../scenes/components/ScriptComponent';
import { resolveOptions } from '../../scenes/prefabs/references';
import type { FingerView } from '../../tutorials';
import { applyHover, onClick } from '../../ui/input/pointers';
import { convertToGrayScale } from '../../ui/shaders/shaderEffects';
import { COLORS } from '../../ui/styles/colors';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { vandrel } from '../../vandrel';
import type { Attention } from '../Attention';
import { hideTapHint, showTapHint } from '../tapHint';
import type { CountDown } from '../timers/CountDown';
import type { ToolbarItem } from './ToolbarItem';
import { ToolbarItemDrag } from './ToolbarItemDrag';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    TOOLBAR_ITEM_TIMER_TEXT: FontStyle;
    TOOLBAR_ITEM_REWARD_TEXT: FontStyle;
  }
}

addEntries(FONTS, {
  TOOLBAR_ITEM_TIMER_TEXT: { size: 32, color: COLORS.WHITE, name: 'nostroke' },
  TOOLBAR_ITEM_REWARD_TEXT: { size: 32, color: COLORS.WHITE, name: 'nostroke' },
});

interface Settings {
  model: ToolbarItem;
  iconPosition: AlignmentRule;
}

/** Keeps a button of the toolbar in step with its item. */
export class ToolbarItemController extends ScriptComponent<Record<keyof Settings, unknown>> {
  declare settings: Settings;
  declare model: ToolbarItem;
  content!: Node;
  icon!: Node;
  mark!: Attention;
  price?: Node;
  finger?: FingerView;
  shakeInProgress = false;

  override onCreate(): void {
    this.settings = resolveOptions(this.options, this.context);
    this.model = this.settings.model;
  }

  override onAttach(): void {
    const { node, model } = this;
    const find = (name: string) => ComponentUtils.findChildByName(node, name);
    this.content = find('content')!;
    this.icon = find('icon')!;
    this.mark = find('mark') as Attention;
    this.price = find('price');
    this.icon.setAlignment(this.settings.iconPosition);
    this.mark.pulse();
    applyHover(node);
    if (model.onUpdateDragState) new ToolbarItemDrag(this);
    else onClick(node, () => this.onClick(), { filter: () => model.isVisible() || vandrel.toolbar.freezed });
    model.onFingerOnListener = node.createListener(() => this.turnOnFinger());
    model.onFingerOffListener = node.createListener(() => this.turnOffFinger());
    model.onChangeStateListener = node.createListener(() => this.onChangeState());
    model.onShowForce = node.createListener(() => this.showForce());
    model.onGetView = node.createListener(() => node);
    this.turnOnFinger();
    this.applyState();
    const types = model.getTargetTypes();
    if (types) vandrel.aims.registerTarget(types, this.content, { controls: 'toolbar' });
    Object.assign(node, { debugId: `ToolbarItem${model.type}` });
  }

  // For the prefab

  hasSpineIcon(): boolean {
    const icon = this.getIcon();
    return icon instanceof VirtualJson && Spine.isAnimationLoaded(icon);
  }
  hasSpriteIcon(): boolean {
    return !this.hasSpineIcon();
  }
  getIcon(): ReturnType<ToolbarItem['getIcon']> {
    return this.model.getIcon();
  }
  hasTitle(): boolean {
    return this.model.title !== undefined;
  }
  getTitle(): string {
    return Messages.get(this.model.title!);
  }
  hasReward(): boolean {
    return Boolean(this.getReward());
  }
  getReward(): string | undefined {
    return this.model.getText();
  }
  hasPrice(): boolean {
    return Boolean(this.getPrice());
  }
  getPrice(): string | undefined {
    return this.model.getPrice();
  }
  hasTimer(): boolean {
    return Boolean(this.getCountdown()?.getTimeLeft());
  }
  getCountdown(): CountDown | undefined {
    return this.model.countdown;
  }

  // What happens

  onClick(): void {
    const { effects, forces } = vandrel;
    effects.fire('ui.button.haptic');
    const force = forces.getRunningForce()?.force;
    forces.closeRunningForce();
    this.model.onClick(force);
  }

  onChangeState(): void {
    this.applyState();
    const parts = ComponentUtils.findComponentInParent(this.node, Rebuildable)!;
    parts.rebuildChild('timer');
    parts.rebuildChild('reward');
    this.price = parts.rebuildChild('price');
  }

  applyState(): void {
    const { grayscaleDisabled, enabled, marked } = this.model;
    if (grayscaleDisabled) convertToGrayScale(this.icon, enabled);
    this.mark.setVisible(marked);
    if (marked) this.shake();
  }

  shake(): void {
    if (this.shakeInProgress) return;
    this.shakeInProgress = true;
    const hop = new Sequence(
      new DelayTime(8 + Math.floor(8 * PseudoRandom.mathRandom())),
      new ScaleTo(0.5, 1.2, 0.8),
      new Spawn(new ScaleTo(0.2, 1), new MoveBy(0.2, 0, 150)),
      new MoveBy(0.2, 0, -150),
      new MoveBy(0.1, 0, 30),
      new MoveBy(0.1, 0, -30),
    );
    const { content, node } = this;
    // A reward that lands on it stops it in the air.
    const land = () => {
      this.shakeInProgress = false;
      content.setScale(1);
      content.setPosition(node.width / 2, node.height / 2);
    };
    content.runAction(hop.setFinalize(land));
  }

  turnOnFinger(): void {
    if (this.model.finger) showTapHint(this, this.content);
  }

  turnOffFinger(): void {
    hideTapHint(this);
  }

  showForce(): void {
    const bar = ComponentUtils.findChildByName(getRunningScene()!, 'toolbar');
    vandrel.forces.create(this.node, this.model.getForce()!, { importantNodes: bar && [bar] });
  }
}
