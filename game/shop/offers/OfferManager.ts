import { attempt } from '../../core/callbacks';
import { throwAsync } from '../../core/errors';
import { hasPassed } from '../../core/intervals';
import { registerPlacement, TRIGGERS } from '../../core/placements';
import { vandrelEvents } from '../../core/vandrelEvents';
import { type IconBar, OfferIcon } from '../../hud/sidebar';
import type { MissionType } from '../../missions/model/MissionConfig';
import type { LocationId } from '../../player/locations/LocationConfig';
import { TYPES } from '../../player/store/storageKeys';
import { registerSyncTable } from '../../player/sync/SyncAdapters';
import { readServerCopy } from '../../player/sync/serverCopy';
import { vandrel } from '../../vandrel';
import { findOfferLocation, mayBeLive } from './availability';
import { Offer } from './Offer';
import type { Logic, OfferConfig, OfferEvent } from './OfferConfig';
import { Offers } from './Offers';
import {
  compactRecords,
  expandRecords,
  loadRecords,
  type OfferRecords,
  STORED_OFFERS,
  type StoredOffers,
} from './offerRecords';
import { listShopProducts, makeOfferProduct } from './shopTiles';

declare module '../../player/sync/SyncAdapters' {
  interface SyncTables {
    offers: StoredOffers;
  }
}

/** Decides which offers are live, keeps the records of all types, and opens their windows. */
export class OfferManager {
  /** After any offer's window, one that was resumed waits so long before it opens by itself. */
  static readonly SHOW_WINDOW_INTERVAL = '10 minutes';
  static readonly makeOfferProduct = makeOfferProduct;

  /** By type, and so in ascending order. */
  readonly offers: Record<number, Offer> = {};
  /** Records of the types that are not live, also of those that this release does not know. */
  inactiveOffersData: OfferRecords = {};
  /** Opened since the start of the app. */
  readonly shownOfferTypes = new Set<number>();
  pendingWindowShowTime = 0;
  inited = false;
  readonly getShopProducts = listShopProducts;
  private readonly reportedTypes = new Set<number>();
  /** While the server's copy is taken: the offers that windows and running purchases may still hold. */
  private replaced: readonly Offer[] = [];

  constructor() {
    vandrel.flags.on('change:monetization', () => this.refreshProductOffers());
    for (const event of ['changeStatus', 'productsLoaded'] as const)
      connector.payments.on(event, () => this.refreshByStore());
    vandrel.paymentsHistory.onAddPaymentListeners.offermanager = () => this.refreshByPayerLevel();
  }

  initialize(): void {
    this.inited = true;
    this.inactiveOffersData = loadRecords();
    for (const event of Object.keys(Offers.offersByEvent) as OfferEvent[])
      vandrel.eventBus.on(event, () => this.startEventOffers(event));
    vandrel.abExperiments.whenGroupsUpdated(() => {
      this.refreshAll();
      this.refreshByPayerLevel(true);
    });
  }

  // Which are live

  isOfferAvailable(type: number, event?: OfferEvent): boolean {
    const [offer, config] = [this.offers[type], Offers[type]];
    if (offer?.finished || !this.inited || !config) return false;
    return mayBeLive(config, offer?.getInfo() ?? this.inactiveOffersData[type] ?? {}, event);
  }

  /** The logic's class is the caller's knowledge of that type. */
  findOffer<OwnLogic extends Logic = Logic>(query: {
    type?: number;
    product?: string;
    mission?: MissionType;
  }) {
    const { type, product, mission } = query;
    const sells = ({ logic }: Offer) =>
      (product === undefined || logic.product === product) &&
      (mission === undefined || [mission, vandrel.Mission.GetMissionType(mission)].includes(logic.mission!));
    const offer = 'type' in query ? this.offers[type!] : Object.values(this.offers).find(sells);
    return offer as Offer<OwnLogic> | undefined;
  }

  refreshOffer(type: number, event?: OfferEvent): void {
    const offer = this.offers[type];
    if (!this.isOfferAvailable(type, event)) this.removeOffer(type);
    else if (offer) offer.refresh();
    else this.addOffer(type);
  }

