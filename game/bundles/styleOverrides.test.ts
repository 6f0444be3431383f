import { beforeEach, describe, expect, test } from 'vitest';
import { vandrel } from '../vandrel';
import { SpriteFrame } from './SpriteFrame';
import { clone, overrideColors, overrideFonts, overrideStyles, overrideTemplates } from './styleOverrides';

beforeEach(() => {
  Object.assign(vandrel, { config: { debugMode: 1 } });
});

const red = { r: 255, g: 0, b: 0, a: 255 };
const blue = { r: 0, g: 0, b: 255, a: 255 };
const star = new SpriteFrame('ui', 'star_png');
const moon = new SpriteFrame('ui', 'moon_png');

const merges: [name: string, target: object, source: object, result: object][] = [
  ['records are merged member by member', { a: { x: 1, y: 2 } }, { a: { y: 3 } }, { a: { x: 1, y: 3 } }],
  ['a colour is replaced whole', { a: { r: 1, g: 2, b: 3, a: 4 } }, { a: blue }, { a: blue }],
  ['a picture is replaced whole', { a: star }, { a: moon }, { a: moon }],
  ['a picture replaces a record', { a: { x: 1 } }, { a: star }, { a: star }],
  [
    'a font is replaced whole',
    { a: { fnt: true, size: 4, color: red } },
    { a: { size: 5 } },
    { a: { size: 5 } },
  ],
  ['a template is replaced whole', { a: { tmplt: true, x: 1 } }, { a: { y: 5 } }, { a: { y: 5 } }],
  ['a list replaces a list', { a: [1, 2, 3] }, { a: [4] }, { a: [4] }],
  ['a list replaces a record', { a: { x: 1 } }, { a: [4] }, { a: [4] }],
  ['nothing leaves a record alone', { a: { x: 1 } }, { a: null }, { a: { x: 1 } }],
  ['nothing replaces a number', { a: 1 }, { a: null }, { a: null }],
  ['a record fills an empty place', { a: null }, { a: { x: 1 } }, { a: { x: 1 } }],
];

test.each(merges)('styles: %s', (_, target, source, result) => {
  const before = JSON.stringify(target);
  expect(overrideStyles(target, source, true)).toEqual(result);
  expect(JSON.stringify(target), 'a copy was asked for').toBe(before);
  expect(overrideStyles(target, source)).toBe(target);
  expect(target).toEqual(result);
});

test('a deep copy shares fonts and pictures and nothing else', () => {
  const font = { fnt: true, size: 40 };
  const table = { font, star, place: { x: 1 }, list: [{ y: 1 }] };
  const copy = clone(table, true);
  expect(copy).toEqual(table);
  expect([copy.font === font, copy.star === star, copy.place === table.place]).toEqual([true, true, false]);
  expect(copy.list[0]).not.toBe(table.list[0]);
});

test('a recoloured colour is the same object, so that all who hold it show it', () => {
  const held = { ...red };
  overrideColors({ text: { title: held } }, { text: { title: blue } });
  expect(held).toEqual(blue);
});

describe('fonts', () => {
  test('keep their size and lose a stroke that the new style lacks', () => {
    const fonts = overrideFonts({ TITLE: { size: 40, stroke: { size: 3 } } }, { TITLE: { color: red } });
    expect(fonts.TITLE).toEqual({ size: 40, color: red, fnt: true });
  });

  test('an override without effect is a mistake that developers hear of', () => {
    expect(() => overrideFonts({ TITLE: { size: 40 } }, { TITLE: { size: 40 } })).toThrow(
      'Unnecessary overrideFonts: TITLE',
    );
  });
});

test('templates are patched one level deep, and an unset one goes', () => {
  const templates = { row: { height: 10, gap: 2 }, old: {} };
  expect(overrideTemplates(templates, { row: { gap: 3 }, old: undefined })).toEqual({
    row: { height: 10, gap: 3, tmplt: true },
  });
});
