import type { FrameHandle } from '#engine';
import type { VirtualJson } from '../../bundles/VirtualJson';
import type { Availability } from '../../core/config';
import type { GameEvents } from '../../core/GameEvents';
import type { Schedule } from '../../core/schedules';
import type { MissionType } from '../../missions/model/MissionConfig';
import type { LocationId } from '../../player/locations/LocationConfig';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import type { WindowNode } from '../../scenes/components/WindowNode';
import type { ForceConfig } from '../../tutorials';
import type { Product } from '../products/Product';
import type { Offer } from './Offer';
import type { OfferRecord } from './offerRecords';

export type OfferEvent = keyof GameEvents;
export type ByStage<T> = T | readonly T[];

export interface ExtraBarIcon {
  json?: VirtualJson;
  background?: FrameHandle;
}

/** What the manager, the icon and the shop ask of an offer's rules. It is made before the offer's record is read. */
export interface Logic {
  /** In milliseconds; 0 without an end. */
  getTimeLeft(): number;
  isIconAvailable(): boolean;
  hasIconAttention(): boolean;
  /** Undefined where only single lots are sold. */
  getProduct(): Product | undefined;
  getIconTitle?(): string | undefined;
  getRewards?(): RewardRecord | undefined;
  getRestoreRewards?(): RewardRecord | undefined;
  getPayerLevel?(): number | undefined;
  getPurchaseParams?(): object;
  refresh?(): void;
  load?(details: unknown): void;
  getInfo?(): unknown;
  /** True holds off the expiry. */
  needWait?(): boolean;
  onExpire?(): void;
  checkIfComplete?(): void;
  isBeingPurchased?: boolean;
  product?: string;
  mission?: MissionType;
}

/** A type of offer. A rule that is absent does not apply; intervals are texts such as "3 day", on the wall clock. */
export interface OfferConfig {
  type: number;
  name: string;
  logic?: new (offer: Offer) => Logic;
  view?: (new (offer: never) => WindowNode) & { getOfferTitle?(offer: Offer): string };
  bundle?: ByStage<string>;
  sideBarJson?: ByStage<VirtualJson>;
  /** For the extra bar of other games. */
  extraBarIcon?: ByStage<ExtraBarIcon>;
  noSideBarIcon?: boolean;
  force?: ForceConfig;
  /** The window opens by itself, once a run. */
  pendingWindow?: boolean;

  // Its tile in the shop
  tileShopPriority?: number;
  title?: string;
  shopIcon?: ByStage<string>;
  shopTab?: number;

  product?: string;
  productByPayerLevel?: readonly string[];
  productByStage?: readonly string[];
  /** In coins, without a product. */
  price?: number;
  /** Rewards of a sale: its lots or days, in place of its own table. */
  reward?: RewardRecord;
  rewardByPayerLevel?: readonly RewardRecord[];
  rewardByStage?: readonly RewardRecord[];

  duration?: string;
  cooldown?: string;
  schedule?: Schedule;
  /** When its time is over it begins anew. */
  restartable?: boolean;
  once?: boolean;
  oncePerMission?: boolean;
  oncePerLocation?: boolean;
  afterEvent?: OfferEvent | readonly OfferEvent[];

  available?: Availability;
  /** With these a finish keeps the stage, and a stage beyond them ends the type for good. */
  availableByStages?: readonly Availability[];
  isAvailable?(record: OfferRecord): boolean;
  inABExperiments?(): boolean;
  mission?: MissionType;
  feature?: string;
  location?: LocationId;
  anyLocation?: boolean;
  /** Not while another of these types is live. */
  oneOf?: readonly number[];
  debugMode?: boolean;
  /** The key of a unit, and the id of a fog. This game has neither, so such a type never runs. */
  hero?: string;
  fog?: string;
}
