/*
 * Checks where lines break and which size, font size and baselines a layout derives from a label,
 * without a canvas. The measurer gives letters fixed widths, so expected numbers can be worked out
 * by hand. Some tests walk a growing list through `breakLine` as `TextLayout` does; the others run
 * `update` on a plain label object, then read the layout or the font size written back.
 */
import { expect, test } from 'vitest';
import { breakLine } from './breakLine';
import {
  type LaidOutLabel,
  TextLayout,
  VERTICAL_TEXT_ALIGNMENT_BOTTOM,
  VERTICAL_TEXT_ALIGNMENT_CENTER,
  VERTICAL_TEXT_ALIGNMENT_TOP,
} from './TextLayout';

/** A typewriter: every letter is as wide as half the font's size, Chinese and Japanese ones twice that. */
const MEASURER = {
  // Finds the px size in a bare '20px' as well as in the layout's full font text. It walks code
  // points, so 😀 counts once, as 2 halves: 20 wide at 20px.
  measure(font: string, text: string): number {
    const size = Number(/([\d.]+)px/.exec(font)![1]);
    let halves = 0;
    for (const letter of text) halves += letter.codePointAt(0)! >= 0x3000 ? 2 : 1;
    return (halves * size) / 2;
  },
  getMetrics: (_name: string, size: number) => ({ ascent: 0.8 * size, descent: 0.2 * size }),
};

/**
 * `update` shrinks a label through `setFontSize`; both getters read the same `fontSize`, so the
 * next pass measures with the smaller one.
 */
function label(text: string, set: Partial<LaidOutLabel> = {}): LaidOutLabel & { fontSize: number } {
  return {
    fontSize: 20,
    getString: () => text,
    get drawnFontSize() {
      return this.fontSize;
    },
    getFontSize() {
      return this.fontSize;
    },
    setFontSize(size) {
      this.fontSize = size;
    },
    fontName: 'plain',
    fontStyle: 'normal',
    fontWeight: 'normal',
    lineHeight: 0,
    dimensions: { width: 0, height: 0 },
    fixedHeight: false,
    _wrapWidth: 0,
    minFontSize: 5,
    canAttachLastLine: () => false,
    stroke: null,
    shadow: null,
    ...set,
  };
}

/** All lines, when each may hold so many half-width letters. */
function wrap(text: string, letters: number): string[] {
  const lines = [text];
  // The rest of a broken line is inserted behind it, so the list grows until the last rest fits.
  for (let i = 0; i < lines.length; i++) {
    lines[i] = lines[i]!.trim();
    breakLine(lines, i, letters * 10, (part) => MEASURER.measure('20px', part));
  }
  return lines;
}

// `letters` counts half-widths: 10 hold five Japanese characters. In 'you have 12 500 coins'
// twelve letters end between 12 and 500; digits on both sides move the cut before 12, and '12 500
// coins' just fills the next line.
test.each<[name: string, text: string, letters: number, lines: string[]]>([
  ['what fits', 'a few words', 11, ['a few words']],
  ['between words', 'join the letters on the wheel', 12, ['join the', 'letters on', 'the wheel']],
  ['a word that is longer than the line', 'incomprehensible', 7, ['incompr', 'ehensib', 'le']],
  ['a long word after a short one', 'an incomprehensible one', 8, ['an', 'incompre', 'hensible', 'one']],
  ['marks stay with their word', 'so well done! yes', 12, ['so well', 'done! yes']],
  ['also behind a blank, as in French', 'efface tout : le reste', 11, ['efface', 'tout : le', 'reste']],
  ['a sign stays with its number', 'remise de 50 % sur', 13, ['remise de', '50 % sur']],
  ['an amount stays whole', 'you have 12 500 coins', 12, ['you have', '12 500 coins']],
  ['a dash begins no line', 'одно слово — это слово', 11, ['одно', 'слово — это', 'слово']],
  ['one word that fills the line before a mark', 'bienvenue !', 9, ['bienvenue', '!']],
  ['also in quotes, before a dash', '«слово» — это', 7, ['«слово»', '— это']],
  ['Cyrillic', 'соедини буквы в слово', 10, ['соедини', 'буквы в', 'слово']],
  ['Japanese, anywhere', '文字をつないで単語を作ろう', 10, ['文字をつな', 'いで単語を', '作ろう']],
  ['no full stop begins a line', '文字をつなぐ。単語', 12, ['文字をつな', 'ぐ。単語']],
  ['an emoji stays whole', '😀😀😀😀😀', 5, ['😀😀', '😀😀', '😀']],
  ['also one of several', '👍🏽👩‍🚀👍🏽', 5, ['👍🏽', '👩‍🚀', '👍🏽']],
  ['also one that is wider than the line', '👩‍🚀', 1, ['👩‍🚀']],
  ['a line of one letter', 'W', 0.5, ['W']],
])('lines break: %s', (_name, text, letters, lines) => {
  expect(wrap(text, letters)).toEqual(lines);
});

