import { loader } from '#engine';
import { wait } from '../core/callbacks';
import { throwAsync } from '../core/errors';
import { vandrel } from '../vandrel';
import type { Bundle } from './Bundle';
import { bundles } from './catalogue';
import type { VirtualUrl } from './VirtualUrl';

type Entry = string | string[];
type Dictionary = Record<string, Entry>;
export type MessageValues = Record<string, string | number | undefined>;

export interface EmphasizedPart {
  /** With the blanks next to it. */
  text: string;
  isEmphasized: boolean;
  /** The key that gave the whole text; in debug builds only. */
  code?: string;
}

const PREFIX = 'dictionary_';

/**
 * Every text that the player reads, by key. Each bundle brings its own dictionary; one that was registered later
 * overrides the keys of earlier ones.
 */
export const Messages = {
  bundles: [] as string[],
  dictionaries: {} as Record<string, Dictionary>,
  /** Debug builds: which key gave a text. */
  debugTextCodes: {} as Record<string, string>,

  /** A list comes back for the few keys that hold one: `get<string[]>('tips')`. */
  get<T extends Entry = string>(key: string, values?: MessageValues): T {
    if (!key) return '' as T;
    if (!Messages.isInitialized()) return Messages.replace(key, values) as T;
    const found = findEntry(key);
    if (!found) reportMissing(key);
    const entry = found || key;
    const result = Array.isArray(entry)
      ? entry.map((text) => Messages.replace(text, values))
      : Messages.replace(entry, values);
    if (found && typeof result === 'string' && vandrel.config.debugMode) {
      Messages.debugTextCodes[normalise(result)] = key;
    }
    return result as T;
  },

  has(key: string): Entry | false {
    return findEntry(key) || false;
  },

  /** Texts hold "$$", which a plain replacement would turn into "$"; so they are cut and joined. */
  replace<T>(text: T, values: MessageValues = {}): T {
    if (typeof text !== 'string') return text;
    let result: string = text;
    for (const name of Object.keys(values))
      result = result.split(`%{${name}}`).join(String(values[name] ?? ''));
    return result as T;
  },

  addBundle(name: string): void {
    Messages.bundles.push(name);
  },

  removeBundle(name: string): void {
    Messages.bundles = Messages.bundles.filter((other) => other !== name);
    delete Messages.dictionaries[name];
  },

  isInitialized(): boolean {
    const [first] = Messages.bundles;
    return first !== undefined && Messages.getDictionary(first) !== undefined;
  },

  getDictionary(name: string): Dictionary | undefined {
    const cached = Messages.dictionaries[name];
    if (cached) return cached;
    const bundle = bundles[name];
    if (!bundle) return undefined;
    const own = readDictionary(bundle, vandrel.settings.language);
    // English only stands in while the file is on its way, so it must not be remembered.
    if (!own) return readDictionary(bundle, 'en');
    Messages.dictionaries[name] = own;
    return own;
  },

  /**
   * Call it after the settings have the new language. Until the call-back, texts come in the old one or in English. It
   * gets false when a file is missing: then the files of the old language are still there.
   */
  loadLanguage(language: string, callback: (isComplete: boolean) => void): void {
    Messages.debugTextCodes = {};
    const wanted: VirtualUrl[] = [];
    const unwanted: VirtualUrl[] = [];
    for (const name of Messages.bundles) {
      for (const other of vandrel.config.languages) {
        const { urls = {} } = bundles[name] ?? {};
        // Some scripts have letters in a file of their own.
        for (const url of [urls[PREFIX + other], urls[`font_${other}`]]) {
          if (url && other === language) wanted.push(url as VirtualUrl);
          else if (url) unwanted.push(url as VirtualUrl);
        }
      }
    }
    const { bundleLoader, settings } = vandrel;
    let isComplete = true;
    const done = wait(wanted.length, () => {
      Messages.dictionaries = {};
      // Yet another language may have been chosen meanwhile.
      if (isComplete && settings.language === language) {
        for (const url of unwanted) bundleLoader.deleteLazyResource(url);
      }
      callback(isComplete);
    })!;
    const onFailure = (url: VirtualUrl) => {
      // The file of a window that has closed meanwhile is not missing.
      if (Messages.bundles.includes(url.bundleName)) isComplete = false;
      done();
    };
    for (const url of wanted) bundleLoader.loadLazyResource(url, done, () => onFailure(url));
  },

  /** Cuts a text at its "<em>" and "</em>" marks. */
  splitByEmTags(text: unknown): EmphasizedPart[] {
    if (typeof text !== 'string') return [];
    const code = vandrel.config.debugMode ? Messages.debugTextCodes[normalise(text)] : undefined;
    const parts: EmphasizedPart[] = [];
    let isEmphasized = false;
    for (const piece of text.split(/(<\/?em>)/)) {
      if (piece === '<em>') isEmphasized = true;
      else if (piece === '</em>') isEmphasized = false;
      else if (piece.trim()) parts.push({ text: piece, isEmphasized, code });
    }
    return parts;
  },

  /** Debug tool: the source file that holds the key. */
  getLinkToCode(key: string): string | undefined {
    for (const name of Messages.bundles.slice().reverse()) {
      const mapping = bundles[name]?.meta.combineMapping as Record<string, Record<string, Dictionary>>;
      const files = Object.entries(mapping?.dictionary_en ?? {}).reverse();
      const path = files.find(([, dictionary]) => key in dictionary)?.[0];
      if (path) return path.replace(/en\.json$/, `${vandrel.settings.language}.json`);
    }
    return undefined;
  },
};

function findEntry(key: string): Entry | undefined {
  for (let index = Messages.bundles.length - 1; index >= 0; index--) {
    const entry = Messages.getDictionary(Messages.bundles[index]!)?.[key];
    if (entry !== undefined) return entry;
  }
  return undefined;
}

function readDictionary({ jsons, urls }: Bundle, language: string): Dictionary | undefined {
  const key = PREFIX + language;
  const packed = jsons[key]?.getJson();
  if (packed) return packed as Dictionary;
  return urls[key] && (loader.get(urls[key].getUrl() as string) as Dictionary | undefined);
}

function reportMissing(key: string): void {
  const message = `Non-existent key: ${key}`;
  if (vandrel.config.debugMode) console.error(message);
  else throwAsync(message);
}

function normalise(text: string): string {
  return text.toLowerCase().replace(/\s/g, '.');
}
