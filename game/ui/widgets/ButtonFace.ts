/*
 * Builds the visible part of a button: a stretched picture or a skeleton, with up to two contents
 * on top, the second hidden while there is a first. The constructor settles the skin, then the
 * background, which gives the size, and then the contents, which are fitted into the padded
 * rectangle inside that size. A skin that takes its width from its text turns this round: the text
 * is made first and the button is resized around it. Later calls to `resize` and `replaceContent`
 * place both contents again.
 */
import { Node, type Rect, TEXT_ALIGNMENT_CENTER } from '#engine';
import { Spine } from '../../media/Spine';
import { vandrel } from '../../vandrel';
import { createScale9Sprite, type Scale9Kind, Scale9Rect } from '../images';
import { fitToBox } from '../layout/fitting';
import { forMode } from '../layout/forMode';
import { FONTS, type FontStyle } from '../styles/fonts';
import { ImageFont } from '../text/ImageFont';
import { generateOnlyText } from '../text/texts';
import { BUTTON_STYLE, type ButtonSkin, buttonFonts } from './buttonStyles';
import { LabelTTF } from './LabelTTF';
import { TextWithIcon } from './TextWithIcon';
import type { CustomIcons } from './textIcons';

/** One value, or one for each layout mode. */
type LayoutValue = number | readonly number[];

/**
 * A given `text` wins over `content`, and `textOff` over `contentOff`. The button keeps this very
 * object and writes the chosen skin into its `type`.
 */
export interface ButtonFaceSettings {
  type?: ButtonSkin | null;
  width?: LayoutValue;
  height?: LayoutValue;
  text?: string | number;
  textOff?: string | number;
  content?: Node | null;
  contentOff?: Node | null;
  textVariant?: string;
  icons?: CustomIcons;
  iconScale?: number;
  /** A skeleton in place of the pictures. */
  spine?: ConstructorParameters<typeof Spine>[0];
  skin?: string;
  noBg?: boolean;
  scale9Rect?: Scale9Kind;
  keepRadius?: boolean;
}

const SMALLEST_IN_ONE_LINE = 28;
const LARGEST_SHARE_OF_SCENE = 0.9;

/** What a button shows: its picture, and one content for each of "on" and "off". */
export class ButtonFace extends Node {
  /** Filled by the bundle "dev_resources", which only debug builds load. */
  static readonly debug: { applyDefaults?: (settings: ButtonFaceSettings) => void } = {};

  settings: ButtonFaceSettings;
  background?: Node;
  content?: Node;
  contentOff?: Node;
  text?: LabelTTF;
  textOff?: LabelTTF;
  /**
   * Absent while there has been no text to draw. A button made with picture digits alone takes
   * theirs when they first have to be replaced.
   */
  font?: FontStyle;
  /** Before any stretching; 0 without a picture. */
  private pictureHeight = 0;

  constructor(settings: ButtonFaceSettings) {
    super();
    this.setAnchorPoint(0.5, 0.5);
    this.settings = settings;
    ButtonFace.debug.applyDefaults?.(settings);
    // A skin without a picture is replaced as a whole, so `skin` can rely on a type from here on.
    if (!settings.type?.button_png) settings.type = BUTTON_STYLE.Images.button_green;
    this.createBackground();
    this.createContents();
  }

  /** Made on first use: see `buttonFonts`. */
  static get Fonts(): Record<string, FontStyle> {
    return buttonFonts();
  }

  static WorkFont(variant?: string): FontStyle {
    const fonts = buttonFonts();
    return (variant && fonts[variant]) || fonts.regular!;
  }

  resize(width: number, height: number): void {
    if (width === this.width && height === this.height) return;
    this.setContentSize(width, height);
    this.placeContents();
    const { background } = this;
    if (!background) return;
    background.setPosition(width / 2, height / 2);
    if (background instanceof Spine) return;
    if (this.keepsRadius()) {
      // The picture is scaled evenly until its height fits, and only its width is stretched,
      // measured before scaling. A picture 100 high on a button of 300 by 50 gets the scale 0.5
      // and the size 600 by 100, which shows as 300 by 50.
      const scale = height / background.height;
      background.setScale(scale);
      background.setContentSize(width / scale, background.height);
    } else background.setContentSize(width, height);
  }

