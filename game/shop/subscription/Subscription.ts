import type { SubscriptionToken } from '#connector';
import { Messages } from '../../bundles/Messages';
import { clone } from '../../bundles/styleOverrides';
import { EventEmitter } from '../../core/EventEmitter';
import { parseInterval, withoutFuture } from '../../core/intervals';
import { registerPlacement, TRIGGERS } from '../../core/placements';
import { isRecord } from '../../core/records';
import { shape, type ValueOf } from '../../core/shapes';
import { vandrelEvents } from '../../core/vandrelEvents';
import { CountDown } from '../../hud/timers/CountDown';
import { RewardWindow } from '../../levels/rewards/RewardWindow';
import { Flags } from '../../player/Flags';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import { RewardsConfig } from '../../player/rewards/RewardsConfig';
import { setRandomBoostersReward } from '../../player/rewards/scaling';
import { TYPES } from '../../player/store/storageKeys';
import { registerSnapshotSection } from '../../player/sync/SnapshotAdapters';
import { registerSyncTable, storeTable } from '../../player/sync/SyncAdapters';
import { readServerCopy } from '../../player/sync/serverCopy';
import { vandrel } from '../../vandrel';
import { Product } from '../products/Product';
import { deliverBought } from '../products/showBoughtRewards';

declare module '../../core/config' {
  interface Availables {
    SUBSCRIPTION: Availability;
  }
}

declare module '../../player/sync/SyncAdapters' {
  interface SyncTables {
    subscription: SubscriptionInfoBySource;
  }
}

const TOKEN = shape.record({
  productId: shape.text(),
  packageName: shape.text(),
  purchaseToken: shape.text(),
});

const STATE = shape.record({
  active: shape.flag(false),
  rewardTime: shape.amount(0),
  tokens: shape.table(TOKEN),
  // What older releases wrote for the first two.
  id: shape.unknown(),
  lastRewardTime: shape.amount(),
});

type State = ValueOf<typeof STATE>;
type SubscriptionInfoBySource = Record<string, State>;

const TIMES = {
  reward: '24 hours',
  reload: '30 minutes',
  afterBuying: ['1 minute', '3 minutes', '5 minutes', '10 minutes'],
};
const DEBUG_TIMES = {
  reward: '20 minutes',
  reload: '10 minutes',
  afterBuying: [5, 10, 15, 20, 30, 40].map((seconds) => `${seconds} seconds`),
};
const getTimes = () => (vandrel.config.debugMode ? DEBUG_TIMES : TIMES);

/** A copy of the payments server's verdict on the player's subscription, and the daily reward that goes with it. */
export class Subscription extends EventEmitter<{ update: [] }> {
  static get REWARD_INTERVAL(): string {
    return getTimes().reward;
  }
  static get RELOAD_INTERVAL(): string {
    return getTimes().reload;
  }
  /** The server may need a while to hear of a purchase. */
  static get BUY_RELOADS(): readonly string[] {
    return getTimes().afterBuying;
  }

  active = false;
  /** When the reward was last given; 0 makes it due at once. */
  rewardTime = 0;
  /** The store's proofs of purchase, by item id. */
  tokens: State['tokens'] = {};
  private reloadCountDown?: CountDown;
  private lastRequest = 0;
  /** Answers to the requests up to this one are out of date. */
  private settledRequest = 0;

  constructor() {
    super();
    const { payments, info } = connector;
    const stored = vandrel.dataLoader.read(TYPES.SUBSCRIPTION, shape.table(STATE))[info.source];
    if (stored) this.takeOver(stored);
    // The store tells them once a run, which may have been before the game began.
    this.addPurchaseTokens(payments.listSubscriptionTokens());
    this.reload();
    vandrel.gameManager.on('resume', () => this.reload());
    payments.on('subscriptionTokensLoaded', (tokens) => this.addPurchaseTokens(tokens));
    vandrel.eventBus.on('userChanged', () => this.forgetOwner());
  }

  static IsAvailable(): boolean {
    if (!Product.CreateById('subsWeek') || !Product.CreateById('subsMonth')) return false;
    const { subscription, flags, user, config } = vandrel;
    // Not there yet during its own construction.
    if (subscription?.isActive()) return true;
    return (
      connector.payments.isSubscriptionsAvailable &&
      flags.monetization === Flags.MONETIZATION_REGULAR &&
      user.checkAvailable(config.availables.SUBSCRIPTION)
    );
  }

  static CalcReward(): RewardRecord {
    return setRandomBoostersReward(clone(RewardsConfig.Subscription, true));
  }

  isActive(): boolean {
    return this.active;
  }

  /** Milliseconds until the next reward; undefined without a subscription. */
  getLeftTime(): number | undefined {
    if (!this.active) return undefined;
    return Math.max(0, this.rewardTime + parseInterval(Subscription.REWARD_INTERVAL) - Date.now());
  }

  isRewardReady(): boolean {
    return this.getLeftTime() === 0;
  }

  needsAttention(): boolean {
    return this.isRewardReady();
  }

  needDisplayWindow(): boolean {
    return Subscription.IsAvailable() && !this.active;
  }

  buy(product: Product, onBought: () => void): void {
    product.buy((isBought) => {
      if (!isBought) return;
      const { platform, ANDROID, IOS, MACOS } = connector;
      if (platform.oneOf(ANDROID, IOS, MACOS)) {
        for (const delay of Subscription.BUY_RELOADS) this.reloadAfter(delay);
      }
      this.scheduleReload();
      this.settledRequest = this.lastRequest;
      this.active = true;
      this.rewardTime = 0;
      this.commit();
      this.receiveReward();
      onBought();
    });
  }

