import { Dictionary } from './Dictionary';
import { conjugateJapanese } from './inflect';
import { loadPackage, packagePath, readSystemFile } from './packages';

interface Tokenizer {
  token_info_dictionary: {
    /** Words by spelling: places of their entries. */
    target_map: Record<string, number[]>;
    getFeatures(place: string): string;
  };
}

interface Kuromoji {
  builder(options: { dicPath: string }): {
    build(done: (error: Error | null, result: Tokenizer) => void): void;
  };
}

/** Marks of the dictionary: out of use or misspelt; vulgar, derogatory or discriminating. */
const DEAD = /\((arch|obs|obsc|ok|ik|rare)\)/;
const RUDE = /\((vulg|derog|sens|X)\)/;
/** "(v1,vt)" or "(v5m,vt)". */
const VERB = /\((?:[\w-]+,)*v([15])/;

/** "罪 [つみ] /(n) (1) crime/sin/(n) (2) penalty/(P)/". A word without kanji has no reading in brackets. */
export function readJapanese(): Dictionary {
  const dictionary = new Dictionary('ja');
  const text = new TextDecoder('euc-jp').decode(readSystemFile('edict/edict', 'edict'));
  const rude = new Set<string>();
  for (const [, spelling, reading = spelling!, senses] of text.matchAll(/^(\S+) (?:\[(\S+)\] )?\/(.*)$/gm)) {
    // Loan words belong to the other kana and stay out.
    if (!/^[ぁ-ん]+$/.test(reading)) continue;
    const firstSense = senses!.split('(2)')[0]!;
    if (RUDE.test(firstSense)) {
      rude.add(reading);
    } else if (!DEAD.test(firstSense)) {
      const verbClass = VERB.exec(firstSense)?.[1];
      dictionary.add(reading, verbClass ? conjugateJapanese(reading, verbClass === '1') : []);
      if (senses!.endsWith('(P)/')) dictionary.commonWords.add(reading);
    }
  }
  // Many words sound alike: a reading is harmless when a common word has it too.
  for (const reading of rude) if (!dictionary.commonWords.has(reading)) dictionary.rudeWords.add(reading);
  return dictionary;
}

const toHiragana = (katakana: string) =>
  katakana.replace(/[ァ-ヶ]/g, (kana) => String.fromCharCode(kana.charCodeAt(0) - 0x60));

/** The readings that a tokenizer of newspapers knows, less the names. */
export async function readSeenReadings(): Promise<string[]> {
  const { builder } = loadPackage<Kuromoji>('kuromoji');
  const { token_info_dictionary: entries } = await new Promise<Tokenizer>((done, fail) => {
    builder({ dicPath: packagePath('kuromoji/dict') }).build((error, tokenizer) =>
      error ? fail(error) : done(tokenizer),
    );
  });
  return Object.values(entries.target_map)
    .flat()
    .flatMap((place) => {
      const [, , kind, , , , , , reading] = entries.getFeatures(String(place)).split(',');
      return reading && kind !== '固有名詞' ? toHiragana(reading) : [];
    });
}
