import { type AlignmentRule, type FrameHandle, Node, type Point, type Size, Sprite } from '#engine';
import { Messages } from '../../bundles/Messages';
import type { VirtualJson } from '../../bundles/VirtualJson';
import { addEntries } from '../../core/addEntry';
import { EMPTY_FUNCTION } from '../../core/callbacks';
import { DAY_MS, intervalToString, parseInterval } from '../../core/intervals';
import { Spine } from '../../media/Spine';
import { createScale9Sprite, Scale9Rect } from '../../ui/images';
import { onClick } from '../../ui/input/pointers';
import { wrap } from '../../ui/layout/fitting';
import { COLORS } from '../../ui/styles/colors';
import { DECORATORS } from '../../ui/styles/decorators';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { ImageFont } from '../../ui/text/ImageFont';
import { generateImageText, generateOnlyText, type TextNode } from '../../ui/text/texts';
import { vandrel } from '../../vandrel';
import type { ProgressBarSkin } from '../bars/progressBarSkins';
import { ScaledProgressBar } from '../bars/ScaledProgressBar';
import { CountDown } from './CountDown';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    TIMER_TEXT: FontStyle;
  }
}

addEntries(FONTS, {
  TIMER_TEXT: {
    size: 40,
    color: COLORS.WHITE,
    stroke: DECORATORS.IMAGE_FONT_STROKE,
    name: 'default',
    fnt: true,
  },
});

/** What a view needs of a countdown. */
export type CountDownModel = Pick<
  CountDown,
  'getTimeLeft' | 'onSecond' | 'onFinish' | 'stop' | 'remove' | 'permanent'
>;

interface IconStyle {
  frame?: FrameHandle;
  json?: VirtualJson;
  animation?: string;
  /** The animation's first picture stands still. */
  stopped?: boolean;
  scale?: number;
}

export interface CountDownStyle {
  font?: FontStyle;
  showHours?: boolean;
  bar?: {
    type: ProgressBarSkin;
    width: number;
    /** Milliseconds of a full bar; the time left at the beginning when absent. */
    fullValue?: number;
    /** Fills instead of running out. */
    reversed?: boolean;
  };
  background_content?: Node;
  background?: { frame: FrameHandle; width?: number; height?: number };
  dimensions?: Size;
  /** In the background. Numbers count from its middle. */
  timerPosition?: AlignmentRule;
  icon?: FrameHandle | IconStyle;
}

export interface CountDownViewOptions {
  /** In place of the zeros. */
  timerEndText?: string;
  /** For developers, who set the time with a click. */
  onSetTimeDebug?: (ms: number) => void;
}

const MIDDLE: AlignmentRule = { x: 0, y: 0 };
/** A longer bar moves so little in a second that nobody sees it glide. */
const BAR_ANIMATION_LIMIT = parseInterval('5 minutes');
const ICON_SHIFT = 0.55;
const HOUR_MS = parseInterval('1 hour');
const DAYS_IN_HOURS = 3;
/** The share of its size below which a text is hard to read. */
const CRAMPED = 0.9;

/** Up to a few days in hours: a day is no whole number of them, and 34 hours would read like 25. */
function describeWhole(ms: number): string {
  if (ms >= DAYS_IN_HOURS * DAY_MS) return Messages.get('daysString', { day: Math.floor(ms / DAY_MS) });
  return Messages.get('hoursString', { hr: Math.floor(ms / HOUR_MS) });
}

/** Shows a countdown as a text, perhaps with a bar or a plate behind it and an icon at its left. */
export class CountDownView extends Node {
  static readonly BAR_ANIMATION_LIMIT = BAR_ANIMATION_LIMIT;

  readonly countDown: CountDownModel;
  background?: Node;
  bar?: ScaledProgressBar;
  /** The box of the text, which shrinks to fit into it. */
  readonly leftTimeText = centred(new Node());
  text?: TextNode;
  icon?: Node;
  /** Days and hours, or hours and minutes, for which the box is too narrow in this language: the first stand alone. */
  private tooLong?: string;
  private readonly font: FontStyle;
  private readonly refreshListener: () => void;

  constructor(
    countDown: CountDownModel | number,
    readonly style: CountDownStyle = {},
    readonly options: CountDownViewOptions = {},
  ) {
    super();
    centred(this);
    this.font = style.font ?? FONTS.TIMER_TEXT!;
    this.countDown = typeof countDown === 'number' ? createStaticCountdown(countDown) : countDown;
    this.createBackground();
    this.addChild(this.leftTimeText);
    this.refresh();
    this.placeText();
    this.createIcon();
    wrap(this);
    this.updateTextSizeAndPosition();
    this.refreshListener = this.createListener(() => this.refresh());
    this.countDown.onSecond = this.refreshListener;
    if (vandrel.config.debugMode && options.onSetTimeDebug) onClick(this, () => this.askTime());
  }

  refresh(): void {
    const timeLeft = this.countDown.getTimeLeft();
    const { timerEndText } = this.options;
    const isOver = timeLeft <= 0 && timerEndText;
    const full = isOver ? timerEndText : intervalToString(timeLeft, this.style.showHours);
    this.setString(full === this.tooLong ? describeWhole(timeLeft) : full);
    if (this.bar) this.updateBar();
  }

  setString(string: string): void {
    const { text: textObj, font } = this;
    // "3d 11h" stands for an hour, and fitting it again would draw it again.
    if (textObj?.getString() === string) return;
    const recreateFunc = (text: string | number) => this.recreateText(String(text));
    if (textObj) ImageFont.intertypeSetString({ textObj, string, font, recreateFunc });
    else this.recreateText(string);
    this.updateTextSizeAndPosition();
  }