  /** All four sides are shares of the height. */
  calcPadding(): { left: number; right: number; bottom: number; top: number } {
    // The skin's own block replaces the general one as a whole, but if it has no padding the
    // general padding still applies.
    const { padding } = this.skin.SKIP_RESOLUTION ?? BUTTON_STYLE.SKIP_RESOLUTION;
    const { left, right, bottom, top } = padding ?? BUTTON_STYLE.SKIP_RESOLUTION.padding;
    const { height } = this;
    return {
      left: Math.floor(height * left),
      right: Math.floor(height * right),
      bottom: Math.floor(height * bottom),
      top: Math.floor(height * top),
    };
  }

  calcInnerRect(): Rect {
    const { left, right, bottom, top } = this.calcPadding();
    return { x: left, y: bottom, width: this.width - left - right, height: this.height - bottom - top };
  }

  guessFontSize(): number {
    const largest = this.skin.maxFontSize ?? BUTTON_STYLE.maxFontSize;
    // The size grows in proportion to the height, up to the limit. With a text size of 40 for a
    // default height of 100, a button 50 high gets 20.
    return Math.min(largest, Math.round((this.height * FONTS.BUTTON_TEXT!.size) / BUTTON_STYLE.defaultSize));
  }

  workFont(variant?: string): FontStyle {
    const font = ButtonFace.WorkFont(variant);
    // A button without a height gives a guess of 0, and then the font keeps its own size.
    return { ...font, size: this.guessFontSize() || font.size };
  }

  createText(
    text: string | number,
    { icons, iconScale }: Pick<ButtonFaceSettings, 'icons' | 'iconScale'>,
    box?: Rect,
  ): LabelTTF | TextWithIcon {
    const { font } = this;
    if (TextWithIcon.IsApplicable(text, icons)) {
      return new TextWithIcon(text, { font, icons, iconScale, width: box?.width, height: box?.height });
    }
    const label = generateOnlyText(text, font!);
    if (box) fitLabel(label, box);
    return label;
  }

  /** The new node takes the place, the order and the visibility of the old one. */
  replaceContent(old: Node, node: Node): void {
    node.setPosition(old.getPosition());
    node.setVisible(old.visible);
    node.setCascadeOpacityEnabledRecursively();
    this.addChild(node, old.getLocalZOrder());
    // The fields must change before `placeContents` runs, since it places whatever they hold. The
    // label field is cleared so that it does not keep the removed node.
    if (old === this.content) {
      this.content = node;
      this.text = undefined;
    } else if (old === this.contentOff) {
      this.contentOff = node;
      this.textOff = undefined;
    }
    old.removeFromParent();
    // The old one may have been on its way up from a press.
    this.placeContents();
  }

  protected get skin(): ButtonSkin {
    return this.settings.type!;
  }

  protected get scale9Kind(): Scale9Kind | undefined {
    // Given without a value it asks for the default kind.
    return 'scale9Rect' in this.settings ? this.settings.scale9Rect : Scale9Rect.TwoPixelX;
  }

  protected replaceText(content: Node | undefined, text: string | number): void {
    const box = this.calcInnerRect();
    // The order of the cases matters. A content that already handles icons also takes plain text,
    // any other content is replaced once the text needs icons, and only then do labels and digits
    // take the text themselves.
    if (content instanceof TextWithIcon) {
      content.fitToSize = { width: box.width, height: box.height };
      content.setString(text);
    } else if (content && TextWithIcon.IsApplicable(text, this.settings.icons)) {
      this.replaceContent(content, this.createText(text, this.settings, box));
    } else if (content instanceof LabelTTF) {
      // Starts again from the full size, because fitting an earlier, longer text may have left a
      // smaller one.
      if (this.font) content.setFont(this.font);
      content.setString(text);
      fitLabel(content, box);
    } else if (content instanceof ImageFont) this.replaceDigits(content, text, box);
  }

  private replaceDigits(digits: ImageFont, text: string | number, box: Rect): void {
    if (ImageFont.IsApplicable(digits.font, text)) {
      digits.setString(text);
      fitToBox(digits, box);
      return;
    }
    this.font ??= digits.font;
    this.replaceContent(digits, this.createText(text, this.settings, box));
  }

