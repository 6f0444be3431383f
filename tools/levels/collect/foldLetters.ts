import type { LanguageCode } from '../languages';

const TILDE_KEPT = '\u0001';

/** A word as it stands on a wheel: without accents where printed crosswords have none. */
export function foldLetters(word: string, language: LanguageCode): string {
  const lower = word.toLowerCase();
  if (language === 'ja' || language === 'de') return lower;
  if (language === 'ru') return lower.replaceAll('ё', 'е');
  return lower
    .replaceAll('ñ', language === 'es' ? TILDE_KEPT : 'n')
    .replaceAll('œ', 'oe')
    .replaceAll('æ', 'ae')
    .replaceAll('ĳ', 'ij')
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .replaceAll(TILDE_KEPT, 'ñ');
}
