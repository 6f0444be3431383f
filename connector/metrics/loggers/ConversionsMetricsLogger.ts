import { connector } from '../../core/connector';
import type { ConversionOptions, Logger } from './Logger';

/** Conversions for the maker's own metrics, by the day of registration and the channel. */
export class ConversionsMetricsLogger implements Logger {
  readonly config = { lifetime: '180 days' };

  trackEvent(name: string, { value }: ConversionOptions): void {
    const { registered, channel } = connector._metrics;
    connector.metrics.logEvent(name, { value: value ?? 1, event: registered, channel, channelMetrics: true });
  }
}
