/*
 * Lays out a dialogue as a bottom panel with up to two persons, a typed line and an optional
 * picture. onChangeStage turns a stage into left and right slots, replaces the persons that
 * changed and marks the speaker. Before the opening it only prepares the stage; showUp later sets
 * shown and types the text from stageData, so a stage must be set before showUp. restoreState does
 * both without an opening. Persons, text and background live in content, inside dialogueContent,
 * while the picture hangs on the layout itself. onResize recomputes all places and ends running
 * movements, except during closing.
 */
import {
  CallFunc,
  DelayTime,
  easeBackOut,
  easeIn,
  FadeTo,
  MoveTo,
  Node,
  type Point,
  Sequence,
  Show,
  TEXT_ALIGNMENT_CENTER,
  TEXT_ALIGNMENT_LEFT,
  TEXT_ALIGNMENT_RIGHT,
} from '#engine';
import {
  bundles,
  type Dialogue,
  type DialogueLayout,
  type DialogueStage,
  type DialogueView,
  forMode,
  Messages,
  Person,
  Scale9SpriteResizeTo,
  styles,
  throwAsync,
  UI,
  vandrel,
} from '#game';
import { type Description, DialoguePerson } from './DialoguePerson';
import { STYLE } from './dialogueStyle';
import { StagePicture } from './StagePicture';

/** Opening and closing take two of them. */
const BEAT_SECONDS = 0.25;
const OPENING_ENTRY_SECONDS = 0.35;
/**
 * Longer than the 0.25 seconds a person takes to leave, so a newcomer starts only when the one
 * before is gone.
 */
const ENTRY_DELAY_SECONDS = 0.3;
const NARROW_SHARE = 0.6;
/** The texture of a wide text is so much smaller than the text on the screen. */
const REDUCTION = 1.5;
const TYPING = { speed: 0.005, startFrom: 50 };

const { ORIENTATION_LEFT, ORIENTATION_RIGHT } = Person;

type Side = Description['orientation'];

/** A panel across the bottom with the typed line; speaker and listener stand behind its ends. */
export class DialogueViewHorizontal extends Node implements DialogueLayout {
  readonly dialogueContent = new Node();
  readonly content = new Node();
  readonly background = UI.createScale9Sprite(bundles.dialogues!.frames.bg_png!, UI.Scale9Rect.TwoPixelXY);
  /** Left and right. */
  personSlots: (Description | undefined)[] = [];
  leftPersonView?: DialoguePerson;
  rightPersonView?: DialoguePerson;
  /** Seconds from the end of a text to the next stage; 0 waits for a tap. */
  readonly autoScroll: number;
  /** The opening is over. */
  shown = false;
  /**
   * True from the start of a text until finishTyping; it decides whether a tap completes the text
   * or moves on.
   */
  typing = false;
  stageData?: DialogueStage;
  text?: UI.LabelTTF;
  image?: StagePicture;
  /**
   * The stage's whole text, from which placeText can lay out the label again at any width.
   */
  private line = '';

  constructor(
    readonly dialogue: Dialogue,
    readonly window: DialogueView,
  ) {
    super();
    this.autoScroll = dialogue.autoScroll;
    this.setAnchorPoint(0, 0.5);
    this.setLocalZOrder(1);
    this.generateContent();
    this.onResize();
  }

  private generateContent(): void {
    const { dialogueContent, content, background } = this;
    dialogueContent.avoidNode = 'DialogueView';
    dialogueContent.setVisible(false);
    // Lets the opening fade the panel's children along with content.
    content.cascadeOpacityEnabled = true;
    background.setAnchorPoint(0.5, 1);
    content.addChild(background);
    dialogueContent.addChild(content);
    this.addChild(dialogueContent);
  }

  onResize(): void {
    const { dialogueContent, content, background } = this;
    const scene = vandrel.resolution.getSceneSize();
    const margin = forMode(STYLE.panel.margin);
    const [width, height] = [scene.width - 2 * margin, forMode(STYLE.panel.height)];
    this.setContentSize(scene);
    this.setPosition(0, scene.height / 2);
    // A closing panel keeps its running movement and the size it started with; only the layout
    // node itself follows the scene.
    if (this.dialogue.closing) return;
    dialogueContent.setContentSize(width, height);
    dialogueContent.setPosition(margin, STYLE.panel.bottom);
    content.setContentSize(width, height);
    // Opening movements would otherwise go on towards sizes and places of the old screen. The
    // values below are where those movements would have ended.
    for (const node of [content, background]) node.stopAllActions();
    content.setOpacity(255);
    content.setPosition(0, 0);
    // The background hangs from its top edge, so the safe padding extends it downwards. With
    // height 280 and padding 34 it is 314 high and reaches from 280 to -34 in content, while text
    // and persons still count with 280.
    background.setContentSize(width, height + vandrel.resolution.getSafePadding().bottom);
    background.setPosition(width / 2, height);
    for (const person of this.listPersons()) {
      // Movements end first, then the size is set, then the place, which is computed from the new
      // scale.
      person.stand();
      this.updatePersonSize(person);
      this.updatePersonPosition(person);
    }
    // Comes after the persons, because the picture is placed from the speaker's showPosition.
    this.updateImagePosition();
    // Typing is ended before placeText replaces the string it works on.
    this.text?.byLetterAnimationFinish();
    this.placeText();
  }

