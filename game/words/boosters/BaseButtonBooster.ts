import {
  type AlignmentRule,
  CallFunc,
  type Color,
  color,
  DelayTime,
  FadeIn,
  FadeOut,
  Hide,
  type Node,
  RemoveSelf,
  Sequence,
  Show,
  TintTo,
} from '#engine';
import { Messages } from '../../bundles/Messages';
import { addEntries } from '../../core/addEntry';
import type { TargetNode } from '../../hud/aims/Aims';
import type { Booster } from '../../levels/boosters/Booster';
import { Spine } from '../../media/Spine';
import { PointerView } from '../../scenes/stage/PointerView';
import { getEnlargement } from '../../scenes/windows/enlargement';
import { forMode } from '../../ui/layout/forMode';
import { COLORS } from '../../ui/styles/colors';
import { FONTS } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { Button } from '../../ui/widgets/Button';
import { BUTTON_STYLE } from '../../ui/widgets/buttonStyles';
import { TextWithIcon } from '../../ui/widgets/TextWithIcon';
import { vandrel } from '../../vandrel';
import { BoosterContent, type BoosterContentStyles } from './BoosterContent';

declare module '../../ui/styles/colors' {
  interface Colors {
    HINT_ALARM_COLOR: Color;
    PLAYER_ALARM_COLOR: Color;
  }
}

/** Lists hold one value for each layout mode. */
export interface ButtonBoosterStyles {
  width: number;
  height: number;
  position: AlignmentRule;
  scale: readonly number[];
  content: BoosterContentStyles;
  /** A second, dimmed content shows while it cannot be pressed. */
  contentOff?: boolean;
}

addEntries(COLORS, { HINT_ALARM_COLOR: color(150, 150, 150), PLAYER_ALARM_COLOR: color(255, 40, 40) });

/** For a booster's button without a table of its own; the hint and the open letter have theirs. */
defineStyles('ButtonBooster', { width: 150, height: 130, scale: [0.8, 1, 1] });

const TINT_SECONDS = 0.7;
const FADE_SECONDS = 0.3;

/** A booster's button: what it is, and below that how many the player holds, or what one costs. */
export class BaseButtonBooster extends Button {
  readonly booster: Booster;
  protected readonly styles: ButtonBoosterStyles;
  protected readonly face: BoosterContent;
  private readonly faceOff?: BoosterContent;
  /** In place of the price, while the player learns to use it. */
  private free?: TextWithIcon;
  private pointer?: PointerView;
  private hintOn = false;
  private tintRunning = false;

  constructor(booster: Booster, styles: ButtonBoosterStyles, createIcon: () => Node) {
    const { width, height } = styles;
    const content = new BoosterContent(booster, styles.content, createIcon());
    const contentOff = styles.contentOff
      ? new BoosterContent(booster, styles.content, createIcon(), true)
      : undefined;
    super({
      type: BUTTON_STYLE.Images.booster_button,
      content,
      contentOff,
      width,
      height,
      onClicked: () => this.onPressed(),
    });
    this.name = booster.getControlId();
    this.avoidNode = 'ButtonBooster';
    this.booster = booster;
    this.styles = styles;
    this.face = content;
    this.faceOff = contentOff;
    this.setCascadeOpacityEnabledRecursively();
    this.onChangeAmount();
    this.onResize();
    this.setAlignment(styles.position);
    this.subscribe();
  }

  private subscribe(): void {
    const { booster } = this;
    const refresh = () => this.onChangeAmount();
    booster.on('changeAmount', refresh, this);
    vandrel.adsLimits.on('update', refresh, this);
    vandrel.user.on('changeHard', refresh, this);
    booster.on('freePrice', () => this.switchToFreePrice(), this);
    booster.on('regularPrice', () => this.switchToRegularPrice(), this);
    booster.onExecuteListener = this.createListener(() => this.onExecute());
    booster.onToggleArrowListener = this.createListener(this.toggleArrow);
    booster.onToggleTintListener = this.createListener(this.toggleTint);
    booster.onEnableListener = this.createListener(() => this.enable());
    booster.onDisableListener = this.createListener(() => this.disable());
    booster.onGetView = this.createListener(() => this);
    vandrel.aims.registerTarget(`boosters${booster.id}`, this as TargetNode, {
      controls: booster.getControlId(),
      flyingUnderShadow: true,
    });
  }

