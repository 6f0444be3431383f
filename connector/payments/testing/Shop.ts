/*
 * Runs the connector against simulated servers and a simulated phone, and records what a game
 * would see of its purchases. The constructor sets up the fake clock, the spies and the stores'
 * answers, then lets `restart` boot the app. Purchases and restores both end in `give`, which
 * notes the record and normally consumes it. Servers, clock and records last over restarts, while
 * the phone and the connector are made anew.
 */
import { onTestFinished, vi } from 'vitest';
import { openPage } from '../../../game/testing/page';
import { MakersServers } from '../../../local/servers/MakersServers';
import { createRequestClass } from '../../../local/testing/createRequestClass';
import { TestPhone } from '../../../local/testing/TestPhone';
import { connectorAttributes } from '../../../page/bootConfig';
import { localDeployment } from '../../../page/deployments/local';
import { connector } from '../../core/connector';
import { createConnector } from '../../core/createConnector';
import { builtInConfig } from '../../core/start/builtInConfig';
import { stringify } from '../../core/utils/values';
import type { PaymentCode, PurchaseRecord, PurchaseRequest } from '../types';

export const MINUTE = 60_000;
export const EMAIL = 'robin@mail.example';
export const WAYS = ['iap', 'rustore', 'yookassa'] as const;
export type Way = (typeof WAYS)[number];

export const pass = (ms: number) => void vi.advanceTimersByTime(ms);

/** The real connector on the local phone and servers, under a fake clock, with a game that gives and consumes at once. */
export class Shop {
  /**
   * Never replaced, so payments and settings on the servers are still there after a restart.
   */
  readonly servers = new MakersServers();
  phone = new TestPhone();
  /** All over restarts too. */
  readonly given: PurchaseRecord[] = [];
  readonly errors: PaymentCode[] = [];
  readonly metrics: [name: string, parameters?: Record<string, unknown>][] = [];
  /** Console lines and error reports. */
  readonly log: string[] = [];
  /**
   * Set it to false to leave purchases unconsumed, for instance to see them restored.
   */
  consumes = true;

  /** The player pays whenever asked, unless `prepare` says otherwise. */
  constructor(
    readonly way: Way,
    prepare?: (shop: Shop) => void,
    private readonly attributes: Record<string, string> = {},
  ) {
    // Must come first, since `catchReports` wraps the `setTimeout` that it finds. Months count
    // from 0, so this is 1 June.
    vi.useFakeTimers({ now: Date.UTC(2026, 5, 1) });
    vi.spyOn(console, 'log').mockImplementation((...values) =>
      this.log.push(values.map(stringify).join(' ')),
    );
    vi.spyOn(console, 'error').mockImplementation(() => {});
    this.catchReports();
    // Registers with the running test, so a `Shop` has to be made inside one.
    onTestFinished(() => {
      vi.restoreAllMocks();
      vi.unstubAllGlobals();
      vi.useRealTimers();
    });
    const { country, configuration, yooKassa } = this.servers.services;
    if (way !== 'iap') country.controls.code.set('RU');
    if (way === 'yookassa') configuration.controls.rustore.set('absent');
    yooKassa.controls.outcome.set('pay');
    this.phone.plugins.yooKassaWidget.controls.outcome.set('close');
    this.store.controls.outcome.set('pay');
    // After the defaults, so that it can override them, and before the start, so that the
    // connector boots with its changes.
    prepare?.(this);
    this.restart();
  }

  /**
   * Looked up on each use, because `restart` replaces the phone. For `yookassa` this is the
   * RuStore plugin too; card payments are kept by the servers.
   */
  get store() {
    const { purchases, ruStorePurchases } = this.phone.plugins;
    return this.way === 'iap' ? purchases : ruStorePurchases;
  }

  /** For each payment that was made, how often it was consumed. */
  get consumptions(): number[] {
    const cards = this.servers.services.yooKassa
      .listPayments()
      .filter(({ status }) => status === 'succeeded');
    // Store orders come first, then cards. `[1]` means one payment consumed once; a 0 is still
    // open and a 2 was consumed twice.
    return [...this.store.listOrders(), ...cards].map(({ consumed }) => consumed);
  }

  buy(request: PurchaseRequest = {}): void {
    const context = { type: 'offer' };
    connector.payments.purchaseCallback({ id: 'gold500', email: EMAIL, context, ...request }, (result) => {
      if (result) this.give(result.purchase);
    });
  }

  /** Kills the app, and starts it up to the moment in which its shop has settled. */
  restart({ listens = true } = {}): void {
    // Timers of the killed app must not fire in the new one. The time is taken before and set
    // again after, so the clock goes on from the same moment.
    const now = Date.now();
    vi.clearAllTimers();
    vi.setSystemTime(now);
    // Only the storage passes to the new phone, as on a real device whose app was killed.
    this.phone = new TestPhone({ storage: this.phone.handset.storage }).install();
    openPage({
      attributes: {
        ...connectorAttributes('1.0.0', localDeployment('https://servers.test')),
        ...this.attributes,
      },
      Request: createRequestClass(this.servers),
      isOnline: () => true,
      onReload() {},
    });
    vi.stubGlobal('CONNECTOR_CONFIG', builtInConfig);
    vi.stubGlobal('connector', createConnector());
    // Has to follow `createConnector`, as the spy sits on that connector's metrics, and precede
    // `initialize`, so that events of the start are caught.
    vi.spyOn(connector.metrics, 'logEvent').mockImplementation((name, parameters) => {
      if (/^c_p/.test(name)) this.metrics.push([name, parameters]);
    });
    // Listening begins before `initialize`, or restores raised during the start would be missed.
    if (listens) this.listen();
    connector.initialize();
    pass(15_000);
  }

  listen(): void {
    connector.payments.on('restore', (purchase) => this.give(purchase));
    connector.payments.on('error:purchase', (code) => this.errors.push(code));
    connector.payments.on('stream:error', (error) => this.log.push(stringify(error)));
  }

  private give(purchase: PurchaseRecord): void {
    // A copy, taken before the consumption, so that later changes to the record's own fields do
    // not alter what was noted.
    this.given.push({ ...purchase });
    if (this.consumes) connector.payments.consumeCallback(purchase);
  }

  /** An unreadable answer is reported by a timer that throws. */
  private catchReports(): void {
    const fakeTimeout = setTimeout;
    vi.stubGlobal('setTimeout', (callback: () => void, ms?: number) =>
      fakeTimeout(() => {
        try {
          callback();
        } catch (error) {
          // Only this one error is expected and logged. Others are thrown on and surface in the
          // test that advances the clock.
          if (!String(error).includes('parse json error')) throw error;
          this.log.push(String(error));
        }
      }, ms),
    );
  }
}
