import {
  CallFunc,
  DelayTime,
  FadeTo,
  Node,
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
  Messages,
  Person,
  Scale9SpriteResizeTo,
  styles,
  throwAsync,
  UI,
  vandrel,
} from '#game';
import { type Description, DialoguePerson } from './DialoguePerson';
import { forMode, STYLE } from './dialogueStyle';
import { StagePicture } from './StagePicture';

/** Opening and closing take two of them. */
const BEAT_SECONDS = 0.25;
const OPENING_ENTRY_SECONDS = 0.35;
const ENTRY_DELAY_SECONDS = 0.3;
const NARROW_SHARE = 0.6;
/** The texture of a wide text is so much smaller than the text on the screen. */
const REDUCTION = 1.5;
const TYPING = { speed: 0.005, startFrom: 50 };

const areSamePersons = (one?: Description, other?: Description) =>
  Boolean(one && other && one.role === other.role && one.orientation === other.orientation);

/** A panel across the bottom with the typed line; speaker and listener stand behind its ends. */
export class DialogueViewHorizontal extends Node implements DialogueLayout {
  readonly dialogueContent = new Node();
  readonly content = new Node();
  readonly background = UI.createScale9Sprite(bundles.dialogues!.frames.bg_png!, UI.Scale9Rect.TwoPixelXY);
  /** Left and right. */
  personSlots: (Description | undefined)[] = [];
  readonly persons: (DialoguePerson | undefined)[] = [];
  /** The opening is over. */
  shown = false;
  typing = false;
  stageData?: DialogueStage;
  text?: UI.LabelTTF;
  picture?: StagePicture;

  constructor(
    readonly dialogue: Dialogue,
    readonly window: DialogueView,
  ) {
    super();
    const { dialogueContent, content, background } = this;
    this.setAnchorPoint(0, 0.5);
    this.setLocalZOrder(1);
    dialogueContent.avoidNode = 'DialogueView';
    dialogueContent.setVisible(false);
    content.cascadeOpacityEnabled = true;
    background.setAnchorPoint(0.5, 1);
    content.addChild(background);
    dialogueContent.addChild(content);
    this.addChild(dialogueContent);
    this.onResize();
  }

  onResize(): void {
    const { dialogueContent, content, background } = this;
    const scene = vandrel.resolution.getSceneSize();
    const margin = forMode(STYLE.panel.margin);
    const [width, height] = [scene.width - 2 * margin, forMode(STYLE.panel.height)];
    this.setContentSize(scene);
    this.setPosition(0, scene.height / 2);
    if (this.dialogue.closing) return;
    dialogueContent.setContentSize(width, height);
    dialogueContent.setPosition(margin, STYLE.panel.bottom);
    content.setContentSize(width, height);
    for (const node of [content, background]) node.stopAllActions();
    content.setOpacity(255);
    background.setContentSize(width, height + vandrel.resolution.getSafePadding().bottom);
    background.setPosition(width / 2, height);
    for (const person of this.listPersons()) person.place();
    if (this.stageData) this.updateActive();
    this.placeImage();
    this.text?.byLetterAnimationFinish();
    this.placeText();
  }

  // Stages

  onChangeStage(stage: DialogueStage): void {
    this.stageData = stage;
    const speaker = Person.ParseOptions(stage.person || 'hero');
    const isLeft = speaker.orientation === Person.ORIENTATION_LEFT;
    // The listener faces the speaker from the other end, whatever the stage says.
    const orientation = isLeft ? Person.ORIENTATION_RIGHT : Person.ORIENTATION_LEFT;
    const listener = stage.person2
      ? ({ ...Person.ParseOptions(stage.person2), orientation } as const)
      : undefined;
    const slots = isLeft ? [speaker, listener] : [listener, speaker];
    const entering: (DialoguePerson | undefined)[] = [];
    for (const [side, description] of slots.entries()) {
      if (areSamePersons(description, this.personSlots[side])) {
        this.persons[side]?.setAnimation(0, description!.emotion, true);
        continue;
      }
      this.hidePerson(side);
      if (description) entering.push(this.addPerson(side, description));
    }
    this.personSlots = slots;
    this.updateActive();
    if (this.dialogue.stage > 0)
      for (const person of entering) person?.enter(ENTRY_DELAY_SECONDS, BEAT_SECONDS);
    this.hideImage();
    if (typeof stage.image === 'string') this.addImage(stage.image);
    if (this.shown) this.onTyping();
  }

  restoreState(): void {
    this.shown = true;
    this.personSlots = [];
    this.dialogueContent.setVisible(true);
    this.onChangeStage(this.dialogue.stageData);
    this.onResize();
  }

  screenClicked(): void {
    if (!this.shown || this.dialogue.closing) return;
    if (this.typing) this.text!.byLetterAnimationFinish();
    else this.dialogue.next();
  }

  // Persons

  private listPersons(): DialoguePerson[] {
    return this.persons.filter((person) => person !== undefined);
  }

