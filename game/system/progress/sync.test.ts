import { describe, expect, test, vi } from 'vitest';
import { createAccount } from '../../../local/host/settings';
import { PseudoRandom } from '../../core/PseudoRandom';
import { SyncAdapters } from '../../player/sync/SyncAdapters';
import { SocialManager } from '../../social/login/SocialManager';
import { type App, collectErrors, pass, skip, startGame } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { ConflictWindow } from './ConflictWindow';
import { CorruptedWindow } from './CorruptedWindow';
import { type ImportOptions, importProgress } from './importProgress';
import {
  acceptConflict,
  CHECK_PATH,
  findConflict,
  look,
  playOnTablet,
  SEND_PATH,
  SYNC_MS,
  serverCopy,
  signInAs,
  startSignedIn,
  userId,
} from './testing/phones';

const OWNS = { level: 18, onMap: 18, coins: 150, hints: 7, cookies: 5, nickname: 'Ann' };
const PLAYER = {
  level: OWNS.level,
  coins: OWNS.coins,
  stored: {
    quillery_boosters_counter: { 3: OWNS.hints, 24: 4 },
    quillery_cookie_jar: OWNS.cookies,
    quillery_settings: { nickname: OWNS.nickname },
    quillery_server_flags: [2],
    quillery_systore_seen: [1],
    quillery_my_payments: { ids: ['g500'], time: [1], price: [199] },
  },
};
const FURTHER = { episode: 2, level: 3, progress: 0, gold: 900 };

const eventNames = (app: App) => app.events.map(([name]) => name);

function startSynced(): App {
  const app = startGame(PLAYER);
  pass(SYNC_MS);
  return app;
}

/** The next start finds it. */
function damageUser({ phone: { appStore } }: App, sound: string | RegExp, damaged: string): void {
  appStore.set('quillery', appStore.get('quillery')!.replace(sound, damaged));
}

function open(phone: App): void {
  phone.restart();
  pass(SYNC_MS);
}

function getAheadElsewhere(app: App, tables: object = {}): void {
  app.servers.services.progress.plant(userId(), { users: FURTHER, ...tables });
}

/** The next send learns that the session is gone. */
function meetConflict(): void {
  vandrel.settings.toggleSound();
  pass(SYNC_MS);
}

test('tables stand in the order in which they depend on each other, not in that of loading', () => {
  const names = Object.keys(SyncAdapters);
  const sample = [
    'header',
    'users',
    'userdelete',
    'metha',
    'forces',
    'payments',
    'applyLoadedProgress',
    'noAds',
  ];
  expect(names.filter((name) => sample.includes(name))).toEqual(sample);
});

