import { loadPackage, packagePath } from './packages';

interface Tokenizer {
  token_info_dictionary: {
    /** Words by spelling: places of their entries. */
    target_map: Record<string, number[]>;
    dictionary: { getShort(place: number): number };
    getFeatures(place: string): string;
  };
}

interface Kuromoji {
  builder(options: { dicPath: string }): {
    build(done: (error: Error | null, result: Tokenizer) => void): void;
  };
}

/** An entry begins with two numbers of its neighbours; then follows its cost, which is low for common words. */
const COST_OFFSET = 4;
const COMMON_NOUN = 5500;
const NOUN_KINDS = new Set(['一般', 'サ変接続', '形容動詞語幹', '副詞可能']);

const toHiragana = (katakana: string) =>
  katakana.replace(/[ァ-ヶ]/g, (kana) => String.fromCharCode(kana.charCodeAt(0) - 0x60));

/** Readings of nouns, verbs and adjectives. Loan words belong to the other kana and stay out. */
export async function readJapanese(): Promise<Set<string>> {
  const { builder } = loadPackage<Kuromoji>('kuromoji');
  const { token_info_dictionary: entries } = await new Promise<Tokenizer>((done, fail) => {
    builder({ dicPath: packagePath('kuromoji/dict') }).build((error, tokenizer) =>
      error ? fail(error) : done(tokenizer),
    );
  });
  const found = new Set<string>();
  for (const place of Object.values(entries.target_map).flat()) {
    const [spelling, wordClass, kind, , , , form, , reading] = entries.getFeatures(String(place)).split(',');
    if (!reading || /[ァ-ヶー]/.test(spelling!)) continue;
    const isNoun = wordClass === '名詞' && NOUN_KINDS.has(kind!);
    const isCommon = entries.dictionary.getShort(place + COST_OFFSET) <= COMMON_NOUN;
    const isVerb = ['動詞', '形容詞'].includes(wordClass!) && kind === '自立' && form === '基本形';
    if ((isNoun && isCommon) || (isVerb && reading.length <= 4)) found.add(toHiragana(reading));
  }
  return found;
}
