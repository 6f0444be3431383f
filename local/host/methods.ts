/*
 * Builds the table of functions that answer the page's calls by method name. The answers come from
 * the phone's settings, from two stores, one for the page's own keys and one for the sign-in mark,
 * and from an array of console lines that wrapped console functions keep filling. The table has to
 * exist before the page writes anything that should be kept. Each call of createMethods wraps the
 * console once more, so a line then passes through every wrapper.
 */
import { HostStore } from './HostStore';
import type { Answer, PhoneHost } from './PhoneHost';

export interface PhoneSettings {
  defaultLanguage: string;
  deviceName: string;
  deviceVersion: string;
  /** The advertising id. */
  idfa: string;
  audioPluginAvailable: boolean;
  isGoogleTestDevice: boolean;
  safePadding: { top: number; bottom: number; left: number; right: number };
  /** How the player came to install the app. */
  attribution: Record<string, unknown>;
  /** The newest version in the store; the running one when absent. */
  storeVersion?: string;
}

/** The account that the phone's owner signs in with. */
export interface Account {
  userId: string;
  accessToken: string;
  name: string;
}

export type HostMethods = Record<string, (options: Record<string, unknown>) => Answer>;

const SIGNED_IN = 'signed-in';
const SUCCEEDED: Answer = { code: 0 };
const KEPT_LINES = 50;

const OWNER: Account = { userId: '100000000000000000001', accessToken: 'local-token', name: 'Robin' };

/** What each method of the app does when nobody has told it otherwise. */
export function createMethods(phone: PhoneHost, account = OWNER): HostMethods {
  const store = new HostStore();
  const appStore = new HostStore('host-account:');
  const lines = keepConsole();
  const { userId, accessToken, name } = account;
  // Only the presence of the mark counts, not its value, so any stored text means signed in.
  const isSignedIn = () => appStore.get(SIGNED_IN) !== null;
  const answerAccount = (): Answer =>
    isSignedIn() ? { data: { userId, accessToken } } : { code: 1, data: {} };

  return {
    'AndroidPlatformPlugin.getAppSettings': () => {
      // These two are taken out so that the page does not receive them with the settings; it gets
      // them through getAttribution and checkLatestVersion.
      const { attribution, storeVersion, ...settings } = phone.settings;
      return { data: settings };
    },
    'AndroidPlatformPlugin.closeApplication': () => {
      phone.setForeground(false);
      return SUCCEEDED;
    },
    'AndroidPlatformPlugin.vibrate': ({ pattern }) => {
      // A browser without vibration skips the call, and the page still hears that it succeeded.
      navigator.vibrate?.(pattern as number | number[]);
      return SUCCEEDED;
    },
    'AppUpdatePlugin.checkLatestVersion': () => ({
      data: { version: phone.settings.storeVersion ?? findRunningVersion() },
    }),
    'AdjustPlugin.getAttribution': () => ({ data: phone.settings.attribution }),
    'ReviewPlugin.requestReview': () => SUCCEEDED,
    'MessagesPlugin.inviteFriends': () => SUCCEEDED,

    'LocalStoragePlugin.initialize': () => ({ data: { data: store.read() } }),
    'LocalStoragePlugin.setItem': ({ key, value }) => {
      // The key and value are forced to text, so null is kept as 'null' and 5 as '5'.
      store.set(String(key), String(value));
      return SUCCEEDED;
    },
    'LocalStoragePlugin.removeItem': ({ key }) => {
      store.remove(String(key));
      return SUCCEEDED;
    },
    'LocalStoragePlugin.clear': () => {
      store.clear();
      return SUCCEEDED;
    },

    'ConsolePlugin.getLastConsoleMessages': () => ({ data: { consoleMessages: lines.join('\n') } }),
    'ConsolePlugin.log': () => SUCCEEDED,
    'ConsolePlugin.warn': () => SUCCEEDED,
    'ConsolePlugin.debug': () => SUCCEEDED,
    'ConsolePlugin.info': () => SUCCEEDED,
    'ConsolePlugin.error': () => SUCCEEDED,

    'AndroidSocialPlugin.refresh': answerAccount,
    'AndroidSocialPlugin.login': () => {
      // The mark has to be written first, because answerAccount reads it back to decide between
      // the account and code 1.
      appStore.set(SIGNED_IN, userId);
      return answerAccount();
    },
    'AndroidSocialPlugin.aboutMe': () =>
      isSignedIn() ? { data: { id: userId, name, firstName: name } } : { code: 1, data: {} },
  };
}

function findRunningVersion(): string | undefined {
  return document.querySelector<HTMLElement>('script[data-app-version]')?.dataset.appVersion;
}

/** The app sees what the page writes to its console, and keeps the last lines for error reports. */
function keepConsole(): string[] {
  // The caller holds this very array, so lines must be added and dropped in place; a new array
  // would leave getLastConsoleMessages with the old one.
  const lines: string[] = [];
  for (const level of ['log', 'info', 'warn', 'error'] as const) {
    // The earlier function is taken before it is replaced, otherwise the wrapper would call itself
    // without end.
    const write = console[level].bind(console);
    console[level] = (...args: unknown[]) => {
      lines.push(args.map(String).join(' '));
      // One line comes in at a time, so one shift is enough: the 51st line pushes out the first.
      if (lines.length > KEPT_LINES) lines.shift();
      write(...args);
    };
  }
  return lines;
}
