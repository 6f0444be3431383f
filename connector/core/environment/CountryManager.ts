/*
 * Works out one country code from a forced value, the store's currency and the code for the
 * request's address. Each setter stores its input and calls `update`, which recalculates the code
 * and raises the event only if the result differs. Currency and address code are saved, so the
 * next start begins with the last known answer.
 */
import { ConnectorEventEmitter } from '../ConnectorEventEmitter';
import { ConnectorRestClient } from '../ConnectorRestClient';
import { connector } from '../connector';
import { SOURCES } from '../constants';
import { SimpleDataLoader } from '../storage/SimpleDataLoader';
import { isText, recordOf } from '../utils/values';

interface CountryRecord {
  currency?: string;
  ipCode?: string;
}

/** The player's country, by which payments and ads are chosen. Raises "changed". */
export class CountryManager extends ConnectorEventEmitter<{ changed: [] }> {
  static readonly RUB = 'RUB';
  static readonly RU = 'RU';
  static readonly OTHER = 'OTHER';
  static readonly UNKONWN = 'UNKNOWN';

  country: string = CountryManager.UNKONWN;
  /** Currency of the store's prices. */
  currency?: string;
  /** What the payments server made of the request's address. */
  ipCode?: string;
  /** For testers; never stored. */
  forcedCountry?: string;

  constructor() {
    super();
    // Without a platform that needs it, nothing is loaded or requested, and the country stays
    // unknown until a setter is called.
    if (!connector._platformManager.getPlugin()?.needsCountry) return;
    this.load();
    // Uses the stored values at once; the server's answer can correct them later. Nobody can have
    // subscribed yet, so users must also read `country` after construction.
    this.update();
    const { VANDREL, MSSTART, ANDROID, INSTANT } = SOURCES;
    if (connector.platform.oneOf(VANDREL, MSSTART, ANDROID, INSTANT)) this.updateIpCode();
  }

  updateIpCode(): void {
    ConnectorRestClient.get('/country/getbyip', {}, (answer) => {
      // The answer is unchecked data: null or a code that is no text leaves the known one in
      // place.
      const code = (answer as { countryCode?: unknown } | null)?.countryCode;
      if (typeof code === 'string') this.setIpCode(code);
    });
  }

  setCurrency(code?: string): void {
    // An empty code does not erase a known one, and a repeated one costs no write.
    if (!code || code === this.currency) return;
    this.currency = code;
    this.save();
    this.update();
  }

  setIpCode(code?: string): void {
    if (!code || code === this.ipCode) return;
    this.ipCode = code;
    this.save();
    this.update();
  }

  forceCountry(code: string): void {
    if (code === this.forcedCountry) return;
    this.forcedCountry = code;
    this.update();
  }

  update(): void {
    const code = this.calculateCode();
    console.log(`[connector] update country: ${code}, current: ${this.country}`);
    if (code === this.country) return;
    // Set before the event, so that listeners read the new code.
    this.country = code;
    this.trigger('changed');
  }

  /** Prices in roubles outrank the address; another currency only says "not there". */
  calculateCode(): string {
    // RUB with address code DE gives RU; USD with DE gives DE; USD without an address code gives
    // OTHER. An empty forced code counts as none, which returns to the calculation.
    if (this.forcedCountry) return this.forcedCountry;
    if (this.currency === CountryManager.RUB) return CountryManager.RU;
    if (this.ipCode) return this.ipCode;
    return this.currency ? CountryManager.OTHER : CountryManager.UNKONWN;
  }

  load(): void {
    const stored = connector.dataLoader.read(
      SimpleDataLoader.TYPES.PAYMENTS_COUNTRY,
      recordOf<CountryRecord>({ currency: isText, ipCode: isText }),
    );
    this.currency = stored?.currency;
    this.ipCode = stored?.ipCode;
  }

  save(): void {
    // Both are written each time, since the record is saved as a whole and a lone field would lose
    // the other.
    const { currency, ipCode } = this;
    connector.dataLoader.save(SimpleDataLoader.TYPES.PAYMENTS_COUNTRY, { currency, ipCode });
  }
}
