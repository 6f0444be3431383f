import { once } from '../../core/callbacks';
import { whenAllInitialized } from '../../core/initialized';
import { readAs, shape } from '../../core/shapes';
import { vandrel } from '../../vandrel';
import { TYPES } from '../store/storageKeys';

const RECORD = shape.record({ channels: shape.table(shape.count()) });
const ATTRIBUTION = shape.record({
  channel: shape.text(''),
  campaign: shape.text(''),
  network: shape.text(''),
});
/** The channel that every player is in. */
const EVERYBODY = '';

/** Installs and revenue, by the way in which players came and by their age in days. */
export class KpiLogger {
  static readonly CONVERSION_WINDOWS = [
    ...Array.from({ length: 90 }, (_, day) => day),
    ...[120, 150, 180, 210, 240, 270, 300, 330, 364],
  ];
  static readonly AD_NETWORKS = [
    'bing',
    'vungle',
    'applovin',
    'google',
    'tyrads',
    'unity',
    'maf',
    'mintegral',
    'apple',
  ];

  /** A set of names, in its stored form: each with a 1. */
  channels = vandrel.dataLoader.read(TYPES.KPI_LOGGER, RECORD).channels;

  readonly logInstall = once(() => this.logKpi('installs', 1));

  constructor() {
    this.setBaseChannels();
    whenAllInitialized(() => this.init());
  }

  init(): void {
    const { platform, ANDROID, AMAZON, IOS } = connector;
    if (!platform.oneOf(ANDROID, AMAZON, IOS)) {
      this.onAttributionChanged({ channel: vandrel.user.channel });
      return;
    }
    platform.on('attributionChanged', (attribution) => this.onAttributionChanged(attribution));
    platform.parsePayload((payload) => payload && this.onAttributionChanged(payload));
  }

  onAttributionChanged(attribution: unknown): void {
    const { channel, campaign, network } = readAs(ATTRIBUTION, attribution);
    const origins = [channel || campaign, network].map((text) => text.toLowerCase());
    const isPaid = origins.some(Boolean);
    if (isPaid) this.setChannel('organic', false);
    else {
      this.channels = {};
      this.setBaseChannels();
    }
    this.setChannel(isPaid ? 'paid' : 'organic', true);
    for (const name of KpiLogger.AD_NETWORKS) {
      if (origins.some((text) => text.includes(name))) this.setChannel(name, true);
    }
    // Not the record itself: it may hold the ids of the device and of a click.
    console.log(`KpiLogger.onAttributionChanged - ${JSON.stringify(Object.keys(this.channels))}`);
    if (vandrel.user.isFirstSession()) vandrel.country.whenReady(() => this.logInstall());
  }

  logPurchase(dollars: number): void {
    this.logRevenue('payments', dollars);
  }

  logAdRevenue(dollars: number): void {
    this.logRevenue('ads', dollars);
  }

  logKpi(name: string, value: number): void {
    const { flags, user, metrics } = vandrel;
    if (flags.noLogEvents || user.cheater) return;
    const registered = new Date(user.registered);
    const month = Date.UTC(registered.getUTCFullYear(), registered.getUTCMonth());
    for (const channel of Object.keys(this.channels)) {
      metrics.logEvent(`kpi_${name}`, { value, event: month, channel, channelMetrics: true });
    }
  }

  private logRevenue(kind: string, dollars: number): void {
    const day = vandrel.user.getDaysSinceRegistration();
    const lastDay = KpiLogger.CONVERSION_WINDOWS.find((each) => each >= day);
    if (lastDay !== undefined) this.logKpi(`${kind}_d${lastDay}`, dollars);
  }

  private setBaseChannels(): void {
    this.setChannel(EVERYBODY, true);
    vandrel.country.whenReady((code) => this.setChannel('us', code === 'US'));
  }

  private setChannel(name: string, isIn: boolean): void {
    if (isIn === name in this.channels) return;
    if (isIn) this.channels[name] = 1;
    else delete this.channels[name];
    vandrel.dataLoader.save(TYPES.KPI_LOGGER, { channels: this.channels });
  }
}
