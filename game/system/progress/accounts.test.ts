import { describe, expect, test, vi } from 'vitest';
import { compactTime } from '../../core/intervals';
import { Buyer } from '../../shop/testing/Buyer';
import { type App, pass, START_TIME } from '../../testing/startGame';
import { levels, vandrel } from '../../vandrel';
import { ConflictWindow } from './ConflictWindow';
import { importProgress } from './importProgress';
import { Household } from './testing/Household';
import {
  acceptConflict,
  CHECK_PATH,
  findConflict,
  look,
  SEND_PATH,
  SYNC_MS,
  signInAs,
  startSignedIn,
  userId,
} from './testing/phones';

const ROBIN = 'android_100000000000000000001';
const ANNA = 'android_200000000000002998944';
/** Level 30. */
const USER = { episode: 1, level: 14, gold: 5000, progressCompare: 20 };
const PAYMENT = { ids: ['gold25000'], time: [100], price: [9999] };
const COPY = { users: USER, boosters: { 3: 40, 24: 1 }, paymentshistory: PAYMENT };

/** A guest with 100 coins. On the server Anna has a copy. */
function buyOn(level: number, copy: object = COPY): Buyer {
  const stored = { quillery_boosters_counter: { 3: 1, 24: 1 } };
  const buyer = new Buyer('app store', { level, coins: 100, stored });
  buyer.app.servers.services.progress.plant(ANNA, { ...copy });
  return buyer;
}

function signIn(app: App, name: string): void {
  signInAs(app, name);
  pass(SYNC_MS);
  if (findConflict(app)) acceptConflict(app);
  pass(SYNC_MS);
}

const listOwn = () => [look().level, look().coins, look().hints, vandrel.paymentsHistory.ids];
const countWindows = (app: App) => app.windows.filter((window) => window instanceof ConflictWindow).length;
const read = ({ servers }: App, id: string) => ConflictWindow.getHeader(servers.services.progress.read(id));

