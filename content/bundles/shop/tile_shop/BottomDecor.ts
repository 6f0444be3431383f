/*
 * Slides a strip of leaves in and out at the lower edge of a shop. The flag isShown records where
 * the strip belongs, and isMoving keeps update from placing it during a slide.
 */
import { DelayTime, easeBackIn, easeBackOut, MoveTo, type Node, Sequence } from '#engine';
import { type ScrollView, vandrel } from '#game';

const MOVE_SECONDS = 0.4;
const HIDE_DELAY_SECONDS = 0.3;

/** The leaves under the last row of an upright shop. They hang on the lower edge of what scrolls. */
export class BottomDecor {
  private isShown = true;
  private isMoving = false;

  constructor(
    private readonly node: Node,
    private readonly scroll: ScrollView,
  ) {}

  get height(): number {
    return this.node.height * this.node.scale;
  }

  updateScale(): void {
    // Widens the strip to cover the background, but never shrinks it below its own size.
    this.node.setScale(Math.max(1, vandrel.resolution.getBgRect().width / this.node.width));
  }

  update(): void {
    const { node } = this;
    node.setVisible(vandrel.resolution.isVertical());
    if (!this.isMoving) node.setPosition(node.parent!.width / 2, this.getY(this.isShown));
  }

  show(): void {
    this.node.stopAllActions();
    // Starts from the hidden place, even if it was in view.
    this.node.y = this.getY(false);
    this.move(true, 0, easeBackIn());
  }

  hide(): void {
    if (this.isShown) this.move(false, HIDE_DELAY_SECONDS, easeBackOut());
  }

  private move(isShown: boolean, delaySeconds: number, easing: ReturnType<typeof easeBackIn>): void {
    const { node } = this;
    node.stopAllActions();
    this.isShown = isShown;
    this.isMoving = true;
    const move = new MoveTo(MOVE_SECONDS, { x: node.x, y: this.getY(isShown) }).easing(easing);
    const land = () => {
      this.isMoving = false;
      // The content may have scrolled during the slide, so the place is worked out anew.
      this.update();
    };
    node.runAction(new Sequence(new DelayTime(delaySeconds), move).setFinalize(land));
  }

  private getY(isShown: boolean): number {
    const { height, innerContent } = this.scroll;
    const contentBottom = height / 2 + innerContent.y - innerContent.height / 2;
    // Takes the lower of content and background edge. With edges at -200 and 0 and a height of
    // 120, it gives -200 shown and -320 hidden.
    return Math.min(contentBottom, vandrel.resolution.getBgRect().y) - (isShown ? 0 : this.height);
  }
}
