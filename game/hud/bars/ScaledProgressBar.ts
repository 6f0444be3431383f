/*
 * Draws a value between 0 and a goal as a stretched picture over a background, with an optional
 * text. Changes of value, goal, length, layout or text end in `onChange`, which brings text,
 * picture and fill up to date and then tells the listener. An animated change runs an action that
 * feeds `setProgress` step by step, so each step takes the same path. With both a full and a cut
 * picture the bar counts sectors instead, and its value jumps without an animation.
 */
import {
  type Action,
  easeCubicActionOut,
  type FrameHandle,
  type NineSliceSprite,
  Node,
  Sprite,
} from '#engine';
import { clamp } from '../../core/texts';
import {
  createScale9Sprite,
  getScale9Rect,
  type Scale9Kind,
  Scale9Rect,
  updateScale9Sprite,
} from '../../ui/images';
import { HORIZONTAL, VERTICAL } from '../../ui/layout/fitting';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { TextWithIcon } from '../../ui/widgets/TextWithIcon';
import type { CustomIcons } from '../../ui/widgets/textIcons';
import { vandrel } from '../../vandrel';
import { type ProgressBarSkin, type ProgressFrames, TYPES } from './progressBarSkins';
import { ScaledProgressBarProgressTo } from './ScaledProgressBarProgressTo';

export interface ProgressBarOptions extends ProgressBarSkin {
  type?: ProgressBarSkin;
  showAllDelimiters?: boolean;
  layout?: number;
  from?: number;
  to?: number;
  height?: number;
  /** Least length of a fill that is not empty. */
  minSize?: number;
  /**
   * Without this no text is created, and `updateBarText` does nothing.
   */
  barText?: { font?: FontStyle; text?: string; dx?: number; dy?: number; icons?: CustomIcons };
  onChange?: (change?: unknown) => void;
}

/**
 * How a new value is reached. A bar with sectors heeds only `callback`, since it jumps at once.
 */
export interface ProgressChange {
  animated?: boolean;
  /** Seconds. */
  time?: number;
  /** False for an even pace. */
  easing?: false | Parameters<ScaledProgressBarProgressTo['easing']>[0];
  /**
   * Also runs when a later change stops this one, but not when the bar already has the value.
   */
  callback?: () => void;
  /** Shows what was gained or lost beside the end of the fill. */
  delta?: boolean;
}

const CHANGE_SECONDS = 0.8;

/** A bar that fills from 0 to its goal: evenly, or by whole sectors. */
export class ScaledProgressBar extends Node {
  static Types = TYPES;

  options: ProgressBarOptions;
  /**
   * The present value, in the units of the goal. During a glide it moves with each step.
   */
  from: number;
  to: number;
  layout: number;
  background?: NineSliceSprite;
  progress: NineSliceSprite;
  sectorMode: boolean;
  /**
   * Gap between the background's edge and the sectors, on the left and on the right.
   */
  sectorPadding = 0;
  progressFrames?: ProgressFrames;
  /**
   * The picture now in the fill, kept so that a new layout can slice it again and an unchanged one
   * is left alone.
   */
  currentFrame?: FrameHandle;
  barText?: TextWithIcon;
  delimiters: Sprite[] = [];
  changeAction?: Action;
  /**
   * True from the start, so that the first `onChange` also places background and text.
   */
  sizeDirty = true;
  onChangeListener?: (change?: unknown) => void;
  /** The fill picture's own size: an almost empty fill is never narrower than its round ends. */
  private readonly fillSize: { width: number; height: number };

  constructor(options: ProgressBarOptions = {}) {
    super();
    this.setAnchorPoint(0.5, 0.5);
    this.cascadeOpacityEnabled = true;
    // A copy, in which the bar's own options win over those of the skin; the shared skin stays as
    // it is.
    this.options = { ...options.type, ...options };
    const { background, progress, progressFull, progressCut, height, barText } = this.options;
    this.from = this.options.from ?? 0;
    this.to = this.options.to ?? 100;
    this.layout = this.options.layout ?? HORIZONTAL;
    this.progressFrames = this.options.progressFrames;
    this.onChangeListener = this.options.onChange;
    this.sectorMode = Boolean(progressFull && progressCut);

    if (background) this.background = this.addPart(background, -2);
    const fill = this.sectorMode ? (this.from >= this.to ? progressFull : progressCut) : progress;
    this.currentFrame = fill;
    this.progress = this.addPart(fill!, 0);
    this.fillSize = this.progress.getContentSize();
    if (this.sectorMode && this.background) {
      // Made only to be measured. A background 210 wide and a full picture 200 wide leave a
      // padding of 5 on each side.
      const full = createScale9Sprite(progressFull!, this.scale9Kind);
      this.sectorPadding = Math.max(0, (this.background.width - full.width) / 2);
    }
    const size = (this.background ?? this.progress).getContentSize();
    this.setContentSize(size.width, height ?? size.height);
    if (barText) {
      this.barText = new TextWithIcon('', {
        font: barText.font ?? FONTS.SMALL_WHITE_TEXT,
        icons: barText.icons,
      });
      this.addChild(this.barText, 1);
    }
    this.onChange();
  }

