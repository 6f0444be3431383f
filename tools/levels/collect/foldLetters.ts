import type { LanguageCode } from '../languages';

const TILDE_KEPT = '\u0001';

/** A word as it stands on a wheel: without accents where printed crosswords have none. */
export function foldLetters(word: string, language: LanguageCode): string {
  const lower = word.toLowerCase();
  if (language === 'ja') return lower;
  // The wheel shows capital letters, and "Fuß" is written "FUSS" in these.
  if (language === 'de') return lower.replaceAll('ß', 'ss');
  if (language === 'ru') return lower.replaceAll('ё', 'е');
  // Several babies are "baby's" in Dutch.
  return (language === 'nl' ? lower.replaceAll("'", '') : lower)
    .replaceAll('ñ', language === 'es' ? TILDE_KEPT : 'n')
    .replaceAll('œ', 'oe')
    .replaceAll('æ', 'ae')
    .replaceAll('ĳ', 'ij')
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .replaceAll(TILDE_KEPT, 'ñ');
}
