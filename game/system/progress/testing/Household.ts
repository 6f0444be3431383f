import type { Network } from '../../../../local/host/Handset';
import { createAccount } from '../../../../local/host/settings';
import { MakersServers } from '../../../../local/servers/MakersServers';
import { version } from '../../../../package.json';
import { compactTime } from '../../../core/intervals';
import { PseudoRandom } from '../../../core/PseudoRandom';
import { KEPT_PAYMENTS } from '../../../player/sync/boughtGoods';
import { leftAccounts } from '../../../player/sync/leftAccounts';
import { Product } from '../../../shop/products/Product';
import { PURCHASE_PROGRESS } from '../../../shop/purchases/PurchaseRestores';
import { Buyer } from '../../../shop/testing/Buyer';
import { collectErrors, pass, skip } from '../../../testing/startGame';
import { vandrel } from '../../../vandrel';
import { ConflictWindow } from '../ConflictWindow';
import {
  acceptConflict,
  CHECK_PATH,
  findConflict,
  playOnTablet,
  SEND_PATH,
  type ServerTables,
  SYNC_MS,
  signInAs,
  userId,
} from './phones';

const ACCOUNTS = ['', 'anna', 'bob'];
const TUNNELS: Network[] = ['offline', 'no answer'];
const PRODUCTS = ['gold500', 'gold1800', 'gold3800', 'noAds'];
/** Sold long ago, by a release that noted nothing. */
const OLD_PRODUCT = 'gold1800';
/** How often. The history is full with 25. */
const OLD_PAYMENTS = [0, 0, 1, 24, 25, 25];
/** Everybody's levels begin in a hundred of their own, which tell whose progress a copy is. */
const BAND = 100;
/** Coins that nobody has bought. */
const POCKET_MONEY = 9;
const SPENT = 100;
/** Id of the booster. */
const HINT = 3;
const MINUTE_MS = 60_000;
/** What is saved then, whatever came between. */
const PATIENCE_MS = 2 * MINUTE_MS;
/** What the connector itself reports of a server. */
const TROUBLE = /parse json error|validate google|Error adding payments/;

interface Winnings {
  coins: number;
  hints: number;
}

interface Player {
  /** Bought here and stored, as far as nothing came between. */
  coins: number;
  spent: number;
  hasNoAds: boolean;
  /** In which the levels may lie at the end. An account without a copy takes whatever the phone has. */
  bands?: number[];
}

const idOf = (name: string) => `android_${createAccount(name).userId}`;
const bandOf = (level: number) => Math.floor(level / BAND);
const worthOf = (itemId: string) => Product.CreateById(itemId)!.reward!.hard!;

/** As another device writes it. */
function enterPurchase(tables: ServerTables, itemId: string): void {
  const { users, paymentshistory: history, syncedStorage: storage } = tables;
  const [time, hard] = [compactTime(Date.now()), worthOf(itemId)];
  const note = { id: itemId, time, paymentId: `elsewhere ${Date.now()}`, hard, boosters: {} };
  const add = <T>(list: T[] = [], item: T) => [...list, item].slice(-KEPT_PAYMENTS);
  users.gold += hard;
  users.progressCompare += PURCHASE_PROGRESS;
  storage.bought = add(storage.bought, note);
  tables.paymentshistory = {
    ids: add(history.ids, itemId),
    time: add(history.time, time),
    price: add(history.price, 199),
  };
}

/**
 * Three accounts and guests on two phones, and other devices of theirs elsewhere. They win, buy, spend and sign in, put
 * the phone away until their token has ended, come back or start in tunnels, while the app is killed at any write and the
 * servers are slow, cut off or silent. A seed always gives the same life.
 */
export class Household {
  readonly faults: string[] = [];
  readonly log: string[] = [];
  private readonly random = new PseudoRandom('household');
  private readonly servers = new MakersServers({ version });
  private readonly players = new Map<string, Player>();
  private readonly phones: Buyer[] = [];
  private readonly owners = new Map<Buyer, string>();
  private readonly visitors = new Map<Buyer, Set<string>>();
  /** Worth of what was paid for before it all began, and on devices that are not in this house. */
  private coinsElsewhere = 0;
  private buyer!: Buyer;

  constructor(seed: number) {
    this.random.seed(seed * 7919 + 1);
  }

