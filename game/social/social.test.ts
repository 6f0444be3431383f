import { describe, expect, test, vi } from 'vitest';
import { InviteIcon } from '../hud';
import { SYNC_MS, signInAs, startSignedIn } from '../system/progress/testing/phones';
import {
  type App,
  collectErrors,
  type GameStart,
  pass,
  provide,
  skip,
  startGame,
} from '../testing/startGame';
import { levels, vandrel } from '../vandrel';
import { SignInWindow } from './login/SignInWindow';
import { SocialManager } from './login/SocialManager';
import { PUSHES } from './pushes/PUSHES';
import { PushHelper } from './pushes/PushHelper';
import { ShareCheckBoxModel } from './sharing/ShareCheckBoxModel';

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;
const ROBIN = 'android_100000000000000000001';

const userId = () => connector.platform.getUserID()!;
const countEvents = (app: App, name: string) => app.events.filter(([other]) => other === name).length;

function signIn(app: App, source = 'android', button = 'own account'): boolean | undefined {
  let answer: boolean | undefined;
  SocialManager.login(
    (isLoggedIn) => {
      answer = isLoggedIn;
    },
    { source },
  );
  app.phone.sheets.press(button);
  pass(6000);
  return answer;
}

describe('signing in', () => {
  test('a guest signs in: one change of id is posted, also after a restart, and the progress stays', () => {
    const app = startGame({ level: 20, coins: 150 });
    const guest = userId();
    expect(connector.social.listAvailable()).toEqual(['android', 'facebook']);
    expect(signIn(app)).toBe(true);
    expect(app.servers.answer({ method: 'GET', path: `/info/user/${ROBIN}` }).body).toEqual({
      avatar: expect.stringMatching(/photos.Robin$/),
    });
    expect(app.servers.answer({ method: 'GET', path: `/bots?amount=1&user=${ROBIN}` }).body).toMatchObject([
      { id: ROBIN, name: 'Robin' },
    ]);

    app.restart();
    pass(1000);
    expect(app.servers.services.users.controls.idChanges.entries).toEqual([{ oldId: guest, newId: ROBIN }]);
    expect([userId(), connector.social.isLoggedIn(), connector.player.name]).toEqual([ROBIN, true, 'Robin']);
    expect([vandrel.user.getHumanReadableNumber(), vandrel.user.gold]).toEqual([20, 150]);
  });

  test.each([
    ['after the game has started', 'androidSocial', 0],
    ['after the game has started', 'facebook', 0],
    ['before the game has read its records', 'androidSocial', 500],
  ] as const)('killed behind the sign-in page, a guest is found %s (%s)', (_name, plugin, gameDelayMs) => {
    const app = startGame({ level: 20, gameDelayMs });
    const oldId = userId();
    pass(2000);
    app.phone.plugins[plugin].signIn.signInAs('');
    for (const logins of [1, 0]) {
      app.restart();
      pass(2000);
      const greetings = vandrel.notification.queue.length;
      expect([connector.platform.withTmpID(), countEvents(app, 'login'), greetings]).toEqual([
        false,
        logins,
        1,
      ]);
    }
    expect(app.servers.services.users.controls.idChanges.entries).toEqual([{ oldId, newId: userId() }]);
    expect(vandrel.info.getValue('name')).toBe('Robin');
  });

  test('a long name of the account loses whole letters', () => {
    const app = startGame({ level: 5 });
    const data = { id: '1', name: `${'Robin '.repeat(8)}👩‍👧` };
    app.phone.react('AndroidSocialPlugin.aboutMe', { data });
    signIn(app);
    expect(vandrel.info.getValue('name')).toBe('Robin '.repeat(8));
  });

  test('a cancelled sign-in leaves a guest who may still choose', () => {
    const app = startGame({ level: 5 });
    expect(signIn(app, 'facebook', 'cancel')).toBe(false);
    expect([connector.platform.withTmpID(), connector.social.listAvailable().length]).toEqual([true, 2]);
  });

  test('a failed refresh does not sign out, an answer without an account does', () => {
    const app = startGame({ level: 5 });
    signIn(app);
    app.phone.react('AndroidSocialPlugin.refresh', { code: 1, times: 1 });
    vi.advanceTimersByTime(11 * MINUTE);
    expect(connector.social.isLoggedIn()).toBe(true);
    app.phone.plugins.androidSocial.controls.signOut.run({});
    vi.advanceTimersByTime(10 * MINUTE);
    expect(connector.social.isLoggedIn()).toBe(false);
  });

  test('another account on the same phone forgets the friends, and posts no change of id', () => {
    const app = startGame({ level: 5 });
    signIn(app);
    vandrel.friends.setData([{ id: 'anna', name: 'Anna' }]);
    signInAs(app, 'anna');
    pass(1000);
    expect([userId() === ROBIN, vandrel.friends.listIds(), app.wantsReload]).toEqual([false, [], false]);
    expect(app.servers.services.users.controls.idChanges.entries).toHaveLength(1);
  });

  test('a login that never answers at the start leaves the other to be chosen', () => {
    const app = startGame({
      level: 5,
      prepare: ({ phone }) => phone.react('FacebookPlugin.init', { isLost: true, times: 1 }),
    });
    pass(40_000);
    expect(signIn(app)).toBe(true);
    expect(connector.social.isConnected()).toBe(true);
  });

  test.each([
    ['closed without a sign-in', false, 1],
    ['closed by itself after a sign-in', true, 0],
  ])('the window answers once when it is %s', (_name, signsIn, code) => {
    const app = startGame({ level: 5 });
    app.showMap();
    pass(3000);
    const answers: number[] = [];
    SocialManager.enforceLogin((answer) => answers.push(answer));
    if (signsIn) {
      const { model } = app.window as SignInWindow;
      signIn(app);
      model.handleLoginClick();
      pass(2500);
      expect(answers).toEqual([]);
      pass(15_000);
    } else app.closeWindow();
    pass(1000);
    expect([answers, vandrel.focusManager.isFocused()]).toEqual([[code], false]);
  });

  test.each([
    [8, 0],
    [9, 1],
  ])('at level %i a guest is asked %i time in a week', (level, times) => {
    const app = startGame({ level, stored: { quillery_placements: {} } });
    let asked = 0;
    for (const days of [6, 0]) {
      app.showMap();
      pass(5000);
      if (app.window instanceof SignInWindow) {
        asked++;
        app.closeWindow();
      }
      pass(2000);
      skip(days * DAY);
      app.restart();
    }
    expect(asked).toBe(times);
  });
});

