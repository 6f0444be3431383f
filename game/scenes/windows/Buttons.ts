/*
 * Keeps a row of buttons, measures it and spreads it over the width of its parent. The constructor
 * arranges the row while it has no parent, so the least margin applies; once the row has entered
 * the scene it is arranged again with the real width. `buttons` lists those that count as present,
 * while `children` may also hold one that is still shrinking away.
 */
import {
  type AlignmentRule,
  DelayTime,
  easeBackOut,
  MoveBy,
  Node,
  type Point,
  RemoveSelf,
  ScaleTo,
  Sequence,
} from '#engine';
import { PseudoRandom } from '../../core/PseudoRandom';
import { arrangeWithMargins, HORIZONTAL, layoutScale } from '../../ui/layout/fitting';
import { defineStyles } from '../../ui/styles/styles';
import { type Button, matchLabels } from '../../ui/widgets/Button';
import { finishMovement } from './windowAnimations';

const STYLE = defineStyles('Buttons', { margin: 20, sidePadding: 70 });

const REMOVE_SECONDS = 0.3;
const POP_SECONDS = 0.7;

/**
 * Goes by the `hoverHandler` and not by the class, so other nodes, null and undefined are filtered
 * out.
 */
const isButton = (node?: Node | null): node is Button =>
  Boolean(node && 'hoverHandler' in node && node.hoverHandler);

/** The row of buttons at the lower end of a window. It spreads over the width that the window has. */
export class Buttons extends Node {
  /** By instance id. */
  buttons: Record<number, Button> = {};
  margin = STYLE.margin;
  /** Within the row, in the order of the buttons. Without them they stand evenly. */
  places?: readonly AlignmentRule[];
  /** Its place among what the content wrapper holds, once it has moved from there to the frame. */
  contentItemsPosition?: Point;

  constructor(candidates: readonly (Node | null | undefined)[]) {
    super();
    this.setAnchorPoint(0.5, 0.5);
    for (const button of Buttons.filter(candidates)) this.hold(button);
    this.arrange();
  }

  static filter(candidates: readonly (Node | null | undefined)[]): Button[] {
    return candidates.filter(isButton);
  }

  static choose(candidates: readonly (Node | null | undefined)[]): Button | undefined {
    return PseudoRandom.mathChoose(Buttons.filter(candidates));
  }

  /** The last button of a row stays. */
  static remove(button: Button): void {
    const row = button.parent;
    // A button outside such a row is simply detached; one inside goes with an animation, unless it
    // is the only child.
    if (!(row instanceof Buttons) || !row.holds(button)) button.removeFromParent();
    else if (row.children.length > 1) row.remove(button);
  }

  private hold(button: Button): void {
    this.buttons[button.instanceId] = button;
    this.addChild(button);
  }

  private holds(button: Button): boolean {
    return button.instanceId in this.buttons;
  }

  override onEnterTransitionDidFinish(): void {
    super.onEnterTransitionDidFinish();
    this.arrange();
  }

  arrange(): void {
    const row = this.children;
    if (!row.length) return;
    matchLabels(Object.values(this.buttons));
    const widths = row.map((button) => button.width * Math.abs(layoutScale(button, 'X')));
    // Starts from the least margin, so a value from a longer row does not linger. Three buttons of
    // 120 in a parent of 640 leave 640 - 140 - 360 = 140, which makes two gaps of 70. If the
    // buttons need more room than there is, the margin stays 20 and the row grows wider than
    // planned.
    this.margin = STYLE.margin;
    if (row.length > 1 && this.parent) {
      const free = this.parent.width - 2 * STYLE.sidePadding - widths.reduce((sum, width) => sum + width, 0);
      this.margin = Math.max(STYLE.margin, Math.round(free / (row.length - 1)));
    }
    const tallest = Math.max(...row.map((button) => button.height * Math.abs(layoutScale(button, 'Y'))));
    const width = arrangeWithMargins(row, { direction: HORIZONTAL, margin: this.margin });
    for (const button of row) button.setPosition(button.x, tallest / 2);
    this.setContentSize(width, tallest);
    // Runs last so that given places override the even spacing. Places beyond the end of the row
    // are ignored.
    for (const [index, place] of this.places?.entries() ?? []) row[index]?.setAlignment(place);
  }

  add(button: Node): void {
    if (!isButton(button)) return;
    this.hold(button);
    this.arrange();
  }

  /** Those that are left close the gap and stay centred. */
  remove(button: Button): void {
    if (!this.holds(button)) return;
    // Taken off the list at once, so a second call for the same button does nothing although the
    // node is still shrinking.
    delete this.buttons[button.instanceId];
    // With a width of 120 and a margin of 70 the gap is 190. Buttons to the right move by -190 and
    // the row itself by 95, so each side ends up 95 closer to the middle.
    const gap = button.width * Math.abs(layoutScale(button, 'X')) + this.margin;
    const shift = (distance: number) =>
      new Sequence(new DelayTime(REMOVE_SECONDS), new MoveBy(REMOVE_SECONDS, distance, 0));
    for (const other of this.children) if (other.x > button.x) other.runAction(shift(-gap));
    this.runAction(shift(gap / 2));
    button.stopAllActions();
    // Shrinks during the very time for which the others wait before they move.
    button.runAction(new Sequence(new ScaleTo(REMOVE_SECONDS, 0), new RemoveSelf()));
  }

  removeAll(): void {
    for (const button of Object.values(this.buttons)) button.removeFromParent();
    this.buttons = {};
  }

  enable(): void {
    for (const button of Object.values(this.buttons)) button.enable();
  }

  disable(): void {
    for (const button of Object.values(this.buttons)) button.disable();
  }

  onShow(): void {
    for (const button of Object.values(this.buttons)) {
      // A movement under way is finished first, so that the scale noted next is the one to return
      // to after 0.
      finishMovement(button);
      const { scale } = button;
      button.setScale(0);
      button.runAction(new ScaleTo(POP_SECONDS, scale).easing(easeBackOut()));
    }
  }
}