describe('a second phone', () => {
  test('a guest signs in and keeps the progress, and the same account gets it on a new phone', () => {
    const first = startSynced();
    SocialManager.login(() => {}, { source: 'android' });
    first.phone.sheets.press('own account');
    pass(2 * SYNC_MS);
    expect([look(), first.windows]).toEqual([OWNS, []]);
    const account = userId();

    const second = startSignedIn({ name: 'anna', servers: first.servers });
    expect([userId(), look(), second.windows]).toEqual([account, OWNS, []]);
    expect(vandrel.notification.queue.map(({ msg }) => msg)).toContain('Synchronizer.SyncInNotification');
    expect(eventNames(second)).toContain('ls_cleared');
    second.isOnline = false;
    second.restart();
    expect(look()).toEqual(OWNS);
  });

  test('a guest whose account is further sees both before the guest’s own goes', () => {
    const app = startSynced();
    open(app);
    const account = `android_${createAccount('anna').userId}`;
    app.servers.services.progress.plant(account, { users: FURTHER });
    app.showMap();
    signInAs(app, 'anna');
    pass(SYNC_MS);
    expect([look(), findConflict(app)]).toEqual([OWNS, expect.any(ConflictWindow)]);
  });

  test('a new phone that takes over the progress plans no welcome for a new player', () => {
    const first = startSignedIn(PLAYER);
    const second = startGame({ name: 'anna', servers: first.servers });
    const listCodes = () => second.phone.plugins.localPushes.listPlans().map(({ code }) => code);
    pass(SYNC_MS);
    expect(listCodes()).toContain('welcome');
    signInAs(second, '');
    pass(3 * 60_000);
    expect([look().level, listCodes()]).toEqual([
      OWNS.level,
      [1, 2, 3, 4, 5].map((day) => `lets_play_${day}`),
    ]);
  });

  test('a better copy that comes during play is shown first, and leaves the reminders planned', () => {
    const app = startSynced();
    getAheadElsewhere(app);
    meetConflict();
    const { localSnapshot, remoteSnapshot } = findConflict(app)!.options;
    expect([localSnapshot, remoteSnapshot].map(ConflictWindow.getHeader)).toMatchObject([
      { level: 18, hard: 150 },
      { level: 34, hard: 900 },
    ]);
    expect(look()).toEqual(OWNS);

    // As a return from the background does, a moment before.
    vandrel.user.sendLetsPlayPush();
    acceptConflict(app);
    pass(SYNC_MS);
    expect(look()).toEqual({ ...OWNS, level: 34, onMap: 34, coins: 900 });
    expect([connector.synchronizer.status, vandrel.focusManager.focus]).toEqual(['idle', false]);
    expect(app.phone.plugins.localPushes.listPlans()).toHaveLength(5);
  });

  test('a conflict window that is swept away before it was seen comes again', () => {
    const app = startSynced();
    getAheadElsewhere(app);
    meetConflict();
    vandrel.focusManager.distract({ focus: 'other', action: (next) => next() });
    pass(100);
    acceptConflict(app);
    expect(look().level).toBe(34);
  });

  test('a worse copy is overwritten without a window', () => {
    const app = startSynced();
    app.servers.services.progress.plant(userId(), { users: { level: 2, gold: 9999 } });
    meetConflict();
    expect([app.windows, serverCopy(app)?.users]).toMatchObject([[], { episode: 1, level: 2, gold: 150 }]);
  });

  test('what does not count as progress is not undone by a phone that is just as far', () => {
    const first = startSignedIn(PLAYER);
    const second = startSignedIn({ name: 'anna', servers: first.servers });
    open(first);
    vandrel.boosters.data[3] = 2;
    vandrel.boosters.save();
    pass(SYNC_MS);
    open(second);
    expect([look(), second.windows]).toEqual([{ ...OWNS, hints: 2 }, []]);
  });

  test.each([
    ['nothing, gets it unasked', 0, 0, 0],
    ['nothing, gets it unasked as soon as it has a network', 0, 1, 0],
    ['something that was not sent, sees both first', 10, 0, 1],
  ])('a phone that sleeps while another one wins, and has won %s', (_, coins, failures, windows) => {
    const app = startSynced();
    app.showMap();
    pass(SYNC_MS);
    if (coins) vandrel.user.earnHard('other', coins);
    const meanwhile = () => {
      playOnTablet(app, ({ users, boosters }) => {
        Object.assign(users, { gold: 950, progressCompare: 1000 });
        boosters[3] = 40;
      });
      if (failures) app.servers.faults.add({ kind: 'cut', path: CHECK_PATH, times: failures });
    };
    skip(10 * 3600_000, { meanwhile });
    pass(SYNC_MS + failures * 60_000);
    expect(app.windows).toHaveLength(windows);
    if (windows) acceptConflict(app);
    expect(look()).toEqual({ ...OWNS, hints: 40, coins: 950 });
  });

  test('a full push that has failed right before a sleep goes out after it, and holds nothing up', () => {
    const app = startSynced();
    app.servers.faults.add({ kind: 'cut', path: SEND_PATH });
    connector.synchronizer.syncOut();
    pass(1000);
    skip(10 * 3600_000);
    pass(SYNC_MS);
    expect([connector.synchronizer.status, connector.synchronizer.hasSentAll()]).toEqual(['idle', true]);
  });

  test('a phone that is just as far does not undo what was won elsewhere, though it has something to send', () => {
    const app = startSynced();
    playOnTablet(app, ({ boosters }) => {
      boosters[3] = 40;
    });
    vandrel.boosters.add(24, 1);
    pass(SYNC_MS);
    if (findConflict(app)) acceptConflict(app);
    expect([look(), serverCopy(app)?.boosters]).toMatchObject([{ hints: 40 }, { 3: 40 }]);
  });

  test('the end of ads goes back into a better copy that lacks it', () => {
    const app = startSynced();
    vandrel.noAds!.enable();
    pass(SYNC_MS);
    getAheadElsewhere(app, { noAds: 0 });
    app.restart();
    pass(SYNC_MS);
    expect([look().level, serverCopy(app)?.noAds]).toEqual([34, 1]);
  });

  test('a level that ends behind the conflict window and overtakes its copy is kept', () => {
    const app = startSynced();
    getAheadElsewhere(app, { users: { episode: 1, level: 2, progressCompare: 1000 } });
    meetConflict();
    vandrel.user.incPhysicalLevel();
    acceptConflict(app);
    pass(SYNC_MS);
    expect([look().level, serverCopy(app)?.users]).toMatchObject([19, { level: 3 }]);
  });

  test('a level that ends while the server is judging is kept, though it was asked once more meanwhile', () => {
    const app = startSynced();
    getAheadElsewhere(app, { users: { episode: 1, level: 2, progressCompare: 1000 } });
    app.servers.faults.add({ kind: 'stall', path: CHECK_PATH, ms: 8000 });
    app.restart();
    pass(4000);
    vandrel.user.incPhysicalLevel();
    connector.synchronizer.checkSession();
    pass(2 * SYNC_MS);
    expect([look().level, app.windows, serverCopy(app)?.users]).toMatchObject([19, [], { level: 3 }]);
  });

  test('a save that was tampered with loses against the server, after a notice, though all of it was to be sent', () => {
    const app = startSynced();
    app.isOnline = false;
    connector.synchronizer.syncOut();
    damageUser(app, '"gold":150', '"gold":99999');
    app.isOnline = true;
    app.restart();
    pass(100);
    expect(app.window).toBeInstanceOf(CorruptedWindow);
    app.closeWindow();
    acceptConflict(app);
    expect(look()).toEqual(OWNS);
    expect(eventNames(app)).toContain('corrupted_serverbetter');
  });

  test.each([
    ['lacks coins', '"gold":150', '"gold":0'],
    ['claims levels', '"episode":1', '"episode":9'],
  ])(
    'a corrupted save that %s stays suspect until the server is reached, and what was won by then is kept',
    (_, sound, damaged) => {
      const app = startSynced();
      damageUser(app, sound, damaged);
      app.isOnline = false;
      for (const coins of [10, 20]) {
        app.restart();
        pass(SYNC_MS);
        vandrel.user.earnHard('other', coins);
        vandrel.user.incPhysicalLevel();
        pass(SYNC_MS);
      }

      app.isOnline = true;
      app.restart();
      pass(100);
      app.closeWindow();
      acceptConflict(app);
      const rescued = { ...OWNS, level: 20, onMap: 20, coins: 180 };
      expect(look()).toEqual(rescued);
      app.restart();
      pass(SYNC_MS);
      expect([look(), app.window]).toEqual([rescued, undefined]);
      expect(serverCopy(app)?.users).toMatchObject({ level: 4, gold: 180 });
    },
  );

  test('coins won on a corrupted save are paid once, though the copy is refused and the app killed at any write', () => {
    const app = startSignedIn(PLAYER);
    const other = startSignedIn({ name: 'anna', servers: app.servers });
    const takeCopy = () => {
      if (app.window instanceof CorruptedWindow) app.closeWindow();
      if (findConflict(app)) acceptConflict(app);
    };
    let coins = OWNS.coins;
    for (let writes = 0; writes < 60; writes += 5) {
      // Has written last, so that its copy wins where both are equally far.
      open(other);
      app.isOnline = false;
      open(app);
      damageUser(app, /"gold":\d+/, '"gold":0');
      open(app);
      vandrel.user.earnHard('other', 10);
      coins += 10;
      pass(SYNC_MS);

      app.isOnline = true;
      open(app);
      vi.spyOn(SyncAdapters.forces!, 'updateInfo').mockImplementationOnce(() => {
        throw new Error('refused');
      });
      expect(collectErrors(takeCopy).join()).toContain('refused');
      pass(SYNC_MS);
      open(app);
      app.dieAfterWrites(writes);
      takeCopy();
      pass(SYNC_MS);
      open(app);
      takeCopy();
      pass(SYNC_MS);
      expect([writes, look().coins, serverCopy(app)?.users]).toMatchObject([writes, coins, { gold: coins }]);
    }
  });

  test.each([1, 2, 3])(
    'random play with lost connections, kills and clocks that disagree (seed %i)',
    (seed) => {
      const random = new PseudoRandom('test');
      random.seed(seed);
      const first = startSignedIn({ level: 20 });
      const phones = [first, startSignedIn({ name: 'anna', servers: first.servers })];
      const { faults } = first.servers;
      let app = phones[1]!;
      let acknowledged = 20;
      const coinsAt = (level: number) => 10 * (level - 20);
      const win = () => {
        vandrel.user.earnHard('other', 10);
        vandrel.user.incPhysicalLevel();
      };
      const settle = () => {
        const window = findConflict(app);
        if (!window) return;
        const [local, remote] = [window.options.localSnapshot, window.options.remoteSnapshot].map(
          ConflictWindow.getHeader,
        );
        expect(local).toMatchObject({ level: look().level, hard: look().coins });
        expect(remote!.level).toBeGreaterThanOrEqual(local!.level);
        acceptConflict(app);
        expect(remote).toMatchObject({ level: look().level, hard: look().coins });
      };
      const change = (next: App) => {
        app.kill();
        // The second phone is three hours ahead.
        vi.setSystemTime(Date.now() + 3 * 3600_000 * (phones.indexOf(next) - phones.indexOf(app)));
        app = next;
        app.restart();
      };
      const moves = [
        win,
        win,
        win,
        () => pass(random.random(100, SYNC_MS)),
        () => pass(SYNC_MS),
        () => (app.isOnline = random.nextDouble() < 0.7),
        () =>
          faults.add({
            kind: 'cut',
            path: random.choose([SEND_PATH, CHECK_PATH])!,
            done: random.nextDouble() < 0.5,
          }),
        () => change(random.choose(phones)!),
        () => {
          app.dieAfterWrites(random.random(0, 12));
          win();
          pass(3000);
          change(random.choose(phones)!);
        },
      ];
      for (let turn = 0; turn < 120; turn++) {
        settle();
        random.choose(moves)!();
        const { level, hard } = ConflictWindow.getHeader(serverCopy(app));
        expect(level).toBeGreaterThanOrEqual(acknowledged);
        expect([hard, look().coins]).toEqual([coinsAt(level), coinsAt(look().level)]);
        acknowledged = level;
      }

      faults.clear();
      const ends = [...phones, ...phones].map((phone) => {
        phone.isOnline = true;
        change(phone);
        pass(SYNC_MS);
        settle();
        return look();
      });
      expect(acknowledged).toBeGreaterThan(25);
      expect(ends[2]!.level).toBeGreaterThanOrEqual(acknowledged);
      expect(ends[2]).toMatchObject({ coins: coinsAt(ends[2]!.level) });
      expect(ends[3]).toEqual(ends[2]);
    },
    60_000,
  );
});

