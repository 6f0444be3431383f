import {
  type Action,
  CallFunc,
  DelayTime,
  easeBackOut,
  easeIn,
  MoveTo,
  type Node,
  type Point,
  RemoveSelf,
  ScaleTo,
  Sequence,
  Spawn,
  Sprite,
  TintTo,
} from '#engine';
import { bundles, DialoguePersonTitleView, Person, vandrel } from '#game';
import { forMode, STYLE } from './dialogueStyle';

export type Description = ReturnType<typeof Person.ParseOptions>;

const LEAVE_SECONDS = 0.25;
const HIGHLIGHT_SECONDS = 0.15;
const SPEAKER = { shade: 255, scale: 1 };
const LISTENER = { shade: 150, scale: 0.95 };

/** Stands behind one end of a dialogue's panel, with a name plate and an arrow while speaking. */
export class DialoguePerson extends Person {
  readonly title: DialoguePersonTitleView;
  readonly arrow = new Sprite(bundles.dialogues!.frames.dialogue_arrow_png);
  showPosition: Point = { x: 0, y: 0 };
  hidePosition: Point = { x: 0, y: 0 };
  private updateActiveAction?: Action;

  constructor(
    description: Description,
    private readonly panel: Node,
  ) {
    super(description);
    this.title = new DialoguePersonTitleView(description);
    this.arrow.setVisible(false);
    this.arrow.flippedX = this.side < 0;
    this.setAnchorPoint(0.5, 0);
    this.setLocalZOrder(-2);
    for (const node of [this, this.arrow, this.title]) panel.addChild(node);
    this.addCleaner(() => {
      this.title.removeFromParent();
      this.arrow.removeFromParent();
    });
    this.place();
  }

  /** 1 at the left end, -1 at the right. */
  get side(): number {
    return this.orientation === Person.ORIENTATION_LEFT ? 1 : -1;
  }

  /** Ends every movement. */
  place(): void {
    const { panel, title, arrow, side } = this;
    const { feet, inset, margin } = STYLE.person;
    const scale = forMode(STYLE.person.scale);
    this.stopAllActions();
    this.setVisible(true);
    title.onResize();

    // All distances count from the person's own end of the panel.
    const toX = (distance: number) => (side > 0 ? distance : panel.width - distance);
    const halfWidth = (this.width * scale) / 2;
    const halfTitle = (title.width * title.scale) / 2;
    let distance = forMode(inset) + halfWidth;
    if (distance + halfWidth >= panel.width / 2) distance = panel.width / 2 - margin / 2 - halfWidth;
    const titleDistance = Math.max(distance, halfTitle);
    title.setPosition(toX(titleDistance), panel.height - forMode(STYLE.titleDrop));
    let y = panel.height - feet * scale;
    const anchor = this.getBone('person_anchor');
    if (anchor) {
      distance = titleDistance - (anchor.x ?? 0) * vandrel.resolutionScale * scale;
      y = title.y - (this.height / 2 + (anchor.y ?? 0) * vandrel.resolutionScale) * scale;
    }
    this.showPosition = { x: toX(distance), y };
    this.hidePosition = { x: toX(-this.width - forMode(STYLE.panel.margin)), y };
    this.setPosition(this.showPosition);
    const inner = Math.max(distance + halfWidth, titleDistance + halfTitle);
    arrow.setPosition(toX(inner + arrow.width / 2), panel.height + STYLE.arrowLift);
    this.takeLook();
  }

  highlight(isSpeaker: boolean): void {
    if (this.updateActiveAction) this.stopAction(this.updateActiveAction, true);
    this.setActive(isSpeaker);
    this.showName(isSpeaker);
    const { shade, scale } = this.getLook();
    const change = new Spawn(
      new TintTo(HIGHLIGHT_SECONDS, shade, shade, shade),
      new ScaleTo(HIGHLIGHT_SECONDS, this.side * scale, scale),
    );
    this.updateActiveAction = this.runAction(change.setFinalize(() => this.takeLook()));
  }

  enter(delay: number, seconds: number): void {
    // The name does not come before its owner.
    const parts = [this, this.title, this.arrow];
    for (const part of parts) part.setVisible(false);
    const start = new CallFunc(() => {
      this.setPosition(this.hidePosition);
      this.setVisible(true);
      this.title.setVisible(this.isActive);
      this.arrow.setVisible(this.isActive);
    });
    const arrive = new CallFunc(() => vandrel.scenes.onAvoidNodeVisibilityChanged());
    const move = new MoveTo(seconds, this.showPosition).easing(easeBackOut());
    this.runAction(new Sequence(new DelayTime(delay), start, move, arrive));
  }

  leave(delay = 0): void {
    this.stopAllActions();
    this.showName(false);
    const move = new MoveTo(LEAVE_SECONDS, this.hidePosition).easing(easeIn(5));
    this.runAction(new Sequence(new DelayTime(delay), move, new RemoveSelf()));
  }

  private showName(on: boolean): void {
    this.arrow.setVisible(on);
    if (on) this.title.show();
    else this.title.hide();
  }

  private getLook(): typeof SPEAKER {
    const { shade, scale } = this.isActive ? SPEAKER : LISTENER;
    return { shade, scale: scale * forMode(STYLE.person.scale) };
  }

  private takeLook(): void {
    const { shade, scale } = this.getLook();
    this.setColor({ r: shade, g: shade, b: shade });
    this.setScale(this.side * scale, scale);
  }
}
