import { expect, it } from 'vitest';
import { ICONS, splitString } from './textIcons';

const cases: [name: string, text: string, pieces: string[]][] = [
  ['a blank before an icon is a piece', 'Buy for $$50', ['Buy for', ' ', '$$', '50']],
  ['an icon may follow at once', '100@@', ['100', '@@']],
  ['a token inside a word', 'well--known', ['well', '--', 'known']],
  ['the earliest token first', '@@ and $$', ['@@', ' ', 'and', ' ', '$$']],
  ['of two at one place the first listed', '$$$', ['$$', '$']],
  ['only blanks between icons', '$$  @@', ['$$', ' ', '@@']],
  ['nothing', '  ', []],
];

it.each(cases)('splits a text at its icons: %s', (_, text, pieces) => {
  expect(splitString(text, Object.keys(ICONS))).toEqual(pieces);
});