  // Stages

  onChangeStage(stage: DialogueStage): void {
    this.stageData = stage;
    // A stage without a person is spoken by the hero.
    const speaker = Person.ParseOptions(stage.person || 'hero');
    const isLeft = speaker.orientation === ORIENTATION_LEFT;
    // The listener faces the speaker from the other end, whatever the stage says.
    const orientation = isLeft ? ORIENTATION_RIGHT : ORIENTATION_LEFT;
    const listener = stage.person2
      ? ({ ...Person.ParseOptions(stage.person2), orientation } as const)
      : undefined;
    // Index 0 is the left end and index 1 the right, the same order as the sides in the loop
    // below.
    const slots = isLeft ? [speaker, listener] : [listener, speaker];
    for (const [index, side] of ([ORIENTATION_LEFT, ORIENTATION_RIGHT] as const).entries()) {
      const description = slots[index];
      // Only role and orientation are compared, so a person who stays gets the new emotion without
      // leaving and entering again. An empty slot never counts as the same; it goes on to
      // hidePerson, which does nothing if no view is there.
      if (this.areSamePersons(description, this.personSlots[index])) {
        this[viewKey(side)]?.setAnimation(0, description!.emotion, true);
        continue;
      }
      this.hidePerson(side);
      // At stage 0 the persons are put in place at once, since the opening itself brings them in.
      // Later newcomers enter on their own.
      if (description) this.addPerson(description, this.dialogue.stage === 0);
    }
    this.personSlots = slots;
    // Must come before addImage, which looks for the active person to place the picture.
    this.updateActive(speaker.orientation);
    this.hideImage();
    if (typeof stage.image === 'string') this.addImage(stage.image);
    if (this.shown) this.onTyping();
  }

  restoreState(): void {
    this.shown = true;
    // With empty slots each described person counts as new, so the stage builds its view afresh.
    // The onResize at the end then cuts short the entries started by a stage other than 0 and puts
    // the persons in their places.
    this.resetPersonSlots();
    this.dialogueContent.setVisible(true);
    this.onChangeStage(this.dialogue.stageData);
    this.onResize();
  }

  screenClicked(): void {
    // Taps before the end of the opening or during closing are dropped. Otherwise the first tap
    // completes a text still being typed, and the next one asks for the next stage.
    if (!this.shown || this.dialogue.closing) return;
    if (this.typing) this.text!.byLetterAnimationFinish();
    else this.dialogue.next();
  }

  // Persons

  private listPersons(): DialoguePerson[] {
    return [this.leftPersonView, this.rightPersonView].filter((person) => person !== undefined);
  }

  private areSamePersons(one?: Description, other?: Description): boolean {
    return Boolean(one && other && one.role === other.role && one.orientation === other.orientation);
  }

  private resetPersonSlots(): void {
    this.personSlots = [];
  }

  private addPerson(description: Description, instant: boolean): void {
    // An unknown role is reported without stopping the dialogue. Its slot stays recorded but has
    // no view, which is why onChangeStage reaches views with an optional call.
    if (!vandrel.persons.getRole(description.role ?? '')) {
      throwAsync(`Person is undefined - ${description.role}`);
      return;
    }
    const person = new DialoguePerson(description, this.content);
    this[viewKey(description.orientation)] = person;
    this.updatePersonSize(person);
    this.updatePersonPosition(person);
    if (!instant) person.enter(ENTRY_DELAY_SECONDS, BEAT_SECONDS);
  }

  private hidePerson(side: Side): void {
    // The view takes itself off the panel after moving out. The field is cleared at once, so that
    // a resize or highlight no longer touches the leaving person and a new one can take the end.
    this[viewKey(side)]?.leave();
    this[viewKey(side)] = undefined;
    vandrel.scenes.onAvoidNodeVisibilityChanged();
  }

  private updateActive(side: Side): void {
    for (const person of this.listPersons()) person.highlight(person.orientation === side);
  }

  private getPersonScale({ side }: DialoguePerson): Point {
    // A person at the right is mirrored: side -1 and scale 0.8 give (-0.8, 0.8).
    const scale = forMode(STYLE.person.scale);
    return { x: side * scale, y: scale };
  }

