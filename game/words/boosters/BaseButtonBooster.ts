import {
  type AlignmentRule,
  CallFunc,
  type Color,
  color,
  DelayTime,
  FadeIn,
  FadeOut,
  Hide,
  Node,
  type PlaceRule,
  RemoveSelf,
  Sequence,
  Show,
  Sprite,
  TintTo,
} from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { addEntries } from '../../core/addEntry';
import type { TargetNode } from '../../hud/aims/Aims';
import { BaseBooster } from '../../levels/boosters/BaseBooster';
import type { Booster } from '../../levels/boosters/Booster';
import { Spine } from '../../media/Spine';
import { PointerView } from '../../scenes/stage/PointerView';
import { VERTICAL } from '../../ui/layout/fitting';
import { COLORS } from '../../ui/styles/colors';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import type { ImageFont } from '../../ui/text/ImageFont';
import { generateImageText } from '../../ui/text/texts';
import { Button } from '../../ui/widgets/Button';
import { BUTTON_STYLE } from '../../ui/widgets/buttonStyles';
import { Layout } from '../../ui/widgets/Layout';
import { TextWithIcon } from '../../ui/widgets/TextWithIcon';
import { vandrel } from '../../vandrel';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    BUTTON_BOOSTER: FontStyle;
    AMOUNT_BOOSTER: FontStyle;
  }
}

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
  content: {
    /** Between the icon and the text below it. */
    margin: number;
    layout: PlaceRule;
    /** Longest text that offers it for nothing. */
    freeBlock: { textWidth: number };
  };
}

/** The plate is dark enough for digits without an outline, and has room for a coin and three of them. */
const text = (size: number): FontStyle => ({ size, color: COLORS.WHITE, name: 'nostroke', fnt: true });
addEntries(FONTS, { BUTTON_BOOSTER: text(28), AMOUNT_BOOSTER: text(30) });

addEntries(COLORS, { HINT_ALARM_COLOR: color(150, 150, 150), PLAYER_ALARM_COLOR: color(255, 40, 40) });

const TINT_SECONDS = 0.7;
const ICON_SCALE = 0.88;
const PRICE_MARGIN = 3;
const FADE_SECONDS = 0.3;
const { AMOUNT_STATE, ADS_STATE, PRICE_STATE } = BaseBooster;

/** A booster's button: what it is, and below that how many the player holds, or what one costs. */
export class BaseButtonBooster extends Button {
  readonly booster: Booster;
  protected readonly styles: ButtonBoosterStyles;
  protected readonly icon: Node;
  private readonly layout: Layout;
  private readonly textNode: Node;
  private readonly amount: ImageFont;
  private readonly texts: Record<number, Node>;
  /** In place of the price, while the player learns to use it. */
  private free?: TextWithIcon;
  private pointer?: PointerView;
  private hintOn = false;
  private tintRunning = false;

  constructor(booster: Booster, styles: ButtonBoosterStyles, icon = createHintIcon()) {
    const { width, height } = styles;
    const content = new Node();
    content.setAnchorPoint(0.5, 0.5);
    super({
      type: BUTTON_STYLE.Images.booster_button,
      content,
      width,
      height,
      onClicked: () => this.onPressed(),
    });
    this.name = booster.getControlId();
    this.avoidNode = 'ButtonBooster';
    this.booster = booster;
    this.styles = styles;
    this.icon = icon;
    icon.setScale(ICON_SCALE);
    const price = new TextWithIcon(`$$${booster.getPrice().amount}`, {
      font: FONTS.BUTTON_BOOSTER,
      margin: PRICE_MARGIN,
    });
    this.amount = generateImageText(`x${booster.getAmount()}`, FONTS.AMOUNT_BOOSTER!);
    const ads = new TextWithIcon(`## ${Messages.get('BoosterFree')}`, { font: FONTS.BUTTON_BOOSTER });
    ads.fitTo(styles.content.freeBlock.textWidth);
    this.texts = { [AMOUNT_STATE]: this.amount, [ADS_STATE]: ads, [PRICE_STATE]: price };
    this.textNode = new Node();
    this.textNode.setAnchorPoint(0.5, 0.5);
    this.textNode.setContentSize(price.getContentSize());
    for (const node of [this.amount, ads, price]) this.addText(node);
    this.layout = new Layout([icon, this.textNode], { direction: VERTICAL, margin: styles.content.margin });
    content.addChild(this.layout);
    this.layout.setAlignment(styles.content.layout);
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

  private addText(node: Node): void {
    node.setPosition(this.textNode.width / 2, this.textNode.height / 2);
    this.textNode.addChild(node);
  }

  onResize(): void {
    this.baseScale = this.styles.scale[vandrel.resolution.mode]!;
    this.setScale(this.baseScale);
  }

  // What one costs

  onChangeAmount(): void {
    const { booster, texts } = this;
    if (this.free || booster.inRewardAnimation) return;
    this.amount.setString(`x${booster.getAmount()}`);
    const state = booster.getState();
    for (const [key, node] of Object.entries(texts)) node.setVisible(Number(key) === state);
  }

  switchToFreePrice(): void {
    const shown = this.texts[this.booster.getState()]!;
    shown.runAction(new Sequence(new FadeOut(FADE_SECONDS), new Hide()));
    this.free = new TextWithIcon(Messages.get('BoosterFree'), { font: FONTS.BUTTON_BOOSTER });
    this.free.fitTo(this.styles.content.freeBlock.textWidth);
    this.free.setCascadeOpacityEnabledRecursively();
    this.free.setOpacity(0);
    this.addText(this.free);
    this.free.runAction(new Sequence(new DelayTime(FADE_SECONDS), new FadeIn(FADE_SECONDS)));
  }

  switchToRegularPrice(): void {
    const { free } = this;
    if (!free) return;
    const showPrice = () => {
      this.free = undefined;
      this.onChangeAmount();
      const shown = this.texts[this.booster.getState()]!;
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
    if (this.icon instanceof Spine) this.icon.setAnimation(0, isOn ? 'animation' : 'idle', true);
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
    return [this.layout, ...this.getForceHighlights()];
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
    if (this.icon instanceof Spine) this.icon.setAnimationAndIdleAfter('hint', 'idle');
    vandrel.effects.fire(this.booster.executeEffect);
  }
}

function createHintIcon(): Node {
  const { jsons, frames } = bundles.game!;
  if (!jsons.hint_icon_json) return new Sprite(frames.hint_icon_png);
  const bulb = new Spine(jsons.hint_icon_json);
  bulb.setAnimation(0, 'idle', true);
  return bulb;
}
