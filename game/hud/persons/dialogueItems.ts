/** What stands in a speech box: texts, pictures, and rows of both. */

import { Node, type Size, TEXT_ALIGNMENT_CENTER } from '#engine';
import { Messages } from '../../bundles/Messages';
import { addEntries } from '../../core/addEntry';
import { resizeFont } from '../../media/resizeFont';
import { WideMode } from '../../media/WideMode';
import { fitToBox, HORIZONTAL, VERTICAL } from '../../ui/layout/fitting';
import { COLORS } from '../../ui/styles/colors';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { generateOnlyText } from '../../ui/text/texts';
import { EmText } from '../../ui/widgets/EmText';
import { balanceLines } from '../../ui/widgets/fitText';
import { LabelTTF } from '../../ui/widgets/LabelTTF';
import { Layout } from '../../ui/widgets/Layout';
import { TextWithIcon } from '../../ui/widgets/TextWithIcon';
import { vandrel } from '../../vandrel';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    MINIMAL_DIALOGUE_HIGHLIGHT_TEXT: FontStyle;
  }
}

addEntries(FONTS, { MINIMAL_DIALOGUE_HIGHLIGHT_TEXT: { size: 40, color: COLORS.PURPLE, name: 'nostroke' } });

export type TemplatePart =
  | { text: string }
  | { getIcon(): Node }
  | { textWithIcon: string; getIcons(): readonly Node[]; highlight?: boolean };

export interface Template {
  /** Rows of parts. */
  templateItems: readonly (readonly TemplatePart[])[];
  scale?: number;
}

/** A text is shown as it is; those of a template are keys. */
export type DialogueItem = string | Node | Template;

const LINE_MARGIN_SHARE = 0.25;
/** Words end where they will, so one of two equal lines may need this much more room, or some steps more. */
const LINE_SLACK = 1.25;
const LINE_SLACK_STEP = 0.1;
const ICON_MARKERS = ['[[', ']]'] as const;
/** Of the scene: wider than any tablet held sideways, narrower than any phone. */
const WIDEST_TABLET = 2250;

/** Whose measures a speech box takes: on a tablet held sideways there is no more room between board and wheel than on a square screen. */
export function findDialogueMode(): WideMode {
  const { resolution } = vandrel;
  const isTablet = resolution.isHorizontal() && resolution.getSceneSize().width <= WIDEST_TABLET;
  return isTablet ? WideMode.SQUARE : resolution.mode;
}

function getFont(isEmphasized?: boolean): FontStyle {
  const font = isEmphasized ? FONTS.MINIMAL_DIALOGUE_HIGHLIGHT_TEXT : FONTS.FORCE_MESSAGE_TEXT;
  return resizeFont(font, findDialogueMode()) as FontStyle;
}

/** No wider than the width. */
export function createItem(item: DialogueItem, width: number, margin: number): Node {
  if (typeof item === 'string') {
    return item.includes('<em>') ? createWrappedEmText(item, width) : createLabel(item, getFont(), width);
  }
  const node = item instanceof Node ? item : createFromTemplate(item.templateItems, width, margin);
  fitToBox(node, { width, maxScale: item.scale });
  return node;
}

/** Items that are too high together shrink in proportion to their heights. */
export function shrinkItems(nodes: readonly Node[], { width, height }: Size): void {
  const heightOf = (node: Node) => node.height * node.scaleY;
  const total = nodes.reduce((sum, node) => sum + heightOf(node), 0);
  if (total <= height) return;
  for (const node of nodes) {
    const share = (heightOf(node) * height) / total;
    if (node instanceof EmText) wrapEvenly(node, width, share);
    else if (node instanceof LabelTTF) node.fitTo(width, share);
    else fitToBox(node, { width, height: share, maxScale: node.scaleY });
  }
}

function createWrappedEmText(text: string, width: number): EmText {
  const font = getFont();
  const lineMargin = Math.floor(LINE_MARGIN_SHARE * font.size);
  const node = new EmText(text, font, { emFont: getFont(true), lineMargin });
  if (node.width > width) wrapEvenly(node, width);
  return node;
}

/** In lines of about one length, rather than with a last word on a line of its own. */
function wrapEvenly(node: EmText, width: number, height?: number): void {
  node.fitTo();
  const unbroken = node.width;
  node.fitTo(width, height);
  const { scaleY: scale, height: least } = node;
  const lines = node.children[0]!.children.length;
  for (let slack = LINE_SLACK; slack < lines; slack += LINE_SLACK_STEP) {
    node.fitTo(Math.min(width, (slack * unbroken * scale) / lines), height);
    if (node.scaleY === scale && node.height <= least) return;
  }
  node.fitTo(width, height);
}

function createLabel(text: string, font: FontStyle, width = Number.POSITIVE_INFINITY): LabelTTF {
  const label = generateOnlyText(text, font);
  label.setHorizontalAlignment(TEXT_ALIGNMENT_CENTER);
  if (label.width > width) {
    label.setDimensions(width, 0);
    balanceLines(label);
  }
  return label;
}

function createFromTemplate(rows: Template['templateItems'], width: number, margin: number): Layout {
  const createRow = (parts: readonly TemplatePart[]) =>
    new Layout(
      parts.flatMap((part) => createPart(part, width)),
      { direction: HORIZONTAL, margin },
    );
  return new Layout(rows.map(createRow), { direction: VERTICAL });
}

function createPart(part: TemplatePart, width: number): Node[] {
  if ('getIcon' in part) return [part.getIcon()];
  if ('text' in part) {
    const pieces = Messages.splitByEmTags(Messages.get(part.text));
    return pieces.map(({ text, isEmphasized }) =>
      createLabel(text.trim(), getFont(isEmphasized), pieces.length === 1 ? width : undefined),
    );
  }
  const [icon1, icon2] = ICON_MARKERS;
  const icons = Object.fromEntries(part.getIcons().map((icon, index) => [ICON_MARKERS[index], icon]));
  const text = Messages.get(part.textWithIcon, { icon1, icon2 });
  return [new TextWithIcon(text, { font: getFont(part.highlight), icons, iconMaxHeight: 2 })];
}
