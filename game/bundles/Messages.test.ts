import { beforeEach, expect, test, vi } from 'vitest';
import { vandrel } from '../vandrel';
import { bundles } from './catalogue';
import { Messages } from './Messages';

type Texts = Record<string, string | string[]>;

const files = vi.hoisted(() => new Map<string, object>());
vi.mock('#engine', () => ({ loader: { get: (url: string) => files.get(url) } }));

/** A bundle with English packed in it and other languages as files of their own. */
function addBundle(name: string, english: Texts, lazy: string[] = []): void {
  const jsons = { dictionary_en: { getJson: () => english } };
  const urls = Object.fromEntries(
    lazy.map((language) => [
      `dictionary_${language}`,
      { bundleName: name, getUrl: () => `${name}_${language}` },
    ]),
  );
  Object.assign(bundles, { [name]: { jsons, urls, meta: {} } });
  Messages.addBundle(name);
}

/** Language files that were asked for and are still on their way. */
let onTheWay: { url: string; arrive: () => void; fail: () => void }[];

beforeEach(() => {
  onTheWay = [];
  files.clear();
  Messages.bundles = [];
  Messages.dictionaries = {};
  Object.assign(vandrel, {
    config: { debugMode: true, languages: ['en', 'de', 'ja'] },
    settings: { language: 'en' },
    bundleLoader: {
      loadLazyResource: (url: { getUrl(): string }, arrive: () => void, fail: () => void) =>
        onTheWay.push({ url: url.getUrl(), arrive, fail }),
      deleteLazyResource: (url: { getUrl(): string }) => files.delete(url.getUrl()),
    },
  });
});

function switchTo(language: string): { isDone: boolean } {
  const state = { isDone: false };
  vandrel.settings.language = language;
  Messages.loadLanguage(language, () => {
    state.isDone = true;
  });
  return state;
}

test('values are filled in as they are', () => {
  addBundle('ui', {
    price: 'Only %{price}, yes %{price}!',
    nested: '%{first}',
    open: '%{unknown} stays',
    list: ['%{n} one', 'two'],
  });
  expect(Messages.get('price', { price: '5 $$' })).toBe('Only 5 $$, yes 5 $$!');
  expect(Messages.get('nested', { first: "%{second} $& $'", second: 7 })).toBe("7 $& $'");
  expect(Messages.get('open', { other: 1 })).toBe('%{unknown} stays');
  expect(Messages.get('list', { n: 3 })).toEqual(['3 one', 'two']);
});

test('the bundle that came last gives the text, until it goes', () => {
  expect(Messages.get('title %{n}', { n: 1 })).toBe('title 1');
  addBundle('ui', { title: 'old', empty: '' });
  addBundle('window', { title: 'new' });
  expect(Messages.get('title')).toBe('new');
  Messages.removeBundle('window');
  expect(Messages.get('title')).toBe('old');

  const report = vi.spyOn(console, 'error').mockImplementation(() => {});
  expect([Messages.get('empty'), Messages.has('empty')]).toEqual(['empty', false]);
  expect(report).toHaveBeenCalledWith('Non-existent key: empty');
  report.mockRestore();
});

test('a language whose file comes late: English meanwhile, then the language', () => {
  addBundle('ui', { title: 'Shop' }, ['de', 'ja']);
  addBundle('packed', { note: 'Hello' });
  expect(Messages.get('title')).toBe('Shop');

  const change = switchTo('de');
  // Asked before the file is there, also by a bundle that nobody has read yet.
  Messages.dictionaries = {};
  expect(Messages.get('title')).toBe('Shop');
  expect(change.isDone).toBe(false);
  files.set('ui_de', { title: 'Laden' });
  expect(Messages.get('title')).toBe('Laden');
  onTheWay[0]!.arrive();
  expect(change.isDone).toBe(true);
  expect([Messages.get('title'), Messages.get('note')]).toEqual(['Laden', 'Hello']);

  const failed = switchTo('ja');
  onTheWay[1]!.fail();
  expect(failed.isDone).toBe(true);
  expect(Messages.get('title')).toBe('Shop');
  vandrel.settings.language = 'de';
  expect(Messages.get('title')).toBe('Laden');
  expect(switchTo('en').isDone).toBe(true);
});

test('emphasis keeps the blanks around it', () => {
  addBundle('ui', { text: 'Find <em>three</em> words' });
  const text = Messages.get('text');
  expect(Messages.splitByEmTags(text)).toEqual([
    { text: 'Find ', isEmphasized: false, code: 'text' },
    { text: 'three', isEmphasized: true, code: 'text' },
    { text: ' words', isEmphasized: false, code: 'text' },
  ]);
  expect(Messages.splitByEmTags('   ')).toEqual([]);
});