describe('another account on the same phone', () => {
  test('gets its own copy, though the former one is further, which finds all of its own again', () => {
    const { app } = buyOn(40);
    signIn(app, '');
    vandrel.user.incPhysicalLevel();
    signIn(app, 'anna');
    expect([listOwn(), countWindows(app)]).toEqual([[30, 5000, 40, ['gold25000']], 1]);
    expect(read(app, ROBIN)).toMatchObject({ level: 41, hard: 100 });
    signIn(app, '');
    expect([listOwn(), countWindows(app)]).toEqual([[41, 100, 1, []], 2]);
  });

  test('takes the progress of the phone if it has none, but not what somebody else has paid for', () => {
    const buyer = buyOn(40);
    signIn(buyer.app, '');
    for (const itemId of ['gold500', 'noAds']) {
      buyer.buys(itemId);
      buyer.waits(2000);
    }
    const bought = listOwn();
    signIn(buyer.app, 'bob');
    expect([listOwn(), vandrel.noAds!.getState()]).toEqual([[40, 100, 1, []], 0]);
    expect(countWindows(buyer.app)).toBe(0);
    signIn(buyer.app, '');
    expect([listOwn(), vandrel.noAds!.getState()]).toEqual([bought, 1]);
  });

  test('begins a table that its copy lacks, or holds damaged, from nothing', () => {
    const { app } = buyOn(40, { users: { ...USER, gold: 'many' }, boosters: { 3: -1 } });
    vandrel.serverFlags.setFlag(2);
    vandrel.syncedStorage.save('seen', 1);
    vandrel.boosters.add(3, 7);
    levels.cookieJar.shouldRewardInCurrentLevel = true;
    levels.cookieJar.incCounter();
    signIn(app, '');
    signIn(app, 'anna');
    const { serverFlags, syncedStorage } = vandrel;
    expect([look(), serverFlags.flags, syncedStorage.load('seen')]).toEqual([
      { level: 30, onMap: 30, coins: 0, hints: 1, cookies: 0, nickname: undefined },
      [],
      undefined,
    ]);
  });

  test('knows nothing of the person, the friends, the gifts and the talk of the former one', () => {
    const { app } = buyOn(40);
    signIn(app, '');
    vandrel.settings.setNickname('Rob');
    vandrel.info.setKeyValue('email', 'robin@mail.test');
    levels.friendRequests.addNewRequests('test', { id: 'gift', from: 'carl', type: 14 });
    const [gift] = levels.friendRequests.notProcessed;
    app.servers.services.chat.sendGift(ROBIN, { presents: [{ type: 'gold', amount: 50 }] });
    vandrel.chat.load();
    pass(500);
    const offer = vandrel.chat.getLastMessage()!;
    app.phone.react('AndroidSocialPlugin.aboutMe', { code: 1 });
    signInAs(app, 'anna');
    const { info, settings, notification, chat } = vandrel;
    expect([info.getValue('email'), info.getValue('name'), settings.nickname]).toEqual(
      Array(3).fill(undefined),
    );
    expect(notification.queue.filter(({ msg }) => msg.includes('Robin'))).toEqual([]);
    gift!.process();
    chat.acceptGift(offer, true);
    chat.giveRewards();
    pass(6000);
    expect([look().coins, levels.friendRequests.notProcessed]).toEqual([100, []]);
    const facts = app.requests.filter(({ path }) => path.endsWith(`/info/${ANNA}`)).map(({ body }) => body);
    expect(facts.length).toBeGreaterThan(0);
    expect(facts.join()).not.toContain('robin');
  });

  test('has its own gift of the day and pace, and so has the former one who comes back', () => {
    const { app } = buyOn(40, { ...COPY, bonuses: { event: START_TIME } });
    signIn(app, '');
    const listUsed = () => [vandrel.miniGame!.isAvailable(), vandrel.personalBest.getPerDaySpeed('kingscup')];
    vandrel.miniGame!.open();
    vandrel.personalBest.addPoint('active_time', 1);
    vandrel.personalBest.addPoint('kingscup', 300);
    signIn(app, 'anna');
    const annas = listUsed();
    signIn(app, '');
    expect([annas, listUsed()]).toEqual([
      [true, 0],
      [false, 300],
    ]);
  });

  test('sends no console to support, which has asked the former one for it', () => {
    const { app } = buyOn(40);
    signIn(app, '');
    app.servers.services.chat.answer(ROBIN, 'on', 'stream_on');
    vandrel.chat.load();
    pass(500);
    const wasOn = vandrel.consoleStream.enabled;
    signInAs(app, 'anna');
    const isOn = vandrel.consoleStream.enabled;
    vandrel.consoleStream.disable();
    expect([wasOn, isOn]).toEqual([true, false]);
  });

  test('is not shown what the former one was to choose from', () => {
    const { app } = buyOn(40);
    signIn(app, '');
    signInAs(app, 'anna');
    pass(SYNC_MS);
    expect(findConflict(app)).toBeDefined();
    signInAs(app, 'bob');
    pass(SYNC_MS);
    expect(app.window).toBeUndefined();
  });

  test.each([
    ['is silent', { kind: 'stall', ms: 60_000 }],
    ['is cut off', { kind: 'cut' }],
  ] as const)('what the former one could not send waits for them while the server %s', (_, fault) => {
    const { app } = buyOn(40);
    signIn(app, '');
    app.servers.faults.add({ ...fault, path: SEND_PATH, times: Infinity });
    vandrel.user.earnHard('other', 11);
    vandrel.user.incPhysicalLevel();
    signIn(app, 'anna');
    expect(listOwn()).toEqual([30, 5000, 40, ['gold25000']]);
    app.restart();
    signIn(app, '');
    expect(listOwn()).toEqual([41, 111, 1, []]);
    app.servers.faults.clear();
    pass(70_000);
    expect(read(app, ROBIN)).toMatchObject({ level: 41, hard: 111 });
  });

  test('what could not be sent reaches the server later, without its account', () => {
    const { app } = buyOn(40);
    signIn(app, '');
    app.servers.faults.add({ kind: 'cut', path: SEND_PATH, times: 2 });
    vandrel.user.incPhysicalLevel();
    signIn(app, 'anna');
    app.restart();
    pass(SYNC_MS);
    expect([read(app, ROBIN), read(app, ANNA)]).toMatchObject([{ level: 41 }, { hard: 5000 }]);
  });
});

test('what was won and bought on a damaged save comes back with its account', () => {
  const buyer = buyOn(40);
  const { app } = buyer;
  signIn(app, '');
  const { appStore } = app.phone;
  appStore.set('quillery', appStore.get('quillery')!.replace('"gold":100', '"gold":9999'));
  app.servers.faults.add({ kind: 'cut', path: '/quillery-rest/', times: Infinity });
  buyer.comesBack();
  buyer.buys();
  buyer.waits(2000);
  vandrel.user.incPhysicalLevel();
  signInAs(app, 'anna');
  app.servers.faults.clear();
  buyer.comesBack();
  signIn(app, 'anna');
  const annas = listOwn();
  signIn(app, '');
  expect([annas, listOwn()]).toEqual([
    [30, 5000, 40, ['gold25000']],
    [41, 600, 1, ['gold500']],
  ]);
});

test('whichever write of the change the app is killed after, both accounts keep what they had', () => {
  for (let writes = 0, isDead = true; isDead; writes += 3) {
    const buyer = buyOn(40);
    const { app } = buyer;
    signIn(app, '');
    app.servers.faults.add({ kind: 'cut', path: SEND_PATH, times: 3 });
    buyer.buys();
    pass(1000);
    app.dieAfterWrites(writes);
    signIn(app, 'anna');
    isDead = app.isDead;
    app.restart();
    signIn(app, 'anna');
    const annas = listOwn();
    signIn(app, '');
    expect([annas, listOwn()], `killed after ${writes} writes`).toEqual([
      [30, 5000, 40, ['gold25000']],
      [40, 600, 1, ['gold500']],
    ]);
  }
});

