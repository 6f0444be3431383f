/*
 * Draws one tab as a node that keeps its place and size in the strip, with a separate face for
 * everything visible. The face can be given to another parent while the tab is selected, and
 * `putBack` returns it. Selecting swaps the frame, font and opacity and turns off the face's own
 * pointer handlers, so that taps on the selected tab reach the node beneath. `animateSelection`
 * belongs after `setSelected`, which drops any running animation and resets the face's scale.
 */
import { type Action, type FrameHandle, Node, type Rect, Sprite, TEXT_ALIGNMENT_CENTER } from '#engine';
import { padding, rectGetCenter, rectSubPadding } from '../../core/geometry';
import { createScale9Sprite, Scale9Rect, updateScale9Sprite } from '../../ui/images';
import type { PointerHandler } from '../../ui/input/PointerHandler';
import { applyHover, onClick } from '../../ui/input/pointers';
import { fitToBox, HORIZONTAL } from '../../ui/layout/fitting';
import { forMode } from '../../ui/layout/forMode';
import { COLORS } from '../../ui/styles/colors';
import { FONTS } from '../../ui/styles/fonts';
import { generateOnlyText } from '../../ui/text/texts';
import type { LabelTTF } from '../../ui/widgets/LabelTTF';
import { Layout } from '../../ui/widgets/Layout';
import { setOffLook } from '../../ui/widgets/offLook';
import { vandrel } from '../../vandrel';
import { Attention } from '../Attention';
import { TABS_ANIMATIONS } from './tabAnimations';
import { getTabMargin, TABS_STYLE, type TabItem, type TabsOptions } from './tabStyles';

const FAINT = 127;

/** One tab of a strip: its place in the row, and the face that may be lifted out of it. */
export class TabButton extends Node {
  readonly face: ReturnType<typeof createScale9Sprite> & { icon?: Node };
  isSelected = false;
  private label?: LabelTTF;
  /**
   * The size that `fill` arrived at when fitting the text, used again at each change of font.
   */
  private labelSize = 0;
  private mark?: Node;
  private animation?: Action;
  /**
   * The face's handlers only, which are off while the tab is selected. The node's own click
   * listener is not among them and relies on its filter.
   */
  private readonly handlers: PointerHandler[] = [];

  constructor(
    readonly item: TabItem,
    private readonly options: TabsOptions,
    private readonly frames: { on: FrameHandle; off: FrameHandle },
    private readonly baseZOrder: number,
    onPressed: () => void,
  ) {
    super();
    const { width = TABS_STYLE.button.width, height = TABS_STYLE.button.height, interactiveScale } = options;
    const size = forMode(options.size ?? { width, height });
    this.setAnchorPoint(0.5, 0.5);
    this.setContentSize(size);
    this.setLocalZOrder(baseZOrder);
    const face = createScale9Sprite(frames.off, Scale9Rect.TwoPixelXY);
    this.face = face;
    face.setContentSize(size);
    face.baseScale = 1;
    this.addChild(face);
    this.putBack();
    const inset = padding({ ...TABS_STYLE.button.padding, ...(forMode(options.padding ?? {}) as object) });
    this.fill(rectSubPadding({ x: 0, y: 0, ...size }, inset));
    // After `fill`, so that the label and the picture are already among the face's descendants.
    face.setCascadeOpacityEnabledRecursively();
    if (item.disabled) setOffLook(face, true);
    else {
      this.handlers.push(
        onClick(face, onPressed, { interactiveScale }),
        applyHover(face, { interactiveScale }),
      );
      // Hears the taps that the selected face lets through.
      onClick(this, () => item.content?.onClickTab?.(), {
        interactiveScale: false,
        filter: () => this.isSelected,
      });
    }
    if (item.tooltip) vandrel.tooltipManager.create(face, item.tooltip);
    this.setAttention(Boolean(item.attention));
  }

  setAttention(on: boolean): void {
    // The old mark goes in either case, so repeated calls with true never leave two.
    this.mark?.removeFromParent();
    this.mark = on ? new Attention() : undefined;
    if (!this.mark) return;
    this.mark.setAlignment(this.options.attention ?? TABS_STYLE.attention);
    this.face.addChild(this.mark);
  }