  onResize(): void {
    this.baseScale = forMode(this.styles.scale) * getEnlargement();
    this.setScale(this.baseScale);
  }

  /** It sticks out of the button. */
  getIcon(): Node {
    return this.face.icon;
  }

  // What one costs

  onChangeAmount(): void {
    if (this.free || this.booster.inRewardAnimation) return;
    this.face.refresh();
    this.faceOff?.refresh();
  }

  switchToFreePrice(): void {
    const shown = this.face.getCurrentText();
    shown.runAction(new Sequence(new FadeOut(FADE_SECONDS), new Hide()));
    this.free = new TextWithIcon(Messages.get('BoosterFree'), { font: FONTS.BUTTON_BOOSTER });
    this.free.fitTo(this.styles.content.freeBlock.textWidth);
    this.free.setCascadeOpacityEnabledRecursively();
    this.free.setOpacity(0);
    this.face.addText(this.free);
    this.free.runAction(new Sequence(new DelayTime(FADE_SECONDS), new FadeIn(FADE_SECONDS)));
  }

  switchToRegularPrice(): void {
    const { free } = this;
    if (!free) return;
    const showPrice = () => {
      this.free = undefined;
      this.onChangeAmount();
      const shown = this.face.getCurrentText();
      shown.setOpacity(0);
      shown.runAction(new Sequence(new Show(), new FadeIn(FADE_SECONDS)));
    };
    free.runAction(new Sequence(new FadeOut(FADE_SECONDS), new CallFunc(showPrice), new RemoveSelf()));
  }

  // Calling for a press

  toggleArrow(isOn = false): void {
    // Each word switches it off, and must not cut the icon's movement short.
    if (isOn === Boolean(this.pointer)) return;
    if (this.pointer) PointerView.remove(this.pointer);
    this.pointer = isOn ? PointerView.create({ target: this }) : undefined;
    const { icon } = this.face;
    if (icon instanceof Spine) icon.setAnimation(0, isOn ? 'animation' : 'idle', true);
  }

  toggleTint(isOn = false): void {
    this.hintOn = isOn;
    this.runTintAnimation();
  }

  private runTintAnimation(): void {
    if (this.tintRunning || !this.hintOn) return;
    this.tintRunning = true;
    const again = () => {
      this.tintRunning = false;
      this.runTintAnimation();
    };
    const tints = [COLORS.HINT_ALARM_COLOR, COLORS.WHITE].map(
      ({ r, g, b }) => new TintTo(TINT_SECONDS, r, g, b),
    );
    this.background?.runAction(new Sequence(...tints, new CallFunc(again)));
  }

  // In its tutorial

  /** What the speech box keeps clear of. */
  getForceImportantNodes(): Node[] {
    return [this.face.layout, ...this.getForceHighlights()];
  }

  /** What stays bright besides the button. */
  getForceHighlights(): Node[] {
    return [];
  }

  // Using it

  onPressed(): void {
    vandrel.effects.fire('ui.booster.press');
    vandrel.focusManager.display({
      focus: 'ExecuteButtonBooster',
      stack: true,
      keepControls: true,
      action: (next: () => void) => this.booster.onPressed(next),
    });
  }

  onExecute(): void {
    const { icon } = this.face;
    if (icon instanceof Spine) icon.setAnimationAndIdleAfter('hint', 'idle');
    vandrel.effects.fire(this.booster.executeEffect);
  }
}
