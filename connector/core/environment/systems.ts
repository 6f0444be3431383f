/**
 * Names the operating systems and languages that the connector tells apart, and cuts a browser's
 * locale down to a language code. A code that LANGUAGES does not list is returned as it is.
 */
export const SYSTEMS = {
  OS_UNKNOWN: 'Unknown',
  OS_WINDOWS: 'Windows',
  OS_IOS: 'iOS',
  OS_OSX: 'OS X',
  OS_UNIX: 'Unix',
  OS_ANDROID: 'Android',
  OS_LINUX: 'Linux',
} as const;

export type System = (typeof SYSTEMS)[keyof typeof SYSTEMS];

export const LANGUAGES = {
  LANGUAGE_ENGLISH: 'en',
  LANGUAGE_CHINESE: 'zh',
  LANGUAGE_FRENCH: 'fr',
  LANGUAGE_ITALIAN: 'it',
  LANGUAGE_GERMAN: 'de',
  LANGUAGE_SPANISH: 'es',
  LANGUAGE_DUTCH: 'nl',
  LANGUAGE_RUSSIAN: 'ru',
  LANGUAGE_KOREAN: 'ko',
  LANGUAGE_JAPANESE: 'ja',
  LANGUAGE_HUNGARIAN: 'hu',
  LANGUAGE_PORTUGUESE: 'pt',
  LANGUAGE_ARABIC: 'ar',
  LANGUAGE_NORWEGIAN: 'no',
  LANGUAGE_POLISH: 'pl',
  LANGUAGE_LATVIAN: 'lv',
  LANGUAGE_TURKISH: 'tr',
} as const;

/** Browsers name the country too, as in "de-DE", and Android may write "de_DE". */
export function readLanguage(locale: string): string {
  // Both "pt-BR" and "pt_BR" give "pt"; "du-NL" is cut to "du" and then becomes "nl".
  const language = locale.split(/[-_]/)[0]!.toLowerCase();
  return language === 'du' ? LANGUAGES.LANGUAGE_DUTCH : language;
}
