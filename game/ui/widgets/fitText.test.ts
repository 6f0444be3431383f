/*
 * Checks line balancing and name cutting with fakes whose letters all have a fixed width, so that
 * every expected break can be counted by hand. `Paragraph` wraps its text anew at each `getLines`,
 * from the current width, and two subclasses add the habits of a real label that balancing has to
 * cope with: drawing up a last word and shrinking to a box.
 */
import { expect, test } from 'vitest';
import { balanceLines, cutToWidth } from './fitText';

/** Every letter is 10 wide. A text without blanks is cut wherever its line is full. */
class Paragraph {
  /**
   * 200 wide means 20 letters in a line.
   */
  private dimensions = { width: 200, height: 0 };

  constructor(private text: string) {}

  getString = () => this.text;
  setString(text: string): void {
    this.text = text;
  }
  getFontSize = () => 10;
  /**
   * The font stays at 10, so in these tests balancing stops narrowing only because of the line
   * count or the width.
   */
  setFontSize(): void {}
  getDimensions = () => this.dimensions;
  setDimensions(width: number, height: number): void {
    this.dimensions = { width, height };
  }
  measure = () => ({ width: 0, height: 10 * this.getLines().length });
  getLines(): string[] {
    return this.text.split('\n').flatMap((line) => wrap(line, Math.floor(this.dimensions.width / 10)));
  }
}

function wrap(text: string, letters: number): string[] {
  const lines: string[] = [];
  // A word longer than the line is cut into full pieces: 25 letters at 20 give 20 and 5.
  for (const piece of text.match(new RegExp(`\\S{1,${letters}}`, 'g')) ?? []) {
    const longer = `${lines[lines.length - 1]} ${piece}`;
    if (lines.length && longer.length <= letters) lines[lines.length - 1] = longer;
    else lines.push(piece);
  }
  return lines;
}

/**
 * In the first case 20 letters would leave "us" alone. Narrowed in steps of 16 the width reaches
 * 120, or 12 letters, which gives the expected lines. At 104 there would be three, so the search
 * stops.
 */
const cases: [name: string, text: string, lines: string[]][] = [
  ['a word alone in the last line gets company', 'Do you want to leave us', ['Do you want', 'to leave us']],
  ['a long word is not cut for it', 'Is this incomprehensible', ['Is this', 'incomprehensible']],
  [
    'Japanese breaks between phrases',
    'クラウドのデータから復元します。どうぞご安心ください。',
    ['クラウドのデータから復元します。', 'どうぞご安心ください。'],
  ],
  [
    'Japanese breaks after a mark though the lines differ',
    '接続を確認して、もう一度お試しくださいませんか。',
    ['接続を確認して、', 'もう一度お試しくださいませんか。'],
  ],
  [
    'each paragraph is balanced alone',
    'Do you want to leave us\nYou cannot undo this',
    ['Do you want', 'to leave us', 'You cannot undo this'],
  ],
  [
    'Japanese takes a line more rather than tear a word',
    '別の購入を処理しています。終わるまでお待ちください。しばらくかかります。',
    ['別の購入を処理しています。', '終わるまでお待ちください。', 'しばらくかかります。'],
  ],
  ['a single long phrase keeps its breaks', 'あ'.repeat(25), ['あ'.repeat(20), 'あ'.repeat(5)]],
  ['one line stays one', 'Leaving?', ['Leaving?']],
];
test.each(cases)('%s', (_name, text, lines) => {
  const paragraph = new Paragraph(text);
  balanceLines(paragraph);
  // The box must have its old width back after all the narrowing.
  expect([paragraph.getLines(), paragraph.getDimensions().width]).toEqual([lines, 200]);
});

// Whole, the text has two lines here, but its second paragraph alone takes two. The sum of three
// exceeds the count before, so the unbalanced text returns.
test('no line is added where the whole text had drawn up its last word', () => {
  class Attaching extends Paragraph {
    override getLines(): string[] {
      const lines = super.getLines();
      const isWhole = this.getString() === 'No ads for you\nYour reward will be here soon';
      return isWhole ? [lines[0]!, lines.slice(1).join(' ')] : lines;
    }
  }
  const text = new Attaching('No ads for you\nYour reward will be here soon');
  balanceLines(text);
  expect(text.getLines()).toEqual(['No ads for you', 'Your reward will be here soon']);
});

// The dots count: 14 letters and 3 dots fill the 17. A family emoji is one sign of eight code
// units, and has to go whole rather than be split.
test.each([
  ['A short name', 'A short name'],
  ['A name that is too long', 'A name that is...'],
  ['A family of 👩‍👧‍👦👩‍👧‍👦', 'A family of...'],
])('the name "%s" is shown as "%s"', (name, shown) => {
  let text = '';
  const line = {
    get width() {
      return text.length;
    },
    setString: (next: string) => {
      text = next;
    },
  };
  cutToWidth(line, name, 17);
  expect(text).toBe(shown);
});

const fitted: [name: string, text: string, height: number, fits: number][] = [
  ['not by its paragraphs', 'Do you want to leave us\nYou cannot undo this', 30, 0],
  [
    'when it took a line more',
    '別の購入を処理しています。終わるまでお待ちください。しばらくかかります。',
    20,
    1,
  ],
];
// `fits` counts the texts set while `fitToSize` is present. Three lines are just 30 high and need
// no new fit. The Japanese text grows from two lines to three, 30 in a box of 20, and is set once
// more.
test.each(fitted)('a text that was shrunk to its box is fitted anew %s', (_name, string, height, fits) => {
  class Fitted extends Paragraph {
    fitToSize?: object = { height };
    fits = 0;
    override setString(text: string): void {
      super.setString(text);
      if (this.fitToSize) this.fits++;
    }
  }
  const text = new Fitted(string);
  balanceLines(text);
  expect([text.fits, text.fitToSize]).toEqual([fits, { height }]);
});
