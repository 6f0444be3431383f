import {
  CallFunc,
  DelayTime,
  easeCubicActionOut,
  easeIn,
  easeSineIn,
  easeSineOut,
  FadeOut,
  type FrameHandle,
  MoveBy,
  MoveTo,
  Node,
  type Point,
  RemoveSelf,
  RotateTo,
  Sequence,
  Spawn,
  Sprite,
} from '#engine';
import { bundles } from '../../bundles/catalogue';
import { createLoop } from '../../media/animations/skeletons';
import { getRunningScene } from '../../media/runningScene';
import { CENTER } from '../../scenes/components/alignments';
import { forMode } from '../../ui/layout/forMode';
import { defineStyles } from '../../ui/styles/styles';
import { Avatar } from '../../ui/widgets/Avatar';
import type { Racer } from './ScoreBar';

const STYLE = defineStyles('ScoreBarAvatar', {
  /** Size of the picture in its frame, before the scale. */
  size: 160,
  /** By layout: upright, square, wide. */
  scale: [0.4, 0.5, 0.6],
  // Lower edges, seen from the picture's.
  corner: { bottom: -29 },
  line: { bottom: -120 },
  billet: { dy: 3 },
  removeAnimation: { offsetY: -150 },
});

const MOVE_SECONDS = 0.8;
const LOADING_SECONDS = 2;
const REMOVE_SECONDS = 0.5;
const BOUNCE = 30;

/** A racer's picture, as a pin that points at the score bar. */
export class ScoreBarAvatar extends Node {
  private isBeaten = false;
  private readonly line?: Node;

  constructor(racer: Racer, { loading, line }: { loading?: boolean; line?: boolean } = {}) {
    super();
    const { frames } = bundles.score_bar!;
    this.setAnchorPoint(0.5, 0.5);
    this.setContentSize(STYLE.size, STYLE.size);
    if (line) this.line = this.addBelow(frames.score_avatar_line_png!, STYLE.line.bottom);
    const avatar = new Avatar(racer);
    avatar.setScale(STYLE.size / avatar.width);
    avatar.setCascadeOpacityEnabled(true);
    avatar.setPosition(this.width / 2, this.height / 2);
    this.addChild(avatar);
    this.addBelow(
      racer.user ? frames.score_user_corner_png! : frames.score_opponent_corner_png!,
      STYLE.corner.bottom,
    );
    if (loading) this.addBillet();
    this.setCascadeOpacityEnabled(true);
    this.onResize();
  }

  onResize(): void {
    // The window of the prize, which shows who was beaten, has a size of its own for it.
    if (!this.isBeaten) this.setScale(forMode(STYLE.scale));
  }

  moveAnimation(position: Point, isAtOnce?: boolean): void {
    this.stopAllActions();
    // At the round end of an empty bar it would stand beside it.
    this.line?.setVisible(position.x > 0);
    if (isAtOnce) this.setPosition(position);
    else this.runAction(new MoveTo(MOVE_SECONDS, position).easing(easeCubicActionOut()));
  }

  /** Falls in from above the screen. */
  showAnimation(position: Point): void {
    const scene = getRunningScene()!;
    const top = this.parent!.convertToNodeSpace(scene.convertToWorldSpace({ x: 0, y: scene.height }));
    this.setPosition(position.x, top.y + this.height);
    this.runAction(
      new Sequence(
        new MoveTo(1, position).easing(easeIn(2)),
        new MoveBy(0.15, { x: 0, y: BOUNCE }).easing(easeSineOut()),
        new MoveBy(0.15, { x: 0, y: -BOUNCE }).easing(easeSineIn()),
      ),
    );
  }

  /** Tumbles off the bar. Afterwards it is hidden, and ready to be shown in the window of the prize. */
  removeAnimation(): void {
    this.isBeaten = true;
    this.stopAllActions();
    const tumble = new Spawn(
      new RotateTo(REMOVE_SECONDS, 120),
      new MoveBy(REMOVE_SECONDS, { x: 0, y: STYLE.removeAnimation.offsetY }).easing(easeIn(2)),
      new FadeOut(REMOVE_SECONDS),
    );
    this.runAction(
      tumble.setFinalize(() => {
        this.setVisible(false);
        this.setRotation(0);
        this.setOpacity(255);
      }),
    );
  }

  private addBelow(frame: FrameHandle, bottom: number): Node {
    const sprite = new Sprite(frame);
    sprite.setPosition(this.width / 2, bottom + sprite.height / 2);
    this.addChild(sprite);
    return sprite;
  }

  /** Covers the picture while a photo may be on its way. */
  private addBillet(): void {
    const { frames, jsons } = bundles.score_bar!;
    const billet = new Sprite(frames.score_avatar_billet_png);
    billet.setPosition(this.width / 2, this.height / 2 + STYLE.billet.dy);
    this.addChild(billet);
    const dots = createLoop(jsons.loading_json!);
    billet.addChild(dots);
    dots.setAlignment(CENTER);
    const endLoading = new CallFunc(() => dots.removeFromParent());
    billet.runAction(
      new Sequence(new DelayTime(LOADING_SECONDS), endLoading, new FadeOut(0.5), new RemoveSelf()),
    );
  }
}