describe('friends', () => {
  function loadFriends(): string[] {
    const answers: string[] = [];
    vandrel.Friends.loadFriends(
      () => answers.push('loaded'),
      () => answers.push('failed'),
    );
    pass(1000);
    return answers;
  }

  test('all pages are fetched, with names; a failed graph call frees the screen and keeps them', () => {
    const app = startGame({ level: 5 });
    for (const name of ['anna', 'ben', 'cleo'])
      app.phone.handset.storage.setItem(`host-app@${name}:key`, '1');
    app.showMap();
    signIn(app, 'facebook');
    const names = () => vandrel.friends.listInAppFriends().map(({ name }) => name);
    expect([loadFriends(), names()]).toEqual([['loaded'], ['Anna', 'Ben', 'Cleo']]);

    skip(8 * DAY);
    app.phone.react('FacebookPlugin.api', { code: 1 });
    expect([loadFriends(), names().length, vandrel.friends.needReload()]).toEqual([['loaded'], 3, true]);
    expect(vandrel.focusManager.findFocus('LoadFriends')).toBeUndefined();
  });

  test('a list that never comes frees the screen', () => {
    const app = startGame({ level: 5 });
    app.showMap();
    signIn(app, 'facebook');
    app.phone.react('FacebookPlugin.api', { isLost: true });
    const answers = loadFriends();
    pass(40_000);
    expect([answers, vandrel.focusManager.findFocus('LoadFriends')]).toEqual([['loaded'], undefined]);
  });
});

