import { expect, vi } from 'vitest';
import { loader, Node } from '#engine';
import { EMPTY_FUNCTION } from '../../core/callbacks';
import * as spinner from '../../scenes/loader/LoadingAnimation';
import { type AlertOptions, AlertWindow } from '../../scenes/windows/AlertWindow';
import { type App, collectErrors, type GameStart, pass, startGame } from '../../testing/startGame';
import * as texts from '../../ui/text/texts';
import { vandrel } from '../../vandrel';
import { type BuyOptions, Product } from '../products/Product';
import type { PurchaseContext } from '../products/PurchaseContext';

export const WAYS = ['app store', 'RuStore', 'card'] as const;
export type Way = (typeof WAYS)[number];

export const START_COINS = 100;
const PLUGINS = { 'app store': 'iap', RuStore: 'rustore', card: 'yookassa' };

/** A player on the map, in the game without a browser, whose store takes every payment unless a test says otherwise. */
export class Buyer {
  readonly app: App;
  /** What the call-backs of `buys` have heard. */
  readonly answers: boolean[] = [];

  constructor(
    readonly way: Way = 'app store',
    start: GameStart = {},
  ) {
    replaceDrawing();
    const prepare = ({ servers }: App) => {
      if (way !== 'app store') servers.services.country.controls.code.set('RU');
      if (way === 'card') servers.services.configuration.controls.rustore.set('absent');
    };
    this.app = startGame({ level: 20, coins: START_COINS, prepare, ...start });
    this.till.outcome.set('pay');
    this.card.outcome.set('pay');
    this.app.phone.plugins.yooKassaWidget.controls.outcome.set('close');
    vandrel.info.setKeyValue('email', 'ann@mail.test');
    this.app.showMap();
    pass(2000);
    if (!connector.payments.isConnected() || !connector.payments.oneOf(PLUGINS[way])) {
      throw new Error(`Not connected to the ${way}.`);
    }
  }

  get till() {
    return this.store.controls;
  }

  get card() {
    return this.app.servers.services.yooKassa.controls;
  }

  /** Coins won since the start. */
  get gain(): number {
    return vandrel.user.gold - START_COINS;
  }

  /** For each payment that was taken, how often it has been consumed. */
  get consumptions(): number[] {
    const paid =
      this.way === 'card'
        ? this.app.servers.services.yooKassa.listPayments().filter(({ status }) => status === 'succeeded')
        : this.store.listOrders();
    return paid.map(({ consumed }) => consumed);
  }

  /** Windows of this run, oldest first: the text of each alert, "reward" and "restored" for reward windows. */
  get windows(): string[] {
    return this.app.windows.flatMap((window) => {
      if (window instanceof vandrel.RewardWindow) return window.options.text ? 'restored' : 'reward';
      return window instanceof AlertWindow ? (window._windowArgs[0] as AlertOptions).text : [];
    });
  }

  get banners(): string[] {
    return vandrel.notification.queue.map(({ msg }) => msg);
  }

  listEvents(name: string): unknown[] {
    return this.app.events.filter(([logged]) => logged === name).map(([, fields]) => fields);
  }

  buys(itemId = 'gold500', context?: PurchaseContext, options?: BuyOptions): void {
    Product.CreateById(itemId, context)!.buy((isBought) => this.answers.push(isBought), options);
  }

  /** Closes whatever comes up meanwhile. */
  waits(ms: number): void {
    for (let left = ms; left > 0; left -= 1000) {
      pass(1000);
      if (this.app.window) this.app.closeWindow();
    }
  }

  comesBack(): void {
    this.app.restart();
    this.app.showMap();
  }

  private get store() {
    const { purchases, ruStorePurchases } = this.app.phone.plugins;
    return this.way === 'RuStore' ? ruStorePurchases : purchases;
  }
}

/** The connector reports what a server refuses or garbles. Any other report fails the test. */
export function withServerTrouble(play: () => void): void {
  const isOfServer = (text: string) => /parse json error|validate google|Error adding payments/.test(text);
  expect(collectErrors(play).filter((text) => !isOfServer(text))).toEqual([]);
}

/** The overlay runs, but without letters and spinner, and no picture of a product comes. */
function replaceDrawing(): void {
  const label = { setString: EMPTY_FUNCTION, fitTo: EMPTY_FUNCTION };
  vi.spyOn(texts, 'generateOnlyText').mockImplementation((() => Object.assign(new Node(), label)) as never);
  vi.spyOn(spinner, 'LoadingAnimation').mockImplementation(createNode as never);
  vi.spyOn(loader, 'load').mockImplementation(((_item: unknown, end: () => void) => end()) as never);
}

/** Stands for a class. */
function createNode(): Node {
  return new Node();
}