describe('what was bought is added to the better copy, once', () => {
  test.each([
    ['a guest', 20, [30, 5500, 40, ['gold25000', 'gold500']], 1],
    ['a guest who is further', 40, [40, 5600, 1, ['gold25000', 'gold500']], 0],
  ])('%s signs in', (_, level, outcome, windows) => {
    const buyer = buyOn(level);
    buyer.buys();
    signIn(buyer.app, 'anna');
    expect([listOwn(), countWindows(buyer.app)]).toEqual([outcome, windows]);
    buyer.app.restart();
    pass(SYNC_MS);
    expect([listOwn(), read(buyer.app, ANNA)]).toMatchObject([outcome, { hard: outcome[1] }]);
  });

  test('support brings an old progress back', () => {
    const buyer = buyOn(20);
    buyer.buys();
    pass(SYNC_MS);
    importProgress(ANNA, { grant: buyer.app.servers.services.progress.allowImport(userId(), ANNA) });
    pass(1000);
    acceptConflict(buyer.app);
    expect(listOwn()).toEqual([30, 5500, 40, ['gold25000', 'gold500']]);
  });

  test('whichever write the app is killed after when the two copies meet', () => {
    for (let writes = 0, isDead = true; isDead; writes++) {
      const { app } = buyOn(40);
      app.servers.faults.add({ kind: 'stall', path: CHECK_PATH, ms: 1000 });
      signInAs(app, 'anna');
      app.dieAfterWrites(writes);
      pass(1200);
      isDead = app.isDead;
      app.restart();
      pass(SYNC_MS);
      expect([look().coins, read(app, ANNA).hard], `killed after ${writes} writes`).toEqual([5100, 5100]);
    }
  });

  test('no more than is left of it', () => {
    const buyer = buyOn(20);
    buyer.buys();
    pass(1000);
    vandrel.user.spendHard('hint', 300);
    signIn(buyer.app, 'anna');
    expect(look().coins).toBe(5300);
  });

  test('a phone that is further, and has not heard of the purchase on another one', () => {
    const phone = new Buyer('app store', { level: 20, coins: 100 });
    signIn(phone.app, '');
    const tablet = new Buyer('app store', { name: 'tablet', servers: phone.app.servers });
    signIn(tablet.app, '');
    phone.comesBack();
    pass(SYNC_MS);
    phone.app.isOnline = false;
    vandrel.user.incPhysicalLevel();
    pass(SYNC_MS);
    tablet.comesBack();
    pass(SYNC_MS);
    tablet.buys();
    pass(SYNC_MS);
    phone.app.isOnline = true;
    phone.comesBack();
    pass(SYNC_MS);
    expect([look().level, look().coins, countWindows(phone.app)]).toEqual([21, 600, 0]);
  });

  test('two phones of one account have bought the same in one minute', () => {
    const buyer = new Buyer('app store', { level: 20, coins: 100 });
    signIn(buyer.app, '');
    const tablet = new Buyer('app store', { name: 'tablet', servers: buyer.app.servers });
    signIn(tablet.app, '');
    const noon = new Date(2026, 6, 1, 12).getTime();
    for (const one of [buyer, tablet]) {
      one.comesBack();
      pass(SYNC_MS);
      vi.setSystemTime(noon);
      one.app.servers.faults.add({ kind: 'cut', path: SEND_PATH });
      one.buys();
      pass(1000);
    }
    for (const one of [buyer, tablet, buyer]) {
      one.comesBack();
      signIn(one.app, '');
    }
    expect([look().coins, vandrel.paymentsHistory.ids]).toEqual([1100, ['gold500', 'gold500']]);
  });

  test('payments that a full history has dropped are not paid again', () => {
    const times = Array.from({ length: 25 }, (_, index) => 100 + index);
    const history = (from: number) => ({
      ids: times.map(() => 'gold500'),
      time: times.map((time) => time + from),
      price: times.map(() => 199),
    });
    const stored = { quillery_my_payments: history(0) };
    const app = startSignedIn({ level: 20, coins: 900, stored });
    app.servers.services.progress.plant(ROBIN, { users: USER, paymentshistory: history(10) });
    app.restart();
    pass(SYNC_MS);
    expect([look().coins, vandrel.paymentsHistory.getInfo()]).toEqual([5000, history(10)]);
  });

  test('payments are not paid again on a phone whose clock has lost the date', () => {
    const payment = { ids: ['gold500'], time: [compactTime(START_TIME)], price: [199] };
    const app = startSignedIn({ level: 20, coins: 900, stored: { quillery_my_payments: payment } });
    app.servers.services.progress.plant(ROBIN, { users: USER, paymentshistory: payment });
    vi.setSystemTime(new Date(2020, 0, 1));
    vandrel.paymentsHistory.classify();
    app.restart();
    pass(SYNC_MS);
    expect([look().coins, vandrel.paymentsHistory.getInfo()]).toEqual([5000, payment]);
  });
});

test.each([1, 2, 3, 4, 5, 6, 7, 8])(
  'three accounts and guests on two phones, with kills, purchases, sleeps, tunnels and slow servers at any moment (%i of 8)',
  (part) => {
    for (let seed = 20 * (part - 1) + 1; seed <= 20 * part; seed++) {
      const household = new Household(seed);
      expect(household.play(10), `seed ${seed}\n${household.log.join('\n')}`).toEqual([]);
    }
  },
);
