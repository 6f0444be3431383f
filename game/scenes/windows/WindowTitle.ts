import {
  type AlignmentRule,
  CallFunc,
  DelayTime,
  easeBackIn,
  easeBackOut,
  FadeOut,
  type FrameHandle,
  MoveBy,
  type NineSliceSprite,
  Node,
  type PlaceRule,
  type Rect,
  ScaleTo,
  Sequence,
  type Size,
  Spawn,
} from '#engine';
import { bundles } from '../../bundles/catalogue';
import { addEntries } from '../../core/addEntry';
import { createScale9Sprite, Scale9Rect } from '../../ui/images';
import { forMode } from '../../ui/layout/forMode';
import { COLORS } from '../../ui/styles/colors';
import { DECORATORS } from '../../ui/styles/decorators';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { generateOnlyText } from '../../ui/text/texts';
import { BUTTON_STYLE } from '../../ui/widgets/buttonStyles';
import { HelpButton } from '../../ui/widgets/HelpButton';
import type { LabelTTF } from '../../ui/widgets/LabelTTF';
import { vandrel } from '../../vandrel';
import type { Decors } from './Decors';
import type { Title } from './windowParams';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    WINDOW_TITLE_TEXT: FontStyle;
    NOBG_WINDOW_TITLE_TEXT: FontStyle;
  }
}

const titleFont = (): FontStyle => ({
  size: 70,
  color: COLORS.COLOR_BROWN,
  stroke: DECORATORS.TRANSPARENT_BLACK_3PX,
  fnt: true,
});
addEntries(FONTS, { WINDOW_TITLE_TEXT: titleFont(), NOBG_WINDOW_TITLE_TEXT: titleFont() });

/** The plate of one kind of window. Lists hold one value for each layout mode. */
interface TitleStyle {
  scale: readonly number[];
  fontSize?: readonly number[];
  background?: {
    image: FrameHandle;
    height?: number;
    minWidth: number;
    minWidthVertical: number;
    /** Between the ends of the plate and the text. */
    padding: { x: number };
    /** The picture keeps its proportions. */
    scalable?: boolean;
  };
  /** What of the frame's width stays free on each side. */
  titleSideOffset?: { x: number; xVertical?: number };
  text: PlaceRule & { scenePaddingX?: number };
  /** In the frame. Without one the plate stands above it. */
  position?: AlignmentRule;
  /** From how high it comes down. */
  offsetY?: number;
  helpButton: { position?: PlaceRule; padding?: { x: number } };
}

const plate = (key: string) => bundles.windows?.frames[key] as FrameHandle;

const STYLE = defineStyles('WindowTitle', {
  Types: {
    bg_window: {
      scale: [0.9, 1, 1],
      background: {
        image: plate('window_title_bg_png'),
        height: 147,
        minWidth: 350,
        minWidthVertical: 350,
        padding: { x: 40 },
      },
      titleSideOffset: { x: 150 },
      text: { x: { align: 'center' }, y: { align: 'center', dy: 12 } },
      position: { x: { align: 'center' }, y: { align: 'top', anchor: false, dy: -2 } },
      helpButton: {
        position: { x: { align: 'left', dx: 20 }, y: { align: 'center', dy: 3 } },
        padding: { x: 30 },
      },
    },
    nobg_window: {
      scale: [0.75, 1, 1],
      fontSize: [45, 50, 50],
      background: {
        image: plate('window_title_bg_secondary_png'),
        height: 110,
        minWidth: 600,
        minWidthVertical: 550,
        padding: { x: 195 },
      },
      text: { x: { align: 'center' }, y: { align: 'center', dy: 8 }, scenePaddingX: 100 },
      offsetY: 50,
      helpButton: {},
    },
  } as Record<'bg_window' | 'nobg_window', TitleStyle>,
});

/** Lines of a title may be a little higher than the plate's single one. */
const LINES = 1.5;
const SHOW_DELAY_SECONDS = 0.1;
const MOVE_SECONDS = 0.4;
const HIDDEN_SCALE = 0.6;

/** The plate with the title, on the upper edge of a frame or above a window without one. */
export class WindowTitle extends Node {
  readonly typeName: 'bg_window' | 'nobg_window';
  readonly type: TitleStyle;
  readonly textFont: FontStyle;
  readonly text: LabelTTF;
  readonly background?: NineSliceSprite;
  readonly helpButton?: HelpButton;
  maxTextHeight: number;
  decors?: Decors;
  /** Above a window without a frame; less than nothing lays the plate over its upper edge. */
  margin = 0;
  /** Rectangle of the frame that it belongs to. */
  windowRect: Rect = { x: 0, y: 0, width: 0, height: 0 };
  /** Before the text was shrunk to fit. */
  private wantedTextWidth = 0;