  play(moves: number): string[] {
    const errors = collectErrors(() => {
      this.moveIn();
      for (let move = 0; move < moves; move++) this.move();
      this.recover();
      this.compare();
    });
    this.faults.push(...errors.filter((text) => !TROUBLE.test(text)));
    return this.faults;
  }

  // Before

  private moveIn(): void {
    const bands = this.random.shuffle([1, 2, 3, 4, 5]);
    for (const [index, name] of ['phone', 'tablet'].entries()) {
      if (index && this.random.nextDouble() < 0.5) break;
      const level = BAND * bands.pop()! + 1;
      this.buyer = new Buyer('app store', { name, servers: this.servers, level, coins: POCKET_MONEY });
      this.phones.push(this.buyer);
      this.owners.set(this.buyer, userId());
      this.visitors.set(this.buyer, new Set());
      this.players.set(userId(), { coins: 0, spent: 0, hasNoAds: false, bands: [bandOf(level)] });
    }
    for (const name of ACCOUNTS) {
      const player: Player = { coins: 0, spent: 0, hasNoAds: false };
      this.players.set(idOf(name), player);
      if (this.random.nextDouble() < 0.7) this.plant(idOf(name), player, bands.pop()!);
    }
  }

  private plant(id: string, player: Player, band: number): void {
    const position = { episode: Math.floor((BAND * band) / 15), level: (BAND * band) % 15 };
    const payments = this.random.choose(OLD_PAYMENTS)!;
    player.bands = [band];
    // Whoever has paid so often has spent most of it.
    if (payments) player.coins = worthOf(OLD_PRODUCT);
    this.coinsElsewhere += player.coins;
    this.servers.services.progress.plant(id, {
      users: { ...position, progress: 0, progressCompare: 5, gold: player.coins + POCKET_MONEY },
      paymentshistory: {
        ids: Array<string>(payments).fill(OLD_PRODUCT),
        time: Array.from({ length: payments }, (_, index) => 100 + index),
        price: Array<number>(payments).fill(499),
      },
    });
  }

  // Life

  private move(): void {
    const { random } = this;
    const moves: [weight: number, name: string, run: () => void][] = [
      [4, 'buys', () => this.buy()],
      [2, 'wins', () => vandrel.user.incPhysicalLevel()],
      [1, 'spends', () => this.spend()],
      [4, 'signs in', () => this.signIn(random.choose(ACCOUNTS)!)],
      [3, 'waits', () => pass(random.random(50, SYNC_MS))],
      [3, 'accepts', () => this.accept()],
      [1, 'goes on or off line', () => this.connect(random.choose(['online', 'online', ...TUNNELS])!)],
      [1, 'starts in a tunnel', () => this.startUnderground()],
      [1, 'redeems a code', () => this.redeem()],
      [1, 'plays elsewhere, too', () => void this.winElsewhere()],
      [2, 'has a bad server', () => this.disturb()],
      [2, 'loses a send', () => this.servers.faults.add({ kind: 'cut', path: SEND_PATH })],
      [3, 'sleeps', () => this.sleep()],
      [1, 'is killed', () => this.open(this.buyer)],
      [1, 'takes a phone', () => this.open(random.choose(this.phones)!)],
      [1, 'loses writes', () => this.buyer.app.dieAfterWrites(random.random(0, 25))],
    ];
    const choices = moves.flatMap((choice) => Array<typeof choice>(choice[0]).fill(choice));
    const [, name, run] = random.choose(choices)!;
    this.note(name);
    run();
    if (this.buyer.app.isDead) this.open(this.buyer);
    this.follow();
  }

  private note(text: string): void {
    const { gold, currentPhysicalLevel: at } = vandrel.user;
    const level = 15 * at.episode + at.level + 1;
    this.log.push(
      `${text} (${this.phones.indexOf(this.buyer)}, ${userId()}, ${gold} coins, level ${level}, ${connector.synchronizer.status})`,
    );
  }

  private buy(): void {
    const { random, buyer } = this;
    const itemId = random.choose(PRODUCTS)!;
    const before = vandrel.user.gold;
    const owner = userId();
    this.note(itemId);
    buyer.buys(itemId);
    pass(random.choose([0, 200, 1000, 3000])!);
    const isStored = !buyer.app.isDead && vandrel.user.gold === before + worthOf(itemId);
    if (!isStored || userId() !== owner || !vandrel.dataLoader.processSaveQueue() || buyer.app.isDead) return;
    const player = this.players.get(owner)!;
    player.coins += worthOf(itemId);
    player.hasNoAds ||= itemId === 'noAds';
  }

