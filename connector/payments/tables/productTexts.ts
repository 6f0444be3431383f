/*
 * Builds the titles and descriptions of the built-in products in eight languages. Each text is
 * kept as one row with its translations side by side, and `describeProduct` picks a title row and
 * a content row by key, fills in the amount, splits both rows by language and joins them. The
 * position in a row is the only link between a text and its language.
 */
import type { Translations } from '../types';

/**
 * The order is part of the data below: moving, adding or removing a language means changing every
 * row of `TITLES` and `CONTENTS` in the same way.
 */
const LANGUAGES = ['en', 'fr', 'ru', 'de', 'es', 'it', 'ja', 'nl'];

/** One text in the order of `LANGUAGES`, parted by "|". */
function translate(row: string): Translations {
  // The separator cannot be escaped, so no text may contain "|" itself.
  const texts = row.split('|');
  // Nothing checks the number of texts. A row that is too short leaves its last languages
  // undefined, which the `!` hides from the compiler, and surplus texts are ignored. For `ruby`,
  // index 2 is "1 рубин" and lands under `ru`.
  return Object.fromEntries(LANGUAGES.map((language, index) => [language, texts[index]!]));
}

/**
 * Each row needs eight texts in the order of `LANGUAGES`. The titles stand alone as well as before
 * " - " in a description, so they carry no closing punctuation.
 */
const TITLES = {
  ruby: '1 ruby|1 rubis|1 рубин|1 Rubin|1 rubí|1 rubino|ルビー1個|1 robijn',
  stack:
    'Stack of gold|Pile d’or|Стопка золота|Goldstapel|Pila de oro|Pila d’oro|ひとつかみのゴールド|Stapel goud',
  pile: 'Pile of gold|Tas d’or|Горка золота|Goldhaufen|Montón de oro|Mucchio d’oro|ゴールドの小山|Hoopje goud',
  heap: 'Heap of gold|Monceau d’or|Груда золота|Goldhügel|Gran montón de oro|Cumulo d’oro|山盛りのゴールド|Hoop goud',
  mountain:
    'Mountain of gold|Montagne d’or|Гора золота|Goldberg|Montaña de oro|Montagna d’oro|ゴールドの大山|Berg goud',
  treasure:
    'Gold treasure|Trésor d’or|Золотой клад|Goldschatz|Tesoro de oro|Tesoro d’oro|黄金の財宝|Goudschat',
  starterPack:
    'Starter pack|Pack de départ|Стартовый набор|Starterpaket|Paquete inicial|Pacchetto iniziale|スターターパック|Startpakket',
  superPack:
    'Super pack|Super pack|Супернабор|Superpaket|Superpaquete|Super pacchetto|スーパーパック|Superpakket',
  megaPack: 'Mega pack|Méga pack|Меганабор|Megapaket|Megapaquete|Mega pacchetto|メガパック|Megapakket',
  noAds:
    'Disable ads|Supprimer les pubs|Отключить рекламу|Werbung ausschalten|Quitar anuncios|Rimuovi pubblicità|広告を非表示|Reclame uitzetten',
  mini: 'Mini bundle|Mini-lot|Мини-комплект|Mini-Set|Minilote|Mini kit|ミニセット|Minibundel',
  small:
    'Small bundle|Petit lot|Малый комплект|Kleines Set|Lote pequeño|Kit piccolo|スモールセット|Kleine bundel',
  starter:
    'Starter bundle|Lot de départ|Стартовый комплект|Starter-Set|Lote inicial|Kit iniziale|スターターセット|Startbundel',
  basic:
    'Basic bundle|Lot de base|Базовый комплект|Basis-Set|Lote básico|Kit base|ベーシックセット|Basisbundel',
  bonus: 'Bonus bundle|Lot bonus|Бонусный комплект|Bonus-Set|Lote extra|Kit bonus|ボーナスセット|Bonusbundel',
  value:
    'Value bundle|Lot avantage|Выгодный комплект|Spar-Set|Lote ahorro|Kit convenienza|お得セット|Voordeelbundel',
  plus: 'Plus bundle|Lot plus|Комплект «Плюс»|Plus-Set|Lote plus|Kit plus|プラスセット|Plusbundel',
  great:
    'Great bundle|Lot génial|Отличный комплект|Top-Set|Lote genial|Kit fantastico|グレートセット|Topbundel',
  super: 'Super bundle|Super lot|Суперкомплект|Super-Set|Superlote|Super kit|スーパーセット|Superbundel',
  big: 'Big bundle|Gros lot|Большой комплект|Großes Set|Lote grande|Kit grande|ビッグセット|Grote bundel',
  mega: 'Mega bundle|Méga lot|Мегакомплект|Mega-Set|Megalote|Mega kit|メガセット|Megabundel',
  grand:
    'Grand bundle|Lot géant|Огромный комплект|Riesen-Set|Lote gigante|Kit gigante|グランドセット|Reuzenbundel',
  premium:
    'Premium bundle|Lot premium|Премиум-комплект|Premium-Set|Lote Premium|Kit premium|プレミアムセット|Premiumbundel',
  elite:
    'Elite bundle|Lot d’élite|Элитный комплект|Elite-Set|Lote de élite|Kit élite|エリートセット|Elitebundel',
  ultimate:
    'Ultimate bundle|Lot ultime|Королевский комплект|Ultimatives Set|Lote definitivo|Kit supremo|アルティメットセット|Ultieme bundel',
  trialPremium:
    'Premium subscription 1 day trial|Abonnement Premium, 1 jour d’essai|Премиум-подписка, 1 день бесплатно|Premium-Abo, 1 Tag gratis|Suscripción Premium, 1 día de prueba|Abbonamento Premium, 1 giorno di prova|プレミアム会員（1日間無料）|Premium-abonnement, 1 dag gratis',
  monthlyPremium:
    'Monthly premium|Premium mensuel|Премиум на месяц|Premium-Monatsabo|Premium mensual|Premium mensile|月額プレミアム|Premium per maand',
  smallPiggy:
    'Small piggy bank|Petite tirelire|Малая копилка|Kleines Sparschwein|Hucha pequeña|Salvadanaio piccolo|小さな貯金箱|Klein spaarvarken',
  mediumPiggy:
    'Medium piggy bank|Tirelire moyenne|Средняя копилка|Mittleres Sparschwein|Hucha mediana|Salvadanaio medio|中くらいの貯金箱|Middelgroot spaarvarken',
  largePiggy:
    'Large piggy bank|Grande tirelire|Большая копилка|Großes Sparschwein|Hucha grande|Salvadanaio grande|大きな貯金箱|Groot spaarvarken',
  hugePiggy:
    'Huge piggy bank|Tirelire géante|Огромная копилка|Riesiges Sparschwein|Hucha enorme|Salvadanaio enorme|特大の貯金箱|Enorm spaarvarken',
};