// Lines hold at most 30 of the 10199 letters. Measuring the whole rest for each would come to over
// 160 letters measured per letter of text, above the limit of 100.
test('a long text is not measured to its end for each of its lines', () => {
  let measured = 0;
  const lines = ['all the words of a very long text '.repeat(300).trim()];
  const { length } = lines[0]!;
  for (let i = 0; i < lines.length; i++) {
    lines[i] = lines[i]!.trim();
    breakLine(lines, i, 300, (part) => {
      measured += part.length;
      return part.length * 10;
    });
  }
  // Each break drops exactly one blank, which the join puts back.
  expect(lines.join(' ')).toHaveLength(length);
  expect(measured / length).toBeLessThan(100);
});

test('the size counts stroke, shadow and edges, in device pixels', () => {
  const layout = new TextLayout(MEASURER);
  const color = { r: 0, g: 0, b: 0 };
  layout.update(
    label('four\nfive5', {
      stroke: { size: 2, color },
      shadow: { offset: { x: 1, y: -3 }, blur: 0, color },
      lineHeight: 30,
    }),
    2,
    1e4,
  );
  // Five letters at 40px are 100 wide; stroke 4, shadow 2 and edges 2 add 8 units, or 16 pixels.
  // The shadow's -3 counts as 6 in height, whatever its sign.
  expect([layout.width, layout.height]).toEqual([5 * 20 + (4 + 2 + 2) * 2, (30 + 20 + 4 + 6) * 2]);

  // Without letters the padding goes too, but one empty line keeps its height of 20 units.
  layout.update(label(''), 2, 1e4);
  expect([layout.width, layout.height]).toEqual([0, 40]);
});

// Three lines of 20 are 60 high, and 57 / 60 is above 0.9, so one step gives 19. Four lines need
// 80 for 60: 20, 18, 16.2, then 15. The tenth pass only lays out, which leaves nine steps at most.
test.each<[name: string, text: string, set: Partial<LaidOutLabel>, size: number, lines: number]>([
  ['by the exact ratio when that is enough', 'a\nb\nc', { dimensions: { width: 0, height: 57 } }, 19, 3],
  [
    'a tenth at a time',
    'a\nb\nc\nd',
    { dimensions: { width: 0, height: 60 } },
    20 * 0.9 * 0.9 * (60 / 64.8),
    4,
  ],
  [
    'not below the smallest size',
    'a\nb\nc\nd',
    { dimensions: { width: 0, height: 9 }, minFontSize: 18 },
    18,
    4,
  ],
  [
    'at most nine times',
    'a\nb\nc\nd',
    { dimensions: { width: 0, height: 1 }, minFontSize: 1 },
    20 * 0.9 ** 9,
    4,
  ],
])('a text that is too high shrinks %s', (_name, text, set, size, lines) => {
  const shrinking = label(text, set);
  const layout = new TextLayout(MEASURER);
  layout.update(shrinking, 3, 1e4);
  expect(shrinking.fontSize).toBeCloseTo(size, 6);
  expect(layout.lines).toHaveLength(lines);
});

test('a short last line is drawn up by a smaller font', () => {
  const layout = new TextLayout(MEASURER);
  const shrinking = label('all of this in one row', {
    _wrapWidth: 212,
    canAttachLastLine: () => layout.lines.length > 1,
  });
  // 22 letters take 220 of the usable 210, so a second line appears and the label asks to shrink.
  // At 18 they take 198 and fit in one.
  layout.update(shrinking, 1, 1e4);
  expect(layout.lines).toEqual(['all of this in one row']);
  expect(shrinking.fontSize).toBeCloseTo(18, 6);
});

test.each([
  ['top', VERTICAL_TEXT_ALIGNMENT_TOP],
  ['centre', VERTICAL_TEXT_ALIGNMENT_CENTER],
  ['bottom', VERTICAL_TEXT_ALIGNMENT_BOTTOM],
])('lines that are set wide apart are not cut off, from the %s', (_name, alignment) => {
  const layout = new TextLayout(MEASURER);
  const spaced = label('a\nb', { lineHeight: 40 });
  layout.update(spaced, 1, 1e4);
  const [first, second] = layout.findBaselines(spaced, alignment, 1);
  // 16 and 4 are ascent and descent. The height is 40 + 20 = 60, exactly what the letters span, so
  // each alignment gives baselines -44 and -4.
  expect([first! - 16, second! + 4]).toEqual([-layout.height, 0]);
});
