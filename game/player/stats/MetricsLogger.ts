import type { Batch, MetricParameters } from '#connector';
import { throwAsync } from '../../core/errors';
import { parseInterval } from '../../core/intervals';
import { type Fields, isRecord } from '../../core/records';
import { shape } from '../../core/shapes';
import { vandrelEvents } from '../../core/vandrelEvents';
import { RestClient } from '../../network/RestClient';
import { vandrel } from '../../vandrel';
import { TYPES } from '../store/storageKeys';

const BATCHES = shape.list(shape.unknown());
const RECORD = shape.record({
  batches: BATCHES,
  /** Records of older releases: unsent events, each under its name or with an `eventName`. */
  events: shape.table(shape.where<Fields>(isRecord)),
});

/** The game's telemetry: named events, sent in batches that tell who the player was at the time. */
export class MetricsLogger {
  static readonly SEND_EVENTS_INTERVAL = '1 minute';
  static readonly IMPORTANT_EVENTS: readonly string[] = [
    vandrelEvents.STATS.PAYMENTS,
    vandrelEvents.SUBSCRIPTION_BOUGHT,
    vandrelEvents.STATS.LEVEL_FINISH,
  ];

  payer?: string;
  readonly queue = new connector.EventQueue({
    importantEvents: MetricsLogger.IMPORTANT_EVENTS,
    isFirstSession: () => Boolean(vandrel.user?.isFirstSession()),
    getBaseParameters: () => this.getBaseParameters(),
    reportLongName: throwAsync,
    save: () => this.save(),
    saveBacklog: (batches) => vandrel.dataLoader.save(TYPES.METRICS_BACKLOG, batches),
    post,
  });

  constructor() {
    if (!vandrel.config.metricsApiURL) console.log('Metrics logger disabled - metricsApiURL is not defined');
    vandrel.timeouts.setInterval(() => this.sendEvents(), parseInterval(MetricsLogger.SEND_EVENTS_INTERVAL));
    connector.platform.on('pause', () => this.handOver('?pause=1'));
  }

  load(): void {
    const { batches, events } = vandrel.dataLoader.read(TYPES.METRICS, RECORD);
    this.queue.restore(batches, vandrel.dataLoader.read(TYPES.METRICS_BACKLOG, BATCHES));
    for (const [key, { eventName = key, ...parameters }] of Object.entries(events)) {
      this.logEvent(String(eventName), parameters);
    }
  }

  logEvent(name: string, parameters: MetricParameters = {}): void {
    if (vandrel.config.metricsApiURL && !vandrel.flags.noLogEvents) this.queue.add(name, parameters);
  }

  /** On the next turn. */
  sendEvents(): void {
    this.queue.sendSoon();
  }

  /** Before a reload, which would cut an ordinary request and leave open whether it has arrived. */
  sendEventsNow(): void {
    this.handOver();
    this.queue.send();
  }

  setPayer(bracket: string): void {
    this.payer = bracket;
  }

  /** Events are logged from early in the start on, when most services are not there yet. */
  getBaseParameters(): MetricParameters {
    const { user, country, config, environment, settings } = vandrel;
    return {
      source: connector.info.source,
      registered: user?.registered,
      country: country?.getCountry(),
      version: config.version,
      payer: this.payer,
      channel: user?.channel,
      level: environment?.levelNo,
      episode: environment?.episodeNo,
      language: settings?.language,
      location: environment?.locationId,
      cheater: user?.cheater,
      id: (user && connector.platform.getUserID()) || undefined,
    };
  }

  private handOver(query = ''): void {
    if (vandrel.flags.norest) return;
    this.queue.handOver(getAddress() + query);
    vandrel.dataLoader.processSaveQueue();
  }

  private save(): void {
    vandrel.dataLoader.save(TYPES.METRICS, { batches: this.queue.getStored() });
    // The store's own flush runs on game time, which stands still in the background.
    if (connector.platform.isPaused) vandrel.dataLoader.processSaveQueue();
  }
}

function getAddress(): string {
  return `${vandrel.config.metricsApiURL}/events/`;
}

function post(body: { batches: Batch[] }, done: (isTaken: boolean) => void): void {
  const onFailure = () => {
    console.log('Failure events', body.batches.length);
    done(false);
  };
  const options = { fullPath: true, raw: true, ignoreNoRest: vandrel.config.importMode };
  RestClient.post(getAddress(), body, () => done(true), onFailure, options);
}