  setLength(length: number, change?: unknown): void {
    if (this.layout === VERTICAL) this.setContentSize(this.width, length);
    else this.setContentSize(length, this.height);
    this.sizeDirty = true;
    this.onChange(change);
  }

  /**
   * Changes the slicing and the direction of the fill. Width and height are not swapped;
   * `setLength` then sets the side that the new layout fills.
   */
  setLayout(layout: number): void {
    this.layout = layout;
    const { background } = this.options;
    if (background) updateScale9Sprite(this.background!, background, this.scale9Kind);
    updateScale9Sprite(this.progress, this.currentFrame!, this.scale9Kind);
    this.sizeDirty = true;
    this.onChange();
  }

  setGoal(goal: number, change?: unknown): void {
    this.to = goal;
    this.onChange(change);
  }

  getGoal(): number {
    return this.to;
  }

  /** Takes a value between 0 and the goal, not a percentage. */
  setPercentage(value: number, options: ProgressChange = {}): void {
    // Comes first, because the callback of the stopped change may itself move the value or the
    // goal that are read next.
    this.stopChangeAction();
    const next = clamp(value, 0, this.to);
    if (next === this.from) return;
    if (options.animated && !this.sectorMode) this.animateChange(next, options);
    else {
      this.from = next;
      // The listener gets `true` for a jump, but nothing for the steps of a glide, which come
      // through `setProgress`.
      this.onChange(true);
      options.callback?.();
    }
  }

  getPercentage(): number {
    // A goal of 0 gives 0 and avoids a division by zero. The result is not rounded: 1 of 8 is
    // 12.5.
    return this.to ? (100 * this.from) / this.to : 0;
  }

  /** For the action that moves the value. */
  setProgress(value: number): void {
    this.from = value;
    this.onChange();
  }

  updateBarText(text: string): void {
    if (!this.options.barText) return;
    // Replaced by a copy, so the object that the creator passed in keeps its text.
    this.options.barText = { ...this.options.barText, text };
    this.onChange();
  }

  /** A stopped change calls back, and the call-back may start another: that one is stopped too. */
  stopChangeAction(): void {
    for (let action = this.changeAction; action; action = this.changeAction) {
      this.changeAction = undefined;
      this.stopAction(action);
    }
  }

  /**
   * The picture is settled before the drawing, because `drawSectors` takes the slicing of a full
   * bar from `currentFrame`.
   */
  onChange(change?: unknown): void {
    if (this.sizeDirty) this.placeParts();
    this.updateText();
    this.updateFrame();
    if (this.sectorMode) this.drawSectors();
    else this.drawFill();
    // Cleared before the listener is called: if that one changes the length, its new mark is not
    // wiped out here.
    this.sizeDirty = false;
    this.onChangeListener?.(change);
  }

  private get scale9Kind(): Scale9Kind {
    return this.layout === VERTICAL ? Scale9Rect.TwoPixelY : Scale9Rect.TwoPixelX;
  }

  private addPart(frame: FrameHandle, zOrder: number): NineSliceSprite {
    const part = createScale9Sprite(frame, this.scale9Kind);
    // Anchored at the lower left corner, so a growing size extends the part to the right or
    // upwards.
    part.setAnchorPoint(0, 0);
    this.addChild(part, zOrder);
    return part;
  }

  private placeParts(): void {
    this.background?.setContentSize(this.width, this.height);
    const { dx = 0, dy = 0 } = this.options.barText ?? {};
    this.barText?.setPosition(this.width / 2 + dx, this.height / 2 + dy);
  }

  private updateText(): void {
    if (!this.barText) return;
    // Values are rounded for the text only: 2.4 of 5 reads `2/5`.
    const template = this.options.barText?.text ?? '%from%/%to%';
    const text = [
      ['%from%', this.from],
      ['%to%', this.to],
      ['%percentage%', this.getPercentage()],
    ].reduce(
      (filled, [name, value]) => filled.replace(name as string, String(Math.round(value as number))),
      template,
    );
    // While the value glides, its whole number changes only now and then.
    if (text !== this.barText.getString()) this.barText.setString(text);
  }

