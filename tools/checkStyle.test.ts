/*
 * Judges short pieces of CSS by the browser data that the real check uses, so the versions
 * expected here are those of that data.
 */
import { expect, test } from 'vitest';
import { findYoungStyles, readKnownStyles } from './checkStyle';

/**
 * Read once for all cases, since the file is large.
 */
const known = readKnownStyles();

/**
 * The last entry is the version that must be named, or undefined for no fault. `gap` gives 84
 * because the youngest of its contexts counts, even though the rule does not say whether its box
 * is flexible.
 */
const cases: [name: string, css: string, since: string | undefined][] = [
  ['a property that all know', 'p { color: red }', undefined],
  ['a younger property', 'p { color: red; aspect-ratio: 9 / 14 }', '88'],
  ['one that came to flexible boxes late', '@media (a: b) { p { gap: 1px } }', '84'],
  ['one that older web views know only by halves', 'p { paint-order: stroke }', '123'],
  ['a younger value', 'p { overflow: clip }', '90'],
  ['a younger selector, which takes its rule along', ':is(h1, p):hover { color: red }', '88'],
  ['one that only web views which know it are told', '@supports (inset: 0) { p { inset: 0 } }', undefined],
];
test.each(cases)("the page's style: %s", (_name, css, since) => {
  const faults = findYoungStyles(css, known);
  expect(faults).toEqual(since ? [expect.stringContaining(`needs version ${since},`)] : []);
});
