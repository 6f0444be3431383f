/*
 * Builds the small parts a panel is put together from: tinted boxes, text, buttons, line drawings,
 * rows and columns. A box paints itself with one stretched pixel sprite, and a button is such a
 * box that changes its fill while pressed. The row and column helpers line items up by the anchors
 * those items already have, so `flush` runs on the items before they are handed over.
 * `createLegend` shows the whole path: strokes and text make an entry, and entries make a row.
 */
import { type Color, color, DrawNode, Node, type Point, Sprite } from '#engine';
import { bundles, Layout, styles, UI } from '#game';

/** The size of the panel's font; every gap is a share of it. */
export const S = 32;
export const BUTTON_SIZE = 64;
export const ACCENT = color(0, 86, 172);
export const ACCENT_PRESSED = color(0, 54, 138);
export const { COLORS } = styles;

/** A rectangle of one colour. */
export class Box extends Node {
  /**
   * `bundles.pixel` has to be loaded before a box is made; the `!` only quiets the type check, and
   * without the bundle this line throws.
   */
  readonly fill = new Sprite(bundles.pixel!.frames.pixel_png);

  constructor(width: number, height: number, tint?: Color, centred?: Node) {
    super();
    this.setAnchorPoint(0.5, 0.5);
    this.fill.setAnchorPoint(0, 0);
    if (tint) this.fill.setColor(tint);
    this.addChild(this.fill, -1);
    this.resize(width, height);
    if (!centred) return;
    centred.setPosition(width / 2, height / 2);
    this.addChild(centred);
  }

  /**
   * The scale is the wanted size over the sprite's own, unscaled size, so a second call does not
   * build on the first. A node centred by the constructor is not moved here and keeps its old
   * place.
   */
  resize(width: number, height: number): void {
    this.setContentSize(width, height);
    this.fill.setScale(width / this.fill.width, height / this.fill.height);
  }
}

/**
 * Size and colour come after the spread, so they win over those of the system font; a missing
 * `SYSTEM` spreads to nothing.
 */
function getFont(tint: Color, size: number) {
  return { ...(styles.FONTS as { SYSTEM?: object }).SYSTEM, size, color: tint };
}

export function createText(text: string, tint = COLORS.BLACK, size = S): UI.LabelTTF {
  return UI.generateOnlyText(text, getFont(tint, size));
}

/** Without `onClick` it is grey and deaf. */
export function createButton(
  name: string,
  width: number,
  [normal, pressed]: readonly [Color, Color],
  sign: Node,
  onClick?: () => void,
): Box {
  const button = new Box(width, BUTTON_SIZE, onClick ? normal : COLORS.COLOR_GRAY, sign);
  button.name = name;
  if (!onClick) return button;
  UI.onClick(button, onClick, {
    interactiveScale: false,
    onStatePressed: () => button.fill.setColor(pressed),
    onStateReleased: () => button.fill.setColor(normal),
  });
  return button;
}

export function createStrokes(
  strokes: readonly (readonly [Point, Point])[],
  width: number,
  tint: Color,
): DrawNode {
  const node = new DrawNode();
  for (const [from, to] of strokes) node.drawSegment(from, to, width, tint);
  return node;
}

export const row = (items: readonly Node[], margin: number) =>
  new Layout(items, { direction: UI.HORIZONTAL, margin });
export const column = (items: readonly Node[], margin: number) =>
  new Layout(items, { direction: UI.VERTICAL, margin });

/** A layout lines its items up by their anchors: these stand at the top of a row, and at the left of a column. */
export function flush(items: readonly Node[]): readonly Node[] {
  for (const item of items) item.setAnchorPoint(0, 1);
  return items;
}

/** Side by side where there is room, else one over the other. */
export function arrangeIn(layout: Layout, width: number, beside: number, stacked: number): void {
  // The row is tried first because its width decides; a layout left as a column by an earlier call
  // would be measured by its widest item instead. A row exactly as wide as `width` stays a row.
  layout.setOptions({ direction: UI.HORIZONTAL, margin: beside });
  if (layout.width > width) layout.setOptions({ direction: UI.VERTICAL, margin: stacked });
}

export function createLegend(): Layout {
  // Each start gives one level stroke at half the height. [2] with length 38 is a solid line from
  // 2 to 40; [2, 16, 30] with length 8 gives dashes at 2-10, 16-24 and 30-38.
  const entry = (text: string, tint: Color, starts: number[], length: number) => {
    const strokes = starts.map(
      (x) =>
        [
          { x, y: S / 2 },
          { x: x + length, y: S / 2 },
        ] as const,
    );
    const sample = createStrokes(strokes, 1.5, tint);
    sample.setAnchorPoint(0.5, 0.5);
    // Set by hand so that the row keeps the same 42 by 32 for a sample, whatever strokes are in
    // it.
    sample.setContentSize(42, S);
    return row([sample, createText(text)], S / 3);
  };
  const entries = [
    entry('PNG size', COLORS.COLOR_BLUE, [2], 38),
    entry('Rendered size', COLORS.COLOR_RED, [2, 16, 30], 8),
  ];
  return row(flush(entries), S);
}
