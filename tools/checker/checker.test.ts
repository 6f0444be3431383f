/*
 * Tests the checks of the content on small inventories made by hand, and findNeeds on single lines
 * of code. A test describes only the parts of a bundle that matter to it: `folder` adds the empty
 * rest, `dictionary` wraps the texts of one language, and a Map of such folders becomes the
 * Inventory that a check reads. Faults are mostly compared as whole lists, so their order counts
 * and an extra one fails the test.
 */
import { transform } from 'esbuild';
import { expect, test } from 'vitest';
import type { Folder } from '../packer/folders';
import { checkCharacters } from './characters';
import { findNeeds, type Need } from './code';
import { checkGoals } from './goals';
import { Inventory } from './inventory';
import { checkPrefab } from './prefabs';
import { checkSizes } from './sizes';
import { checkTexts } from './texts';

/**
 * Beside each line stands what findNeeds must read from it, in that order. A bundle may be named
 * in the code, as in `bundle: 'shop'`, or follow from the form alone: an icon with a `large`
 * picture is looked for in reward_icons. Property names turn into kinds, so `json` is listed under
 * `jsons`.
 */
const code: [line: string, needs: Need[]][] = [
  [
    "icon(vandrel.bundles.ui!.frames['coin'], bundles.ui?.frames.star)",
    [
      { what: 'resource', bundle: 'ui', kind: 'frames', key: 'coin' },
      { what: 'resource', bundle: 'ui', kind: 'frames', key: 'star' },
    ],
  ],
  [
    "const table = { bundle: 'shop', json: 'row' }",
    [{ what: 'resource', bundle: 'shop', kind: 'jsons', key: 'row' }],
  ],
  ["const icons = ['coin_icon_png'] // 'old_icon_png'", [{ what: 'key', key: 'coin_icon_png' }]],
  [
    "const booster = { icon: { large: 'bulb' } }",
    [{ what: 'resource', bundle: 'reward_icons', kind: 'frames', key: 'bulb' }],
  ],
  ["Messages.get('daysString', { day })", [{ what: 'text', key: 'daysString' }]],
  ["const title = 'Shop.Title'", [{ what: 'text', key: 'Shop.Title' }]],
  ["effects.fire('ui.window.open', this)", [{ what: 'effect', key: 'ui.window.open' }]],
  ["const miss = { sound: 'tile3.wrong' }", [{ what: 'effect', key: 'tile3.wrong' }]],
  ["spine.setAnimation(0, 'idle', true)", [{ what: 'animation', key: 'idle' }]],
];

test.each(code)('%s', async (line, needs) => {
  // findNeeds is given plain JavaScript. esbuild has by then removed the `!` of TypeScript and the
  // comment with 'old_icon_png', which therefore must not appear among the needs.
  expect(findNeeds((await transform(line, { loader: 'ts' })).code)).toEqual(needs);
});

function folder(name: string, parts: Partial<Folder>): [string, Folder] {
  // Made anew on each call, so no two folders share a Map.
  const empty = { settings: {}, pictures: new Map(), sizes: new Map(), data: new Map(), texts: new Map() };
  // `parts` is spread last and so replaces the empty defaults. The name serves as the path too,
  // which is why faults begin with, for example, shop/texts/de.json.
  return [name, { name, path: name, files: new Map(), ...empty, ...parts }];
}

const dictionary = (texts: Record<string, string>) => ({ file: '', texts });

test('a text that a language lacks, or that lost a placeholder, is found', () => {
  // German lacks Title altogether. Its Price is there, but without the %{price} that the English
  // text holds, so the player would not see the number.
  const texts = new Map([
    ['en', dictionary({ Title: 'Shop', Price: 'For %{price}' })],
    ['de', dictionary({ Price: 'Nur heute' })],
  ]);
  // Only the languages to be judged are passed. English is not among them, because it is what they
  // are measured by.
  expect(checkTexts(new Inventory(new Map([folder('shop', { texts })])), ['de'])).toEqual([
    'shop/texts/de.json: translate Title',
    'shop/texts/de.json: "Price" must hold the same marks as in English: %{price}',
  ]);
});

test('a text that two bundles know by one key reads alike in both', () => {
  // The bundles become window0 and window1, alike in English and different in Dutch. The first in
  // the Map sets the wording, so only window1 is reported.
  const bundles = [{ Exit: 'Stoppen' }, { Exit: 'Afsluiten' }].map((texts, index) =>
    folder(`window${index}`, {
      texts: new Map([
        ['en', dictionary({ Exit: 'Exit' })],
        ['nl', dictionary(texts)],
      ]),
    }),
  );
  expect(checkTexts(new Inventory(new Map(bundles)), ['nl'])).toEqual([
    'window1/texts/nl.json: "Exit" must read as in window0/texts/nl.json: Stoppen',
  ]);
});

