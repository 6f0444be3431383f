/*
 * Draws a box with a mark and optional words, and keeps whether it is selected. A tap goes through
 * the same setter that other code calls, so in both cases the mark and the listener follow the
 * state.
 */
import { type FrameHandle, Node, Sprite } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { overrideStyles } from '../../bundles/styleOverrides';
import { applyHover, onClick } from '../input/pointers';
import { HORIZONTAL, VERTICAL } from '../layout/fitting';
import { FONTS, type FontStyle } from '../styles/fonts';
import { styles, type UiStyles } from '../styles/styles';
import { generateTTFText } from '../text/texts';
import { Layout } from './Layout';

export interface CheckBoxOptions {
  onChange?: (isSelected: boolean) => void;
  isSelected?: boolean;
  /** With `clickable` the words can be tapped too. */
  label?: { text: string; font?: FontStyle; clickable?: boolean };
  styles?: Partial<UiStyles['CheckBox']>;
  direction?: number;
  bgImage?: FrameHandle;
  checkImage?: FrameHandle;
}

export class CheckBox extends Node {
  /**
   * Undefined until the constructor's own `setSelected`, so that even a first `false` counts as a
   * change, hides the mark and reaches `onChange`.
   */
  private selected?: boolean;
  private readonly mark: Sprite;

  constructor(readonly options: CheckBoxOptions = {}) {
    super();
    const { label, direction = HORIZONTAL, isSelected = false } = options;
    const frames = bundles.checkbox?.frames;
    const box = new Sprite(options.bgImage ?? frames?.checkbox_background_png);
    this.mark = new Sprite(options.checkImage ?? frames?.check_mark_png);
    // The mark is a child of the box, so this is the middle in the box's own coordinates: 30, 30
    // for a box of 60 by 60.
    this.mark.setPosition(box.width / 2, box.height / 2);
    box.addChild(this.mark);

    const style = overrideStyles(styles.UI.CheckBox, options.styles ?? {}, true);
    const text = label && generateTTFText(label.text, label.font ?? FONTS.WINDOW_TEXT!);
    const layout = new Layout([box, text], {
      direction,
      margin: style.margin,
      padding: style.padding,
      reversed: direction === VERTICAL,
    });
    this.addChild(layout);
    text?.setPosition(text.x, text.y + style.label.offsetY);
    this.setAnchorPoint(0.5, 0.5);
    this.setContentSize(layout.getContentSize());
    layout.setAlignment({ x: { align: 'center' }, y: { align: 'center' } });

    applyHover(this);
    // Hovering belongs to the whole node, but unless the words are clickable only the box takes
    // taps.
    onClick(label?.clickable ? this : box, () => this.toggle());
    this.setSelected(isSelected);
  }

  isSelected(): boolean {
    return Boolean(this.selected);
  }

  setSelected(isSelected: boolean): void {
    // The listener runs after the state has changed, so if it calls back with the same value the
    // call ends here and does not loop.
    if (isSelected === this.selected) return;
    this.selected = isSelected;
    this.mark.setVisible(isSelected);
    this.options.onChange?.(isSelected);
  }

  private toggle(): void {
    this.setSelected(!this.selected);
  }
}
