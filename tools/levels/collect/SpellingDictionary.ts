import { readText } from './packages';

interface Affix {
  isPrefix: boolean;
  strip: string;
  add: string;
  condition: RegExp;
  /** Flags of the affixes that may follow it. */
  flags: string[];
}

export interface Stem {
  word: string;
  flags: string[];
}

function applyAffix(word: string, { isPrefix, strip, add, condition }: Affix): string[] {
  if (!(isPrefix ? word.startsWith(strip) : word.endsWith(strip)) || !condition.test(word)) return [];
  return [isPrefix ? add + word.slice(strip.length) : word.slice(0, word.length - strip.length) + add];
}

/** What a spelling checker reads: stems with flags, and for each flag the endings and beginnings that a word takes. */
export class SpellingDictionary {
  private readonly affixes = new Map<string, Affix[]>();
  private readonly hasLongFlags: boolean;

  /** `unwanted`: flags of stems and affixes that make no word of their own. */
  constructor(
    private readonly name: string,
    private readonly unwanted: readonly string[] = [],
  ) {
    const rules = readText(`${name}/index.aff`);
    this.hasLongFlags = /^FLAG long/m.test(rules);
    // Such as "SFX Aa 0 e [^e]". The heading of a flag's lines has "Y" or "N" in the third place.
    for (const [, kind, flag, strip, add, condition] of rules.matchAll(
      /^([SP]FX) +(\S+) +(?![YN] )(\S+)[ \t]+(\S+)(?:[ \t]+(\S+))?/gm,
    )) {
      const [letters = '', marks = ''] = add!.split('/');
      const flags = this.splitFlags(marks);
      // "l'" and "qu'" are words before a word.
      if (this.isUnwanted(flags) || letters.endsWith("'")) continue;
      const isPrefix = kind === 'PFX';
      const affix = {
        isPrefix,
        strip: strip === '0' ? '' : strip!,
        add: letters === '0' ? '' : letters,
        condition: new RegExp(isPrefix ? `^${condition ?? ''}` : `${condition ?? ''}$`),
        flags,
      };
      this.affixes.set(flag!, [...(this.affixes.get(flag!) ?? []), affix]);
    }
  }

  private splitFlags(marks: string): string[] {
    return this.hasLongFlags ? (marks.match(/../g) ?? []) : [...marks];
  }

  private isUnwanted(flags: readonly string[]): boolean {
    return flags.some((flag) => this.unwanted.includes(flag));
  }

  /** Less the names, which have a capital letter, and the abbreviations, which have no vowel. */
  *listStems(): Generator<Stem> {
    for (const line of readText(`${this.name}/index.dic`).split('\n')) {
      const [word = '', marks = ''] = line.split('\t')[0]!.trim().split('/');
      const flags = this.splitFlags(marks);
      // "auto's" is a word, "pc'tje" is none.
      const [beforeApostrophe = ''] = word.normalize('NFD').split("'");
      const isWord = word === word.toLowerCase() && /.[aeiouyĳœ]|[aeiouyĳœ]./.test(beforeApostrophe);
      if (isWord && !this.isUnwanted(flags)) yield { word, flags };
    }
  }

  /** The word with an ending or two, and the same with a beginning. */
  listForms({ word, flags }: Stem): string[] {
    const listAffixes = (flags: readonly string[], isPrefix: boolean) =>
      flags.flatMap((flag) => this.affixes.get(flag) ?? []).filter((affix) => affix.isPrefix === isPrefix);
    const end = (form: string, flags: readonly string[]): string[] =>
      listAffixes(flags, false).flatMap((ending) =>
        applyAffix(form, ending).flatMap((longer) => [longer, ...end(longer, ending.flags)]),
      );
    const begun = listAffixes(flags, true).flatMap((beginning) =>
      applyAffix(word, beginning).flatMap((longer) => [
        longer,
        ...end(longer, [...flags, ...beginning.flags]),
      ]),
    );
    return [...end(word, flags), ...begun];
  }
}
