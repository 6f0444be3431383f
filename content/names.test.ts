/*
 * Checks that a thing named in several windows bears one name in each language. As the module
 * loads, the text files of the bundles are merged into one dictionary per language, before any
 * test runs. Each row of `things` then becomes a test that gathers its texts language by language,
 * from the dictionary or from a product's titles, and compares them without exclamation marks or
 * extra spaces.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { basename } from 'node:path';
import { expect, test } from 'vitest';
import { builtInProducts } from '../connector/payments/tables/products';
import type { Translations } from '../connector/payments/types';

type Dictionary = Record<string, unknown>;

/** By language, the texts of all bundles. */
const dictionaries: Record<string, Dictionary> = {};
for (const file of readdirSync('content/bundles', { recursive: true, encoding: 'utf8' })) {
  // Either slash will do, since Windows gives paths with backslashes. The file needs a folder
  // above `texts`, as in `shop/texts/en.json`, and a name of letters, digits and underscores
  // alone.
  if (!/[\\/]texts[\\/]\w+\.json$/.test(file)) continue;
  const texts = JSON.parse(readFileSync(`content/bundles/${file}`, 'utf8')) as Dictionary;
  const language = basename(file, '.json');
  // Bundles add up: where two hold the same key, the file read later wins. For a language's first
  // file the old dictionary is undefined, which spreads to nothing.
  dictionaries[language] = { ...dictionaries[language], ...texts };
}

const titleOf = (itemId: string) => (builtInProducts[itemId] as { title: Translations }).title;
/** A title may exclaim what a button only says. */
const toName = (text: unknown) =>
  String(text)
    .replace(/[\s!¡！]+/g, ' ')
    .trim();

/** What has a text in several places: the keys of the texts, or a product's titles. */
const things: [thing: string, ...texts: (string | Translations)[]][] = [
  ['the starter pack', 'StarterPack0.Title', titleOf('starterPack0')],
  ['the super pack', 'StarterPack1.Title', titleOf('starterPack')],
  ['the mega pack', 'StarterPack2.Title', titleOf('starterPack2')],
  ['the sticker shop', 'StickersShopWindow.Title', 'StickersShop.title'],
  ['the butterfly cup', 'Missions.KingsCup.Title', 'KingsCupRulesWindow.title'],
  ['the daily cup', 'Cups.daily.title', 'DailyCupRulesWindow.title'],
  ['the piggy bank', 'PiggyBankWindow.Title', 'PiggyBankRulesWindow.title', 'OldPiggyBankWindow.Title'],
  ['the support', 'SupportButton', 'ChatTitle'],
  ['to play', 'Play', 'MigrationNoticeWindow.play', 'KingsCupStartWindow.Button.NotReady'],
  ['to claim', 'Claim', 'WeeklyGoals.Claim', 'Claim.Button'],
  ['to continue', 'Continue', 'StickersBookTransitionWindow.continue'],
  [
    'a lost connection',
    'InternetConnectionError',
    'AdError.NoInternetTitle',
    'PurchaseError.NotConnectedTitle',
  ],
];
test.each(things)('%s has one name, whichever window tells it', (_thing, ...texts) => {
  for (const [language, dictionary] of Object.entries(dictionaries)) {
    // A dotted key such as `Cups.daily.title` is looked up whole, not as a path. A text absent in
    // one place becomes the word "undefined" and so differs from the others.
    const names = texts.map((text) => toName(typeof text === 'string' ? dictionary[text] : text[language]));
    // The set folds equal names into one: "Play!" and "Play" leave one entry and pass, while a
    // differing third text adds an entry and fails. The language stands in front so that a failure
    // shows where it happened.
    expect([language, ...new Set(names)]).toEqual([language, names[0]]);
  }
});
