import type { PhoneSettings } from './methods';
import { PhoneHost } from './PhoneHost';

declare global {
  /** The phone that the page believes to run on: `phone.pressBack()`, `phone.react('AdjustPlugin.getAttribution', ...)`. */
  var phone: PhoneHost;
  /** Settings of the phone that differ from the usual ones; set before this script runs. */
  var phoneSettings: Partial<PhoneSettings> | undefined;
}

globalThis.phone = new PhoneHost({
  defaultLanguage: navigator.language.split('-')[0]!,
  deviceName: 'Local phone',
  deviceVersion: '14',
  // As of a player who wants no advertising id: the page then makes one of its own.
  idfa: '00000000-0000-0000-0000-000000000000',
  audioPluginAvailable: false,
  isGoogleTestDevice: false,
  safePadding: { top: 0, bottom: 0, left: 0, right: 0 },
  attribution: { network: 'Organic' },
  ...globalThis.phoneSettings,
});
globalThis.AndroidNative = {
  callNative: (method, record) => globalThis.phone.callNative(method, record),
};
