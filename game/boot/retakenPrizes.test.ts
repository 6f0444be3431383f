import { expect, test } from 'vitest';
import { PseudoRandom } from '../core/PseudoRandom';
import { listSettled } from '../player/store/settledGifts';
import {
  acceptConflict,
  CHECK_PATH,
  findConflict,
  SEND_PATH,
  SYNC_MS,
  startSignedIn,
  userId,
} from '../system/progress/testing/phones';
import { type App, pass, START_TIME, skip } from '../testing/startGame';
import { levels, vandrel } from '../vandrel';

const HOUR_MS = 3_600_000;
const COINS = 100;
const START = { level: 75, coins: COINS, user: { registered: START_TIME - 240 * HOUR_MS } };
const GIFT = 10;
const MAGNIFIER = 24;
/** Enough for one of the first three places, each of which pays one magnifier. */
const POINTS = 290;

const cup = () => vandrel.dailyCup!;

/** A player with two phones, who takes friends' gifts and the prizes of cups. */
class Winner {
  readonly phone = startSignedIn(START);
  readonly tablet = startSignedIn({ name: 'tablet', servers: this.phone.servers });
  app = this.tablet;
  private readonly id = userId();
  /** Those that the progress on the server has held at some time. From then on their sender forgets them. */
  readonly saved = new Set<unknown>();
  readonly gifts = new Set<unknown>();

  constructor() {
    const { servers } = this.phone;
    const answer = servers.answer.bind(servers);
    servers.answer = (request) => {
      const reply = answer(request);
      this.notesSaved();
      return reply;
    };
  }

  opens(app: App): void {
    this.app = app;
    app.restart();
    pass(SYNC_MS);
    this.acceptsCopy();
  }

  acceptsCopy(): void {
    if (findConflict(this.app)) acceptConflict(this.app);
  }

  getsGift(): void {
    const { controls, listBox } = this.app.servers.services.requests;
    controls.plant.run({ from: `friend ${this.gifts.size}`, to: userId(), kind: 'a gift of 10 coins' });
    for (const { id } of listBox(userId())) this.gifts.add(id);
  }

  /** Whatever is due. */
  takes(): void {
    this.looksAround();
    for (const request of [...levels.friendRequests.notProcessed]) request.process();
    vandrel.focusManager.display({ focus: 'prize', action: (next) => cup().receiveReward(next) });
    pass(2000);
    if (this.app.window && !findConflict(this.app)) this.app.closeWindow();
  }

  winsCup(): void {
    this.looksAround();
    if (cup().isFinished()) cup().next();
    this.looksAround();
    if (!cup().score) cup().addAmount(POINTS);
    this.looksAround();
    skip(3 * HOUR_MS);
    this.looksAround();
  }

  looksAround(): void {
    levels.friendRequests.serverReload(true);
    cup().reload(true);
    pass(1000);
  }

  private notesSaved(): void {
    const copy = this.app.servers.services.progress.read(this.id) as
      | { syncedStorage?: { settledRequests?: string[] } }
      | undefined;
    for (const id of copy?.syncedStorage?.settledRequests ?? []) this.saved.add(id);
  }

  /** What is held, and what its marks say. */
  compares(): [held: number[], marked: number[]] {
    const marks = [listSettled('settledRequests').length, listSettled('paidCups_daily').length];
    return [
      [vandrel.user.gold, vandrel.boosters.getAmount(MAGNIFIER)],
      [COINS + GIFT * marks[0]!, 1 + marks[1]!],
    ];
  }
}

test('what was taken without a network may be taken again when the other phone’s progress goes on, once', () => {
  const winner = new Winner();
  const { phone, tablet } = winner;
  const look = () => [vandrel.user.getVirtualLevel(), ...winner.compares()[0]];
  winner.opens(phone);
  winner.getsGift();
  winner.winsCup();
  phone.isOnline = false;
  winner.takes();
  expect(look()).toEqual([75, 110, 2]);

  winner.opens(tablet);
  vandrel.user.incPhysicalLevel();
  pass(SYNC_MS);
  phone.isOnline = true;
  winner.opens(phone);
  for (const app of [phone, tablet, phone]) {
    winner.takes();
    expect(look()).toEqual([76, 110, 2]);
    winner.opens(app);
  }
});

test('a gift that was taken on a damaged save comes once, though the server’s copy goes on', () => {
  const winner = new Winner();
  const { phone } = winner;
  winner.opens(phone);
  winner.getsGift();
  winner.looksAround();
  phone.isOnline = false;
  const { appStore } = phone.phone;
  appStore.set('quillery', appStore.get('quillery')!.replace('"gold":100', '"gold":0'));
  winner.opens(phone);
  winner.takes();
  expect(vandrel.user.gold).toBe(10);
  phone.isOnline = true;
  for (let start = 0; start < 3; start++) {
    winner.opens(phone);
    while (phone.window && !findConflict(phone)) phone.closeWindow();
    winner.acceptsCopy();
    winner.takes();
    expect(vandrel.user.gold).toBe(110);
  }
});

test.each([0, 1, 5, 10])(
  'each prize comes once to two phones that lose connections, writes and copies (seed %i)',
  (seed) => {
    const random = new PseudoRandom('prizes');
    random.seed(7919 * seed + 1);
    const winner = new Winner();
    const { phone, tablet } = winner;
    const { faults } = phone.servers;
    const log: string[] = [];
    const moves: Record<string, () => void> = {
      gift: () => winner.getsGift(),
      takes: () => winner.takes(),
      'takes again': () => winner.takes(),
      cup: () => winner.winsCup(),
      level: () => vandrel.user.incPhysicalLevel(),
      waits: () => pass(random.random(100, SYNC_MS)),
      network: () => (winner.app.isOnline = random.nextDouble() < 0.5),
      phone: () => winner.opens(phone),
      tablet: () => winner.opens(tablet),
      fault: () =>
        void faults.add({
          kind: 'cut',
          path: random.choose([SEND_PATH, CHECK_PATH, '/requests'])!,
          done: random.nextDouble() < 0.5,
        }),
      killed: () => {
        winner.app.dieAfterWrites(random.random(0, 12));
        winner.takes();
        winner.opens(random.choose([phone, tablet])!);
      },
    };
    for (let turn = 0; turn < 60; turn++) {
      const name = random.choose(Object.keys(moves))!;
      moves[name]!();
      winner.acceptsCopy();
      log.push(name);
      const [held, marked] = winner.compares();
      expect(held, log.join('\n')).toEqual(marked);
    }
    faults.clear();
    phone.isOnline = tablet.isOnline = true;
    for (const app of [phone, tablet, phone, tablet]) {
      winner.opens(app);
      winner.takes();
      pass(SYNC_MS);
      const [held, marked] = winner.compares();
      expect(held).toEqual(marked);
    }
    expect([cup().getReward(), phone.servers.services.requests.listBox(userId())], log.join('\n')).toEqual([
      undefined,
      [],
    ]);
    expect([...winner.saved].sort(), log.join('\n')).toEqual([...winner.gifts].sort());
  },
  60_000,
);
