import { Info } from './Info';
import type { System } from './systems';

/** What the connector knows of the device and the place that it runs in. */
export interface InfoInterface {
  /** One of the source ids; the empty text until start-up has detected it. */
  source: string;
  isMobile: boolean;
  isNative: boolean;
  os: System;
  /** The page runs inside another app. */
  isInApp: boolean;
  /** Two letters. */
  language: string;
  deviceName: string;
  deviceVersion: string;
  deviceID: string;
  isGoogleTestDevice: boolean;
  /** The start has found no way to the server of the configuration. */
  isCutOff: boolean;
  audioPluginAvailable?: boolean;
  // Set by hosts of other builds only.
  platform?: string;
  androidVersion?: string;
  hybrid?: boolean;
  playhop?: boolean;
  /** The listener stays for the whole run. */
  on(event: 'changeLanguage', listener: (language: string) => void): void;
  changeLanguage(language: string): void;
}

export function createInfoInterface(): InfoInterface {
  return {
    source: '',
    isMobile: false,
    isNative: false,
    os: Info._detectOS(),
    isInApp: false,
    language: Info._detectLanguage(),
    deviceName: '',
    deviceVersion: '',
    deviceID: '',
    isGoogleTestDevice: false,
    isCutOff: false,
    on(event, listener) {
      Info.bus.on(event, listener);
    },
    changeLanguage(language) {
      this.language = language;
      Info.bus.trigger('changeLanguage', language);
    },
  };
}
