/** What a word ends in, and the endings that replace this in its other forms; "-" is none. */
type Rule = [ending: RegExp, endings: string];

/** Regular forms, without accents. They make more than there are, so a dictionary or a count must confirm each. */
const RULES = {
  en: [
    [/(?<![sxz]|[cs]h)$/, 's'],
    [/(?<=[sxzo]|[cs]h)$/, 'es'],
    [/(?<=[^aeiou])y$/, 'ies ied ier iest'],
    [/e$/, 'ed ing er est'],
    [/(?<=[^aeiou]{2}|[aeiou]{2}[^aeiou]|[wxy]|[aeiou].+[aeiou][^aeiou])$/, 'ed ing er est'],
    [/(?<![aeiou])([aeiou])([bdgklmnprt])$/, '$1$2$2ed $1$2$2ing $1$2$2er $1$2$2est'],
    [/fe?$/, 'ves'],
  ],
  de: [
    [/$/, 'e en er es em n s ern ere ste'],
    [/e?n$/, '- e st t te ten test tet est et ete'],
    [/a(u?[^aeiouäöü]+)$/, 'ä$1e ä$1er ä$1en ä$1ere ä$1te ä$1ste ä$1este'],
    [/o([^aeiouäöü]+)$/, 'ö$1e ö$1er ö$1en ö$1ere ö$1te ö$1ste ö$1este'],
    [/u([^aeiouäöü]+)$/, 'ü$1e ü$1er ü$1en ü$1ere ü$1te ü$1ste ü$1este'],
  ],
  it: [
    [/o$/, 'i a e'],
    [/a$/, 'e'],
    [/e$/, 'i'],
    [/io$/, 'i'],
    [/([cg])[oa]$/, '$1hi $1he'],
    [/(?<=[aei]r)e$/, '- si mi ti ci vi ne lo la li le'],
    [/are$/, 'o i a ano ate iamo ava avo ato ata ati ando ai'],
  ],
} satisfies Record<string, Rule[]>;

export type InflectedLanguage = keyof typeof RULES;

export function guessForms(base: string, language: InflectedLanguage): string[] {
  return RULES[language]
    .filter(([ending]) => ending.test(base))
    .flatMap(([ending, endings]) =>
      endings.split(/\s+/).map((other) => base.replace(ending, other.replace('-', ''))),
    );
}

type PronounLanguage = 'es' | 'it';

const PRONOUNS: Record<PronounLanguage, string[]> = {
  es: ['me', 'te', 'se', 'lo', 'la', 'le', 'nos', 'los', 'las', 'les'],
  it: ['mi', 'ti', 'si', 'lo', 'la', 'li', 'le', 'ci', 'vi', 'ne'],
};

/** Commands that the infinitive doesn't tell. */
const COMMANDS: Record<PronounLanguage, Record<string, string>> = {
  es: {
    decir: 'di',
    hacer: 'haz',
    ir: 've',
    jugar: 'juega',
    poner: 'pon',
    salir: 'sal',
    tener: 'ten',
    venir: 'ven',
  },
  it: {
    andare: 'va',
    bere: 'bevi',
    dare: 'da',
    dire: 'di',
    fare: 'fa',
    porre: 'poni',
    sedere: 'siedi',
    stare: 'sta',
    tenere: 'tieni',
    trarre: 'trai',
  },
};

/** In many verbs the stem changes when it bears the stress, as in "mover" and "mueve", or grows, as in "finisci". */
const STRESSED: Record<PronounLanguage, [vowel: RegExp, changed: string][]> = {
  es: [
    [/e(?=[^aeiou]+$)/, 'ie'],
    [/e(?=[^aeiou]+$)/, 'i'],
    [/o(?=[^aeiou]+$)/, 'ue'],
  ],
  it: [[/$/, 'isc']],
};

/** None for "condurre", whose stem the infinitive doesn't show. */
function findCommand(infinitive: string, language: PronounLanguage, isWord: (word: string) => boolean) {
  const command = COMMANDS[language][infinitive];
  const [, stem, vowel] = /^(.+)([aei])re?$/.exec(infinitive) ?? [];
  if (command || !stem) return command;
  const ending = vowel === 'a' ? 'a' : language === 'es' ? 'e' : 'i';
  const stressed = STRESSED[language].map(([vowel, changed]) => stem.replace(vowel, changed));
  return (stressed.find((other) => other !== stem && isWord(other + ending)) ?? stem) + ending;
}

/**
 * "irse" and "dalo", "farlo" and "dammi": a verb is written as one word with the pronouns behind it, and no list has
 * these. `isWord` knows the other forms of the verb.
 */
export function joinPronouns(
  infinitive: string,
  language: PronounLanguage,
  isWord: (word: string) => boolean,
): string[] {
  const command = findCommand(infinitive, language, isWord);
  // "da" and "mi" are "dammi".
  const isDoubled = language === 'it' && /^(.|st)a$|^di$/.test(command ?? '');
  return PRONOUNS[language].flatMap((pronoun) => [
    // "porre" and "lo" are "porlo".
    infinitive.replace(/r?re$/, 'r') + pronoun,
    ...(command ? [command + (isDoubled ? pronoun[0] : '') + pronoun] : []),
  ]);
}

/** The last kana of a verb, and how it sounds before the "ta" and "te" of its past. */
const JAPANESE_PAST: Record<string, string> = {
  う: 'った って',
  つ: 'った って',
  る: 'った って',
  く: 'いた いて',
  ぐ: 'いだ いで',
  す: 'した して',
  ぬ: 'んだ んで',
  ぶ: 'んだ んで',
  む: 'んだ んで',
};

/** "のむ": "のんだ" and "のんで". Verbs of one step, such as "みる", only lose their end. */
export function conjugateJapanese(verb: string, hasOneStep: boolean): string[] {
  const ending = verb.slice(-1);
  const past = hasOneStep ? 'た て' : verb.endsWith('いく') ? 'った って' : JAPANESE_PAST[ending];
  return past?.split(' ').map((form) => verb.slice(0, -1) + form) ?? [];
}