  setSelected(on: boolean): void {
    const { face, options } = this;
    // Stopped through the action's own target, which may be gone by now. This has to precede
    // `putBack`, or the animation could go on changing the scale just reset.
    if (this.animation) this.animation.target?.stopAction(this.animation);
    this.animation = undefined;
    this.isSelected = on;
    for (const handler of this.handlers) handler.setEnabled(!on);
    updateScale9Sprite(face, on ? this.frames.on : this.frames.off, Scale9Rect.TwoPixelXY);
    // Only the face grows: with height 60 and `selectedDh` 10 it becomes 70, while the node stays
    // 60 and the strip's layout is not disturbed.
    face.setContentSize(this.width, this.height + (on ? (options.selectedDh ?? 0) : 0));
    this.setLocalZOrder(on ? 1 : this.baseZOrder);
    // A disabled tab keeps the look it was given in the constructor.
    if (!this.item.disabled) this.dressContent(on);
    this.putBack();
  }

  animateSelection(): void {
    const { selectAnimation } = this.options;
    this.animation = selectAnimation && TABS_ANIMATIONS[selectAnimation](this.face);
  }

  /** Into its own place, also from another parent. */
  putBack(): void {
    const { face } = this;
    // `setSelected` calls this each time, so a face lifted elsewhere comes home on any change of
    // selection.
    if (face.parent !== this) face.replaceParent(this);
    face.setScale(1);
    face.setPosition(
      this.width / 2,
      this.height / 2 + (this.isSelected ? (this.options.selectedDy ?? 0) : 0),
    );
  }

  private dressContent(on: boolean): void {
    const { changeIconColor = true, changeIconOpacity = true, changeTextOpacity = true } = this.options;
    const { enabledTabFont = FONTS.TABS_TEXT_FONT, disabledTabFont = FONTS.TABS_TEXT_FONT_DISABLED } =
      this.options;
    const font = on ? enabledTabFont : disabledTabFont;
    // The font's own size would undo the fitting and could make the text too big for the tab.
    this.label?.setFont({ ...font, size: this.labelSize });
    this.label?.setOpacity(on || !changeTextOpacity ? 255 : FAINT);
    const { icon } = this.face;
    if (changeIconColor) icon?.setColor(font.color ?? COLORS.WHITE);
    // The icon is dimmed if either option is on, so both must be false for it to stay opaque on an
    // unselected tab. A picture given as `item.node` is not touched here.
    icon?.setOpacity(on || !(changeIconColor || changeIconOpacity) ? 255 : FAINT);
  }

  private fill(area: Rect): void {
    const { item, options, face } = this;
    const margin = getTabMargin(options, vandrel.resolution.mode) ?? TABS_STYLE.button.margin;
    face.icon = item.icon && new Sprite(item.icon);
    const picture = face.icon ?? item.node;
    if (item.text) {
      this.label = generateOnlyText(item.text, options.enabledTabFont ?? FONTS.TABS_TEXT_FONT);
      this.label.setHorizontalAlignment(TEXT_ALIGNMENT_CENTER);
      // The text gets what the picture leaves, but at least half. In an area 200 wide with margin
      // 10, a picture of 60 leaves 130; one of 120 would leave 70, so the text gets 100 and
      // `fitToBox` below has to make the whole fit.
      this.label.fitTo(
        Math.max(area.width - (picture ? picture.width + margin : 0), area.width / 2),
        area.height,
      );
      this.labelSize = this.label.getFontSize();
    }
    const content = new Layout([picture, this.label], { direction: HORIZONTAL, margin });
    // `iconMaxScale` applies only with a picture; text alone has a limit of 1.
    const maxScale = picture ? forMode(options.iconMaxScale ?? 1) : 1;
    fitToBox(content, { width: area.width, height: area.height, maxScale });
    content.setPosition(rectGetCenter(area));
    face.addChild(content);
  }
}