  private updatePersonSize(person: DialoguePerson): void {
    person.fullScale = this.getPersonScale(person);
    person.takeLook();
    person.title.onResize();
  }

  /** All distances count from the person's own end of the panel. */
  private updatePersonPosition(person: DialoguePerson): void {
    const { width, height } = this.content;
    const { title, arrow, side } = person;
    const { feet, inset, margin } = STYLE.person;
    // The vertical scale is the positive one; x would make the widths below negative at the right
    // end.
    const scale = person.fullScale.y;
    // In a panel 1000 wide, a distance of 275 gives x 275 at the left and 725 at the right.
    const toX = (distance: number) => (side > 0 ? distance : width - distance);
    const halfWidth = (person.width * scale) / 2;
    const halfTitle = (title.width * title.scale) / 2;
    let distance = forMode(inset) + halfWidth;
    // Keeps a wide person in its own half. In a panel 1000 wide, with inset 75 and half width 250,
    // the inner edge would be at 575; distance becomes 500 - 50 - 250 = 200, and the edge ends at
    // 450, 50 short of the middle.
    if (distance + halfWidth >= width / 2) distance = width / 2 - margin / 2 - halfWidth;
    // The name plate does not stick out past the end of the panel, even if its owner is narrower.
    const titleDistance = Math.max(distance, halfTitle);
    title.setPosition(toX(titleDistance), height - forMode(STYLE.titleDrop));
    // The person's y is that of its lower edge. With height 280 and scale 0.8 it is 280 - 360 =
    // -80, so the point 450 units up the figure meets the panel's top edge.
    let y = height - feet * scale;
    const anchor = person.getBone('person_anchor');
    // A skeleton with this bone is placed by it instead: the bone's offset, counted from the
    // middle of the figure's height, is subtracted from the name plate's position, so that the two
    // meet.
    if (anchor) {
      distance = titleDistance - (anchor.x ?? 0) * vandrel.resolutionScale * scale;
      y = title.y - (person.height / 2 + (anchor.y ?? 0) * vandrel.resolutionScale) * scale;
    }
    person.showPosition = { x: toX(distance), y };
    // Beyond the panel's end by the whole width and the margin: for width 400 and margin 30, x is
    // -430 at the left and 1430 at the right of a panel 1000 wide.
    person.hidePosition = { x: toX(-person.width - forMode(STYLE.panel.margin)), y };
    person.setPosition(person.showPosition);
    // The arrow starts after whichever reaches farther inwards, the person or the name plate.
    const inner = Math.max(distance + halfWidth, titleDistance + halfTitle);
    arrow.setPosition(toX(inner + arrow.width / 2), height + STYLE.arrowLift);
  }

  // The picture

  private addImage(key: string): void {
    this.image = StagePicture.create(this.dialogue.imageBundle, key);
    if (!this.image) return;
    // The picture must have its parent before it is placed, since placeImage reads the screen's
    // size from it.
    this.addChild(this.image);
    this.updateImagePosition();
  }

  private updateImagePosition(): void {
    const speaker = this.listPersons().find(({ isActive }) => isActive);
    // Without an active person there is nobody to attach the thought to, so the picture stays
    // hidden.
    this.image?.setVisible(Boolean(speaker));
    if (speaker) this.image?.placeImage(speaker, this.dialogueContent);
  }

  private hideImage(): void {
    this.image?.removeFromParent();
    this.image = undefined;
  }

  // The text

  private onTyping(): void {
    // Set before the animation starts, because finishTyping, its callback, clears the flag.
    this.typing = true;
    this.changeText(Messages.get(this.stageData!.text as string));
  }

  private changeText(line: string): void {
    this.line = line;
    this.text?.removeFromParent();
    vandrel.effects.fire('ui.dialogue.next');
    this.text = UI.generateOnlyText('', styles.FONTS.DIALOGUE_MESSAGE_TEXT);
    this.text.setAnchorPoint(0.5, 1);
    this.content.addChild(this.text, 1);
    // The whole line is laid out first, which settles font size and place before the letters
    // appear one by one.
    this.placeText();
    this.text.byLetterAnimation({ ...TYPING, callback: () => this.finishTyping() });
  }

  private finishTyping(): void {
    const { dialogue, autoScroll } = this;
    this.typing = false;
    // With autoScroll 0 the dialogue waits for a tap. The check for closing matters because
    // onClose also finishes the typing and must not call up another stage.
    if (autoScroll && !dialogue.closing) dialogue.next(autoScroll);
  }