  constructor(
    readonly withBg: boolean,
    title: Title,
    readonly help?: () => void,
  ) {
    super();
    this.setAnchorPoint(0.5, 0.5);
    this.setLocalZOrder(2);
    this.setVisible(false);
    this.typeName = withBg ? 'bg_window' : 'nobg_window';
    this.type = STYLE.Types[this.typeName];
    const { background, fontSize, scale } = this.type;
    if (background) {
      this.background = createScale9Sprite(background.image, Scale9Rect.TwoPixelXY);
      this.addChild(this.background, -1);
    }
    const { text, font = undefined } = typeof title === 'string' ? { text: title } : title;
    const usual = withBg ? FONTS.WINDOW_TITLE_TEXT! : FONTS.NOBG_WINDOW_TITLE_TEXT!;
    this.textFont = { ...(font ?? usual), ...(fontSize ? { size: forMode(fontSize) } : {}) };
    this.maxTextHeight = LINES * this.textFont.size;
    this.text = generateOnlyText(text, this.textFont);
    this.addChild(this.text);
    if (help) {
      this.helpButton = new HelpButton({ type: BUTTON_STYLE.Images.help_button_transparent, callback: help });
      this.addChild(this.helpButton, 1);
    }
    this.setScale(forMode(scale));
    this.onResize();
    this.setCascadeOpacityEnabledRecursively();
  }

  setDecors(decors: Decors): void {
    this.decors = decors;
    if (this.background) decors.initTitleDecorators();
  }

  setTitle(text: string): void {
    this.text.setString(text);
    this.onResize();
  }

  /** Finds its place and size at the frame. */
  refresh(frame: Node): void {
    const { type } = this;
    this.windowRect = { x: frame.x, y: frame.y, width: frame.width, height: frame.height };
    this.setScale(forMode(type.scale));
    this.onResize();
    if (type.position) this.setAlignment(type.position);
    else {
      const above = frame.height + this.margin + (this.height * this.scale) / 2;
      this.setPosition(frame.x, above);
    }
  }

  onResize(): void {
    const { text, background, helpButton, type } = this;
    text.setFontSize(this.textFont.size);
    this.wantedTextWidth = text.width;
    text.fitTo(this.getMaxTextWidth(), this.maxTextHeight);
    if (background) this.resizeBackground(background);
    else this.setContentSize(text.width, text.height);
    text.setAlignment(type.text);
    if (!helpButton) return;
    text.setPosition(text.x + this.helpPadding, text.y);
    if (type.helpButton.position) helpButton.setAlignment(type.helpButton.position);
  }

  private resizeBackground(background: NineSliceSprite): void {
    const widest = this.getMaxTextWidth();
    const isShrunk = this.wantedTextWidth >= widest;
    const { width, height } = this.getMaxContentSize(isShrunk ? widest : this.text.width);
    if (this.type.background!.scalable) background.setScale(width / background.width);
    else background.setContentSize(width, height);
    const before = this.width;
    this.setContentSize(background.width * background.scale, background.height * background.scale);
    background.setPosition(this.width / 2, this.height / 2);
    if (this.width !== before) this.decors?.updateAll();
  }

  getMaxTextWidth(): number {
    const { type, scale, windowRect, helpPadding } = this;
    if (this.withBg) {
      const { minWidth = 0, padding = { x: 0 } } = type.background ?? {};
      const { x = 0, xVertical = x } = type.titleSideOffset ?? {};
      const offset = vandrel.resolution.isVertical() ? xVertical : x;
      const free = (windowRect.width - 2 * offset) / scale;
      // The plate of a small window is wider than what its frame offers.
      return Math.max(free - (this.background && this.help ? 2 * helpPadding : 0), minWidth - 2 * padding.x);
    }
    const plateEnds = (type.background?.padding.x ?? 0) + (this.help ? helpPadding : 0);
    const sceneWidth = vandrel.resolution.getSceneSize().width;
    return sceneWidth / scale - 2 * Math.max(type.text.scenePaddingX ?? 0, plateEnds);
  }

  getMaxContentSize(width: number): Size {
    const { background } = this.type;
    if (!background || !this.background) return { width, height: this.text.height };
    const help = this.helpButton ? 2 * this.helpPadding : 0;
    const least = vandrel.resolution.isVertical() ? background.minWidthVertical : background.minWidth;
    return {
      width: Math.max(width + 2 * background.padding.x + help, least),
      height: background.height ?? this.background.height,
    };
  }

  private get helpPadding(): number {
    return this.type.helpButton.padding?.x ?? 0;
  }

  show(): void {
    if (this.withBg) {
      this.setVisible(true);
      return;
    }
    const { offsetY = 0 } = this.type;
    this.setOpacity(255);
    const appear = new CallFunc(() => {
      this.setPosition(this.x, this.y - offsetY);
      this.setVisible(true);
    });
    const rise = new MoveBy(MOVE_SECONDS, 0, offsetY).easing(easeBackOut());
    this.runAction(new Sequence(new DelayTime(SHOW_DELAY_SECONDS), appear, rise));
  }

  hide(): void {
    if (this.withBg) {
      this.setVisible(false);
      return;
    }
    const shrink = new ScaleTo(MOVE_SECONDS, HIDDEN_SCALE * this.scale).easing(easeBackIn());
    this.runAction(new Spawn(shrink, new FadeOut(MOVE_SECONDS)));
  }
}
