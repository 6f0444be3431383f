import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { dirname, join } from 'node:path';
import { Blob, Face, Font, shape, Buffer as TextBuffer } from 'harfbuzzjs';

/** M PLUS Rounded 1c (OFL), the only face of the game. */
const FILES = {
  700: '700Bold/MPLUSRounded1c_700Bold.ttf',
  800: '800ExtraBold/MPLUSRounded1c_800ExtraBold.ttf',
  900: '900Black/MPLUSRounded1c_900Black.ttf',
} as const;

export type Weight = keyof typeof FILES;

const folder = dirname(
  createRequire(import.meta.url).resolve('@expo-google-fonts/m-plus-rounded-1c/package.json'),
);

export const readTypeface = (weight: Weight): Buffer => readFileSync(join(folder, FILES[weight]));

const fonts = new Map<Weight, { font: Font; unitsPerEm: number }>();

function openFont(weight: Weight) {
  let open = fonts.get(weight);
  if (!open) {
    const face = new Face(new Blob(readTypeface(weight)));
    open = { font: new Font(face), unitsPerEm: face.upem };
    fonts.set(weight, open);
  }
  return open;
}

const drawn = new Set<number>();

export function hasGlyph(character: string): boolean {
  if (!drawn.size) {
    for (const code of new Face(new Blob(readTypeface(800))).collectUnicodes()) drawn.add(code);
  }
  return drawn.has(character.codePointAt(0)!);
}

export interface Lettering {
  /** SVG elements, y up in font units, so that they need `transform` around them. */
  markup: string;
  transform: string;
  width: number;
}

/** Text as outlines: the left end of its baseline lies at x, y. For pictures that must not depend on fonts. */
export function lettering(text: string, size: number, x: number, y: number, weight: Weight = 900): Lettering {
  const { font, unitsPerEm } = openFont(weight);
  const buffer = new TextBuffer();
  buffer.addText(text);
  buffer.guessSegmentProperties();
  shape(font, buffer);
  const positions = buffer.getGlyphPositions();
  let pen = 0;
  const paths = buffer.getGlyphInfos().map(({ codepoint }, i) => {
    const path = `<path transform="translate(${pen} 0)" d="${font.glyphToPath(codepoint)}"/>`;
    pen += positions[i]!.xAdvance;
    return path;
  });
  const scale = size / unitsPerEm;
  return {
    markup: paths.join(''),
    transform: `translate(${x} ${y}) scale(${scale} ${-scale})`,
    width: pen * scale,
  };
}