  recreateText(text: string): void {
    const { font, leftTimeText } = this;
    this.text?.removeFromParent();
    this.text = ImageFont.IsApplicable(font, text)
      ? generateImageText(text, font, { fixedNumberWidth: true })
      : generateOnlyText(text, font);
    leftTimeText.addChild(this.text);
  }

  updateTextSizeAndPosition(): void {
    const { width, height } = this.leftTimeText;
    const text = this.text!;
    text.fitTo(width, height);
    text.setPosition(width / 2, height / 2);
    const timeLeft = this.countDown.getTimeLeft();
    const isCramped = text.getFontSize() < CRAMPED * this.font.size;
    const hasUnits = timeLeft > DAY_MS || (this.style.showHours === false && timeLeft >= HOUR_MS);
    if (!isCramped || !hasUnits || text.getString() === describeWhole(timeLeft)) return;
    this.tooLong = text.getString();
    this.setString(describeWhole(timeLeft));
  }

  /** The whole room for the text; what stands behind it keeps its size. */
  fitTo(width = this.width, height = this.height): void {
    const { leftTimeText } = this;
    if (!this.background) leftTimeText.x += (width - leftTimeText.width) / 2;
    leftTimeText.setContentSize(width, height);
    wrap(this);
    this.updateTextSizeAndPosition();
  }

  override cleanup(): void {
    super.cleanup();
    this.whatToDoOnStop();
  }

  /** A countdown that was made for this view ends with it. */
  whatToDoOnStop(): void {
    const { countDown } = this;
    if (!countDown.permanent) countDown.remove();
    // Another view may have taken its place already.
    else if (countDown.onSecond === this.refreshListener) countDown.onSecond = EMPTY_FUNCTION;
  }

  // The bar

  createBar({ type, width, fullValue }: NonNullable<CountDownStyle['bar']>): ScaledProgressBar {
    const timeLeft = this.countDown.getTimeLeft();
    const goal = fullValue ?? timeLeft;
    const bar = new ScaledProgressBar({ type, to: goal, from: this.calcBarPercentage(timeLeft, goal) });
    bar.setLength(width);
    return bar;
  }

  /** Milliseconds of the goal, not hundredths. */
  calcBarPercentage(timeLeft: number, goal: number): number {
    return this.style.bar?.reversed ? goal - timeLeft : timeLeft;
  }

  updateBar(): void {
    const bar = this.bar!;
    const goal = bar.getGoal();
    const value = this.calcBarPercentage(this.countDown.getTimeLeft(), goal);
    bar.setPercentage(value, { animated: goal < BAR_ANIMATION_LIMIT, time: 1, easing: false });
  }

  // The parts and their places

  private createBackground(): void {
    const { bar, background_content, background } = this.style;
    if (bar) this.bar = this.createBar(bar);
    this.background = this.bar ?? background_content ?? (background && createPlate(background));
    if (this.background) this.addChild(centred(this.background));
  }

  private placeText(): void {
    const { background, leftTimeText, style } = this;
    const size = background ? scaledSize(background) : (style.dimensions ?? this.text!.getContentSize());
    leftTimeText.setContentSize(size);
    const box = { x: -size.width / 2, y: -size.height / 2, ...size };
    const place = leftTimeText.positionFromAlignment(style.timerPosition ?? MIDDLE, undefined, { box });
    leftTimeText.setPosition(place as Point);
  }

  private createIcon(): void {
    const { background, leftTimeText, style } = this;
    if (!style.icon) return;
    this.icon = createIcon('getSpriteFrame' in style.icon ? { frame: style.icon } : style.icon);
    this.addChild(this.icon, 1);
    const { width } = scaledSize(this.icon);
    if (background) {
      this.icon.setPosition(background.x - scaledSize(background).width / 2, background.y);
      leftTimeText.setContentSize(leftTimeText.width - width / 2, leftTimeText.height);
      leftTimeText.x += width / 4;
    } else {
      this.icon.setPosition(leftTimeText.x - leftTimeText.width / 2, leftTimeText.y);
      leftTimeText.x += ICON_SHIFT * width;
    }
  }

  private askTime(): void {
    const answer = prompt('Enter the time', '5 seconds');
    const ms = answer === null ? Number.NaN : parseInterval(answer);
    if (Number.isNaN(ms)) return;
    if (this.countDown instanceof CountDown) this.countDown.resetTimeLeft(ms);
    this.options.onSetTimeDebug!(ms);
  }
}

/** Stands still. */
export function createStaticCountdown(timeLeft: number): CountDownModel {
  return {
    getTimeLeft: () => timeLeft,
    onSecond: EMPTY_FUNCTION,
    onFinish: EMPTY_FUNCTION,
    stop: EMPTY_FUNCTION,
    remove: EMPTY_FUNCTION,
  };
}

function centred<T extends Node>(node: T): T {
  node.setAnchorPoint(0.5, 0.5);
  node.cascadeOpacityEnabled = true;
  node.cascadeColorEnabled = true;
  return node;
}

function scaledSize({ width, height, scaleX, scaleY }: Node): Size {
  return { width: width * Math.abs(scaleX), height: height * Math.abs(scaleY) };
}

function createPlate({ frame, width, height }: NonNullable<CountDownStyle['background']>): Node {
  const plate = createScale9Sprite(frame, Scale9Rect.TwoPixelXY);
  plate.setContentSize(width ?? plate.width, height ?? plate.height);
  return plate;
}

function createIcon({ json, animation = '', stopped, frame, scale = 1 }: IconStyle): Node {
  let icon: Node;
  if (json) {
    const skeleton = new Spine(json);
    skeleton.setAnimation(0, animation, true);
    if (stopped) skeleton.clearTrack(0);
    icon = skeleton;
  } else icon = new Sprite(frame);
  icon.setScale(scale);
  return icon;
}
