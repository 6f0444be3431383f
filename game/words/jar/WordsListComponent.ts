import { Node } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { CENTER } from '../../scenes/components/alignments';
import { createScale9Sprite } from '../../ui/images';
import { createBox } from '../../ui/layout/fitting';
import { ScrollView } from '../../ui/scroll/ScrollView';
import { FONTS } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { generateOnlyText } from '../../ui/text/texts';
import { GridLayout } from '../../ui/widgets/GridLayout';

export interface WordsListOptions {
  words: readonly string[];
  /** Width of a column with the space around it. */
  width: number;
  height: number;
  /** Empty places fill the list up. */
  minimalWordsAmount: number;
}

const STYLE = defineStyles('WordsListComponent', {
  word: {
    height: 70,
    padding: { x: 25 },
    text: { x: { align: 'center' }, y: { align: 'center', dy: 2 } } as const,
    bg: { padding: 3 },
  },
  scroll: { height: 300, barPadding: { sidePadding: 20 } },
  words: { padding: { left: 0, right: 0, top: 5, bottom: 5 } },
  topPadding: 4,
});

/** Words in two columns, under each other as far as there is room, and to be scrolled beyond that. */
export class WordsListComponent extends Node {
  constructor({ words, width, height, minimalWordsAmount }: WordsListOptions) {
    super();
    const slotWidth = width - 2 * STYLE.word.padding.x;
    const blanks = Array.from({ length: Math.max(0, minimalWordsAmount - words.length) }, () => '');
    const slots = [...words, ...blanks].map((word) => createSlot(word, slotWidth));
    const grid = new GridLayout(slots, { columns: 2, padding: STYLE.words.padding });
    const { barPadding, height: scrollHeight } = STYLE.scroll;
    const scroll = new ScrollView(grid, { outOfBoundaryScale: false });
    scroll.setBarPadding(barPadding);
    scroll.setContentSize(2 * width + barPadding.sidePadding, scrollHeight);
    scroll.scrollToPercent(100);

    const holder = createBox(scroll.width, height);
    holder.addChild(scroll);
    scroll.setAlignment(CENTER);
    const frame = createScale9Sprite(bundles.wordlist!.frames.words_border_png!);
    frame.setContentSize(2 * slotWidth, Math.min(height, grid.height));
    holder.addChild(frame);
    frame.setAlignment(CENTER);

    this.setAnchorPoint(0.5, 0.5);
    this.setContentSize(holder.width, height + 2 * STYLE.topPadding);
    this.addChild(holder);
    holder.setAlignment(CENTER);
  }
}

function createSlot(word: string, width: number): Node {
  const { height, bg, text } = STYLE.word;
  const slot = createBox(width, height);
  const plate = createScale9Sprite(bundles.wordlist!.frames.words_bg_png!);
  plate.setContentSize(width - bg.padding, height - bg.padding);
  slot.addChild(plate);
  plate.setAlignment(CENTER);
  const label = generateOnlyText(word.toUpperCase(), FONTS.WHITE_TEXT!);
  label.fitTo(width - 2 * STYLE.word.padding.x);
  slot.addChild(label);
  label.setAlignment(text);
  return slot;
}
