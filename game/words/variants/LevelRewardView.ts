/*
 * Builds a bubble that shows a reward and floats up and down without end. The constructor does all
 * the work: it takes sizes, arrow and offsets from the given style and stacks background, tip and
 * reward list on an inner node. That inner node carries the movement, so the view itself stays
 * where its owner puts it.
 */
import { easeSineInOut, MoveBy, Node, RepeatForever, Sequence, Sprite } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { RewardsListComponent } from '../../levels';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import { createScale9Sprite, Scale9Rect } from '../../ui/images';
import { FONTS } from '../../ui/styles/fonts';
import type { LevelPrizeStyle } from '../map/LevelView';

const BOB_SECONDS = 0.8;
/** Of the bubble. */
const CONTENT_SHARE = 0.76;
/** Pages of the map are shown at two thirds of their size on a phone. */
const FONT_SIZE = 44;

/** A bubble over a level of the map, with what the level will pay. */
export class LevelRewardView extends Node {
  constructor(reward: RewardRecord, { width, height, arrow, text, bob }: LevelPrizeStyle) {
    super();
    this.setAnchorPoint(0.5, 0.5);
    this.setContentSize(width, height);
    const { tooltip_bg_png, tooltip_bottom_arrow_png } = bundles.tooltip!.frames;
    const bubble = new Node();
    bubble.setContentSize(width, height);
    this.addChild(bubble);

    // Children go in from back to front, so the reward added last is drawn above the frame.
    const background = createScale9Sprite(tooltip_bg_png!, Scale9Rect.TwoPixelXY);
    background.setContentSize(width, height);
    background.setPosition(width / 2, height / 2);
    bubble.addChild(background);
    const tip = new Sprite(tooltip_bottom_arrow_png);
    bubble.addChild(tip);
    tip.setAlignment(arrow);

    // For a width of 300 the list is fitted into 228 (0.76 × 300), which leaves a margin.
    const content = new RewardsListComponent(reward, {
      font: { ...FONTS.TOOLTIP_REWARDS_FONT, size: FONT_SIZE },
      fitToBox: { width: CONTENT_SHARE * width, height: CONTENT_SHARE * height },
      textPosition: { x: { align: 'right', dx: text.x }, y: { align: 'bottom', dy: text.y } },
      noShowControls: true,
    });
    content.setPosition(width / 2, height / 2);
    bubble.addChild(content);

    // The two moves cancel out, so the bubble is back after 1.6 seconds and never drifts.
    const up = new MoveBy(BOB_SECONDS, 0, bob).easing(easeSineInOut());
    const down = new MoveBy(BOB_SECONDS, 0, -bob).easing(easeSineInOut());
    bubble.runAction(new RepeatForever(new Sequence(up, down)));
  }
}
