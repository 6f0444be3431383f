import { isRecord, isText, recordOf } from '../../core/utils/values';

/** Units of each currency for one US dollar. */
export type Rates = Record<string, number>;

export interface ExchangeRates {
  exchangeRates: Rates;
  /** By plugin name: what prices are made with there, in place of the market's rate. */
  platformOverrides?: Record<string, Rates>;
  /** The portals' own currencies, and what one unit of each earns. */
  virtualExchangeRates?: Rates;
  virtualCurrencyUnitValue?: Record<string, { usd?: number; rub?: number }>;
  updated?: string;
  /** The address of the file that replaces this table. */
  remote?: string;
}

declare global {
  /** Read it when it is used: a fetched file replaces it whole. */
  var CONNECTOR_EXCHANGE_RATES: ExchangeRates;
}

const tableOf = (fits: (value: unknown) => boolean) => (table: unknown) =>
  isRecord(table) && Object.values(table).every(fits);
const isRates = tableOf((rate) => typeof rate === 'number' && rate > 0);
const hasRateFields = recordOf<ExchangeRates>({
  exchangeRates: isRates,
  platformOverrides: tableOf(isRates),
  virtualExchangeRates: isRates,
  virtualCurrencyUnitValue: tableOf(isRecord),
  updated: isText,
  remote: isText,
});

export function isExchangeRates(value: unknown): value is ExchangeRates {
  return hasRateFields(value) && isRecord(value.exchangeRates);
}

/** Round and plausible, but no market's quotes: they serve until the remote file has come. */
// biome-ignore format: a table
const ESTIMATED_RATES: Rates = {
  AED: 3.7, AFN: 70, ALL: 90, AMD: 390, ANG: 1.8, AOA: 900, ARS: 1400, AUD: 1.5, AWG: 1.8, AZN: 1.7,
  BAM: 1.8, BBD: 2, BDT: 120, BEF: 37, BHD: 0.38, BIF: 3000, BMD: 1, BND: 1.3, BOB: 7, BRL: 5.5, BSD: 1,
  BTN: 93, BWP: 14, BYN: 3.2, BZD: 2, CAD: 1.4, CDF: 2800, CHF: 0.85, CLP: 950, CMD: 1, CNH: 6.7, COP: 4000,
  CRC: 500, CUP: 24, CVE: 100, CZK: 23, DEM: 1.8, DJF: 180, DKK: 6.8, DOP: 60, DZD: 130, EGP: 50, ERN: 15,
  ETB: 150, FJD: 2.3, FKP: 0.77, FRF: 6, GEL: 2.7, GGP: 0.77, GHS: 12, GIP: 0.77, GMD: 72, GNF: 8700,
  GTQ: 7.7, GYD: 210, HKD: 7.8, HNL: 26, HTG: 130, HUF: 360, IDR: 16500, ILS: 3.4, IMP: 0.77, IQD: 1300,
  ISK: 130, JEP: 0.77, JMD: 160, JOD: 0.71, KES: 130, KGS: 87, KHR: 4000, KMF: 450, KPW: 900, KRW: 1400,
  KYD: 0.83, KZT: 520, LAK: 22000, LBP: 90000, LKR: 300, LRD: 190, LSL: 18, LYD: 5.5, MAD: 9.5, MDL: 17,
  MGA: 4500, MKD: 56, MMK: 2100, MNT: 3600, MOP: 8, MRU: 40, MUR: 46, MVR: 15, MWK: 1700, MXN: 19, MYR: 4.2,
  MZN: 64, NAD: 18, NGN: 1500, NIO: 37, NOK: 10, NPR: 150, NZD: 1.7, OMR: 0.38, PAB: 1, PEN: 3.5, PGK: 4.2,
  PHP: 58, PKR: 280, PLN: 3.9, PYG: 7200, QAR: 3.6, RON: 4.6, RSD: 110, RWF: 1450, SAR: 3.75, SBD: 8.2,
  SCR: 14, SDG: 600, SEK: 10, SGD: 1.294, SHP: 0.77, SLE: 23, SOS: 570, SRD: 38, SSP: 4500, STN: 22,
  SVC: 8.75, SYP: 11000, SZL: 18, THB: 33, TJS: 9.5, TMT: 3.5, TND: 3, TOP: 2.4, TRY: 45, TTD: 6.8, TWD: 31,
  TZS: 2500, UAH: 42, UGX: 3600, UYU: 40, UZS: 12000, VES: 250, VND: 26000, VUV: 120, WST: 2.8, XAF: 600,
  XCD: 2.7, XCG: 1.8, XDR: 0.75, XOF: 600, XPF: 110, YER: 240, ZAR: 18, ZMW: 23, ZWG: 27,
};

export const builtInExchangeRates: ExchangeRates = {
  exchangeRates: {
    USD: 1,
    CNY: 6.654,
    EUR: 0.9145,
    GBP: 0.7655,
    INR: 92.63,
    IRR: 1953695,
    JPY: 159.912,
    KWD: 0.3107,
    RUB: 82.2,
    ...ESTIMATED_RATES,
  },
  platformOverrides: {
    mygames: { RUB: 30 },
    wechat: { CNY: 5 },
    yookassa: { RUB: 50 },
    robokassa: { RUB: 50 },
    rustore: { RUB: 50 },
  },
  virtualExchangeRates: {
    FM: 1,
    MC: 100,
    KG: 10,
    MLK: 30,
    OK: 30,
    VK_GOLOS: 4.275,
    WECHAT_GEMS: 10,
    YAN: 30,
    XTR: 43,
    ARKADIUM_GEMS: 30,
    BEANS: 100,
    RDT: 25,
  },
  virtualCurrencyUnitValue: {
    FM: { rub: 30 },
    OK: { rub: 1 },
    VK_GOLOS: { rub: 7 },
    MLK: { rub: 1 },
    YAN: { rub: 1 },
    ARKADIUM_GEMS: { usd: 0.025 },
    RDT: { usd: 0.02 },
  },
  updated: '2026-11-29T16:01:45.772Z',
  remote: 'remoteconfig://common/exchangerates.json',
};
