import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { root } from '../paths';
import type { LanguageCode } from './languages';

/** From what a child knows to what an adult knows. The sections of `board.txt` have these names. */
export const SECTIONS = ['everyday', 'common', 'rarer'] as const;
export type Section = (typeof SECTIONS)[number];

/** The files of `content/levels/<language>/`. */
export type LevelsFile = 'board' | 'accept' | 'never' | 'extra' | 'blocked' | 'levels' | 'packs';

export function pathOf(language: LanguageCode, file: LevelsFile): string {
  return join(root, 'content/levels', language, `${file}.txt`);
}

/** Words between spaces or line ends; from "#" to the end of the line stands a remark. */
export function parseWords(text: string): string[] {
  return text.replace(/#.*/g, '').split(/\s+/).filter(Boolean);
}

/** Words below headings such as "everyday:". */
export function parseSections(text: string): Map<string, Section> {
  const sections = new Map<string, Section>();
  let current: Section | undefined;
  for (const word of parseWords(text)) {
    if (word.endsWith(':')) {
      current = SECTIONS.find((section) => `${section}:` === word);
      if (!current) throw new Error(`Unknown heading "${word}". Known: ${SECTIONS.join(', ')}`);
    } else if (!current) {
      throw new Error(`"${word}" stands above the first heading`);
    } else if (sections.has(word)) {
      throw new Error(`"${word}" is listed twice: as ${sections.get(word)} and as ${current}`);
    } else {
      sections.set(word, current);
    }
  }
  return sections;
}

export function readWords(language: LanguageCode, file: LevelsFile): string[] {
  return parseWords(readFileSync(pathOf(language, file), 'utf8'));
}

export function readBoardWords(language: LanguageCode): Map<string, Section> {
  return parseSections(readFileSync(pathOf(language, 'board'), 'utf8'));
}

const LINE_WIDTH = 110;

/** In lines that are easy to skim: short words first, a line or more for each first letter. */
export function formatWords(words: Iterable<string>): string {
  const lines: string[] = [];
  let previous = '';
  for (const word of [...words].sort((a, b) => a.length - b.length || (a < b ? -1 : 1))) {
    const line = lines.at(-1);
    const isSameKind = previous.length === word.length && previous[0] === word[0];
    if (previous && previous.length !== word.length) lines.push('');
    if (line && isSameKind && line.length + word.length < LINE_WIDTH) lines[lines.length - 1] += ` ${word}`;
    else lines.push(word);
    previous = word;
  }
  return `${lines.join('\n')}\n`;
}
