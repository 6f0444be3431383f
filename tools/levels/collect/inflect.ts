/** What a word ends in, and the endings that replace this in its other forms; "-" is none. */
type Rule = [ending: RegExp, endings: string];

const SPANISH_AR = `o as a amos ais an e es emos eis en aba abas aban aste aron ara aras aran are ares aren aria ase ases
  asen ad ado ada ados adas ando arse arme arte arlo arla arle`;
const SPANISH_ER =
  'o es e en a as amos ais an ia ias ian i iste io imos ieron iera iese ido ida idos idas iendo';
const FRENCH_ER = `e es ent ons ez ais ait aient ions iez ai as a ames at ates erent erai eras era erons erez eront erais
  erait asse ant ee ees`;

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
  fr: [
    [/$/, 's'],
    [/(?<=u)$/, 'x'],
    [/(?<=[deiu]|ant|[ai]l|[ai]n|[aio]s|rt)$/, 'e es'],
    [/(on|en|el|et)$/, '$1ne $1nes $1le $1les $1te $1tes'],
    [/al$/, 'aux'],
    [/eu[rx]$/, 'euse euses'],
    [/f$/, 've ves'],
    [/er$/, `${FRENCH_ER} ere eres`],
    [/ger$/, 'gea geai geas geais geait geant geons'],
    [/ir$/, 'i ie is ies it ira irai iras irez irons iront irait irais irent isse isses issez issent issait'],
    [/re$/, '- s e es ent ons ez ais ait ant u ue us ues ra rai ras rez rons ront rait rais'],
  ],
  es: [
    [/(?<=[aeiou])$/, 's'],
    [/(?<![aeoz])$/, 'es'],
    [/z$/, 'ces'],
    [/o$/, 'a as'],
    [/(?<=on|or)$/, 'a as'],
    [/ar$/, SPANISH_AR],
    [/gar$/, 'gue gues guen guemos'],
    [/car$/, 'que ques quen quemos'],
    [/zar$/, 'ce ces cen cemos'],
    [/er$/, `${SPANISH_ER} emos eis ed era eras eran ere eria erse erme erte erlo erla erle`],
    [/ir$/, `${SPANISH_ER} is id ira iras iran ire iria irse irme irte irlo irla irle`],
  ],
  de: [
    [/$/, 'e en er es em n s ern ere ste'],
    [/e?n$/, '- e st t te ten test tet est et ete'],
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
