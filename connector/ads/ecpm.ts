import { connector } from '../core/connector';
import { throwAsync } from '../core/utils/throwAsync';
import { isRecord } from '../core/utils/values';
import type { AdFormat } from './AdsPlugin';

/** US dollars, or an amount with its currency: "50 RUB". */
type Price = number | string;
/** One for the world, or one for each country code and "default". */
type Figure = Price | Record<string, Price>;

/** What a thousand impressions are expected to bring, by plugin name. A remote file of this form replaces it whole. */
export interface ECPMTable {
  updated?: string;
  remote?: string;
  [pluginName: string]: Partial<Record<AdFormat, Figure>> | string | undefined;
}

declare global {
  var CONNECTOR_ECPM: ECPMTable;
}

const FALLBACK_USD = 0.1;

export const builtInECPM: ECPMTable = {
  app_lovin: { interstitial: 5.77, rewarded: 6.69, sticky: 0.13 },
  yandex_app_ads: { interstitial: 0.6, rewarded: 0.6 },
  updated: '2026-11-30T08:00:00.000Z',
  remote: 'remoteconfig://quillery/ecpm.json',
};

/** In US dollars. Nothing in the table can be relied on, since it may come from a server. */
export function readECPM(pluginName: string, type: AdFormat): number {
  const entry = globalThis.CONNECTOR_ECPM[pluginName];
  const figure = isRecord(entry) ? entry[type] : undefined;
  // Not thrown: a request that is reading it would never end.
  if (figure === undefined && connector.config.debugMode) throwAsync(`No eCPM for ${pluginName} ${type}`);
  const price = isRecord(figure) ? figure[connector._countryManager.country] || figure.default : figure;
  const usd = typeof price === 'string' ? convertToUSD(price) : price;
  return typeof usd === 'number' && Number.isFinite(usd) && usd !== 0 ? usd : FALLBACK_USD;
}

function convertToUSD(price: string): number {
  const [amount, currency = ''] = price.split(' ');
  const rate = globalThis.CONNECTOR_EXCHANGE_RATES.exchangeRates[currency] ?? Number.NaN;
  return Math.round((Number(amount) / rate) * 1000) / 1000;
}
