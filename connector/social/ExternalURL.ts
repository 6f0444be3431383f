import { connector } from '../core/connector';
import type { Payload } from '../core/platform/Platform';

export interface TrackingOptions {
  to?: string;
  once?: boolean;
  onceId?: string;
  itemId?: string;
}

/** Leads players to the maker's other games. Still to be built: counting who goes and who comes. */
export class ExternalURL {
  initialize(_storage?: unknown, _getPayerTier?: () => unknown, _metrics?: unknown): void {}

  isExternalURLAllowed(): boolean {
    return connector.platform.canSwitchGame();
  }

  open(address: string, payload?: unknown, callback?: (code: unknown) => void): void {
    connector.platform.switchGame(address, payload, callback);
  }

  createTrackingPayload(promo: string, data?: Payload, payerTier?: unknown): Payload {
    return { ...data, promo, from: connector.config.projectId, payerTier };
  }

  reset(): void {}

  onAvailable(_source: string, _options?: TrackingOptions): void {}

  onShown(_source: string, _options?: TrackingOptions): void {}

  onLaunch(_source: string, _options?: TrackingOptions): void {}

  onArrive(_promo: string, _payload: Payload): void {}

  onPurchase(_promo: string, _payload: Payload): void {}
}
