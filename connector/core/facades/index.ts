/*
 * Assembles the records through which the game reaches the connector, one for each area such as
 * ads or payments. createFacades calls each factory once and returns the results together; most of
 * the records look their manager up only when a member is used.
 */
import { createInfoInterface, type InfoInterface } from '../environment/InfoInterface';
import { type AdsInterface, createAdsInterface } from './AdsInterface';
import { createPaymentsInterface, type PaymentsInterface } from './PaymentsInterface';
import { createPlatformInterface, type PlatformInterface } from './PlatformInterface';
import { createSocialInterface, type SocialInterface } from './SocialInterface';
import {
  type CloudStorageInterface,
  type ConversionsInterface,
  createCloudStorageInterface,
  createConversionsInterface,
  createExternalURLInterface,
  createMetricsInterface,
  createPlayerInterface,
  createStorageInterface,
  type ExternalURLInterface,
  type MetricsInterface,
  type PlayerInterface,
  type StorageInterface,
} from './services';

/**
 * What the game calls. These records hold no state and stay the same for the whole run, while the plugins and managers
 * behind them change.
 */
export interface Facades {
  player: PlayerInterface;
  /**
   * Unlike its neighbours it carries its own values, such as the language that changeLanguage
   * overwrites.
   */
  info: InfoInterface;
  platform: PlatformInterface;
  social: SocialInterface;
  payments: PaymentsInterface;
  ads: AdsInterface;
  storage: StorageInterface;
  conversions: ConversionsInterface;
  metrics: MetricsInterface;
  externalURL: ExternalURLInterface;
  /**
   * Its conflictData is a plain field kept on the record itself.
   */
  cloudStorage: CloudStorageInterface;
}

/**
 * Can run before the managers exist, as no factory asks for one yet. The navigator must be there,
 * because createInfoInterface reads the system and the language at once.
 */
export function createFacades(): Facades {
  return {
    player: createPlayerInterface(),
    info: createInfoInterface(),
    platform: createPlatformInterface(),
    social: createSocialInterface(),
    payments: createPaymentsInterface(),
    ads: createAdsInterface(),
    storage: createStorageInterface(),
    conversions: createConversionsInterface(),
    metrics: createMetricsInterface(),
    externalURL: createExternalURLInterface(),
    cloudStorage: createCloudStorageInterface(),
  };
}
