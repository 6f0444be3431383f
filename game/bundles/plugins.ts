import {
  LOAD_ERROR_STATUS,
  LOAD_PARSE_ERROR_STATUS,
  LOAD_TIMEOUT,
  LOAD_TIMEOUT_STATUS,
  type LoadError,
  loader,
} from '#engine';
import { attempt, waitNoMore } from '../core/callbacks';
import { vandrel } from '../vandrel';
import { bundles } from './catalogue';
import type { TypedUrl } from './manifest';
import type { VirtualUrl } from './VirtualUrl';

export interface PluginDefinition {
  install(): void;
  uninstall(): void;
}

/** What a plugin script gets: `register` its definitions, of which it may have several. */
export interface Plugin {
  register(definition: PluginDefinition): void;
}

export type PluginBody = (
  plugin: Plugin,
  utilities: unknown,
  framework: typeof vandrel,
  catalogue: typeof bundles,
) => void;

type PluginCallback = (error?: LoadError) => void;
type ScriptLoader = (callback: PluginCallback) => void;

interface PluginRecord {
  /** Its scripts have run. */
  loaded: boolean;
  /** One of them was the plugin's own, not an empty answer or a login page. */
  defined?: true;
  /** Given up while its scripts were still on their way. */
  unused: boolean;
  callbacks: PluginCallback[];
  installed: boolean;
  installers: (() => void)[];
  uninstallers: (() => void)[];
}

/**
 * The scripts that bundles bring: classes, styles and fonts, there only while their bundle is. The three names tell
 * which plugin is at work, so that registries can refuse what comes at another time.
 */
export const plugins = {
  records: {} as Record<string, PluginRecord>,
  defining: undefined as string | undefined,
  installing: undefined as string | undefined,
  uninstalling: undefined as string | undefined,
};

type Marker = 'defining' | 'installing' | 'uninstalling';

function during(marker: Marker, name: string, work: () => void): void {
  const outer = plugins[marker];
  plugins[marker] = name;
  try {
    work();
  } finally {
    plugins[marker] = outer;
  }
}

/** Called by each plugin script when it runs. */
export function definePlugin(name: string, body: PluginBody): void {
  const record = plugins.records[name];
  // The script of a plugin that was given up meanwhile.
  if (!record) return;
  const plugin: Plugin = {
    register({ install, uninstall }) {
      if (!install || !uninstall) throw new Error(`plugin "${name}" must define install and uninstall`);
      record.installers.push(install);
      record.uninstallers.push(uninstall);
    },
  };
  const { _: utilities } = globalThis as { _?: unknown };
  during('defining', name, () => body(plugin, utilities, vandrel, bundles));
  record.defined = true;
}

/** Runs a plugin's scripts, once however many bundles carry it. */
export function loadPlugin(name: string, loadScripts: ScriptLoader, callback: PluginCallback): void {
  const known = plugins.records[name];
  if (known?.loaded) {
    callback();
    return;
  }
  if (known) {
    known.unused = false;
    known.callbacks.push(callback);
    return;
  }
  const record: PluginRecord = {
    loaded: false,
    unused: false,
    callbacks: [callback],
    installed: false,
    installers: [],
    uninstallers: [],
  };
  plugins.records[name] = record;
  const timeout: LoadError = {
    type: 'plugin',
    status: LOAD_TIMEOUT_STATUS,
    errorMessage: `Load plugin ${name} timeout!`,
  };
  const answer = waitNoMore(
    LOAD_TIMEOUT,
    (error?: LoadError) => {
      if (error) record.unused = true;
      else record.loaded = true;
      // The next load then fetches the scripts again.
      if (record.unused && plugins.records[name] === record) delete plugins.records[name];
      for (const waiting of record.callbacks.splice(0)) waiting(error);
    },
    timeout,
  );
  loadScripts(answer);
}

/** One after the other, since a later script may need what an earlier one defines. */
function loadScripts(sources: readonly string[], callback: PluginCallback): void {
  const [source, ...rest] = sources;
  if (source === undefined) {
    callback();
    return;
  }
  const script = document.createElement('script');
  script.async = true;
  if (location.origin !== 'file://') script.crossOrigin = 'anonymous';
  script.onload = () => {
    script.remove();
    loadScripts(rest, callback);
  };
  script.onerror = () => {
    script.remove();
    callback({ type: 'plugin', status: LOAD_ERROR_STATUS, errorMessage: `Load ${source} failed!` });
  };
  script.src = loader.getRequestUrl(source);
  document.body.appendChild(script);
}

/** The page raises "load" for whatever comes with status 200. */
function checkDefined(name: string, sources: readonly string[]): LoadError | undefined {
  if (plugins.records[name]?.defined) return undefined;
  for (const source of sources) loader.addNoCache(source);
  return { type: 'plugin', status: LOAD_PARSE_ERROR_STATUS, errorMessage: `Plugin ${name} defined nothing!` };
}

export function installPlugin(name: string): void {
  const record = plugins.records[name];
  if (!record || record.installed) return;
  record.installed = true;
  during('installing', name, () => {
    for (const install of record.installers) attempt(install);
  });
}

export function uninstallPlugin(name: string): void {
  const record = plugins.records[name];
  if (!record) return;
  record.unused = true;
  if (record.loaded) delete plugins.records[name];
  if (!record.installed) return;
  record.installed = false;
  during('uninstalling', name, () => {
    for (const uninstall of record.uninstallers.slice().reverse()) attempt(uninstall);
  });
}

/** Lets the engine load plugins like any other file. */
export function registerPluginLoader(): void {
  loader.register('.plugin', {
    load(_realUrl, _url, item, callback) {
      const { name, srcs } = (item as VirtualUrl).getUrl() as TypedUrl;
      // It answers without a value: a value in the loader's cache would keep the scripts from running again.
      loadPlugin(
        name,
        (done) => loadScripts(srcs, (error) => done(error ?? checkDefined(name, srcs))),
        callback,
      );
    },
  });
}