  private addPerson(side: number, description: Description): DialoguePerson | undefined {
    if (vandrel.persons.getRole(description.role ?? '')) {
      this.persons[side] = new DialoguePerson(description, this.content);
    } else throwAsync(`Person is undefined - ${description.role}`);
    return this.persons[side];
  }

  private hidePerson(side: number): void {
    this.persons[side]?.leave();
    this.persons[side] = undefined;
    vandrel.scenes.onAvoidNodeVisibilityChanged();
  }

  private updateActive(): void {
    const { orientation } = Person.ParseOptions(this.stageData!.person || 'hero');
    for (const person of this.listPersons()) person.highlight(person.orientation === orientation);
  }

  // The picture

  private addImage(key: string): void {
    this.picture = StagePicture.create(this.dialogue.imageBundle, key);
    if (!this.picture) return;
    this.addChild(this.picture);
    this.placeImage();
  }

  private placeImage(): void {
    const speaker = this.listPersons().find(({ isActive }) => isActive);
    this.picture?.setVisible(Boolean(speaker));
    if (speaker) this.picture?.placeBeside(speaker, this.content);
  }

  private hideImage(): void {
    this.picture?.removeFromParent();
    this.picture = undefined;
  }

  // The text

  private onTyping(): void {
    this.typing = true;
    this.text?.removeFromParent();
    vandrel.effects.fire('ui.dialogue.next');
    this.text = UI.generateOnlyText('', styles.FONTS.DIALOGUE_MESSAGE_TEXT);
    this.text.setAnchorPoint(0.5, 1);
    this.content.addChild(this.text, 1);
    this.placeText();
    this.text.byLetterAnimation({ ...TYPING, callback: () => this.finishTyping() });
  }

  private finishTyping(): void {
    const { dialogue } = this;
    this.typing = false;
    if (dialogue.autoScroll && !dialogue.closing) dialogue.next(dialogue.autoScroll);
  }

  private placeText(): void {
    const { text, content } = this;
    if (!text) return;
    const [left, top] = [forMode(STYLE.text.left), forMode(STYLE.text.top)];
    const width = content.width - left - forMode(STYLE.text.right);
    const scale = width > STYLE.text.optimization ? REDUCTION : 1;
    const font = styles.FONTS.DIALOGUE_MESSAGE_TEXT;
    const start = UI.isRTL() ? TEXT_ALIGNMENT_RIGHT : TEXT_ALIGNMENT_LEFT;
    // Typing has written the line breaks of the old width into it.
    text.setPlainString(Messages.get(this.stageData!.text as string));
    text.setFont({ ...font, size: Math.round(font.size / scale) });
    text.setHorizontalAlignment(vandrel.resolution.isVertical() ? TEXT_ALIGNMENT_CENTER : start);
    text.setDimensions(width / scale, 0);
    text.fitTo(0, (content.height - 2 * top) / scale);
    text.setScale(scale);
    text.setPosition(left + width / 2, content.height - top);
  }

  // Opening and closing

  showUp(instant: boolean): void {
    const begin = () => {
      this.shown = true;
      this.dialogueContent.setVisible(true);
      this.onTyping();
    };
    if (instant) begin();
    else this.showUpFromSides(begin);
  }

  private showUpFromSides(done: () => void): void {
    const { dialogueContent, content, background } = this;
    const { width, height } = background;
    const beat = () => new DelayTime(BEAT_SECONDS);
    background.setContentSize(NARROW_SHARE * width, height);
    content.setOpacity(0);
    for (const person of this.listPersons())
      person.enter(person.isActive ? 0 : BEAT_SECONDS, OPENING_ENTRY_SECONDS);
    background.runAction(new Sequence(beat(), new Scale9SpriteResizeTo(BEAT_SECONDS, width, height)));
    content.runAction(new Sequence(beat(), new FadeTo(BEAT_SECONDS, 255)));
    // Not on the panel, whose actions end when the screen turns.
    dialogueContent.runAction(new Sequence(beat(), new Show(), beat(), new CallFunc(done)));
  }

  onClose(instant: boolean, done: () => void): void {
    this.text?.byLetterAnimationFinish();
    this.hideImage();
    for (const node of [this.dialogueContent, this.content, this.background]) node.stopAllActions();
    if (instant) done();
    else this.closeToSides(done);
  }

  private closeToSides(done: () => void): void {
    const { background } = this;
    const seconds = 2 * BEAT_SECONDS;
    this.text?.removeFromParent();
    this.text = undefined;
    for (const person of this.listPersons()) person.leave(person.isActive ? BEAT_SECONDS : 0);
    background.runAction(new FadeTo(seconds, 0));
    background.runAction(
      new Scale9SpriteResizeTo(seconds, NARROW_SHARE * background.width, background.height),
    );
    this.runAction(new Sequence(new DelayTime(seconds), new CallFunc(done)));
  }
}