  private createBackground(): void {
    const { settings } = this;
    const { noBg, spine, skin } = settings;
    const width = forMode(settings.width);
    const height = forMode(settings.height);
    if (noBg) {
      this.setContentSize(width ?? 0, height ?? 0);
      return;
    }
    const background = spine
      ? createSkeleton(spine, skin)
      : createScale9Sprite(this.skin.button_png!, this.scale9Kind);
    this.background = background;
    // Read before `resize` stretches the picture. A skeleton leaves it at 0, so its contents get
    // no lift.
    if (!spine) this.pictureHeight = background.height;
    this.addChild(background);
    this.resize(width || background.width, height || background.height);
  }

  private createContents(): void {
    const { settings } = this;
    let { text } = settings;
    const { textOff } = settings;
    let content = settings.content ?? undefined;
    let contentOff = settings.contentOff ?? undefined;
    if (isGiven(text) || isGiven(textOff)) {
      this.font = this.workFont(settings.textVariant ?? this.skin.textVariant);
    }
    if (isGiven(text) && this.skin.widthByContent) {
      // Without a box the text keeps its natural size, which the width is taken from. In a scene
      // 1000 wide the button stops at 900, and the fitting below then shrinks the text into what
      // is left inside the padding.
      content = this.createText(text, settings);
      const { left, right } = this.calcPadding();
      const widest = LARGEST_SHARE_OF_SCENE * vandrel.resolution.getSceneSize().width;
      this.resize(Math.min(content.width + left + right, widest), content.height);
      // The text is already made; clearing it keeps the later step from making a second one.
      text = undefined;
    }
    const box = this.calcInnerRect();
    for (const node of [content, contentOff]) if (node) fitToBox(node, box);
    if (isGiven(text)) content = this.createText(text, settings, box);
    if (isGiven(textOff)) contentOff = this.createText(textOff, settings, box);
    this.content = content;
    this.contentOff = contentOff;
    if (content instanceof LabelTTF) this.text = content;
    if (contentOff instanceof LabelTTF) this.textOff = contentOff;
    for (const node of [content, contentOff]) if (node) this.addChild(node);
    // Without a first content the second one stays visible.
    if (content) contentOff?.setVisible(false);
    this.placeContents();
    this.setCascadeOpacityEnabledRecursively();
  }

  protected placeContents(): void {
    const { x, y, width, height } = this.calcInnerRect();
    const lift = this.shareOfPicture(BUTTON_STYLE.SKIP_RESOLUTION.lift);
    for (const content of [this.content, this.contentOff]) {
      content?.setPosition(x + width / 2, y + height / 2 + lift);
    }
  }

  /** Corners, lip and shadow keep their size while the middle of the picture stretches. */
  protected shareOfPicture(share: number): number {
    // A picture 120 high, drawn at a scale of 0.5, makes a share of 0.1 come to 6.
    return this.pictureHeight * share * (this.background?.scaleY ?? 1);
  }

  private keepsRadius(): boolean {
    const ofSkin = this.skin.keepRadius;
    // A `false` in the skin overrules the general style, but not the settings of this one button.
    return Boolean(ofSkin || (BUTTON_STYLE.keepRadius && ofSkin !== false) || this.settings.keepRadius);
  }
}

/**
 * An empty string and 0 count as given, so a button can show a plain 0.
 */
function isGiven(text: string | number | undefined): text is string | number {
  return text !== undefined && text !== null;
}

function createSkeleton(resource: ConstructorParameters<typeof Spine>[0], skin?: string): Spine {
  const skeleton = new Spine(resource);
  if (skin) skeleton.setSkin(skin);
  skeleton.setAnimation(0, 'idle', true);
  return skeleton;
}

/** Some languages say in two long words what others say in a short one: in two lines they stay readable. */
function fitLabel(label: LabelTTF, { width, height }: Rect): void {
  label.fitTo(width, height);
  // Splits only a label that fitting has made smaller than 28, and only if two lines of its
  // present height fit. In a box 60 high a label 27 high needs 54 and is split; one 32 high would
  // need 64 and stays in one line.
  if (label.getFontSize() >= SMALLEST_IN_ONE_LINE || 2 * label.height > height) return;
  label.setHorizontalAlignment(TEXT_ALIGNMENT_CENTER);
  label.splitInHalf(0);
}
