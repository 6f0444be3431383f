/** Signs and pictures that the support's database cannot hold. */
const UNSUPPORTED = /[\u2011-\u27BF\uE000-\uF8FF\u{1F000}-\u{1F7FF}\u{1F910}-\u{1F9FF}]/gu;

/** Keyboards of phones put in many of those by themselves: what stands for them, and the plain sign that is sent. */
const PLAIN_SIGNS: [signs: RegExp, plain: string][] = [
  [/[‑‒–—―−]/g, '-'],
  [/[‘’‚‛′‹›]/g, "'"],
  [/[“”„‟″]/g, '"'],
  [/\u202F/g, ' '],
  [/…/g, '...'],
  [/•/g, '*'],
  [/€/g, 'EUR'],
  [/₽/g, 'RUB'],
  [/№/g, 'No.'],
  [/™/g, 'TM'],
];

export function cleanMessage(text: string): string {
  let clean = text.trim().replace(/[\r\n]/g, '');
  for (const [signs, plain] of PLAIN_SIGNS) clean = clean.replace(signs, plain);
  return clean.replace(UNSUPPORTED, '\uFFFD');
}