  refreshAll(): void {
    this.refreshEach(Offers.list());
    for (const offer of Object.values(this.offers)) offer.checkCompletion();
    const { OFFER_DAU } = vandrelEvents;
    for (const { name } of Object.values(this.offers))
      vandrel.playSession.logEventOnce(OFFER_DAU, { itemId: name, key: `${OFFER_DAU}_${name}` });
  }

  refreshProductOffers(): void {
    this.refreshEach(
      Offers.list().filter((one) => one.product ?? one.productByPayerLevel ?? one.productByStage),
    );
  }

  /** An offer that is being bought keeps the product and the reward of the bracket in which the purchase began. */
  refreshByPayerLevel(isForced = false): void {
    const level = vandrel.paymentsHistory.classify();
    for (const { type, config, logic } of Object.values(this.offers)) {
      if (!(config.productByPayerLevel ?? config.rewardByPayerLevel) || logic.isBeingPurchased) continue;
      if (isForced || logic.getPayerLevel?.() !== level) this.refreshOffer(type);
    }
  }

  /** What its list has dropped is not offered any more. */
  private refreshByStore(): void {
    const offers = Object.values(this.offers);
    this.refreshProductOffers();
    for (const offer of offers) if (!offer.isLive()) offer.trigger('outdated');
  }

  refreshByMission(mission: MissionType, isFresh = false): void {
    const config =
      Offers.offerByMission[mission] ?? Offers.offerByMission[vandrel.Mission.GetMissionType(mission)];
    if (!config) return;
    this.refreshOffer(config.type);
    if (isFresh) this.offers[config.type]?.reset();
  }

  refreshByLocation(id: LocationId): void {
    this.refreshEach(Offers.offersByLocation[id]);
  }

  refreshByHero(unitKey: string): void {
    const config = Offers.offerByHero[unitKey];
    if (config) this.refreshOffer(config.type);
  }

  refreshByFog(id: string): void {
    this.refreshEach(Offers.offersByFog[id]);
  }

  private refreshEach(configs: readonly OfferConfig[] = []): void {
    for (const { type } of configs) attempt(() => this.refreshOffer(type));
  }

  startEventOffers(event: OfferEvent): void {
    const mayStart = ({ type }: OfferConfig) => this.isOfferAvailable(type, event) && !this.offers[type];
    const config = Offers.offersByEvent[event]?.find(mayStart);
    if (!config) return;
    if (config.pendingWindow) this.pendingWindowShowTime = 0;
    this.addOffer(config.type);
  }

  addOffer(type: number): void {
    const record = this.inactiveOffersData[type];
    const former = this.replaced.find((one) => one.type === type);
    former?.load(record);
    const offer = former ?? new Offer(type, record);
    delete this.inactiveOffersData[type];
    this.offers[type] = offer;
    if (offer.fresh) vandrel.metrics.logEvent(vandrelEvents.OFFER_START, { itemId: offer.name });
    this.save();
    this.addOfferIcon(offer);
  }

  removeOffer(type: number, isSilent = false): void {
    const offer = this.offers[type];
    if (!offer) return;
    offer.beforeRemove();
    this.inactiveOffersData[type] = offer.getInfo();
    delete this.offers[type];
    if (!isSilent) this.save();
    this.removeOfferIcon(offer);
  }

  reportMissingProducts({ type, name }: OfferConfig, ids: readonly string[]): void {
    if (!vandrel.config.debugMode || this.reportedTypes.has(type)) return;
    this.reportedTypes.add(type);
    throwAsync(`Offer ${name} miss required products: ${ids.join(', ')}`);
  }

  getOfferExpedition(type?: number): LocationId {
    const config = type === undefined ? undefined : Offers[type];
    return (config && findOfferLocation(config)) ?? 'main';
  }

  clearLocationOffers(id: LocationId): void {
    const configs = Offers.offersByLocation[id] ?? [];
    for (const { type } of configs) {
      this.removeOffer(type);
      delete this.inactiveOffersData[type];
    }
    if (configs.length) this.save();
  }

  // Icons and windows

