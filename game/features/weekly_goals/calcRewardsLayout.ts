import type { Size } from '#engine';

/** The share of the panel's width that the rewards may take. */
const BOX_WIDTH_RATIO = 0.9;

export interface GoalRewardsStyle {
  /** The icons shrink until they fit in one line, and the amounts keep their size. Otherwise all shrinks as one. */
  grid?: boolean;
  iconWrap: Size;
  margin: { x: number };
  boxHeight: number;
  offsetY: number;
  /** By its `dx` an amount stands out to the right of its icon. */
  textPosition?: { x: { dx?: number } };
}

/** Where the rewards of a goal stand in the panel of its row, and the options of their list. */
export function calcRewardsLayout(style: GoalRewardsStyle, panel: Size, count: number) {
  const { iconWrap, margin, textPosition } = style;
  const boxWidth = BOX_WIDTH_RATIO * panel.width;
  const y = panel.height / 2 + style.offsetY;
  if (!style.grid || !count) {
    const fitToBox = { width: boxWidth, height: style.boxHeight };
    return {
      position: { x: panel.width / 2, y },
      options: { iconWrap: { ...iconWrap, fixedSize: true }, margin, textPosition, fitToBox },
    };
  }
  const overhang = Math.max(0, textPosition?.x.dx ?? 0);
  const gaps = (count - 1) * margin.x;
  const column = Math.min(iconWrap.width, Math.floor((boxWidth - gaps) / count));
  const width = count * column + gaps;
  const left = Math.round((panel.width - width) / 2);
  const icon = column - overhang;
  return {
    // A list is placed by its middle, and measures its icons without the amounts that stand out.
    position: { x: left + (width - overhang) / 2, y },
    options: {
      iconWrap: { width: icon, height: icon, fixedSize: true },
      margin: { x: margin.x + overhang },
      textPosition,
      columns: count,
    },
  };
}