describe("a damaged copy leaves the device's values", () => {
  const BESIDES_USERS = [
    'userdelete',
    'settings',
    'serverflags',
    'syncedStorage',
    'metha',
    'boosters',
    'forces',
    'cookiejar',
    'paymentshistory',
    'payments',
    'locations',
    'noAds',
  ];
  const everyTable = (value: unknown) => Object.fromEntries(BESIDES_USERS.map((name) => [name, value]));
  const cases: [name: string, tables: object][] = [
    ['null for every table', everyTable(null)],
    ['a text for every table', everyTable('x')],
    ['a list of texts for every table', everyTable(['x'])],
    ['a text for the data version', { dataversion: 'x' }],
    [
      'a wrong field in each',
      {
        userdelete: { planned: 'now' },
        settings: { nickname: 5 },
        serverflags: [2, 'x'],
        syncedStorage: { seen: 'x' },
        boosters: { 3: -1, 24: 4 },
        forces: { forces: 'x' },
        cookiejar: {},
        paymentshistory: { ids: [5], time: 'x' },
        payments: { consumed: 'x', logged: 5 },
        locations: { stage: {}, progress: 'x' },
      },
    ],
  ];

  test.each(cases)('%s', (_, tables) => {
    const app = startSynced();
    connector.payments.updateInfo({ consumed: ['paid'], logged: ['paid'] });
    connector.synchronizer.addSendTask('payments');
    pass(SYNC_MS);
    const readTables = () => structuredClone(connector.synchronizer.getLocalSnapshot(BESIDES_USERS));
    const before = readTables();
    const users = { episode: 1, level: 2, progressCompare: 1000, gold: 'many' };
    app.servers.services.progress.plant(userId(), { ...tables, users });
    collectErrors(() => app.restart());
    expect([vandrel.user.progressCompare, look(), readTables()]).toEqual([1000, OWNS, before]);
    pass(SYNC_MS);
    app.restart();
    expect(look()).toEqual(OWNS);
  });
});

