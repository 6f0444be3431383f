import { EventEmitter } from '../../core/EventEmitter';
import { shape } from '../../core/shapes';
import { vandrel } from '../../vandrel';
import { TYPES } from '../store/storageKeys';

type Choice = 'granted' | 'denied';

const RECORD = shape.record({ choice: shape.oneOf(['granted', 'denied']) });

/** The player's choice about the conversion tag of one desktop store. The Android app has none. */
export class UETConsent extends EventEmitter<{ update: [choice: Choice] }> {
  static readonly GRANTED = 'granted';
  static readonly DENIED = 'denied';
  static readonly CHOICE_REQUIRED_COUNTRIES =
    'AT BE BG HR CY CZ DK EE FI FR DE GR HU IE IT LV LT LU MT NL PL PT RO SK SI ES SE IS LI NO GB CH'.split(
      ' ',
    );
  static readonly CONSENT_COUNTRIES = [...UETConsent.CHOICE_REQUIRED_COUNTRIES, 'US'];

  choice?: Choice;

  constructor() {
    super();
    this.load();
  }

  load(): void {
    this.choice = vandrel.dataLoader.read(TYPES.UET_CONSENT, RECORD).choice;
  }

  isAvailable(): boolean {
    const { platform, config, TEST, MICROSOFT } = connector;
    const hasTag = platform.oneOf(TEST, MICROSOFT) && Boolean(config.microsoft?.uetTagId);
    return hasTag && livesIn(UETConsent.CONSENT_COUNTRIES);
  }

  isConsentChoiceRequired(): boolean {
    return this.isAvailable() && livesIn(UETConsent.CHOICE_REQUIRED_COUNTRIES);
  }

  isGranted(): boolean {
    return this.choice === UETConsent.GRANTED;
  }

  setConsent(isGranted: boolean): void {
    this.setChoice(isGranted ? UETConsent.GRANTED : UETConsent.DENIED);
  }

  setChoice(choice: Choice): void {
    if (choice === this.choice) return;
    this.choice = choice;
    vandrel.dataLoader.save(TYPES.UET_CONSENT, { choice });
    this.trigger('update', choice);
  }
}

function livesIn(countries: readonly string[]): boolean {
  return countries.includes(vandrel.country.getCountry() ?? '');
}
