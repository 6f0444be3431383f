/*
 * Packs two small bundles into a temporary folder, serves them to a real browser page and checks a
 * prefab through its whole life. The board bundle brings a screen, a theme and a plugin with
 * components; the cards bundle brings the row prefab that the screen repeats. The single test runs
 * in three phases on the same page: build, turn the screen, remove everything. Each phase starts
 * from what the one before left, so they cannot be reordered. Plugin hooks write to a log on the
 * page, and the test compares that log and the node tree with exact lists.
 */
import { mkdir, mkdtemp, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { dirname, extname, join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { closeBrowser, type ModulePage, openModule } from '../../../tests/browser';
import { packContent } from '../../../tools/packer';
import type {} from '../testing/page';

/**
 * The defaults here must differ from what the board passes, or the test could not tell them apart:
 * 300 by 90 is the card's own size, 400 by 120 comes from theme_json. The passed theme has no
 * "colour", which only this default theme has.
 */
const CARD = {
  params: { title: null, theme: { card: { size: { width: 300, height: 90 } }, colour: 'COLOR_BROWN' } },
  content: {
    type: 'scale9',
    src: { bundle: 'cards', frame: 'card_png' },
    contentSize: '#theme.card.size',
    children: [
      {
        type: 'text',
        src: '#params.title',
        font: { size: 40, color: '#theme.colour' },
        components: { AlignmentComponent: { alignment: { x: { align: 'center' }, y: { align: 'center' } } } },
      },
    ],
  },
};

const CENTER = { x: { align: 'center' }, y: { align: 'center' } };

/**
 * The repeater gives one row for each word, and the title is worked out per row: index 0 with item
 * "Tea" gives "1. Tea". Of the three alignments only the last holds to the left edge; it shows
 * when the screen is turned and the board moves from x 128 to x 60.
 */
const BOARD = {
  name: 'board',
  contentSize: { width: 500, height: 600 },
  components: {
    BoardPropertySource: { words: ['Tea', 'Oat', 'Sun'] },
    AlignmentComponent: {
      alignment: [CENTER, CENTER, { x: { align: 'left', dx: 20 }, y: { align: 'center' } }],
    },
    BoardBehavior: 'board',
  },
  children: [
    {
      type: 'layout',
      name: 'rows',
      direction: 'vertical',
      margin: 20,
      components: {
        Repeater: { repeat: '#BoardPropertySource.getWords' },
        AlignmentComponent: { alignment: CENTER },
      },
      children: [
        {
          type: 'prefab',
          name: 'row',
          src: { bundle: 'cards', json: 'card_prefab_json' },
          components: { BoardBehavior: 'row' },
          params: {
            title: '#BoardPropertySource.getTitle',
            theme: { bundle: 'board', json: 'theme_json' },
          },
        },
      ],
    },
  ],
};

/**
 * Source text that is packed as part of the board bundle, so it can use only its imports and the
 * page's globals. The options of BoardBehavior are a plain string, "board" or "row", which becomes
 * the first word of each log entry.
 */
const PLUGIN = `
  import { Prefab, ScriptComponent } from '#game';

  class BoardPropertySource extends ScriptComponent {
    getWords() { return this.options.words; }
    getTitle({ index, item }) { return index + 1 + '. ' + item; }
  }

  class BoardBehavior extends ScriptComponent {}
  const hooks = ['onCreate', 'onAttach', 'onReady', 'onResize', 'onAfterResize', 'onDestroy'];
  for (const hook of hooks) {
    BoardBehavior.prototype[hook] = function () { prefabPage.log.push(this.options + ' ' + hook); };
  }

  const components = { BoardPropertySource, BoardBehavior };
  export const install = () => Prefab.register(components);
  export const uninstall = () => Prefab.unregister(components);
`;

/**
 * The first part of a key is the bundle and the file name without its last extension is the asset,
 * so these names must agree with the "bundle", "frame" and "json" references above.
 */
const CONTENT: Record<string, string> = {
  'cards/card_png.svg':
    '<svg xmlns="http://www.w3.org/2000/svg" width="60" height="60"><rect width="60" height="60" rx="20" fill="#fc6"/></svg>',
  'cards/card_prefab_json.json': JSON.stringify(CARD),
  'board/board_prefab_json.json': JSON.stringify(BOARD),
  'board/theme_json.json': '{ "card": { "size": { "width": 400, "height": 120 } } }',
  'board/plugin.ts': PLUGIN,
};

const TYPES: Record<string, string> = {
  '.json': 'application/json',
  '.js': 'text/javascript',
  '.webp': 'image/webp',
};

let folder: string;
let opened: ModulePage;

beforeAll(async () => {
  folder = await mkdtemp(join(tmpdir(), 'prefabs-'));
  for (const [file, text] of Object.entries(CONTENT)) {
    const path = join(folder, 'content/bundles/group', file);
    await mkdir(dirname(path), { recursive: true });
    await writeFile(path, text);
  }
  const out = join(folder, 'out');
  const manifest = join(out, 'manifest.json');
  await packContent({ content: join(folder, 'content'), out, memory: join(folder, 'memory'), manifest });
  // Requests for packed files are answered from the temporary output folder: the "/res/packed/"
  // prefix is cut off and the rest is looked up there. A new kind of packed file needs its
  // extension in TYPES.
  opened = await openModule('game/scenes/testing/page.ts', {
    before: ['engine/page.ts'],
    files: async (path) => [
      TYPES[extname(path)]!,
      await readFile(join(out, path.replace('/res/packed/', ''))),
    ],
  });
  // A page that fails while starting would show here only as a timeout, so the errors it collected
  // are added to the message.
  await opened.page.waitForFunction('globalThis.prefabPage').catch((error) => {
    throw new Error(`${error}\n${opened.errors.join('\n')}`);
  });
});

afterAll(async () => {
  // If the setup failed early there is no page to close, but the browser and the folder still have
  // to go.
  await opened?.close();
  await closeBrowser();
  await rm(folder, { recursive: true, force: true });
});

const ROWS = ['row', 'row', 'row'];
/**
 * One hook runs through the whole tree before the next begins, children before their parent: three
 * times "row onReady", then "board onReady", and only then "row onResize".
 */
const each = (...hooks: string[]) =>
  hooks.flatMap((hook) => [...ROWS.map((row) => `${row} ${hook}`), `board ${hook}`]);

test('a screen of two bundles is built, follows the screen, and goes with its bundles', async () => {
  const { page, errors } = opened;
  // The function runs inside the page, so it sees no variables of this file and must return plain
  // data. Taking the log with splice(0) also empties it, which lets the next phase compare only
  // its own entries.
  const built = await page.evaluate(async () => {
    const { load, instantiate, scene, log, describe, vandrel } = prefabPage;
    await load(['cards', 'board']);
    const board = instantiate('board', 'board_prefab_json');
    scene.addChild(board);
    vandrel.announceTree(board);
    return { tree: describe(board), log: log.splice(0) };
  });
  // Name, x, y, width and height. Three rows of 120 with two margins of 20 make the 400 of "rows",
  // which is centred in the board: 128 + 50 = 178 and 373 + 100 = 473. The first row is on top,
  // and each next one is 140 lower.
  expect(built.tree).toEqual([
    'board 128 373 500 600',
    '  rows 178 473 400 400',
    '    row 178 753 400 120',
    '      node "1. Tea"',
    '    row 178 613 400 120',
    '      node "2. Oat"',
    '    row 178 473 400 120',
    '      node "3. Sun"',
  ]);
  // Components are made before their node and attached after its children are built, so the
  // board's two entries enclose those of all rows, while each row is finished before the next
  // begins.
  const row = ['row onCreate', 'row onAttach'];
  const made = ['board onCreate', ...row, ...row, ...row, 'board onAttach'];
  expect(built.log).toEqual([...made, ...each('onReady', 'onResize', 'onAfterResize')]);
  if (process.env.SHOTS) await page.screenshot({ path: join(process.env.SHOTS, 'board.png') });

  await page.setViewportSize({ width: 1334, height: 750 });
  // The page takes in its new size some time after the viewport changes; reading at once could
  // still give the upright layout.
  await page.waitForFunction(() => prefabPage.vandrel.resolution.isHorizontal());
  const turned = await page.evaluate(() => {
    const { scene, log, describe } = prefabPage;
    return { tree: describe(scene.children[0]!).slice(0, 3), log: log.splice(0) };
  });
  expect(turned.tree).toEqual(['board 60 373 500 600', '  rows 110 473 400 400', '    row 110 753 400 120']);
  expect(turned.log).toEqual(each('onResize', 'onAfterResize'));
  if (process.env.SHOTS) await page.screenshot({ path: join(process.env.SHOTS, 'turned.png') });

  const gone = await page.evaluate(() => {
    const { scene, log, instantiate, vandrel } = prefabPage;
    scene.removeAllChildren();
    vandrel.bundleLoader.deleteBundles(['cards', 'board']);
    // The description is taken before the unused resources are cleared. The same screen can then
    // be tried in both ways: through its bundle, where the data is gone, and from this object,
    // which gets as far as the first component of the unloaded plugin.
    const keep = vandrel.bundles.board!.jsons.board_prefab_json!.getJson();
    vandrel.bundleLoader.clearUnusedResources();
    const fault = (build: () => unknown) => {
      try {
        return build();
      } catch (error) {
        return (error as Error).message;
      }
    };
    return {
      log,
      unloaded: fault(() => instantiate('board', 'board_prefab_json')),
      withoutPlugin: fault(() => vandrel.Prefab.instantiate(keep as never)),
    };
  });
  expect(gone).toEqual({
    log: each('onDestroy'),
    unloaded: 'Prefab "board[board_prefab_json]" has no JSON data. Load its bundle before instantiating.',
    withoutPlugin: 'Prefab component "BoardPropertySource" is not registered (node "board")',
  });
  expect(errors).toEqual([]);
});
