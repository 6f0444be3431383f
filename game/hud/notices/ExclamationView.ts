import { color, DelayTime, FadeIn, FadeOut, Hide, Node, RemoveSelf, ScaleTo, Sequence, Spawn } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { addEntries } from '../../core/addEntry';
import { throttle } from '../../core/callbacks';
import { toArray } from '../../core/lists';
import { PseudoRandom } from '../../core/PseudoRandom';
import { Spine } from '../../media/Spine';
import { VERTICAL } from '../../ui/layout/fitting';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { generateOnlyText, isRTL } from '../../ui/text/texts';
import { Layout } from '../../ui/widgets/Layout';
import { vandrel } from '../../vandrel';
import { splitLineToBlocks, splitTextToLines } from './exclamationText';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    CONGRATE_TEXT: FontStyle;
  }
}

const STROKE = { color: color(138, 70, 20), size: 7 };

addEntries(FONTS, { CONGRATE_TEXT: { size: 150, color: color(255, 226, 122), stroke: STROKE } });

const STYLE = defineStyles('Exclamations', {
  width: 650,
  height: 200,
  spaceWidth: 30,
  /** By layout mode. */
  scale: undefined as readonly number[] | undefined,
});

/** At the height of its burst, from the tails of its letters to their accents. */
const BURST_HEIGHT = 290;
const THROTTLE_MS = 1000;
const SHOWN_SECONDS = 1.4;
const FADE_SECONDS = 0.2;
/** Share of the scene's width: a text that is too long takes this much. */
const WIDEST_SHARE = 5 / 6;

/** A word of praise that bursts over the level, from its middle outwards. */
export class ExclamationView extends Node {
  animation?: Spine;
  /** Call-back of the message that plays. */
  callback?: () => void;
  /** Set by a game that has something to keep free: the two heights of the scene between which a word may burst. */
  findRoom?: () => { bottom: number; top: number };
  private readonly showThrottled = throttle(THROTTLE_MS, (key: string) => this.showMessage(key));

  constructor() {
    super();
    const { exclamation, tutorial } = vandrel;
    this.setAnchorPoint(0.5, 0.5);
    this.setContentSize(STYLE.width, STYLE.height);
    this.setVisible(false);
    this.onResize();
    exclamation.on('show', (key, _type, callback) => this.onShow(key, callback), this);
    exclamation.on('hide', () => this.hideMessage(), this);
    tutorial.on('nextTutorialStep', () => this.onUpdateStateTutorial(), this);
    tutorial.on('finishTutorial', () => this.onUpdateStateTutorial(), this);
  }

  onResize(): void {
    this.setScale(STYLE.scale?.[vandrel.resolution.mode] ?? 1);
  }

  private fitToRoom(): void {
    const room = this.findRoom?.();
    if (!room) return;
    this.onResize();
    this.setScale(Math.min(this.scale, (room.top - room.bottom) / BURST_HEIGHT));
    this.setPosition(this.x, (room.bottom + room.top) / 2);
  }

  /** A message that somebody waits for goes before all others. */
  onShow(key: string, callback?: () => void): void {
    if (callback) {
      this.stopAnimation();
      this.callback = callback;
      this.showMessage(key);
    } else if (!this.callback) this.showThrottled(key);
  }

  showMessage(key: string): void {
    this.fitToRoom();
    this.createAnimation('animation');
    this.createMsg(key);
  }

  hideMessage(): void {
    this.setVisible(false);
  }

  onUpdateStateTutorial(): void {
    this._setGlobalZOrder(vandrel.tutorial.isActive());
  }

  // The burst behind the word

  createAnimation(name: string): void {
    if (!this.animation) {
      this.animation = new Spine(bundles.exclamations!.jsons.exclamations_json!);
      this.animation.setPosition(this.width / 2, this.height / 2);
      this.animation.setCompleteListener(() => this.runCallback());
      this.addChild(this.animation);
    }
    this.animation.setAnimation(0, name);
  }

  stopAnimation(): void {
    if (!this.animation?.getTimeLeft()) return;
    this.animation.clearTrack(0);
    this.runCallback();
  }

  runCallback(): void {
    const { callback } = this;
    this.callback = undefined;
    callback?.();
  }

  // The word

  createMsg(key: string): void {
    const text = PseudoRandom.mathChoose(toArray(Messages.get<string | string[]>(key))) ?? '';
    const lines = splitTextToLines(text).map(createLine);
    const layout = new Layout(lines, { direction: VERTICAL, margin: (lines[0]?.height ?? 0) / 10 });
    layout.setPosition(this.width / 2, this.height / 2);
    layout.setCascadeOpacityEnabledRecursively();
    layout.setOpacity(0);
    layout.setScale(0);
    this.addChild(layout);

    this.setVisible(true);
    this.stopAllActions();
    this.runAction(new Sequence(new DelayTime(SHOWN_SECONDS), new Hide()));
    const { width } = vandrel.resolution.getSceneSize();
    const scale = Math.min(1, (WIDEST_SHARE * width) / (layout.width * this.scaleX));
    const bounce = new Sequence(
      new ScaleTo(0.2, 1.4 * scale),
      new ScaleTo(0.2, 0.8 * scale),
      new ScaleTo(1, scale),
    );
    const vanish = new Sequence(new DelayTime(SHOWN_SECONDS - FADE_SECONDS), new FadeOut(FADE_SECONDS));
    layout.runAction(new Sequence(new Spawn(new FadeIn(0.25), bounce, vanish), new RemoveSelf()));
  }
}

/** The blocks in the middle pop first and end largest. */
function createLine(text: string): Node {
  const blocks = splitLineToBlocks(text);
  if (isRTL()) blocks.reverse();
  const line = new Node();
  line.setAnchorPoint(0.5, 0.5);
  for (const [index, block] of blocks.entries()) {
    const distance = Math.abs(index - blocks.length / 2) / blocks.length;
    const scale = 1 - 0.2 * distance;
    const label = generateOnlyText(block.trim(), FONTS.CONGRATE_TEXT);
    // The outlines of neighbours lie over each other, as they do within a block.
    const advance = scale * (block === ' ' ? STYLE.spaceWidth : label.width - 2 * STROKE.size);
    label.setPosition(line.width + advance / 2, label.height / 2);
    label.setScale(0);
    label.runAction(new Sequence(new ScaleTo(0.2 + 0.6 * distance, 1.36), new ScaleTo(0.13, scale)));
    line.addChild(label);
    line.setContentSize(line.width + advance, Math.max(line.height, label.height));
  }
  return line;
}
