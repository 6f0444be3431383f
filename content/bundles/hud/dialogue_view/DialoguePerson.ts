/*
 * Shows one participant of a dialogue and moves it in and out beside the panel. The layout sets
 * fullScale, showPosition and hidePosition first; highlight, enter and leave then animate between
 * these values. Whether the person is active decides its shade, its scale and whether name plate
 * and arrow show, so highlight sets that state before it reads the look.
 */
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
  /** Scale of a speaker; negative across for one who stands at the right end. */
  fullScale: Point = { x: 1, y: 1 };
  /**
   * The running tint and scale change, kept so that the next highlight can stop it before starting
   * its own.
   */
  private updateActiveAction?: Action;

  constructor(description: Description, panel: Node) {
    super(description);
    this.title = new DialoguePersonTitleView(description);
    this.arrow.setVisible(false);
    this.arrow.flippedX = this.side < 0;
    this.setAnchorPoint(0.5, 0);
    this.setLocalZOrder(-2);
    // Arrow and title become siblings of the person, not children: they escape its tint and
    // mirrored scale, but must be removed separately, as the cleaner below does.
    for (const node of [this, this.arrow, this.title]) panel.addChild(node);
    this.addCleaner(() => {
      this.title.removeFromParent();
      this.arrow.removeFromParent();
    });
  }

  /** 1 at the left end, -1 at the right. */
  get side(): number {
    return this.orientation === Person.ORIENTATION_LEFT ? 1 : -1;
  }

  /** Ends every movement, also one that has not yet brought the person in. */
  stand(): void {
    // This may cut a highlight half way, so the layout's resize calls takeLook afterwards through
    // updatePersonSize.
    this.stopAllActions();
    this.reveal();
  }

  highlight(isSpeaker: boolean): void {
    if (this.updateActiveAction) this.stopAction(this.updateActiveAction, true);
    this.setActive(isSpeaker);
    this.showName(isSpeaker);
    // showName has just switched the speaker's parts on. For a person still waiting to enter they
    // must go off again; reveal brings them back.
    if (!this.visible) this.hideParts();
    const { shade, x, y } = this.getLook();
    const change = new Spawn(
      new TintTo(HIGHLIGHT_SECONDS, shade, shade, shade),
      new ScaleTo(HIGHLIGHT_SECONDS, x, y),
    );
    this.updateActiveAction = this.runAction(change.setFinalize(() => this.takeLook()));
  }

  /**
   * Needs showPosition to be set already, since the move takes its target here, before the delay
   * has passed.
   */
  enter(delay: number, seconds: number): void {
    this.hideParts();
    const start = new CallFunc(() => {
      this.setPosition(this.hidePosition);
      this.reveal();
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

  /** The name does not come before its owner. */
  private hideParts(): void {
    for (const part of [this, this.title, this.arrow]) part.setVisible(false);
  }

  private reveal(): void {
    this.setVisible(true);
    for (const part of [this.title, this.arrow]) part.setVisible(this.isActive);
  }

  private showName(on: boolean): void {
    this.arrow.setVisible(on);
    if (on) this.title.show();
    else this.title.hide();
  }

  /**
   * A listener at the right with fullScale (-0.8, 0.8) gets x -0.76, y 0.76 and shade 150; the
   * negative x keeps the mirroring.
   */
  private getLook(): Point & { shade: number } {
    const { shade, scale } = this.isActive ? SPEAKER : LISTENER;
    return { shade, x: scale * this.fullScale.x, y: scale * this.fullScale.y };
  }

  takeLook(): void {
    const { shade, x, y } = this.getLook();
    this.setColor({ r: shade, g: shade, b: shade });
    this.setScale(x, y);
  }
}