describe('importing a progress', () => {
  function ask(app: App, options: ImportOptions = {}, users: object = FURTHER): unknown[] {
    const { progress } = app.servers.services;
    const answers: unknown[] = [];
    progress.plant('old id', { users, cookiejar: 9, userdelete: { planned: Date.now() + 1e9 } });
    const grant = progress.allowImport(userId(), 'old id');
    importProgress('old id', { grant, callback: (answer) => answers.push(answer), ...options });
    pass(1000);
    return answers;
  }

  test("replaces the device's and the server's copy, even by a lesser one, but for the coins that were bought", () => {
    const app = startSynced();
    const answers = ask(app, {}, { episode: 0, level: 4, gold: 1 });
    expect([answers, look()]).toEqual([[], OWNS]);
    acceptConflict(app);
    pass(SYNC_MS);
    app.restart();
    expect([answers, look()]).toEqual([
      [connector.CODE_SUCCEED],
      { ...OWNS, level: 5, onMap: 5, coins: OWNS.coins + 1, cookies: 9 },
    ]);
    expect(vandrel.userDelete.planned).toBeUndefined();
  });

  const refusals: [name: string, options: ImportOptions, users: object, step: string][] = [
    ['without a grant', { grant: undefined }, FURTHER, 'load_failed'],
    ['with a made-up grant', { grant: 'please' }, FURTHER, 'load_failed'],
    ['without a user record', {}, [], 'empty_users'],
    [
      'ahead only in repeated levels',
      { onlyBetter: true },
      { episode: 1, level: 2, progress: 9 },
      'client_better',
    ],
    ['from another platform', { fromSource: 'ios' }, { ...FURTHER, source: 'vk' }, 'wrong_source'],
  ];

  test.each(refusals)('is refused %s', (_, options, users, step) => {
    const app = startSynced();
    expect(ask(app, options, users)).toEqual([step === 'load_failed' ? step : connector.CODE_FAILED]);
    expect(eventNames(app)).toContain(`import_progress-${step}`);
    expect([app.windows, connector.synchronizer.status, look()]).toEqual([[], 'idle', OWNS]);
  });

  test.each([
    ['its send is lost', true],
    ['the network goes', false],
  ])('holds over a restart, though it is a lesser one and %s', (_, isOnline) => {
    const app = startSynced();
    ask(app, {}, { episode: 0, level: 4, gold: 1 });
    app.isOnline = isOnline;
    if (isOnline) app.servers.faults.add({ kind: 'cut', path: SEND_PATH });
    acceptConflict(app);
    pass(3000);
    app.restart();
    app.isOnline = true;
    pass(70_000);
    expect([look().level, app.windows, serverCopy(app)?.users]).toMatchObject([
      5,
      [],
      { episode: 0, level: 4 },
    ]);
  });

  test.each<[name: string, begin: (app: App) => void]>([
    [
      'a save was on its way',
      ({ servers }) => {
        vandrel.user.earnHard('other', 5);
        servers.faults.add({ kind: 'stall', path: SEND_PATH, ms: 2500 });
        while (!connector.synchronizer.transport.sending) pass(100);
      },
    ],
    [
      'a session check was on its way',
      ({ servers }) => {
        servers.faults.add({ kind: 'stall', path: CHECK_PATH, ms: 4000 });
        connector.synchronizer.setStatus('init');
        connector.synchronizer.checkSession();
      },
    ],
    [
      'the guest signs in before the window is closed',
      (app) => {
        vandrel.timeouts.setTimeout(() => signInAs(app, ''), 3000);
      },
    ],
  ])('holds, though %s', (_, begin) => {
    const app = startSynced();
    begin(app);
    ask(app, {}, { episode: 0, level: 4, gold: 1 });
    pass(2 * SYNC_MS);
    acceptConflict(app);
    pass(SYNC_MS);
    app.restart();
    pass(SYNC_MS);
    expect([look().level, app.windows, serverCopy(app)?.users]).toMatchObject([5, [], { level: 4 }]);
  });

  test('is not asked for while a full save is on its way, which leads to a session check', () => {
    const app = startSynced();
    connector.synchronizer.transport.setSyncOut();
    app.servers.faults.add({ kind: 'stall', path: SEND_PATH, ms: 2500 });
    connector.synchronizer.setStatus('init');
    connector.synchronizer.checkSession();
    ask(app);
    pass(SYNC_MS);
    expect([findConflict(app), connector.synchronizer.status]).toEqual([expect.any(ConflictWindow), 'wait']);
  });

  test('comes after the save that is on its way, though play goes on and each next one is as slow', () => {
    const app = startSynced();
    app.servers.faults.add({ kind: 'stall', path: SEND_PATH, ms: 5900, times: Infinity });
    vandrel.user.earnHard('other', 5);
    while (!connector.synchronizer.transport.sending) pass(100);
    ask(app);
    for (let second = 0; second < 7; second++) {
      vandrel.user.earnHard('other', 1);
      pass(1000);
    }
    expect(findConflict(app)).toBeDefined();
  });

  test('lets no older save arrive after a newer one when it is refused', () => {
    const app = startSynced();
    vandrel.user.earnHard('other', 5);
    app.servers.faults.add({ kind: 'stall', path: SEND_PATH, ms: 8000 });
    while (!connector.synchronizer.transport.sending) pass(100);
    ask(app, { grant: undefined });
    vandrel.user.earnHard('other', 5);
    pass(20_000);
    expect(serverCopy(app)?.users).toMatchObject({ gold: OWNS.coins + 10 });
  });

  test('does not reach the account that has signed in before a slow answer', () => {
    const app = startSignedIn(PLAYER);
    app.servers.faults.add({ kind: 'stall', path: '/quillery-rest/getprogress', ms: 7000 });
    const answers = ask(app);
    signInAs(app, 'anna');
    pass(10_000);
    expect([answers, app.windows, look().level]).toEqual([[connector.CODE_CANCELLED], [], OWNS.level]);
  });

  test('a second import answers the first, and is not taken on the word of its window', () => {
    const app = startSynced();
    const first = ask(app);
    const second = ask(app, {}, { ...FURTHER, gold: 5 });
    acceptConflict(app);
    app.closeWindow();
    expect([first, second, look()]).toEqual([[connector.CODE_CANCELLED], [], OWNS]);
    acceptConflict(app);
    expect([second, look().coins]).toEqual([[connector.CODE_SUCCEED], OWNS.coins + 5]);
  });
});
