import { EventEmitter } from '../core/EventEmitter';
import { whenAllInitialized } from '../core/initialized';
import { registerPlacement, TRIGGERS } from '../core/placements';
import { levels, vandrel } from '../vandrel';

const NEVER_PAID = 0;

type OwnFlag = 'noLogEvents' | 'softCurrencyRealProduct' | 'fixedChests' | 'nologin' | 'requestsEnabled';

/** Every flag with the type of its value. One without a field is named here by its owner, from its own file. */
export interface FlagValues extends Record<OwnFlag | 'norest' | 'nomulti', boolean> {
  monetization: string;
}

type FlagEvents = { [Name in keyof FlagValues as `change:${Name}`]: [value: FlagValues[Name]] };

/**
 * Switches of the running game that follow from the platform. Each change raises "change:" and the flag's name, with
 * the new value. Flags without a field here may be set and read all the same; absent they count as off.
 */
export class Flags extends EventEmitter<FlagEvents> {
  static readonly MONETIZATION_REGULAR = 'regular';
  /** Nothing can be bought; ads still pay. */
  static readonly MONETIZATION_ADS = 'ads';
  static readonly MONETIZATION_DISABLED = 'disabled';

  /** The store's test devices would spoil the statistics. */
  noLogEvents = false;
  softCurrencyRealProduct = false;
  fixedChests = false;
  monetization: string = Flags.MONETIZATION_REGULAR;
  nologin = false;
  /** Requests to friends. */
  requestsEnabled = false;

  constructor() {
    super();
    this.init();
    connector.social.on('pluginChanged', () => this.updateSocial());
    whenAllInitialized(() => {
      vandrel.paymentsHistory.onAddPaymentListeners.flags = () => this.update();
    });
  }

  /** No calls to the game's server. */
  get norest(): boolean {
    return connector.config.norest;
  }
  set norest(isForbidden: boolean) {
    connector.config.norest = isForbidden;
  }

  /** No games with others. */
  get nomulti(): boolean {
    return this.norest || Boolean(vandrel.user?.cheater);
  }

  init(): void {
    this.noLogEvents = connector.info.isGoogleTestDevice;
    this.updateSocial();
    this._updateMonetization();
  }

  update(): void {
    this._updateMonetization();
    if (vandrel.config.type !== 'board' || vandrel.paymentsHistory.classify() === NEVER_PAID) return;
    this.set('requestsEnabled', false);
    levels.friendRequests.deleteFakeRequests();
  }

  reset(): void {
    this.init();
    this.update();
  }

  get<Name extends keyof FlagValues>(name: Name): FlagValues[Name] | undefined {
    return (this as Partial<FlagValues>)[name];
  }

  set<Name extends keyof FlagValues>(name: Name, value: FlagValues[Name]): void {
    if (this.get(name) === value) return;
    (this as Partial<FlagValues>)[name] = value;
    this.trigger(`change:${name as keyof FlagValues}`, value as never);
  }

  toggle(name: Exclude<keyof FlagValues, 'monetization'>): void {
    this.set(name, !this.get(name));
  }

  _updateMonetization(): void {
    const { payments, ads, NONE, STATUS_DISABLED } = connector;
    const canBuy = !payments.oneOf(NONE) && payments.getStatus() !== STATUS_DISABLED;
    const canWatch = ads.getStatus() !== STATUS_DISABLED;
    const { MONETIZATION_REGULAR, MONETIZATION_ADS, MONETIZATION_DISABLED } = Flags;
    const withoutPayments = canWatch ? MONETIZATION_ADS : MONETIZATION_DISABLED;
    this.set('monetization', canBuy ? MONETIZATION_REGULAR : withoutPayments);
  }

  private updateSocial(): void {
    const { social, NONE, STATUS_DISABLED } = connector;
    this.set('nologin', social.oneOf(NONE) || Boolean(vandrel.config.nologin));
    const canRequest = social.getStatus() !== STATUS_DISABLED && social.isSupportsNativeRequest;
    this.set('requestsEnabled', Boolean(canRequest));
  }
}

registerPlacement('recalculateFlags', {
  type: TRIGGERS.ONSHOW_OR_STARTUP | TRIGGERS.INTERMEDIATE_OR_AFTER_FINISH,
  action: () => vandrel.flags.update(),
});