test('a pressed button of another size is found', () => {
  // The widths agree and the heights differ by 4, so one differing side is enough. The names alone
  // tie the two pictures together: button_on_png takes the place of button_png.
  const sizes = new Map([
    ['button_png', { width: 90, height: 80 }],
    ['button_on_png', { width: 90, height: 76 }],
  ]);
  expect(checkSizes(new Inventory(new Map([folder('buttons', { sizes })])))).toEqual([
    'bundle buttons: "button_on_png" is 90 x 76, but takes the place of "button_png", 90 x 80',
  ]);
});

test('a weekly goal without texts, icon, event, reward or an id of its own is found', () => {
  const counted = { event: 'discover_word', reward: { hard: 5 } };
  // The first goal is complete and must not be reported. The second takes the id of the first and,
  // for its value "apple", lacks both the text and the icon. The third has an id of its own and a
  // name, but nothing else.
  const goals = [
    { ...counted, id: 1, name: 'FIND_WORDS', icon: 'words_png' },
    { ...counted, id: 1, name: 'EAT_FRUIT', icon: { apple: 'apple_png' }, param: 'fruit', values: ['apple'] },
    { id: 2, name: 'REST' },
  ];
  // The goals lie in one bundle, their icons and texts in another, so the check has to bring the
  // two together.
  const inventory = new Inventory(
    new Map([
      folder('weekly_goals_config', {
        data: new Map([['weekly_goals_config_words_json', { file: '', data: goals }]]),
      }),
      folder('weekly_goals', {
        pictures: new Map([['words_png', '']]) as never,
        texts: new Map([['en', dictionary({ 'WeeklyGoal.1.Title': 'Words: %{target}' })]]),
      }),
    ]),
  );
  // In the order of the table: three faults for EAT_FRUIT, four for REST and none for FIND_WORDS.
  expect(checkGoals(inventory)).toEqual([
    expect.stringMatching(/EAT_FRUIT: its id 1 is that of FIND_WORDS/),
    expect.stringMatching(/EAT_FRUIT: .*"WeeklyGoal.1.apple"/),
    expect.stringMatching(/EAT_FRUIT: .*"apple_png"/),
    expect.stringMatching(/REST: no event/),
    expect.stringMatching(/REST: it has no reward/),
    expect.stringMatching(/REST: .*"WeeklyGoal.2.Title"/),
    expect.stringMatching(/REST: it has no icon/),
  ]);
});

test('a prefab may only name what there is', () => {
  const data = new Map([
    ['hero_json', { file: '', data: { bones: [], animations: { idle: {} }, skins: {} } }],
  ]);
  const inventory = new Inventory(new Map([folder('hero', { data })]));
  // Component classes are given as a set of names, but primitives as source text, in which the
  // registration of a type has to be found.
  const names = { classes: new Set(['TableRow']), primitives: "registerPrimitive('spine')" };
  const src = { bundle: 'hero', json: 'hero_json' };
  // Right and wrong names stand side by side: TableRow, the type "spine" and the animation "idle"
  // exist, while "spnie", TabelRow and "jump" do not. An animation may be given as a plain string
  // or as an object with a name, and both forms are checked.
  const prefab = {
    type: 'spnie',
    components: { TableRow: {}, TabelRow: {} },
    children: [{ type: 'spine', src, animation: ['idle', { name: 'jump' }] }],
  };
  expect(checkPrefab(prefab, names, inventory)).toEqual([
    'a node has the type "spnie", which no code registers: it would be an empty node',
    'no component "TabelRow": write its class or correct the name',
    'the skeleton "hero_json" of the bundle "hero" has no animation "jump"',
  ]);
});

test('a character that no font of its language has is found, also in the texts of the code', () => {
  const texts = new Map([['de', dictionary({ Title: 'Größe ⁂' })]]);
  // The key matters: basefont_ttf is the font that counts for all languages. Its Latin script
  // covers "Größe" but not "⁂".
  const files = new Map([['basefont_ttf', { file: '', recipe: { weight: 800, scripts: ['latin'] } }]]);
  const inventory = new Inventory(new Map([folder('ui', { texts, files } as Partial<Folder>)]));
  // The blank between the two words is not reported, since characters that draw nothing are passed
  // over.
  expect(checkCharacters(inventory, ['de'])).toEqual(['ui/texts/de.json: no font of "de" has "⁂"']);
  // No folder here has Japanese texts, so what is found comes from the texts in the code alone.
  // Many characters may be missing from a Latin font, so the faults are joined and searched for
  // one of them.
  expect(checkCharacters(inventory, ['ja']).join()).toContain('productTexts.ts: no font of "ja" has "非"');
});