  private placeText(): void {
    const { text, content } = this;
    if (!text) return;
    const [left, top] = [forMode(STYLE.text.left), forMode(STYLE.text.top)];
    const width = content.width - left - forMode(STYLE.text.right);
    // In a panel 1300 wide, margins of 70 and 50 leave 1180, more than 1000. Font size and box are
    // then divided by 1.5, giving a box about 787 wide, and setScale brings it back to 1180.
    const scale = width > STYLE.text.optimization ? REDUCTION : 1;
    const font = styles.FONTS.DIALOGUE_MESSAGE_TEXT;
    const start = UI.isRTL() ? TEXT_ALIGNMENT_RIGHT : TEXT_ALIGNMENT_LEFT;
    // Typing has written the line breaks of the old width into it.
    text.setPlainString(this.line);
    text.setFont({ ...font, size: Math.round(font.size / scale) });
    text.setHorizontalAlignment(vandrel.resolution.isVertical() ? TEXT_ALIGNMENT_CENTER : start);
    text.setDimensions(width / scale, 0);
    text.fitTo(0, (content.height - 2 * top) / scale);
    text.setScale(scale);
    text.setPosition(left + width / 2, content.height - top);
  }

  // Opening and closing

  showUp(instant: boolean): void {
    // Shown must be true before the text starts, or a tap could not complete it.
    const begin = () => {
      this.shown = true;
      this.dialogueContent.setVisible(true);
      this.onTyping();
    };
    if (instant) begin();
    else if (STYLE.opening === 'fromBelow') this.showUpFromBelow(begin);
    else this.showUpFromSides(begin);
  }

  private showUpFromSides(done: () => void): void {
    const { dialogueContent, content, background } = this;
    // Read before the background is narrowed, since these are the sizes it grows back to.
    const { width, height } = background;
    const beat = () => new DelayTime(BEAT_SECONDS);
    // A background 1000 wide starts at 600. Nothing shows in the first 0.25 seconds; then the
    // panel fades in and widens for another 0.25, and typing begins at 0.5.
    background.setContentSize(NARROW_SHARE * width, height);
    content.setOpacity(0);
    for (const person of this.listPersons())
      person.enter(person.isActive ? 0 : BEAT_SECONDS, OPENING_ENTRY_SECONDS);
    background.runAction(new Sequence(beat(), new Scale9SpriteResizeTo(BEAT_SECONDS, width, height)));
    content.runAction(new Sequence(beat(), new FadeTo(BEAT_SECONDS, 255)));
    // Not on the panel, whose actions end when the screen turns.
    dialogueContent.runAction(new Sequence(beat(), new Show(), beat(), new CallFunc(done)));
  }

  private showUpFromBelow(done: () => void): void {
    const { dialogueContent, content } = this;
    const seconds = 2 * BEAT_SECONDS;
    dialogueContent.setVisible(true);
    // Starts a full layout height lower. Persons placed for stage 0 are children of content and
    // ride up with it.
    content.setPosition(0, -this.height);
    content.runAction(new MoveTo(seconds, { x: 0, y: 0 }).easing(easeBackOut()));
    dialogueContent.runAction(new Sequence(new DelayTime(seconds), new CallFunc(done)));
  }

  onClose(instant: boolean, done: () => void): void {
    this.text?.byLetterAnimationFinish();
    this.hideImage();
    // Also drops an opening still under way, so its callback cannot start the typing once closing
    // has begun.
    for (const node of [this.dialogueContent, this.content, this.background]) node.stopAllActions();
    if (instant) done();
    else if (STYLE.opening === 'fromBelow') this.closeToBelow(done);
    else this.closeToSides(done);
  }

  private closeToSides(done: () => void): void {
    const { background } = this;
    const seconds = 2 * BEAT_SECONDS;
    this.text?.removeFromParent();
    this.text = undefined;
    // The listener leaves first. The speaker waits 0.25 seconds and moves for 0.25, so both are
    // gone when done is called at 0.5.
    for (const person of this.listPersons()) person.leave(person.isActive ? BEAT_SECONDS : 0);
    background.runAction(new FadeTo(seconds, 0));
    background.runAction(
      new Scale9SpriteResizeTo(seconds, NARROW_SHARE * background.width, background.height),
    );
    this.runAction(new Sequence(new DelayTime(seconds), new CallFunc(done)));
  }

  private closeToBelow(done: () => void): void {
    const move = new MoveTo(2 * BEAT_SECONDS, { x: 0, y: -this.height }).easing(easeIn(2));
    this.content.runAction(new Sequence(move, new CallFunc(done)));
  }
}

/**
 * Names the field that holds the view of a side, so that callers can read and write either end by
 * the same code.
 */
function viewKey(side: Side) {
  return side === ORIENTATION_LEFT ? 'leftPersonView' : 'rightPersonView';
}