  /** Comes in its time, as whatever was bought outside of the game. */
  private redeem(): void {
    const { buyer } = this;
    const { productId } = connector.payments.getProduct(PRODUCTS[0]!)!;
    // A store takes no code for what is not consumed yet.
    if (buyer.consumptions.every(Boolean))
      buyer.app.phone.plugins.purchases.controls.redeem.run({ productId });
  }

  private spend(): void {
    if (vandrel.user.gold < SPENT) return;
    vandrel.user.spendHard('hint', SPENT);
    this.players.get(userId())!.spent += SPENT;
  }

  private signIn(name: string): void {
    this.note(`as ${name || 'robin'}`);
    this.visitors.get(this.buyer)!.add(name);
    signInAs(this.buyer.app, name);
    pass(this.random.choose([0, 500, SYNC_MS])!);
  }

  private accept(): void {
    const window = findConflict(this.buyer.app);
    if (!window) return;
    const { localSnapshot, remoteSnapshot } = window.options;
    const [own, other] = [localSnapshot, remoteSnapshot].map(ConflictWindow.getHeader);
    this.note(`takes level ${other!.level} with ${other!.hard} coins`);
    if (!leftAccounts.isProgressBorrowed() && other!.level < own!.level)
      this.fail(userId(), 'may take a worse copy');
    acceptConflict(this.buyer.app);
  }

  private connect(network: Network): void {
    this.note(network);
    this.buyer.app.phone.handset.setNetwork(network);
  }

  private startUnderground(): void {
    this.connect(this.random.choose(TUNNELS)!);
    this.open(this.buyer);
    this.surface();
  }

  /** Until then nothing could be reached. */
  private surface(): void {
    const { app } = this.buyer;
    pass(this.random.choose([1000, 20_000, 5 * MINUTE_MS])!);
    this.connect('online');
    if (this.servers.faults.describe().length) return;
    const isSaved = this.isSaved(PATIENCE_MS, () => connector.synchronizer.status === 'idle');
    if (!isSaved && !app.isDead)
      this.fail(userId(), `is not saved after a tunnel: ${connector.synchronizer.status}`);
  }

  private disturb(): void {
    const { random } = this;
    const path = random.choose([SEND_PATH, CHECK_PATH])!;
    const times = random.random(1, 3);
    const fault = random.choose([
      { kind: 'cut', done: true },
      { kind: 'cut', done: false },
      { kind: 'stall', ms: random.random(500, 15_000) },
      { kind: 'fail', status: 403 },
      { kind: 'fail', status: 503 },
    ] as const)!;
    this.servers.faults.add({ ...fault, path, times });
  }

  /** The app stays in memory. What another device has won meanwhile comes unasked if nothing was won here. */
  private sleep(): void {
    const { random, servers } = this;
    const { app } = this.buyer;
    const { synchronizer } = connector;
    const isPaid = this.buyer.consumptions.every(Boolean);
    const isCalm = isPaid && app.isOnline && !app.window && !servers.faults.describe().length;
    const isInStep = isCalm && synchronizer.status === 'idle' && synchronizer.hasSentAll();
    const windows = app.windows.length;
    const tunnel = app.isOnline && random.nextDouble() < 0.3 ? random.choose(TUNNELS) : undefined;
    let won: Winnings | undefined;
    const meanwhile = () => {
      if (random.nextDouble() < 0.6) won = this.winElsewhere();
      if (tunnel) this.connect(tunnel);
    };
    const awakeMs = random.choose([0, MINUTE_MS, Number.POSITIVE_INFINITY]);
    skip(random.choose([2, 90, 26 * 60])! * MINUTE_MS, { meanwhile, awakeMs });
    if (tunnel) this.surface();
    pass(random.choose([50, 1000, SYNC_MS])!);
    if (!isInStep) return;
    pass(SYNC_MS);
    if (app.isDead) return;
    if (synchronizer.status !== 'idle')
      this.fail(userId(), `is not in step after a sleep: ${synchronizer.status}`);
    if (!won) return;
    const [coins, hints] = [vandrel.user.gold, vandrel.boosters.getAmount(HINT)];
    if (coins < won.coins || hints !== won.hints)
      this.fail(userId(), `has ${coins} coins and ${hints} hints after a sleep, not ${JSON.stringify(won)}`);
    if (app.windows.slice(windows).some((window) => window instanceof ConflictWindow))
      this.fail(userId(), 'is asked about a progress to which nothing was added');
  }

