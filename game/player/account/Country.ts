import { EventEmitter } from '../../core/EventEmitter';
import { shape } from '../../core/shapes';
import { vandrel } from '../../vandrel';
import { TYPES } from '../store/storageKeys';

export type CountryTier = 'T1' | 'T2' | 'T3' | 'T4';

const REST: CountryTier = 'T4';

const codes = (text: string) => text.split(' ');

/** The player's country, as the server sees it. Raises "update" with the two-letter code when it changes. */
export class Country extends EventEmitter<{ update: [code: string] }> {
  /** What a player's country pays for an ad, from much to little. Those not listed are in the last tier. */
  static readonly COUNTRY_TIERS: readonly (readonly [CountryTier, readonly string[]])[] = [
    ['T1', codes('AU CA DK FR DE NL NO SE GB US AT BE FI IE JP NZ CH KR LU')],
    ['T2', codes('CY CZ EE HK HU IS IL IT KW PL PR SG ZA ES AE GR LV LT MT PT SA SI SK TW MC QA OM GL')],
    [
      'T3',
      codes(
        'AR BR BG CL CN CO CR DO EC GH BY HN ID IQ JM JO KE AL LB SV NG MU MX MA NI PA PY PE HR RO KZ TH TN TR UA ' +
          'UY VE VN RU MY AM AZ BA RS',
      ),
    ],
  ];

  country?: string;

  constructor() {
    super();
    this.load();
    this.update();
  }

  load(): void {
    this.country = vandrel.dataLoader.read(TYPES.COUNTRY, shape.record({ country: shape.text() })).country;
  }

  /** Players travel, so every start asks again. */
  update(): void {
    connector.multi.getCountry((isSucceeded, code) => {
      console.log('countryCode', isSucceeded, code);
      if (code) this.setCountry(code);
    });
  }

  setCountry(code: string): void {
    if (code === this.country) return;
    this.country = code;
    vandrel.dataLoader.save(TYPES.COUNTRY, { country: code });
    this.trigger('update', code);
  }

  getCountry(): string | undefined {
    return this.country;
  }

  whenReady(callback: (code: string) => void): void {
    if (this.country) callback(this.country);
    else this.once('update', callback);
  }

  getCountryTier(): CountryTier {
    const { country } = this;
    if (!country) return REST;
    return Country.COUNTRY_TIERS.find(([, countries]) => countries.includes(country))?.[0] ?? REST;
  }
}
