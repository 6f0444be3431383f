/*
 * Holds the translations of each bundle against its English texts, by key and by marks, and then
 * compares bundles that use the same key. Everything works on the dictionaries in the inventory's
 * folders, and each fault names the file to edit.
 */
import type { Inventory } from './inventory';

/**
 * Sorted, because a translation may change the order of words: "%{n} of %{max}" and "%{max}: %{n}"
 * both give "%{max} %{n}". Repeats stay, so a mark used twice must appear twice.
 */
const placeholders = (text: string) =>
  [...text.matchAll(/%\{\w+\}|<\/?em>|\$\$|@@/g)].map(String).sort().join(' ');

/** Each text in each language, with the same placeholders: a missing one is English in the middle of a Russian window. */
export function checkTexts(inventory: Inventory, languages: readonly string[]): string[] {
  const faults: string[] = [];
  for (const { path, texts } of inventory.folders.values()) {
    const english = texts.get('en');
    if (!english) {
      // A bundle without any texts is fine; only translations without English are a fault.
      if (texts.size) faults.push(`${path}/texts: en.json is missing, and the game falls back to it`);
      continue;
    }
    for (const language of languages) {
      // A language without a file counts as empty, so all its keys land in one line to translate.
      const other = texts.get(language)?.texts ?? {};
      const missing = Object.keys(english.texts).filter((key) => !(key in other));
      const unknown = Object.keys(other).filter((key) => !(key in english.texts));
      const file = `${path}/texts/${language}.json`;
      if (missing.length) faults.push(`${file}: translate ${missing.join(', ')}`);
      if (unknown.length) faults.push(`${file}: en.json has no ${unknown.join(', ')}`);
      for (const [key, text] of Object.entries(other)) {
        const wanted = placeholders(String(english.texts[key] ?? ''));
        // A key that English lacks is already reported as unknown, so its marks are not compared.
        if (key in english.texts && placeholders(String(text)) !== wanted) {
          faults.push(`${file}: "${key}" must hold the same marks as in English: ${wanted || 'none'}`);
        }
      }
    }
  }
  return [...faults, ...checkSharedKeys(inventory)];
}

/** The game knows a text by its key alone, so the bundle that came last would speak for all. */
function checkSharedKeys(inventory: Inventory): string[] {
  const faults: string[] = [];
  const known = new Map<string, { text: string; place: string }>();
  for (const { path, texts } of inventory.folders.values()) {
    for (const [language, dictionary] of texts) {
      const place = `${path}/texts/${language}.json`;
      for (const [key, text] of Object.entries(dictionary.texts)) {
        // The language is part of the key, so only texts of the same language are compared. The
        // first one met stays the measure, and equal wording in two bundles passes.
        const first = known.get(`${language} ${key}`);
        if (!first) known.set(`${language} ${key}`, { text: String(text), place });
        else if (first.text !== String(text)) {
          faults.push(`${place}: "${key}" must read as in ${first.place}: ${first.text}`);
        }
      }
    }
  }
  return faults;
}