describe('reminders', () => {
  const listPlans = (app: App) => app.phone.plugins.localPushes.listPlans();
  const countSends = (app: App) =>
    app.phone.calls.filter(({ method }) => method.endsWith('.sendPush')).length;

  test('five are planned, a day apart; a due one can be tapped, and the return moves them all on', () => {
    const app = startGame({ level: 5 });
    pass(1000);
    const daysAhead = () => listPlans(app).map(({ when }) => Math.round((when - Date.now()) / DAY));
    expect(daysAhead()).toEqual([1, 2, 3, 4, 5]);

    app.phone.setForeground(false);
    skip(DAY + HOUR);
    app.phone.sheets.press('open');
    pass(2000);
    expect([countEvents(app, 'push_click-lets_play_1'), daysAhead()]).toEqual([1, [1, 2, 3, 4, 5]]);
  });

  test('without a permission nothing is planned, and the player is asked again only after a week', () => {
    const app = startGame({
      level: 5,
      prepare: ({ phone }) => phone.plugins.localPushes.controls.outcome.set('ask'),
    });
    app.phone.sheets.press('deny');
    pass(2000);
    app.restart();
    pass(1000);
    expect([app.phone.sheets.top, listPlans(app)]).toEqual([undefined, []]);

    skip(7 * DAY);
    app.restart();
    pass(1000);
    app.phone.sheets.press('allow');
    pass(1000);
    expect(listPlans(app)).toHaveLength(5);
  });

  const returns: [name: string, comeBack: (app: App) => void][] = [
    ['starts the app again', (app) => app.restart()],
    ['brings it back to the front', ({ phone }) => phone.setForeground(true)],
  ];
  test.each(returns)('a new player who %s within five minutes is not greeted in play', (_name, comeBack) => {
    const app = startGame();
    pass(MINUTE);
    app.phone.setForeground(false);
    skip(3 * MINUTE + 30_000);
    comeBack(app);
    pass(MINUTE);
    const isDue = ({ code, when }: { code: string; when: number }) =>
      code === 'welcome' && when < Date.now() + MINUTE;
    expect([app.phone.sheets.top, listPlans(app).filter(isDue)]).toEqual([undefined, []]);
  });

  const delays: [name: string, second: number, sends: number, isPlanned: boolean][] = [
    ['moved by less than a minute', 2 * HOUR + 30_000, 1, true],
    ['moved to just before the horizon', 31 * DAY - HOUR, 2, true],
    ['moved beyond the horizon', 31 * DAY, 1, true],
    ['moved to the next minutes', 2 * MINUTE, 1, false],
  ];
  test.each(delays)('a plan that is %s', (_name, second, sends, isPlanned) => {
    const app = startGame({ level: 5 });
    pass(1000);
    const before = countSends(app);
    for (const delay of [2 * HOUR, second]) PushHelper.sendPush(PUSHES.MINI_GAME, delay);
    expect(countSends(app) - before).toBe(sends);
    expect(listPlans(app).some(({ code }) => code === 'mini_game')).toBe(isPlanned);
  });

  test('a plan outlives the page: cancelled after its time, it counts as delivered', () => {
    const app = startGame({ level: 5 });
    PushHelper.sendPush(PUSHES.PIGGY_BANK_FULL, HOUR);
    pass(2000);
    skip(2 * HOUR);
    app.restart();
    PushHelper.cancelPush(PUSHES.PIGGY_BANK_FULL);
    expect(countEvents(app, 'push_send-piggy_bank_full')).toBe(1);
  });

  test('a push without texts is reported and not planned', () => {
    const app = startGame({ level: 5 });
    pass(1000);
    expect(collectErrors(() => PushHelper.sendPush(PUSHES.MASS, HOUR))).toEqual([
      expect.stringContaining('empty push - 1000'),
    ]);
    expect(listPlans(app)).toHaveLength(5);
  });
});