/** "#" stands for the amount. */
const CONTENTS = {
  gold: '# gold!|# pièces d’or !|# золота!|# Gold!|¡# de oro!|# monete d’oro!|#ゴールド！|# goud!',
  test: 'a test purchase!|un achat test !|пробная покупка!|ein Testkauf!|¡una compra de prueba!|un acquisto di prova!|テスト購入！|een testaankoop!',
  kit: 'gold and boosters!|de l’or et des bonus !|золото и бустеры!|Gold und Booster!|¡oro y potenciadores!|oro e potenziamenti!|ゴールドとブースター！|goud en boosters!',
  noAds:
    'play without ad breaks!|joue sans coupures publicitaires !|играй без рекламных пауз!|spiele ohne Werbepausen!|¡juega sin pausas publicitarias!|gioca senza interruzioni!|広告に邪魔されずにプレイ！|speel zonder reclamepauzes!',
  premium:
    'a reward every day!|une récompense chaque jour !|награда каждый день!|jeden Tag eine Belohnung!|¡una recompensa cada día!|un premio ogni giorno!|毎日ごほうび！|elke dag een beloning!',
  savings:
    'all the gold you have saved!|tout l’or que tu as économisé !|всё накопленное золото!|dein ganzes gespartes Gold!|¡todo el oro que has ahorrado!|tutto l’oro che hai messo da parte!|貯めたゴールドをまるごと！|al je gespaarde goud!',
};

/**
 * Derived from the table, so a new row is at once a valid key, and removing or renaming one makes
 * the compiler point out the products that still use it.
 */
export type TitleKey = keyof typeof TITLES;
/**
 * Kept apart from `TitleKey` although both have `noAds`: the title names the product, the content
 * says what the player gets.
 */
export type ContentKey = keyof typeof CONTENTS;

/** "Stack of gold", and "Stack of gold - 500 gold!". */
export function describeProduct(titleKey: TitleKey, contentKey: ContentKey, amount?: number) {
  // `translate` makes a new object on each call, so the loop below can change `description`
  // without touching the tables or another product's texts.
  const title = translate(TITLES[titleKey]);
  // The amount goes in before the row is split, so one replacement serves all languages, and the
  // `g` flag is needed to reach beyond the first. Digits are not grouped: 25000 stays "25000".
  // Rows without "#" need no amount, but `gold` without one would read "undefined gold!".
  const description = translate(CONTENTS[contentKey].replace(/#/g, String(amount)));
  // For `stack`, `gold` and 500 the Russian entry goes from "500 золота!" to "Стопка золота - 500
  // золота!". The title is left as it was and is returned separately.
  for (const language of LANGUAGES) description[language] = `${title[language]} - ${description[language]}`;
  return { title, description };
}
