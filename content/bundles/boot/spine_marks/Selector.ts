/*
 * Lays out a label, a back arrow, a value and a next arrow in one row. The arrows pass -1 or 1 to
 * the callback; the value text is fixed at construction, so a new choice needs a new selector. The
 * owner calls fitWidth to fit the row to the room there is.
 */
import { TEXT_ALIGNMENT_CENTER } from '#engine';
import { Layout, UI } from '#game';
import { ACCENT, ACCENT_PRESSED, BUTTON_SIZE, COLORS, createButton, createText, S } from './panelParts';

const ARROW_SIZE = 48;
const LABELS = ['animation', 'skin'] as const;

/** A value between two arrows. Without `onStep` there is nothing to choose. */
export class Selector extends Layout {
  private readonly value: UI.LabelTTF;
  private readonly otherWidth: number;

  constructor(
    name: (typeof LABELS)[number],
    value: string,
    private readonly valueWidth: number,
    onStep?: (step: number) => void,
  ) {
    super(null, { direction: UI.HORIZONTAL, margin: S / 2 });
    const label = createText(`${name}:`);
    // Both labels get the width of the longer one, so that the arrows of two selectors stand in
    // line.
    label.setDimensions(Math.ceil(Math.max(...LABELS.map((text) => createText(`${text}:`).width))) + 1, 0);
    const arrow = (way: string, sign: string, step: number) => {
      const text = createText(sign, onStep ? COLORS.WHITE : COLORS.COLOR_VERY_DARK_GRAY, ARROW_SIZE);
      const onClick = onStep && (() => onStep(step));
      return createButton(`${name}${way}`, BUTTON_SIZE, [ACCENT, ACCENT_PRESSED], text, onClick);
    };
    this.value = createText(value);
    this.value.setHorizontalAlignment(TEXT_ALIGNMENT_CENTER);
    this.setItems([label, arrow('Back', '‹', -1), this.value, arrow('Next', '›', 1)]);
    // Everything but the value, margins included, which fitWidth takes off the given width before
    // it sizes the value.
    this.otherWidth = this.width - this.value.width;
  }

  fitWidth(width: number): void {
    this.value.setDimensions(Math.max(1, Math.min(this.valueWidth, width - this.otherWidth)), 0);
    this.reshape();
  }
}
