import { expect, test, vi } from 'vitest';
import { RestClient } from '../../network/RestClient';
import { DAY, listLogged } from '../../player/stats/testing/events';
import {
  acceptConflict,
  findConflict,
  playOnTablet,
  SEND_PATH,
  SYNC_MS,
  signInAs,
  startSignedIn,
  userId,
} from '../../system/progress/testing/phones';
import { type App, pass, startGame } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import type { ChatMessage } from './ChatMessage';
import { listVisitEvents } from './ChatSceneComponent';
import { cleanMessage } from './cleanMessage';
import { readGift } from './gifts';

const GOLD = { presents: [{ type: 'gold', amount: 50 }] };
const ACCEPT_PATH = '/quillery/chat/acceptGift';

function start(level = 6) {
  const app = startGame({ level, coins: 100 });
  app.showMap();
  pass(2000);
  return { app, desk: app.servers.services.chat, user: connector.platform.getUserID()! };
}

function fetchLast() {
  vandrel.chat.load();
  pass(500);
  return vandrel.chat.getLastMessage()!;
}

/** Of the last message, as support sees it. */
const readTag = (desk: App['servers']['services']['chat']) => desk.listMessages(userId()).at(-1)!.tag;

function acceptOnMap(app: App, offer = vandrel.chat.getLastMessage()!): void {
  vandrel.chat.acceptGift(offer, true);
  pass(500);
  if (app.window) app.closeWindow();
}

/** As the other phone of the player would. */
const takeElsewhere = ({ servers }: App, { id }: ChatMessage) =>
  servers.answer({ method: 'POST', path: ACCEPT_PATH, body: JSON.stringify({ id }) });

test('a question arrives as typed, with a snapshot, and its answer is unread until it is seen', () => {
  const { app, desk, user } = start();
  const text = 'Où? Где? どこ $$ #1 %{name}';
  vandrel.chat.postMessage(text);
  pass(500);
  expect(desk.listMessages(user)).toMatchObject([{ message: text }]);
  expect(desk.readSnapshot(user)).toMatchObject({ users: { gold: 100 } });
  desk.answer(user, 'Here');
  fetchLast();
  expect(vandrel.chat.hasUnread).toBe(true);
  vandrel.chat.markAsRead();
  fetchLast();
  expect(vandrel.chat.hasUnread).toBe(false);
  expect(listLogged(app, /^crm_/)).toHaveLength(2);
});

test('an answer and a gift reach the guest who has signed in meanwhile', () => {
  const { app, desk, user } = start();
  desk.answer(user, 'Sorry!');
  desk.sendGift(user, GOLD);
  signInAs(app, '');
  acceptOnMap(app, fetchLast());
  expect([vandrel.chat.messages.some(({ isResponse }) => isResponse), vandrel.user.gold]).toEqual([
    true,
    150,
  ]);
});

test.each<[name: string, askedDaysAgo: number, reply: object | undefined, events: string[]]>([
  ['a fresh question', 4, undefined, ['crm_unanswered']],
  ['an old question', 6, undefined, []],
  ['a reply', 4, {}, ['crm_reply']],
  ['a reply that was read', 4, { readByUser: 1 }, []],
  ['a late solution', 6, { status: 'resolved' }, ['crm_reply', 'crm_resolved', 'crm_late_reply']],
])('a visit that finds %s is reported', (_name, askedDaysAgo, reply, events) => {
  start();
  const post = (daysAgo: number) => {
    const postDate = new Date(Date.now() - daysAgo * DAY).toISOString();
    return { id: daysAgo, dialogueId: 1, status: 'open', postDate };
  };
  vandrel.chat.processMessages([post(askedDaysAgo), reply && { ...post(0), isResponse: 1, ...reply }]);
  expect(listVisitEvents(vandrel.chat)).toEqual(events);
});