  /** Hints, and sometimes a purchase. Undefined for a guest, who has no other device, and without a copy to go on with. */
  private winElsewhere(): Winnings | undefined {
    const id = userId();
    const isSynced = this.servers.services.progress.read(id)?.boosters !== undefined;
    if (!id.startsWith('android_') || !isSynced) return undefined;
    const won = { coins: 0, hints: 0 };
    const bought = this.random.nextDouble() < 0.5 ? PRODUCTS[0] : undefined;
    playOnTablet(this.buyer.app, (tables) => {
      const { users, boosters } = tables;
      boosters[HINT] = (boosters[HINT] ?? 0) + 3;
      if (bought) enterPurchase(tables, bought);
      Object.assign(won, { coins: users.gold, hints: boosters[HINT] });
    });
    const coins = bought ? worthOf(bought) : 0;
    this.players.get(id)!.coins += coins;
    this.coinsElsewhere += coins;
    return won;
  }

  private open(buyer: Buyer): void {
    this.buyer = buyer;
    buyer.comesBack();
    pass(this.random.choose([50, 1000, SYNC_MS])!);
  }

  /** Who was a guest is now the account, and has brought everything along. */
  private follow(): void {
    const before = this.owners.get(this.buyer)!;
    const id = userId();
    if (id === before) return;
    this.owners.set(this.buyer, id);
    const [former, player] = [this.players.get(before)!, this.players.get(id)!];
    if (before.startsWith('android_')) return;
    player.coins += former.coins;
    player.spent += former.spent;
    player.hasNoAds ||= former.hasNoAds;
    player.bands?.push(...former.bands!);
    this.players.delete(before);
  }

  // After

  /** Everything works, and everybody looks in once more wherever they have been. */
  private recover(): void {
    this.servers.faults.clear();
    for (const buyer of this.phones) {
      buyer.app.isOnline = true;
      this.open(buyer);
      this.rest(SYNC_MS);
      for (const name of this.visitors.get(buyer)!) {
        this.signIn(name);
        this.follow();
        this.rest(0);
      }
    }
  }

  /** Until the phone is in step with the server, and has got what it had paid for: one after the other, within minutes. */
  private rest(ms: number): void {
    pass(ms);
    if (this.isSaved(400_000, () => this.buyer.consumptions.every(Boolean))) return;
    this.fail(userId(), `is never in step: ${connector.synchronizer.status}, ${this.buyer.consumptions}`);
  }

  /** Whether it comes to that in this time, with a player who closes whatever comes up. */
  private isSaved(ms: number, isDone = () => true): boolean {
    const { app } = this.buyer;
    for (let left = ms; left > 0; left -= 1000) {
      if (findConflict(app)) this.accept();
      else if (app.window) app.closeWindow();
      else if (connector.synchronizer.hasSentAll() && isDone()) return true;
      pass(1000);
    }
    return false;
  }

  private compare(): void {
    const paid = this.phones.flatMap(({ app }) => app.phone.plugins.purchases.listOrders());
    const bought = paid.reduce((sum, { productId }) => {
      return sum + worthOf(connector.payments.getProduct(productId)!.itemId);
    }, this.coinsElsewhere);
    const players = [...this.players];
    const spent = players.reduce((sum, [, player]) => sum + player.spent, 0);
    let held = 0;
    for (const [id, player] of players) {
      const copy = this.servers.services.progress.read(id) as
        | Record<string, Record<string, number>>
        | undefined;
      const { gold = 0, episode = 0, level = 0 } = copy?.users ?? {};
      held += gold;
      if (gold < player.coins - player.spent)
        this.fail(id, `has ${gold} coins, and had bought ${player.coins}`);
      if (player.hasNoAds && !copy?.noAds) this.fail(id, 'has lost no-ads');
      const band = bandOf(15 * episode + level + 1);
      if (player.bands && !player.bands.includes(band))
        this.fail(id, `plays in ${band}, not ${player.bands}`);
    }
    const pockets = POCKET_MONEY * 5;
    if (held < bought - spent || held > bought + pockets) {
      this.fail('all', `have ${held} coins, had bought ${bought} and spent ${spent}`);
    }
  }

  private fail(who: string, what: string): void {
    this.faults.push(`${who}: ${what}`);
  }
}
