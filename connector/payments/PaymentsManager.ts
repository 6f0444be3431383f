import { ConnectorActionPlayer, type Step } from '../core/ConnectorActionPlayer';
import type { ConnectorTimer } from '../core/ConnectorTimeouts';
import { connector } from '../core/connector';
import { CODE_SUCCEED, SOURCES, STATUS_CONNECTED, STATUS_DISABLED } from '../core/constants';
import { PaymentsDetector } from '../core/plugins/detectors';
import { timeredThrottle } from '../core/utils/callbacks';
import { parseInterval } from '../core/utils/values';
import type { Payments } from './Payments';
import { PaymentsCheckout } from './PaymentsCheckout';
import { THROTTLE_MS } from './PaymentsDelivery';
import type { SubscriptionToken } from './types';

const RESTORE_INTERVAL = '10 minutes';
const DEBUG_RESTORE_INTERVAL = '1 minute';
const RESTORES_AFTER_CONNECT = ['30 seconds', '1 minute', '5 minutes'];

const LOAD_INTERVAL = '2 minutes';
const LOADS_AFTER_CONNECT = ['20 seconds', '40 seconds', '60 seconds', '90 seconds'];
const LOAD_STEP_TIMEOUT = '60 seconds';

const PLUGIN_EVENTS = [
  'productsLoaded',
  'subscriptionTokensLoaded',
  'error:unknownProducts',
  'error:unknownSubscriptions',
  'updateFrameSize',
] as const;

/**
 * Sells the game's products through the plugin that suits the player's country. A chain: `PaymentsCatalog` →
 * `PaymentsLedger` → `PaymentsDelivery` → `PaymentsCheckout` → this link, which decides when the store is asked for
 * prices and for purchases that were never delivered.
 */
export class PaymentsManager extends PaymentsCheckout {
  loadProductsPlayer?: ConnectorActionPlayer;
  /** Runs until the store has told its prices. */
  loadProductsInterval?: ConnectorTimer;
  readonly tryLoadProductsThrottled = timeredThrottle(THROTTLE_MS, () => this.tryLoadProducts());
  private subscriptionTokens: SubscriptionToken[] = [];

  constructor() {
    super({ detector: PaymentsDetector });
  }

  initialize(): void {
    const { config, platform, timeouts, _countryManager } = connector;
    this.load();
    timeouts.setInterval(
      this.restoreThrottled,
      parseInterval(config.debugMode ? DEBUG_RESTORE_INTERVAL : RESTORE_INTERVAL),
    );
    this.on('changeStatus', (status) => {
      if (status !== STATUS_CONNECTED) return;
      this.armLoadProducts();
      this.askStore();
      this.runAfter(RESTORES_AFTER_CONNECT, this.restoreThrottled);
      this.runAfter(LOADS_AFTER_CONNECT, this.tryLoadProductsThrottled);
    });
    this.on('subscriptionTokensLoaded', (tokens) => {
      this.subscriptionTokens = tokens;
    });
    this.on('pluginChanged', () => this.armLoadProducts());
    this.on('pluginRemoved', () => this.stop());
    platform.on('resume', () => this.askStore());
    if (platform.oneOf(SOURCES.MSSTART, SOURCES.EPICGAMES)) {
      connector.social.on('login', () => this.tryLoadProductsThrottled());
    }
    _countryManager.on('changed', () => this.refreshPlugins());
  }

  override onPluginInstalled(plugin: Payments): void {
    super.onPluginInstalled(plugin);
    for (const event of PLUGIN_EVENTS) plugin.proxyEvent(this, event);
    plugin.on('productsFailed', () => this.armLoadProducts());
  }

  isAvailable(): boolean {
    return this.getStatus() !== STATUS_DISABLED;
  }

  /** What the store has told last, for whoever was not listening yet. */
  listSubscriptionTokens(): SubscriptionToken[] {
    return this.subscriptionTokens;
  }

  notifyActive(): void {
    this.getPlugin()?.notifyActive();
  }

  stop(): void {
    this.stopLoadProductsPlayer();
    this.stopRestorePlayer();
    this.stopPurchasePlayer();
  }

  private askStore(): void {
    this.tryLoadProductsThrottled();
    this.restoreThrottled();
  }

  // The store's prices

  armLoadProducts(): void {
    this.loadProductsInterval ??= connector.timeouts.setInterval(
      this.tryLoadProductsThrottled,
      parseInterval(LOAD_INTERVAL),
    );
  }

  disarmLoadProducts(): void {
    connector.timeouts.clearInterval(this.loadProductsInterval);
    this.loadProductsInterval = undefined;
  }

  loadProductsThrottled(): void {
    if (this.isConnected()) this.tryLoadProductsThrottled();
  }

  /** The plugin remembers what it has, so after one success this asks the store nothing. */
  tryLoadProducts(): void {
    console.log('[connector] Try load products');
    if (!this.isConnected() || this.isPageBusy() || this.loadProductsPlayer?.isRunning()) return;
    const { plugin } = this;
    const loadProducts: Step = (next, fail) => {
      console.log('[connector] Start load products');
      plugin.loadProducts((code) => {
        console.log('[connector] Load products:', code);
        if (code === CODE_SUCCEED) next();
        else fail();
      });
    };
    const loadSubscriptions: Step = (next, fail) =>
      plugin.loadSubscriptions((code) => {
        if (code !== CODE_SUCCEED) return fail();
        this.restoreThrottled();
        next();
      });
    const loadTokens: Step = (next, fail) =>
      plugin.loadSubscriptionsTokens((code) => (code === CODE_SUCCEED ? next() : fail()));

    this.loadProductsPlayer = new ConnectorActionPlayer({
      actions: [loadProducts, loadSubscriptions, loadTokens],
      actionTimeout: parseInterval(LOAD_STEP_TIMEOUT),
    });
    this.loadProductsPlayer.onFailure(() => this.trigger('failedTryLoadProducts'));
    this.loadProductsPlayer.play(() => this.disarmLoadProducts());
  }

  stopLoadProductsPlayer(): void {
    this.loadProductsPlayer?.stop();
    this.loadProductsPlayer = undefined;
  }
}