test('a resolved dialogue is ruled off, and one day has one date', () => {
  const { desk, user } = start();
  for (const text of ['one', 'two']) {
    desk.answer(user, text);
    desk.controls.resolve.run({ user });
  }
  fetchLast();
  const [one, two] = desk.listMessages(user).map(({ id }) => id.slice(0, 7));
  const ids = vandrel.chat.messages.map(({ id }) => String(id).slice(0, 7));
  expect(ids).toEqual(['service', one, 'separat', two, 'separat']);
  expect(vandrel.chat.activeDialogueId).toBeUndefined();
});

test('a post that fails gives its text back', () => {
  const { app } = start();
  const returned: string[] = [];
  vandrel.chat.on('returnMessageBack', (text) => returned.push(text));
  app.isOnline = false;
  vandrel.chat.postMessage('Hello');
  pass(500);
  expect(returned).toEqual(['Hello']);
  expect(vandrel.chat.messages.map(({ id }) => String(id))).not.toContain('tmp_Hello');
});

test('a lost connection is told once, not with every fetch', () => {
  const { app } = start();
  app.isOnline = false;
  for (let fetches = 0; fetches < 3; fetches++) {
    vandrel.chat.load();
    pass(500);
  }
  expect(vandrel.chat.messages.filter(({ id }) => String(id).startsWith('error_'))).toHaveLength(1);
});

test('a gift is given once, though the app dies before the server hears of it', () => {
  const { app, desk, user } = start();
  desk.sendGift(user, GOLD);
  fetchLast();
  acceptOnMap(app);
  app.kill();
  expect(desk.listMessages(user)[0]!.tag).toBe('gift');
  app.restart();
  app.showMap();
  pass(500);
  acceptOnMap(app);
  pass(SYNC_MS);
  fetchLast();
  expect(readTag(desk)).toBe('takengift');
  expect(vandrel.user.gold).toBe(150);
  fetchLast();
  expect(vandrel.chat.processed).toEqual({});
});

test('a gift is not given again on the phone that its coins have reached before the server hears of it', () => {
  const phone = startSignedIn({ level: 6, coins: 100 });
  const tablet = startSignedIn({ name: 'tablet', servers: phone.servers });
  const desk = phone.servers.services.chat;
  phone.restart();
  desk.sendGift(userId(), GOLD);
  phone.servers.faults.add({ kind: 'cut', path: ACCEPT_PATH, times: Infinity });
  for (const app of [phone, tablet]) {
    if (app === tablet) app.restart();
    app.showMap();
    acceptOnMap(app, fetchLast());
    pass(5000);
    expect(vandrel.user.gold).toBe(150);
  }
  phone.servers.faults.clear();
  fetchLast();
  expect(readTag(desk)).toBe('takengift');
});

test.each<[name: string, meddle: (app: App, offer: ChatMessage) => void, tag: string]>([
  ['was taken on another phone since', takeElsewhere, 'takengift'],
  ['cannot be asked about', (app) => (app.isOnline = false), 'gift'],
])('a gift that %s is not handed out', (_name, meddle, tag) => {
  const { app, desk, user } = start();
  desk.sendGift(user, GOLD);
  const offer = fetchLast();
  meddle(app, offer);
  acceptOnMap(app, offer);
  app.isOnline = true;
  expect([vandrel.user.gold, vandrel.chatPresents, fetchLast().tag]).toEqual([100, undefined, tag]);
});

test('a gift that went with a progress to which another phone was ahead is offered again', () => {
  const app = startSignedIn({ level: 6, coins: 100 });
  app.showMap();
  app.servers.services.chat.sendGift(userId(), GOLD);
  fetchLast();
  playOnTablet(app, ({ users }) => Object.assign(users, { level: 8 }));
  acceptOnMap(app);
  expect(vandrel.user.gold).toBe(150);
  for (let second = 0; second < 70; second++) {
    pass(1000);
    if (findConflict(app)) acceptConflict(app);
  }
  expect([vandrel.user.gold, vandrel.chat.getLastMessage()!.tag]).toEqual([100, 'gift']);
  acceptOnMap(app);
  pass(SYNC_MS);
  expect([vandrel.user.gold, readTag(app.servers.services.chat)]).toEqual([150, 'takengift']);
});

