import { readJapaneseOfCode } from '../packer/codeTexts';
import { listCharacters } from '../packer/fonts';
import { hasGlyph } from '../packer/typeface';
import type { Inventory } from './inventory';

/** Drawn as no letter: line breaks, and blanks that only part words. */
const UNDRAWN = /\s/;

/** Each character of each text must be in the fonts of its language: another font, or nothing, would show in its place. */
export function checkCharacters(inventory: Inventory, languages: readonly string[]): string[] {
  const faults: string[] = [];
  for (const language of languages) {
    const known = listKnown(inventory, language);
    const used = new Map(language === 'ja' ? readJapaneseOfCode() : []);
    for (const { path, texts } of inventory.folders.values()) {
      for (const text of Object.values(texts.get(language)?.texts ?? {})) {
        for (const character of String(text)) used.set(character, `${path}/texts/${language}.json`);
      }
    }
    for (const [character, place] of used) {
      if (!UNDRAWN.test(character) && !(known.has(character) && hasGlyph(character))) {
        faults.push(`${place}: no font of "${language}" has "${character}"`);
      }
    }
  }
  return faults;
}

/** The font of all languages, and the one that only this language loads. */
function listKnown({ folders }: Inventory, language: string): Set<string> {
  const fonts = [...folders.values()].flatMap(({ files }) =>
    ['basefont_ttf', `font_${language}`].flatMap((key) => files.get(key)?.recipe ?? []),
  );
  return new Set(fonts.map((recipe) => listCharacters(recipe, folders)).join(''));
}
