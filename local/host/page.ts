import { findDestination } from '../destinations';
import { type PhoneStart, setUpPhone } from '../setUpPhone';
import { BrowserHandset } from './browser/BrowserHandset';
import { CLOCK_CHANNEL, setPageClock } from './browser/pageClock';
import { SheetsView } from './browser/SheetsView';
import { PhoneHost } from './PhoneHost';
import type { PhoneSettings } from './settings';

declare global {
  /** The phone that the page believes to run on: `phone.pressBack()`, `phone.react('AdjustPlugin.getAttribution', ...)`. */
  var phone: PhoneHost;
  /** Settings of the phone that differ from the usual ones; set before this script runs. */
  var phoneSettings: Partial<PhoneSettings> | undefined;
  /** What the server has made of the page's address; set before this script runs. */
  var phoneStart: PhoneStart | undefined;
}

const PANEL_KEY = 'F2';
const GAME_SCRIPT = /\/game\.js/;
const LOOK_AGAIN_MS = 100;

function followAddress(host: PhoneHost, start: PhoneStart): void {
  setPageClock(start.clockAheadMs);
  const channel = new BroadcastChannel(CLOCK_CHANNEL);
  channel.postMessage(start.clockAheadMs);
  channel.onmessage = ({ data }) => {
    if (setPageClock(data)) host.noticeClock();
  };
  // A reload must not make the player anew, nor move the clock again.
  if (location.search !== start.search) {
    history.replaceState(null, '', location.pathname + start.search + location.hash);
  }
  setUpPhone(host, start);
  const { adapt, arrive } = start.setup.goto ? findDestination(start.setup.goto) : {};
  if (adapt) whenScriptsHaveRun(adapt);
  if (arrive) whenGameRuns(() => arrive(host));
  window.addEventListener('keydown', ({ key }) => {
    if (key === PANEL_KEY && window === window.top) location.assign(`panel${location.search}`);
  });
}

/** The start waits for the connector, whose script comes after the game's. */
function whenScriptsHaveRun(callback: () => void): void {
  const look = ({ target }: Event) => {
    if (!(target instanceof HTMLScriptElement) || !GAME_SCRIPT.test(target.src)) return;
    document.removeEventListener('load', look, true);
    callback();
  };
  document.addEventListener('load', look, true);
}

function whenGameRuns(callback: () => void): void {
  if (globalThis.vandrel?.allInitialized) callback();
  else setTimeout(() => whenGameRuns(callback), LOOK_AGAIN_MS);
}

const host = new PhoneHost(new BrowserHandset(), {
  name: globalThis.phoneStart?.setup.phone,
  settings: { defaultLanguage: navigator.language, ...globalThis.phoneSettings },
});
globalThis.phone = host;
globalThis.AndroidNative = { callNative: (method, record) => host.callNative(method, record) };
window.open = (address) => {
  host.plugins.links.open(String(address));
  return null;
};
new SheetsView(host.sheets);
if (globalThis.phoneStart) followAddress(host, globalThis.phoneStart);
// A test's script also runs in the blank page before the first address, which has no storage.
if (location.protocol.startsWith('http')) host.start();