test('so is one that was not saved when somebody else signed in for a while', () => {
  const app = startSignedIn({ level: 6, coins: 100 });
  app.showMap();
  const { faults, services } = app.servers;
  services.chat.sendGift(userId(), GOLD);
  fetchLast();
  playOnTablet(app, ({ users }) => Object.assign(users, { level: 8 }));
  faults.add({ kind: 'fail', status: 503, path: SEND_PATH, times: 100 });
  acceptOnMap(app);
  signInAs(app, 'anna');
  faults.clear();
  signInAs(app, '');
  for (let second = 0; second < 10; second++) {
    pass(1000);
    if (findConflict(app)) acceptConflict(app);
  }
  expect([vandrel.user.gold, fetchLast().tag]).toEqual([100, 'gift']);
});

test('an answered gift has no buttons any more, though no server has heard of it', () => {
  const app = startSignedIn({ level: 6, coins: 100 });
  app.servers.services.chat.sendGift(userId(), GOLD);
  fetchLast();
  app.servers.faults.add({ kind: 'fail', status: 503, path: SEND_PATH, times: 100 });
  vandrel.chat.acceptGift(vandrel.chat.getLastMessage()!, false);
  pass(500);
  expect(vandrel.chat.getLastMessage()!.isGiftOffered()).toBe(false);
});

test.each<[when: string, comeOther: () => void]>([
  ['is found', () => connector.synchronizer.setStatus('pull')],
  ['was found before, and is taken now', () => vandrel.eventBus.trigger('progressReplaced')],
])('a gift on its way to the map gives way to a progress that may hold it and %s', (_when, comeOther) => {
  const { desk, user } = start();
  desk.sendGift(user, GOLD);
  const offer = fetchLast();
  vandrel.focusManager.display({ focus: 'transition', action: () => {} });
  vandrel.chat.acceptGift(offer, true);
  pass(500);
  comeOther();
  vandrel.chat.giveRewards();
  expect([vandrel.user.gold, fetchLast().tag]).toEqual([100, 'gift']);
});

test('a slow reply from before a gift was taken does not offer it again', () => {
  const { app, desk, user } = start();
  desk.sendGift(user, GOLD);
  fetchLast();
  const oldList = structuredClone(desk.listMessages(user));
  const get = vi.spyOn(RestClient, 'get').mockImplementationOnce(() => {});
  vandrel.chat.load();
  const answerLate = get.mock.calls[0]![2]!;
  acceptOnMap(app);
  pass(500);
  answerLate(oldList);
  acceptOnMap(app);
  expect(vandrel.user.gold).toBe(150);
});

test('stickers and coins of one gift are kept together, though the app dies over the first window', () => {
  const { app, desk, user } = start(20);
  desk.sendGift(user, { presents: [...GOLD.presents, { type: 'stickers', amount: 3 }] });
  vandrel.chat.acceptGift(fetchLast(), true);
  pass(500);
  expect(vandrel.focusManager.currentWindow()).toBeInstanceOf(vandrel.StickersRewardWindow);
  app.kill();
  app.restart();
  app.showMap();
  pass(SYNC_MS);
  fetchLast();
  expect(readTag(desk)).toBe('takengift');
  expect([vandrel.user.gold, vandrel.stickersBook!.getOpenedStickersAmount()]).toEqual([150, 3]);
});

test.each(['gift', 'stream_on'])('a player’s own message tagged %s does nothing', (tag) => {
  const { app } = start();
  vandrel.chat.postMessage(JSON.stringify(GOLD), tag);
  expect(fetchLast().tag).toBe(tag);
  acceptOnMap(app);
  expect([vandrel.user.gold, vandrel.chat.hasUnread, vandrel.consoleStream.enabled]).toEqual([
    100,
    false,
    false,
  ]);
});

