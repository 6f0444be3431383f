/*
 * Shows a skeleton picked by the kind of level won, with an effect for hard and bonus levels. The
 * constructor asserts that findSkeleton has a result, so an owner should ask findSkeleton first
 * and leave the picture out when it gives undefined. After that either showUp plays the entrance
 * or showAtOnce goes straight to the idle loop.
 */
import { CallFunc, DelayTime, Node, type PlaceRule, Sequence } from '#engine';
import { bundles } from '../../bundles/catalogue';
import type { VirtualJson } from '../../bundles/VirtualJson';
import { Spine } from '../../media/Spine';
import { CENTER } from '../../scenes/components/alignments';
import { defineStyles } from '../../ui/styles/styles';
import { vandrel } from '../../vandrel';
import type { Level } from '../model/Level';

const STYLE = defineStyles('PictureComponent', { ...CENTER } as PlaceRule);

const DELAY_SECONDS = 0.4;

interface Picture {
  skeleton: string;
  effect?: string;
}

/**
 * Hard is tested first, so a level that is both hard and bonus gets the hard picture.
 */
function choosePicture(level: Level): Picture {
  if (level.isHard()) return { skeleton: 'hard_animation_json', effect: 'victory.window.hard_animation' };
  if (level.isBonus()) return { skeleton: 'bonus_animation_json', effect: 'victory.window.bonus_animation' };
  return { skeleton: 'hero_animation_json' };
}

/** The picture of what was won, over the rewards of a victory. */
export class PictureComponent extends Node {
  private readonly spine: Spine;
  private readonly effect?: string;

  constructor(level: Level) {
    super();
    this.setAnchorPoint(0.5, 0.5);
    this.effect = choosePicture(level).effect;
    this.spine = new Spine(PictureComponent.findSkeleton(level)!);
    this.setContentSize(this.spine.getContentSize());
    this.addChild(this.spine);
    this.spine.setAlignment(STYLE);
  }

  /** The bundle decides which levels have one. */
  static findSkeleton(level: Level): VirtualJson | undefined {
    // A bundle that is not loaded gives undefined, just like a bundle without this skeleton.
    return bundles.victory_window?.jsons[choosePicture(level).skeleton];
  }

  /** As it is when `showUp` has ended. */
  showAtOnce(): void {
    this.spine.setAnimation(0, 'idle', true);
  }

  showUp(): void {
    // Effect and entrance start in the same step, so they stay together whatever the delay is.
    const start = new CallFunc(() => {
      if (this.effect) vandrel.effects.fire(this.effect, this);
      this.spine.setAnimationAndIdleAfter('showUp', 'idle');
    });
    this.runAction(new Sequence(new DelayTime(DELAY_SECONDS), start));
  }
}
