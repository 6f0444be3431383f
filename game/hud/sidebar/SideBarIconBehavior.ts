import {
  type Action,
  type AlignmentRule,
  CallFunc,
  type Color,
  DelayTime,
  type FrameHandle,
  type Node,
  RemoveSelf,
  Sequence,
  Sprite,
} from '#engine';
import { once } from '../../core/callbacks';
import { PseudoRandom } from '../../core/PseudoRandom';
import { showUp } from '../../media/animations/appearing';
import { animateCollect } from '../../media/animations/collecting';
import { ComponentMap } from '../../media/ComponentMap';
import { getMovingNode } from '../../media/runningScene';
import type { Spine } from '../../media/Spine';
import type { Reward } from '../../player/rewards/Reward';
import { RewardTypes } from '../../player/rewards/RewardTypes';
import { ScriptComponent } from '../../scenes/components/ScriptComponent';
import { resolveOptions } from '../../scenes/prefabs/references';
import type { FingerView } from '../../tutorials';
import { convertToGrayScale } from '../../ui/shaders/shaderEffects';
import { COLORS } from '../../ui/styles/colors';
import { FONTS, findFont } from '../../ui/styles/fonts';
import { generateTTFText } from '../../ui/text/texts';
import { vandrel } from '../../vandrel';
import type { Attention } from '../Attention';
import { type SceneDecor, SceneDecors } from '../skins/SceneDecors';
import { hideTapHint, showTapHint } from '../tapHint';
import type { IconPicture } from './SideBarIcon';
import type { SideBarSlotController } from './SideBarSlotController';

declare module '../skins/SkinManager' {
  interface SkinSlots {
    sidebarIcon: SceneDecor;
  }
}

interface SourceLook {
  font?: string;
  /** Place of the amount on the picture. */
  text: AlignmentRule;
  /** From the slot. */
  gap: number;
}

interface Settings {
  rewardAnimation: SourceLook;
  incomeAnimation: SourceLook;
}

const READING_SECONDS = 0.5;

/** How a side bar icon moves. */
export class SideBarIconBehavior extends ScriptComponent<Record<keyof Settings, unknown>> {
  /** Seconds between two plays of the picture. */
  static readonly RANDOM_ANIMATION_INTERVALS = [5, 7, 9, 11, 12];

  declare settings: Settings;
  finger?: FingerView;

  override onCreate(): void {
    this.settings = resolveOptions(this.options, this.context);
  }

  override onAttach(): void {
    this.node.addCleaner(() => this.hideFinger());
  }

  getSlot(): SideBarSlotController {
    return ComponentMap.get(this.node.parent!, vandrel.SideBarSlotController)!;
  }

  decorate(node: Node): void {
    SceneDecors.add(node, vandrel.skins.getSlot('sidebarIcon'));
  }

  playIcon(icon: Spine, { animation, transition, skin }: IconPicture, loop: boolean): void {
    if (skin) icon.setSkin(skin);
    icon.setAnimation(0, transition ?? animation);
    if (!loop) return;
    icon.setCompleteListener(() => {
      const pause = PseudoRandom.mathChoose(SideBarIconBehavior.RANDOM_ANIMATION_INTERVALS)!;
      icon.runAction(new Sequence(new DelayTime(pause), new CallFunc(() => icon.setAnimation(0, animation))));
    });
  }

  setIconColor(icon: Spine | undefined, color: Color): void {
    icon?.spine.setColor(color);
  }

  unlock(bg?: Node, icon?: Spine): void {
    bg?.setColor(COLORS.WHITE);
    this.setIconColor(icon, COLORS.WHITE);
    if (icon) convertToGrayScale(icon, true);
  }

  jumpMark(mark: Attention): void {
    mark.jump();
  }

  showFinger(): void {
    showTapHint(this, this.node);
  }

  hideFinger(): void {
    hideTapHint(this);
  }

  showReward(image: FrameHandle, amount: number, targetType: string, done: () => void): void {
    const source = this.createRewardSource(image, amount, this.settings.rewardAnimation);
    present(source, 0, animateCollect(source, targetType), done);
  }

  showIncome(reward: Reward, target: Node, delaySeconds: number, done: () => void): void {
    const image = RewardTypes[reward.type]!.getSmallIcon?.(reward.value);
    const source = this.createRewardSource(image, Number(reward.getAmount()), this.settings.incomeAnimation);
    const flight = reward.jumpCollectAnimation(source, target, {
      beginScale: source.scaleY / getMovingNode(source)!.scaleY,
      keepSource: false,
      spawnHaptic: 'reward.spawn',
      landHaptic: 'reward.land',
      collectHaptic: 'reward.collect',
    });
    present(source, delaySeconds, flight, done);
  }

  /** Beside the slot, towards the middle of the screen. */
  createRewardSource(
    image: FrameHandle | undefined,
    amount: number,
    { font, text, gap }: SourceLook,
  ): Sprite {
    const source = new Sprite(image);
    const label = generateTTFText(`+${amount}`, findFont(font ?? '') ?? FONTS.REWARDWINDOW_VALUE_TEXT);
    source.addChild(label);
    label.setAlignment(text);
    source.setCascadeOpacityEnabledRecursively();
    source.setVisible(false);
    const slot = this.getSlot();
    const { node, showPosition } = slot;
    const away = (node.width * node.scaleX) / 2 + gap + source.width / 2;
    source.setPosition(showPosition.x + (slot.isLeft() ? away : -away), showPosition.y);
    node.parent!.addChild(source);
    return source;
  }
}

/** Goes on also when a resize or a new scene cuts it short. */
function present(source: Node, delaySeconds: number, flight: Action, done: () => void): void {
  const finish = once(() => {
    if (source.running) source.runAction(new RemoveSelf());
    done();
  });
  const steps = new Sequence(
    new DelayTime(delaySeconds),
    showUp(source),
    new DelayTime(READING_SECONDS),
    flight,
  );
  source.runAction(steps.setFinalize(finish));
}
