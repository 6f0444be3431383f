/*
 * Builds the text that `Aims.showDelta` then lets rise and removes. It becomes a child of the
 * counter, so its place is given in the counter's own coordinates.
 */
import { type Node, Sprite } from '#engine';
import { FONTS } from '../../ui/styles/fonts';
import { TextWithIcon } from '../../ui/widgets/TextWithIcon';
import { vandrel } from '../../vandrel';
import type { DeltaOptions } from './Aims';

const ICON = '**';
const UPRIGHT_SCALE = 0.7;

/** The text of what a counter has gained or lost, on the counter's upper edge and still hidden. */
export function createDeltaText(amount: string, node: Node, options: DeltaOptions): Node {
  const { icon, bg, x, y, font = FONTS.WHITE_TEXT ?? FONTS.TEXT } = options;
  // The marker at the end of the string is where the icon goes.
  const text = new TextWithIcon(icon ? amount + ICON : amount, { font, icons: icon && { [ICON]: icon } });
  if (bg) {
    const back = new Sprite(bg);
    back.setPosition(text.width / 2, text.height / 2);
    text.addChild(back, -1);
  }
  text.setCascadeOpacityEnabledRecursively();
  if (vandrel.resolution.isVertical()) text.setScale(UPRIGHT_SCALE);
  node.addChild(text);
  const isPlaced = x !== undefined && y !== undefined;
  // Takes effect only with both x and y; one alone is ignored, and the text is centred on the
  // upper edge.
  text.setPosition(isPlaced ? x : node.width / 2, isPlaced ? y : node.height);
  text.setOpacity(0);
  text.setVisible(false);
  return text;
}
