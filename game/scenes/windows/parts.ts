import type { Node } from '#engine';
import { Messages, type MessageValues } from '../../bundles/Messages';
import { HORIZONTAL, VERTICAL } from '../../ui/layout/fitting';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { createBalancedText } from '../../ui/text/paragraphs';
import type { LabelTTF } from '../../ui/widgets/LabelTTF';
import { Layout, type LayoutOptions } from '../../ui/widgets/Layout';
import { vandrel } from '../../vandrel';

/** What windows are put together of. */

type Items = readonly (Node | undefined)[];

export const column = (items: Items, options?: LayoutOptions) =>
  new Layout(items, { direction: VERTICAL, ...options });

export const row = (items: Items, options?: LayoutOptions) =>
  new Layout(items, { direction: HORIZONTAL, ...options });

/** Less than usual at the sides, so that an upright screen need not shrink what is nearly as wide as itself. */
export const NARROW_FRAME = { padding: { x: 42, top: 62, bottom: 36 } };

interface Paragraph {
  width: number;
  /** The text shrinks to it. */
  height?: number;
  font?: FontStyle;
  values?: MessageValues;
}

export function createParagraph(key: string, { width, height, font, values }: Paragraph): LabelTTF {
  return createBalancedText(Messages.get(key, values), font ?? FONTS.WINDOW_TEXT, width, height);
}

export function showOnTop(focus: string, open: () => Node): void {
  vandrel.focusManager.showWindow({ focus, stack: true }, open);
}
