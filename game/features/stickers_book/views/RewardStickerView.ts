import {
  CallFunc,
  DelayTime,
  easeBackOut,
  FadeOut,
  Node,
  type Point,
  RemoveSelf,
  RotateBy,
  ScaleTo,
  Sequence,
  Spawn,
} from '#engine';
import { bundles } from '../../../bundles/catalogue';
import { Messages } from '../../../bundles/Messages';
import { StandartAnimations } from '../../../media/StandartAnimations';
import { FONTS } from '../../../ui/styles/fonts';
import { defineStyles } from '../../../ui/styles/styles';
import { generateOnlyText } from '../../../ui/text/texts';
import { vandrel } from '../../../vandrel';
import type { Sticker } from '../Sticker';
import { put } from './parts';
import type { StickerView } from './StickerView';

const STYLE = defineStyles('RewardStickerView', {
  /** `asJoker`: it shows what its points go towards, and not the picture that the player has. */
  duplicate: { width: 210, dy: 142, asJoker: false },
  rays: { height: 460 },
});

/** How much `animateCollect` enlarges what flies. */
const FLIGHT_SWELL = 1.3;

/** A sticker that comes out of a pack, marked as new or as a duplicate. */
export class RewardStickerView extends Node {
  readonly stickerView: StickerView;
  readonly duplicateLabel?: Node;
  targetPosition?: Point;
  private readonly mark: Node;
  private rays?: Node;

  constructor(sticker: Sticker) {
    super();
    const isJoker = sticker.duplicate && STYLE.duplicate.asJoker;
    const picture = isJoker ? bundles.reward_icons?.frames.stickers_joker_png : undefined;
    this.stickerView = new (sticker.getViewClass())(sticker, { picture });
    this.setAnchorPoint(0.5, 0);
    this.setContentSize(this.stickerView.width, this.stickerView.height);
    put(this, this.stickerView);
    if (sticker.duplicate) {
      const label = generateOnlyText(Messages.get('Duplicate.Text'), FONTS.DUPLICATE_TEXT);
      label.fitTo(STYLE.duplicate.width);
      this.duplicateLabel = put(this, label, 0, STYLE.duplicate.dy);
    }
    this.mark = this.duplicateLabel ?? this.stickerView.createBadge();
    this.mark.setVisible(false);
    this.setCascadeOpacityEnabledRecursively();
    this.setVisible(false);
  }

  receiveStickerAnimation(delaySeconds: number): void {
    this.targetPosition = this.getPosition();
    this.setVisible(false);
    this.runAction(
      new Sequence(
        new DelayTime(delaySeconds),
        StandartAnimations.showUp(this as Node),
        new CallFunc(() => this.showRays()),
        new CallFunc(() => this.stampMark()),
        new DelayTime(0.4 + 1.5),
        new CallFunc(() => {
          const fade = new Spawn(new FadeOut(0.5), new ScaleTo(0.5, 0.5), new RotateBy(0.5, 45));
          this.rays?.runAction(new Sequence(fade, new RemoveSelf()));
        }),
      ),
    );
  }

  /** In the grid, so that they lie behind the neighbours too. */
  private showRays(): void {
    this.rays = StandartAnimations.rays(this as Node, { skin: 'blue', size: STYLE.rays.height });
    this.rays.replaceParentSamePlace(this.parent!, { keepScale: true });
    this.rays.setLocalZOrder(-1000);
  }

  private stampMark(): void {
    const { mark, duplicateLabel } = this;
    mark.setVisible(true);
    mark.setScale(duplicateLabel ? 2 : 3);
    mark.runAction(new ScaleTo(duplicateLabel ? 0.4 : 0.2, 1).easing(easeBackOut()));
    if (!duplicateLabel) vandrel.effects.fire('stickers.window.new', this);
  }

  finishReceiveAnimation(): void {
    for (const node of [this, this.mark]) {
      node.stopAllActions();
      node.setVisible(true);
      node.setOpacity(255);
      node.setScale(1);
    }
    if (this.targetPosition) this.setPosition(this.targetPosition);
    this.rays?.removeFromParent();
    this.rays = undefined;
  }

  collectStickerAnimation(done: () => void): void {
    const { stickerView } = this;
    this.duplicateLabel?.runAction(new FadeOut(0.2));
    stickerView.baseScale = (this.parent?.scaleX ?? 1) / FLIGHT_SWELL;
    const flight = new Sequence(
      new ScaleTo(0.1, 1.1),
      new ScaleTo(0.1, 0.7),
      StandartAnimations.animateCollect(stickerView, 'stickersBook', {
        adjustToTarget: true,
        collectEffect: true,
      }),
    );
    // A resize cuts flights short, and the window waits for every one.
    stickerView.runAction(
      flight.setFinalize(() => {
        stickerView.removeFromParent();
        done();
      }),
    );
  }
}