  addOfferIcon(offer: Offer): void {
    const bar = findIconBar(offer);
    if (!offer.config.noSideBarIcon && !bar.findOfferIcon(offer.type))
      bar.addTemporaryIcon(new OfferIcon(offer));
  }

  removeOfferIcon(offer: Offer): void {
    const bar = findIconBar(offer);
    bar.removeTemporaryIcon(bar.findOfferIcon(offer.type));
  }

  resetOfferIcon(offer: Offer): void {
    const bar = findIconBar(offer);
    const icon = bar.findOfferIcon(offer.type);
    if (icon) bar.resetIcon(icon);
  }

  showOfferWindow({ type }: Pick<Offer, 'type'>): void {
    const offer = this.offers[type];
    const View = offer?.config.view;
    if (!View) return;
    const { name } = offer;
    vandrel.focusManager.showWindow({ focus: `${name}IconClicked`, stack: true }, () => {
      this.shownOfferTypes.add(offer.type);
      this.pendingWindowShowTime = Date.now();
      vandrel.metrics.logEvent(vandrelEvents.OFFER_OPEN, { itemId: name });
      return new View(offer as never);
    });
  }

  findOfferWithPendingWindow(): Offer | undefined {
    const waiting = Object.values(this.offers).filter(
      ({ type, config }) => config.pendingWindow && !this.shownOfferTypes.has(type),
    );
    const hasRested = hasPassed(OfferManager.SHOW_WINDOW_INTERVAL, this.pendingWindowShowTime);
    return waiting.find(({ fresh }) => fresh) ?? (hasRested ? waiting[0] : undefined);
  }

  showPendingOffer(): void {
    const offer = this.findOfferWithPendingWindow();
    if (offer) this.showOfferWindow(offer);
  }

  // Storage

  getInfo(): StoredOffers {
    const records = { ...this.inactiveOffersData };
    for (const offer of Object.values(this.offers)) records[offer.type] = offer.getInfo();
    return compactRecords(records);
  }

  /** Not by `storeTable`: what `refreshAll` changes while a server's copy is taken must be sent. */
  save(isFromServer = false): void {
    vandrel.dataLoader.save(TYPES.OFFERS, this.getInfo());
    if (!isFromServer) connector.synchronizer.addSendTask('offers');
  }

  /** An offer that stays live stays the same object, so a purchase that is under way reaches the new records. */
  updateInfo(copy: unknown): void {
    const records = expandRecords(readServerCopy(STORED_OFFERS, copy ?? {}, this.getInfo()));
    const stages = new Map(Object.values(this.offers).map((offer) => [offer, offer.stage ?? 0]));
    this.replaced = [...stages.keys()];
    this.replaceRecords(records);
    this.refreshAll();
    this.replaced = [];
    this.save(true);
    for (const [offer, stage] of stages)
      if (!offer.isLive() || (offer.stage ?? 0) !== stage) offer.trigger('outdated');
  }

  reset(): void {
    this.replaceRecords({});
    this.save();
  }

  private replaceRecords(records: OfferRecords): void {
    for (const { type } of Object.values(this.offers)) this.removeOffer(type, true);
    this.inactiveOffersData = records;
  }
}

/** In a location where the player merges, some of the maker's other games keep offers on their second bar. */
function findIconBar({ config }: Offer): IconBar {
  const { extraBar, sideBar, meta } = vandrel;
  const location = findOfferLocation(config) ?? meta.getMainLocationId();
  return extraBar && meta.isMergeMap(location) ? extraBar : sideBar;
}

registerSyncTable('offers', {
  blank: {},
  getInfo: () => vandrel.offerManager.getInfo(),
  updateInfo: (copy) => vandrel.offerManager.updateInfo(copy),
});

registerPlacement('offerManagerRefresh', {
  type: TRIGGERS.FREE_FOCUS,
  priority: 1,
  filter: () => vandrel.environment.isMainScene(),
  action: () => vandrel.offerManager.refreshAll(),
});

registerPlacement('offerManagerProcess', {
  type: TRIGGERS.FREE_FOCUS,
  throttled: true,
  filter: () => vandrel.environment.isMainScene() && vandrel.offerManager.findOfferWithPendingWindow(),
  action: () => vandrel.offerManager.showPendingOffer(),
});