describe('friend requests', () => {
  type Kind = Parameters<App['servers']['services']['requests']['controls']['plant']['run']>[0]['kind'];

  function startWith(kind: Kind, options?: GameStart): App {
    const app = startGame({ level: 5, coins: 100, ...options });
    app.servers.services.requests.controls.plant.run({ from: 'anna', to: userId(), kind });
    pass(2000);
    returnLater(app);
    return app;
  }

  function returnLater(app: App): void {
    skip(2 * MINUTE);
    app.restart();
    pass(2000);
  }

  function answerAll(): void {
    for (const request of levels.friendRequests.notProcessed) {
      request.animateCollect = () => {};
      request.process();
      request.process();
    }
    pass(100);
  }

  const listBox = (app: App, user: string) =>
    app.servers.services.requests.listBox(user).map(({ type }) => type);

  test.each([
    ['a gift of 10 coins', 110, []],
    ['help when stuck: 50 coins', 150, []],
    ['asks for coins', 100, [13]],
    ['asks for help', 100, [10]],
  ] as const)('%s: tapped twice, it is answered once', (kind, coins, replies) => {
    const app = startWith(kind);
    answerAll();
    pass(SYNC_MS);
    expect([vandrel.user.gold, listBox(app, 'anna'), listBox(app, userId())]).toEqual([coins, replies, []]);
    expect(levels.friendRequests.existNotProcessed()).toBe(false);
  });

  test.each([0, 1, 2, 3, 4, 5, 6, 99])(
    'a gift is paid once when the app dies after %i writes, its coin still flying',
    (writes) => {
      const app = startWith('a gift of 10 coins');
      app.dieAfterWrites(writes);
      answerAll();
      returnLater(app);
      answerAll();
      expect(vandrel.user.gold).toBe(110);
    },
  );

  test('a gift that was accepted on another phone pays nothing on this one, though it is still listed there', () => {
    const app = startWith('a gift of 10 coins');
    const { requests } = connector.multi;
    requests.delete(levels.friendRequests.lastNotProcessedId() as string);
    pass(1000);
    answerAll();
    expect([vandrel.user.gold, levels.friendRequests.existNotProcessed()]).toEqual([100, false]);
    returnLater(app);
    expect(levels.friendRequests.existNotProcessed()).toBe(false);
  });

  test('a gift that one answer of the server lacks is neither lost nor deleted there', () => {
    const app = startWith('a gift of 10 coins');
    vi.spyOn(connector.multi.requests, 'get').mockImplementationOnce((done) => {
      setTimeout(() => done!([]), 50);
    });
    answerAll();
    pass(1000);
    expect([vandrel.user.gold, listBox(app, userId())]).toEqual([100, [13]]);
    answerAll();
    expect(vandrel.user.gold).toBe(110);
  });

  test('of a flood of gifts some wait here and the others on the server, until there is room', () => {
    const { servers } = startGame({ level: 5, coins: 100 });
    const { friendRequests } = levels;
    const box = servers.openStore<object>('requests');
    for (let from = 0; from < 250; from++) box.set(`gift-${from}`, { from, to: userId(), type: 13 });
    box.set('long', { from: 'x'.repeat(1_000_000), to: userId(), type: 13 });
    friendRequests.serverReload(true);
    pass(1000);
    expect(friendRequests.notProcessed).toHaveLength(100);
    expect(
      JSON.stringify(friendRequests.notProcessed.map((request) => request.getData())).length,
    ).toBeLessThan(10_000);
    for (let round = 0; round < 10; round++) answerAll();
    expect([vandrel.user.gold, friendRequests.existNotProcessed(), box.list()]).toEqual([2610, false, []]);
  });

  test('a gift that has left the list is not paid by its card, and the letter goes with it', () => {
    const app = startWith('a gift of 10 coins');
    const [card] = levels.friendRequests.notProcessed;
    const onLoad = vi.fn();
    levels.friendRequests.on('load', onLoad);
    connector.multi.requests.delete(card!.getId());
    pass(1000);
    levels.friendRequests.serverReload(true);
    pass(1000);
    expect([levels.friendRequests.existNotProcessed(), onLoad.mock.calls.length]).toEqual([false, 1]);
    app.isOnline = false;
    card!.process();
    pass(6000);
    expect(vandrel.user.gold).toBe(100);
  });

  test('a gift whose coins have come from another phone is not paid again, though the server still lists it', () => {
    const phone = startSignedIn({ level: 5, coins: 100 });
    phone.servers.services.requests.controls.plant.run({
      from: 'anna',
      to: userId(),
      kind: 'a gift of 10 coins',
    });
    const tablet = startSignedIn({ name: 'tablet', servers: phone.servers });
    returnLater(phone);
    vi.spyOn(connector.multi.requests, 'delete').mockImplementation(() => {});
    answerAll();
    pass(SYNC_MS);
    expect([vandrel.user.gold, listBox(phone, userId())]).toEqual([110, [13]]);
    returnLater(tablet);
    answerAll();
    pass(SYNC_MS);
    expect([vandrel.user.gold, listBox(phone, userId())]).toEqual([110, []]);
  });

  test('a gift that the server lists as made up on the device pays once', () => {
    const app = startWith('a gift of 10 coins');
    const box = app.servers.services.requests.listBox(userId()).map((one) => ({ ...one, fake: true }));
    vandrel.dataLoader.remove(vandrel.DataLoader.TYPES.FRIEND_REQUESTS);
    levels.friendRequests.load();
    for (let visit = 0; visit < 3; visit++) {
      levels.friendRequests.onServerLoad(box);
      answerAll();
    }
    expect(vandrel.user.gold).toBe(110);
  });

  test('an answer that is no list does not make a paid gift new again', () => {
    const app = startWith('a gift of 10 coins');
    app.isOnline = false;
    answerAll();
    pass(1000);
    expect(collectErrors(() => levels.friendRequests.onServerLoad({}))).toHaveLength(1);
    app.isOnline = true;
    pass(2000);
    returnLater(app);
    expect([levels.friendRequests.existNotProcessed(), listBox(app, userId())]).toEqual([false, []]);
  });

  test('a slow answer from before a gift was paid does not make it new again', () => {
    const app = startWith('a gift of 10 coins');
    const oldBox = structuredClone(app.servers.services.requests.listBox(userId()));
    const get = vi.spyOn(connector.multi.requests, 'get').mockImplementationOnce(() => {});
    levels.friendRequests.serverReload(true);
    answerAll();
    pass(1000);
    levels.friendRequests.serverReload(true);
    pass(1000);
    get.mock.calls[0]![0]!(oldBox);
    answerAll();
    expect(vandrel.user.gold).toBe(110);
  });

  test('a wish stays until the server has taken the reply', () => {
    const app = startWith('asks for coins');
    app.isOnline = false;
    answerAll();
    pass(1000);
    expect(levels.friendRequests.existRequestFrom('anna')).toBe(true);
    app.isOnline = true;
    answerAll();
    pass(1000);
    expect([levels.friendRequests.existNotProcessed(), listBox(app, 'anna')]).toEqual([false, [13]]);
  });

  test.each([
    ['a life', 'board', 1, ['lives 1 help'], 1],
    ['help with a life', 'board', 5, ['lives 1 help'], 1],
    ['a star', 'board', 3, ['stars 1'], 1],
    ['help with a star', 'board', 7, ['stars 1'], 1],
    ['a wish for a life', 'board', 0, [], 1],
    ['a unit', 'merge', 15, ['units 1 gift'], 0],
    ['coins, in a game that merges', 'merge', 13, [], 0],
  ] as const)("in the maker's other games: %s", (_, gameType, type, expected, dialogs) => {
    const given: string[] = [];
    const note = (what: string) => (amount: number, source?: string) =>
      given.push([what, amount, source].filter(Boolean).join(' '));
    startGame({ level: 5 });
    provide({
      lives: { take: vi.fn(), give: note('lives'), isEmpty: () => false },
      starChest: { addStars: note('stars') },
      units: { give: note('units') },
    });
    vandrel.config.type = gameType;
    const ask = vi.spyOn(vandrel.requests, 'send');
    connector.multi.requests.send('anna', userId(), type, () => levels.friendRequests.serverReload(true));
    pass(1000);
    answerAll();
    pass(2000);
    expect([given, ask.mock.calls.length]).toEqual([expected, dialogs]);
    expect(levels.friendRequests.existNotProcessed()).toBe(false);
  });

  test('entries of other games and broken ones are passed over', () => {
    startGame({ level: 5 });
    const gift = { id: 7, from: 'anna', type: 13 };
    levels.friendRequests.onServerLoad([
      null,
      { ...gift, id: 1, type: 0 },
      { ...gift, id: undefined },
      gift,
      gift,
    ]);
    expect(levels.friendRequests.notProcessed.map((request) => request.getId())).toEqual([7]);
  });

  test('requests are made up only where they are enabled: two at most, from different friends', () => {
    startGame({ level: 5 });
    vandrel.friends.setData(['anna', 'ben', 'cleo'].map((id) => ({ id, inApp: true })));
    const countSenders = () => {
      vandrel.FakeRequestSender.sendIfNeed();
      return new Set(levels.friendRequests.notProcessed.map(({ from }) => from)).size;
    };
    expect(countSenders()).toBe(0);
    vandrel.flags.set('requestsEnabled', true);
    expect(countSenders()).toBe(2);
    levels.friendRequests.notProcessed[0]!.cancel();
    expect(countSenders()).toBe(1);
    skip(9 * HOUR);
    expect(countSenders()).toBe(2);
  });
});