  private updateFrame(): void {
    if (!this.progressFrames) return;
    const percentage = this.getPercentage();
    // Takes the highest threshold that is reached: with 0, 30 and 70, a percentage of 69 picks 30
    // and 70 picks 70. If none is reached, -1 finds no picture and the present one stays.
    let best = -1;
    for (const key of Object.keys(this.progressFrames)) {
      const threshold = Number(key);
      if (threshold <= percentage && threshold > best) best = threshold;
    }
    const frame = this.progressFrames[best];
    if (!frame || frame === this.currentFrame) return;
    this.currentFrame = frame;
    updateScale9Sprite(this.progress, frame, this.scale9Kind);
  }

  private drawFill(): void {
    const { fillSize, width, height } = this;
    const share = this.getPercentage() / 100;
    const vertical = this.layout === VERTICAL;
    const least = this.options.minSize ?? (vertical ? fillSize.height : fillSize.width);
    // On a bar 200 long with a least length of 20, a share of 3 % would give 6 and is raised to
    // 20; 50 % gives 100. A value of 0 gets no length and hides the fill.
    const length = this.from <= 0 ? 0 : Math.max(least, (vertical ? height : width) * share);
    if (vertical) this.progress.setContentSize(width, length);
    else this.progress.setContentSize(length, height);
    this.progress.setVisible(length > 0);
  }

  private drawSectors(): void {
    const { sectorPadding: padding, from, to, progress } = this;
    const inner = Math.max(0, this.width - 2 * padding);
    // A value and goal of 0 count as full too, so the division below is not reached with them.
    const isFull = from >= to;
    // With 200 inside the padding, 2 of 5 sectors are 80 long.
    const length = isFull ? inner : Math.max(0, (from * inner) / to);
    const { width, height } = this.fillSize;
    // The cut end stretches; the round one at the left keeps its shape.
    const cut = { x: width / 2, y: height / 3, width: width / 2, height: height / 3 };
    progress.setCapInsets(isFull ? getScale9Rect(this.currentFrame!, this.scale9Kind) : cut);
    progress.setPosition(padding, 0);
    progress.setContentSize(length, this.height);
    progress.setVisible(length > 0);
    this.drawDelimiters(inner);
  }

  private drawDelimiters(inner: number): void {
    for (const delimiter of this.delimiters) delimiter.removeFromParent();
    this.delimiters = [];
    const { delimiter, showAllDelimiters } = this.options;
    if (!delimiter || !inner) return;
    // Lines stand between sectors, not at 0 or at the goal. With 2 of 5 filled they follow sectors
    // 1 and 2; with `showAllDelimiters`, sectors 1 to 4.
    const end = showAllDelimiters ? this.to : Math.min(this.from + 1, this.to);
    for (let sector = 1; sector < end; sector++) {
      const sprite = new Sprite(delimiter);
      sprite.setAnchorPoint(0.5, 0);
      sprite.setPosition(this.sectorPadding + (sector * inner) / this.to, 0);
      this.addChild(sprite);
      this.delimiters.push(sprite);
    }
  }

  private animateChange(
    value: number,
    { time = CHANGE_SECONDS, easing, callback, delta }: ProgressChange,
  ): void {
    this.updateFrame();
    // Taken before the action starts, since the action moves `from`.
    const gained = value - this.from;
    const action = new ScaledProgressBarProgressTo(time, value);
    if (easing !== false) action.easing(easing ?? easeCubicActionOut());
    action.setFinalize(() => {
      // Cleared before the callback, which may start a new change: that one's action must stay in
      // the field.
      this.changeAction = undefined;
      callback?.();
    });
    this.changeAction = this.runAction(action);
    if (delta) this.showDelta(gained, value);
  }

  private showDelta(gained: number, value: number): void {
    const { parent } = this;
    if (!parent) return;
    // Where the fill will end, not where it is now. The text hangs on the parent, so the point
    // goes through world space into the parent's coordinates.
    const end = this.convertToWorldSpace({ x: (this.width * value) / this.to, y: this.height });
    const font = FONTS.MENUBAR_TEXT_DELTA ?? FONTS.MENUBAR_TEXT;
    vandrel.aims.showDelta(gained, parent, { ...parent.convertToNodeSpace(end), font });
  }
}
