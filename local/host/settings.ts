import { hashCode } from '../../game/core/texts';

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
  name: string;
}

/** The name of the phone that an address without one means. */
export const FIRST_PHONE = '';

/** As of a player who wants no advertising id: the page then makes one of its own. */
const NO_IDFA = '00000000-0000-0000-0000-000000000000';

export function createSettings(phoneName: string): PhoneSettings {
  const isFirst = phoneName === FIRST_PHONE;
  return {
    defaultLanguage: 'en-US',
    deviceName: isFirst ? 'Local phone' : `Local phone ${phoneName}`,
    deviceVersion: '14',
    idfa: isFirst ? NO_IDFA : `10ca1000-0000-4000-8000-${toDigits(phoneName, 12)}`,
    audioPluginAvailable: false,
    isGoogleTestDevice: false,
    safePadding: { top: 0, bottom: 0, left: 0, right: 0 },
    attribution: { network: '' },
  };
}

/** The owner of the phone "anna" is Anna. */
export function createAccount(phoneName: string): Account {
  if (phoneName === FIRST_PHONE) {
    return { userId: '100000000000000000001', name: 'Robin' };
  }
  return {
    userId: `2${toDigits(phoneName, 20)}`,
    name: phoneName.charAt(0).toUpperCase() + phoneName.slice(1),
  };
}

function toDigits(text: string, length: number): string {
  return String(hashCode(text) >>> 0).padStart(length, '0');
}
