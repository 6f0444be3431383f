import { readdirSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { lettering } from '../../../../tools/packer/typeface';

const FOLDER = 'content/bundles/stickers/sticker/texts';

/**
 * Room for the names of collections and stickers, at the size that one can just read on a small phone held sideways: their
 * letters may be drawn a sixth narrower.
 */
const ROOMS: [key: RegExp, size: number, width: number, lines: number][] = [
  [/^Collection/, 30, 234.5, 1],
  [/^Sticker/, 27, 202, 2],
];

const measure = (text: string, size: number) => lettering(text, size, 0, 0, 800).width;

/** The widest line where the text breaks best. */
function measureLines(text: string, size: number, lines: number): number {
  if (lines === 1) return measure(text, size);
  const breaks = [...text.matchAll(/[\s-]/g)].map(({ index }) => index + 1);
  const halves = breaks.map((at) => [text.slice(0, at).trim(), text.slice(at)]);
  return Math.min(
    ...[[text], ...halves].map((parts) => Math.max(...parts.map((part) => measure(part, size)))),
  );
}

test.each(readdirSync(FOLDER))('names of the album are not too long to be read: %s', (file) => {
  const texts = Object.entries<string>(JSON.parse(readFileSync(`${FOLDER}/${file}`, 'utf8')));
  const tooLong = ROOMS.flatMap(([pattern, size, width, lines]) =>
    texts.filter(([key, text]) => pattern.test(key) && measureLines(text, size, lines) > width),
  );
  expect(tooLong).toEqual([]);
});