test.each([
  [true, 35],
  [false, 6],
])('an offered level, accepted: %s', (accepted, level) => {
  const { desk, user } = start();
  desk.sendGift(user, { progress: { episode: '2', level: '4' } });
  vandrel.chat.acceptGift(fetchLast(), accepted);
  pass(SYNC_MS);
  expect(readTag(desk)).toBe('takengift');
  expect(vandrel.user.getHumanReadableNumber()).toBe(level);
});

test.each<[name: string, meddle: (app: App) => void]>([
  ['cannot be loaded', (app) => (app.isOnline = false)],
  [
    'some box on the way answers for',
    ({ servers }) => servers.faults.add({ kind: 'lie', path: '/quillery-rest/getprogress', body: '' }),
  ],
])('a progress that %s stays on offer, and comes with its grant', (_name, meddle) => {
  const { app, desk, user } = start();
  app.servers.services.progress.plant('old', { users: { episode: 3, level: 0 } });
  desk.controls.restore.run({ to: user, of: 'old' });
  const offer = fetchLast();
  meddle(app);
  vandrel.chat.acceptGift(offer, true);
  pass(500);
  app.isOnline = true;
  expect(fetchLast().tag).toBe('gift');
  vandrel.chat.acceptGift(offer, true);
  pass(500);
  expect(app.windows.map(({ constructor: { name } }) => name)).toContain('ConflictWindow');
});

test('a progress is still to be had by the guest who has signed in meanwhile', () => {
  const { app, desk, user } = start();
  app.servers.services.progress.plant('old', { users: { episode: 3, level: 0 } });
  desk.controls.restore.run({ to: user, of: 'old' });
  signInAs(app, '');
  pass(SYNC_MS);
  vandrel.chat.acceptGift(vandrel.chat.getLastMessage()!, true);
  pass(500);
  expect(vandrel.wantsImportProgress).toBeDefined();
});

test('a progress stays on offer for who has left before it came', () => {
  const app = startSignedIn({ level: 6 });
  app.showMap();
  const user = userId();
  app.servers.services.progress.plant('old', { users: { episode: 3, level: 0 } });
  app.servers.services.chat.controls.restore.run({ to: user, of: 'old' });
  app.servers.faults.add({ kind: 'stall', path: '/quillery-rest/getprogress', ms: 3000 });
  vandrel.chat.acceptGift(fetchLast(), true);
  pass(500);
  signInAs(app, 'anna');
  pass(5000);
  signInAs(app, '');
  pass(5000);
  expect([userId(), fetchLast().tag]).toEqual([user, 'gift']);
  vandrel.chat.acceptGift(fetchLast(), true);
  pass(500);
  expect(vandrel.wantsImportProgress).toBeDefined();
});

test.each<[name: string, text: string, presents: object]>([
  ['no JSON', '{oops', {}],
  ['a level that is none', '{"progress":{"episode":"x","level":99}}', {}],
  ['no amount, no known type', '{"presents":[{"type":"gold"},{"type":"pony","amount":1},null]}', {}],
  [
    'old names',
    '{"presents":[{"type":"gold","amount":"5"},{"type":"coins","amount":2}]}',
    { hard: 5, soft: 2 },
  ],
  ['a booster', '{"presents":[{"type":"booster3","amount":2}]}', { boosters: { 3: 2 } }],
])('a gift with %s', (_name, text, presents) => {
  expect(readGift(text)).toEqual({ presents });
});

test.each([
  [' \r\n ', ''],
  ['a\nb 😀☂', 'ab \uFFFD\uFFFD'],
  ['I can’t “open” it – since May… 5 €', `I can't "open" it - since May... 5 EUR`],
  ['„Где?“ — «№\u202F5», 100 ₽', '"Где?" - «No. 5», 100 RUB'],
  ['Ёж é 日本語 $$ #', 'Ёж é 日本語 $$ #'],
])('%j is sent as %j', (typed, sent) => {
  expect(cleanMessage(typed)).toBe(sent);
});
