import type { LanguageCode } from '../languages';

/** Block lists of others hold them for their second meanings, or as mild scolding; a player means no harm with them. */
const HARMLESS: Record<LanguageCode, string> = {
  en: `booty bung chug cocky diddle dumb gables geez hobo idiot jeez jig loser lowlife nip pansy playboy pollock puke
    puss reefer scat skeet snatch spit spunk spunky stupid suck sucker swinger tang topless vomit welfare yank`,
  fr: `abruti bouffon bourre bourree choper coche crisse crosse crotte debile degager enflure fesse folle fourrer fumier
    gerber gosse gourde gueule magot minou minus morue mouille nase ordure pedale peter pipe plouc pomper pourrir queue raclure
    raton retard tater tocard trainee vaurien`,
  de: 'eichel lümmel nackt rosette schwanz',
  es: `bolas bollo bruta colon concha coso idiota imbecil leches lerdo maldito manchas orina paja patan pelele pelotas pito
    pistola raja seno senos tarado tonga tordo traga vete zoquete`,
  it: `balle cesso cretina cretino cristo dio falli fallo fesso idiota infame madonna monta musso palle pisello pompa scema scemi
    scemo vacca`,
  nl: 'asbak balen borst del dombo engerd griet hol klooien naakt schoft spuiten watje wippen',
  ru: 'фига хрен',
  ja: '',
};

export function listHarmless(language: LanguageCode): Set<string> {
  return new Set(HARMLESS[language].split(/\s+/));
}