describe('sharing', () => {
  test.each([
    ['send', true],
    ['cancel', false],
  ])("a guest invites through the phone's sheet, and presses %s", (button, isShared) => {
    const app = startGame({ level: 5 });
    const answers: boolean[] = [];
    SocialManager.inviteFriends('default', (answer) => answers.push(answer));
    expect(app.phone.sheets.top?.text).toContain('https://');
    app.phone.sheets.press(button);
    pass(100);
    expect(answers).toEqual([isShared]);
  });

  test('a share sheet that never answers frees the map', () => {
    const app = startGame({ level: 5 });
    app.showMap();
    pass(3000);
    app.phone.react('MessagesPlugin.inviteFriends', { isLost: true });
    vandrel.sideBar.findIconByClassName(InviteIcon)!.onPressed();
    const isHeld = () => vandrel.focusManager.findFocus('InviteIcon') !== undefined;
    const before = isHeld();
    pass(6000);
    expect([before, isHeld()]).toEqual([true, false]);
  });

  test('where the checkbox is offered, only a share that has succeeded sends it away for three days', () => {
    const app = startGame({ level: 7 });
    signIn(app);
    expect(ShareCheckBoxModel.isAvailable()).toBe(false);
    vi.spyOn(connector.platform, 'isShareCheckBoxAvailable').mockReturnValue(true);
    const closeAndPress = (button: string) => {
      new ShareCheckBoxModel('victory', { name: 'victory' }).onWindowClose(() => {});
      app.phone.sheets.press(button);
      pass(100);
      return ShareCheckBoxModel.isAvailable();
    };
    expect([closeAndPress('cancel'), closeAndPress('send')]).toEqual([true, false]);
    skip(3 * DAY);
    expect(ShareCheckBoxModel.isAvailable()).toBe(true);
  });
});
