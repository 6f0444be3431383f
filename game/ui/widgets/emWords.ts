import { type Node, splitAtBreaks } from '#engine';
import { HORIZONTAL } from '../layout/fitting';
import type { FontStyle } from '../styles/fonts';
import { generateOnlyText, isRTL } from '../text/texts';
import { Layout } from './Layout';
import { TextWithIcon } from './TextWithIcon';

/** A part of a word that is written in one font. */
export interface Run {
  text: string;
  font: FontStyle;
}

export function createWord(runs: readonly Run[]): Node {
  const parts = runs.map(({ text, font }) =>
    TextWithIcon.IsApplicable(text) ? new TextWithIcon(text, { font }) : generateOnlyText(text, font),
  );
  return parts.length === 1 ? parts[0]! : new Layout(parts, { direction: HORIZONTAL, reversed: isRTL() });
}

/** A word that is wider than a line, as a Japanese sentence is, in pieces that each fill one. */
export function breakWord(runs: readonly Run[], width: number): Node[] {
  const text = runs.map((run) => run.text).join('');
  const createPiece = (from: number, to: number) => createWord(sliceRuns(runs, from, to));
  const [betweenWords, betweenLetters] = [listEnds(text, false), listEnds(text, true)];
  const pieces: Node[] = [];
  for (let start = 0; start < text.length; ) {
    const isAhead = (end: number) => end > start;
    const fits = (end: number) => createPiece(start, end).width <= width;
    const end =
      findLastFitting(betweenWords.filter(isAhead), fits) ??
      findLastFitting(betweenLetters.filter(isAhead), fits) ??
      betweenLetters.find(isAhead)!;
    pieces.push(createPiece(start, end));
    start = end;
  }
  return pieces;
}

/** The places where a line may end. The two signs of an icon stay together, and with the amount behind them. */
function listEnds(text: string, insideWords: boolean): number[] {
  let end = 0;
  return splitAtBreaks(text, insideWords)
    .map((piece) => (end += piece.length))
    .filter(
      (at) => at === text.length || !TextWithIcon.IsApplicable(text.slice(Math.max(0, at - 2), at + 1)),
    );
}

/** By halving, since every try makes a label. */
function findLastFitting(ends: readonly number[], fits: (end: number) => boolean): number | undefined {
  let [low, high] = [0, ends.length];
  while (low < high) {
    const middle = (low + high) >> 1;
    if (fits(ends[middle]!)) low = middle + 1;
    else high = middle;
  }
  return ends[low - 1];
}

function sliceRuns(runs: readonly Run[], from: number, to: number): Run[] {
  let start = 0;
  return runs.flatMap(({ text, font }) => {
    const part = text.slice(Math.max(0, from - start), Math.max(0, to - start));
    start += text.length;
    return part ? { text: part, font } : [];
  });
}