  receiveReward(): void {
    if (!this.isRewardReady()) return;
    const { meta, metrics } = vandrel;
    const event = vandrelEvents.EARN.PURCHASE;
    const options = {
      name: 'subscriptionrewardwindow',
      title: Messages.get('SubscriptionRewardWindow.title'),
      text: Messages.get('SubscriptionRewardWindow.subtitle'),
      event,
      toMainWorld: meta.selectedLocationId !== meta.getMainLocationId(),
    };
    deliverBought(Subscription.CalcReward(), {
      event,
      focus: 'SubscriptionReward',
      createWindow: (rewards) => new RewardWindow(rewards, options),
      mark: () => {
        this.rewardTime = Date.now();
        this.commit();
        metrics.logEvent(vandrelEvents.SUBSCRIPTION_REWARD);
      },
    });
  }

  // The server's verdict

  scheduleReload(): void {
    this.reloadCountDown?.remove();
    this.reloadCountDown = this.reloadAfter(Subscription.RELOAD_INTERVAL);
  }

  reload(): void {
    this.scheduleReload();
    if (this.rewardTime > Date.now()) {
      this.rewardTime = withoutFuture(this.rewardTime);
      this.commit();
    }
    if (!Subscription.IsAvailable() || connector.platform.oneOf(connector.TEST)) return;
    const request = ++this.lastRequest;
    connector.payments.getSubscriptionStatus({ tokens: this.tokens }, (status) => {
      if ('error' in status || request <= this.settledRequest) return;
      this.settledRequest = request;
      const wasActive = this.active;
      this.active = Boolean(status.active);
      this.commit();
      if (wasActive && !this.active) vandrel.metrics.logEvent(vandrelEvents.SUBSCRIPTION_CANCELLED);
    });
  }

  /** A new one may be of a purchase that was confirmed late, for which nobody waits any more. */
  addPurchaseTokens(entries: SubscriptionToken | readonly SubscriptionToken[]): void {
    const before = JSON.stringify(this.tokens);
    for (const { name, productId, packageName, purchaseToken } of [entries].flat()) {
      if (name && productId && packageName && purchaseToken) {
        this.tokens[name] = { productId, packageName, purchaseToken };
      }
    }
    if (JSON.stringify(this.tokens) === before) return;
    if (!this.active) this.reload();
    this.save();
  }

  /** Another account plays on. Only what the phone's own store tells holds for everybody here. */
  private forgetOwner(): void {
    this.tokens = {};
    this.active = false;
    this.settledRequest = this.lastRequest;
    this.addPurchaseTokens(connector.payments.listSubscriptionTokens());
    this.commit();
  }

  private reloadAfter(delay: string): CountDown {
    return new CountDown(parseInterval(delay), { onFinish: () => this.reload() });
  }

  // What is stored

  getInfo(): SubscriptionInfoBySource {
    const { active, rewardTime, tokens } = this;
    return { [connector.info.source]: { active, rewardTime, tokens } };
  }

  /** Members of other platforms are ignored. */
  updateInfo(record: unknown): void {
    const { source } = connector.info;
    if (!isRecord(record) || !record[source]) return;
    this.takeOver(readServerCopy(STATE, record[source], this.getInfo()[source]!), true);
  }

  save(isFromServer?: boolean): void {
    storeTable('subscription', TYPES.SUBSCRIPTION, this.getInfo(), isFromServer);
  }

  reset(): void {
    if (!vandrel.config.debugMode) return;
    this.tokens = {};
    this.takeOver({ active: false, rewardTime: 0, tokens: {} });
  }

  private takeOver({ id, active, rewardTime, lastRewardTime, tokens }: State, isFromServer?: boolean): void {
    this.active = Boolean(id) || active;
    this.rewardTime = rewardTime || lastRewardTime || 0;
    this.tokens = { ...tokens, ...this.tokens };
    this.commit(isFromServer);
  }

  private commit(isFromServer?: boolean): void {
    this.save(isFromServer);
    this.trigger('update');
  }
}

registerSyncTable('subscription', {
  blank: {},
  getInfo: () => vandrel.subscription.getInfo(),
  updateInfo: (record) => vandrel.subscription.updateInfo(record),
});

registerSnapshotSection('subscription', {
  /** The snapshot may be from another platform. */
  updateInfo(record) {
    if (isRecord(record))
      vandrel.subscription.updateInfo({ [connector.info.source]: Object.values(record)[0] });
  },
});

registerPlacement('subscriptionOffer', {
  type: TRIGGERS.FREE_FOCUS_MAIN,
  throttled: true,
  interval: () => (connector.info.source === connector.OK ? '1 day' : '3 day'),
  delayFromStart: '10 minutes',
  filter: () => vandrel.subscription.needDisplayWindow(),
  action: () =>
    vandrel.focusManager.showWindow({ focus: 'SubscriptionWindow' }, () => new vandrel.SubscriptionWindow()),
});

registerPlacement('subscriptionReload', {
  type: TRIGGERS.ONSHOW_OR_STARTUP,
  action: () => vandrel.subscription.reload(),
});

registerPlacement('subscriptionReward', {
  type: TRIGGERS.FREE_FOCUS_MAIN,
  throttled: true,
  interval: '1 day',
  filter: () => vandrel.subscription.isRewardReady() && Subscription.IsAvailable(),
  action() {
    const { focusManager, ShopWindow } = vandrel;
    const options = { tab: ShopWindow.TABS.HARD_CURRENCY, attention: ['subsMonth'], finger: true };
    focusManager.showWindow({ focus: 'SubscriptionReward' }, () => new ShopWindow(options));
  },
});
