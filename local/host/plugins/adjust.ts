/*
 * Answers where the install came from and journals the events, purchases and ad revenue that the
 * page reports. An attribution typed into the form wins over the chosen origin, which wins over
 * the phone's settings.
 */
import { Action, Choice, Journal } from '../../controls';
import { type HostPlugin, SUCCEEDED } from '../HostPlugin';
import type { PhoneHost } from '../PhoneHost';

/** What the attribution service may know of an install. */
const ORIGINS: Record<string, Record<string, unknown>> = {
  'an ad': { network: 'AppLovin', campaign: 'applovin_words_us' },
  'another game': { promo: 'crosspromo', from: 'tazzlet', payerTier: 2 },
  'a rewarded promotion': {
    promo: 'cpromo',
    from: 'tazzlet',
    payerTier: 0,
    crossId: 'local',
  },
};

export function adjust(phone: PhoneHost) {
  const kept = phone.openStore<Record<string, unknown>>('attribution');
  // 'the store' has no entry in ORIGINS, so it falls through to the attribution in the phone's
  // settings.
  const origin = new Choice('Came from', ['the store', 'an ad', 'another game', 'a rewarded promotion']);
  // A typed attribution would hide the new choice, so it has to go.
  origin.onChange(() => kept.clear());
  const attribute = new Action(
    'Attribute the next start',
    { channel: 'text', promo: 'text', from: 'text', payerTier: 'number', crossId: 'text' },
    (fields) =>
      kept.set('own', Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== ''))),
  );
  const reports = new Journal<Record<string, unknown>>('Reported');
  const accept = (kind: string) => (options: object) => {
    // The options are spread last, so a kind of their own would replace this one.
    reports.add({ kind, ...options });
    return SUCCEEDED;
  };
  return {
    title: 'Attribution',
    controls: { origin, attribute, reports },
    methods: {
      'AdjustPlugin.getAttribution': () => ({
        data: kept.get('own') ?? ORIGINS[origin.get()] ?? phone.settings.attribution,
      }),
      'AdjustPlugin.logEvent': accept('event'),
      'AdjustPlugin.logPurchase': accept('purchase'),
      'AdjustPlugin.logAdRevenue': accept('ad revenue'),
    },
  } satisfies HostPlugin;
}
