import { readdirSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';

/** What has a capital of its own wherever it stands. */
const NAMES =
  /Quillery|Android System WebView|Chrome|Milky Way|Mount Fuji|Lady Liberty|VIP|“[A-Z][^”]*”|· Difficulty|Facebook|Google/g;
/** What players are called. */
const NICKNAME = /^Nickname_/;
/** A word after another, with a capital though no sentence begins there. */
const CAPITAL = /[\w,’](<\/em>)? (<em>)?[A-Z][a-z]/;

test('English titles and sentences have a capital at their beginning only', () => {
  const files = readdirSync('content/bundles', { recursive: true, encoding: 'utf8' });
  const found = files
    .filter((file) => /texts[\\/]en\.json$/.test(file))
    .flatMap((file) => Object.entries<unknown>(JSON.parse(readFileSync(`content/bundles/${file}`, 'utf8'))))
    .filter(([key]) => !NICKNAME.test(key))
    .flatMap(([, text]) => (Array.isArray(text) ? text : [text]))
    .filter((text) => typeof text === 'string' && CAPITAL.test(text.replace(NAMES, '')));
  expect(found).toEqual([]);
});
