/*
 * Plays dishonest clients against servers in memory and checks what they can see, change or fill
 * up. The helpers send requests as a phone would, with an address where a test is about crowds.
 * The tests cover ids shown in public lists, impossible values, floods of players or data, and
 * payments used for another product. Where a request must be refused, several tests also read the
 * state back, since an error alone would not prove that nothing was stored.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { MakersServers } from './MakersServers';

const ANN = 'android_100000000000000000001';
const GUEST = '__17800000001';
const EVE = 'android_100000000000000000666';
const PROFILE = { name: 'Ann', avatar: 'https://photos.test/vast.png' };

function makeServers() {
  const servers = new MakersServers();
  const send = (method: string, path: string, body: unknown = {}, sender?: string) =>
    servers.answer({ method, path, body: JSON.stringify(body), sender });
  // Gives the body alone; the status is lost, so tests of a refusal use send.
  const ask = <T = unknown>(...request: Parameters<typeof send>) => send(...request).body as T;
  const join = (userId: string, sender?: string) =>
    ask<{ cupId: string }>('POST', '/cup/join/daily/DE', { userId, ...PROFILE }, sender).cupId;
  return { servers, send, ask, join };
}

/** A player who stands in all lists, has written to support and got a gift, and has paid by card. */
function makeVictim(id: string) {
  // The player scores in one cup, which is then ended, and scores again in the next. Both the
  // leaders and the running cup are read below, so the player has to stand in each.
  const made = makeServers();
  const { servers, ask, join } = made;
  const score = (cupId: string) => ask('POST', `/cup/${cupId}`, { userId: id, delta: 250 });
  score(join(id));
  servers.services.cups.controls.end.run({});
  const cupId = join(id);
  score(cupId);
  ask('POST', '/bots', { id, ...PROFILE });
  ask('POST', '/leagues/quillery_0', { id, ...PROFILE, rating: 7 });
  ask('POST', '/chat/message', { userid: id, message: 'I have paid and got nothing' });
  servers.services.chat.sendGift(id, { presents: [{ type: 'gold', amount: 500 }] });
  // Chosen before the purchase is created, so that the payment goes through without a person at
  // the card form.
  servers.services.yooKassa.controls.outcome.set('pay');
  const purchase = { userId: id, productId: 'gold500' };
  ask('POST', '/yookassapayments/create', { purchase, email: 'ann@mail.test' });
  // The viewer is part of each address because the same list shows a player the own id and shows
  // others a different one.
  const readLists = (viewer: string) =>
    [
      `/bots?amount=50&user=${viewer}`,
      `/leagues?ids=quillery_0&user=${viewer}`,
      `/cup/${cupId}/${viewer}`,
      `/cup/leaders/daily/${viewer}`,
    ].map((path) => JSON.stringify(ask('GET', path)));
  return { ...made, cupId, readLists };
}

test.each([ANN, GUEST])('what lists show of %s opens nothing to others', (id) => {
  // Fake timers hold the date still too, so the two looks compared at the end cannot differ by the
  // time between them.
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const { ask, cupId, readLists } = makeVictim(id);
  // Collects the lists that lack the player's own id; none may.
  expect(readLists(id).filter((list) => !list.includes(`"id":"${id}"`))).toEqual([]);
  const text = readLists(EVE).join();
  // One name in each of the four lists proves that the player is really shown there. Otherwise the
  // next check would also pass on empty lists.
  expect(text.match(/"(name|text)":"Ann"/g)).toHaveLength(4);
  expect([id, PROFILE.avatar].filter((secret) => text.includes(secret))).toEqual([]);

  const look = () => [
    ask('GET', `/cup/${cupId}/${id}`),
    ask('GET', `/chat/messages/${id}`),
    ask('POST', `/payments/restore/android/${id}`),
  ];
  const before = look();
  // The empty object stands for the letter, whose content does not matter here; the gift must
  // still be untaken.
  expect(before).toMatchObject([{ score: 250 }, [{}, { tag: 'gift' }], { productId: 'gold500' }]);
  const shownIds = new Set([...text.matchAll(/"id":"([^"]+)"/g)].map(([, shown]) => shown));
  // Every id that the lists show is tried as if it were the player's own: to restore and use up a
  // purchase, to score, to rename and to read the chat. Whatever comes back is loot.
  const loot = [...shownIds].flatMap((victim) => {
    const purchase = ask<object>('POST', `/payments/restore/android/${victim}`);
    ask('POST', `/payments/consume/android/${victim}`, { purchase });
    ask('POST', `/cup/${cupId}`, { userId: victim, delta: 1 });
    ask('POST', `/cup/updateprofile/${cupId}`, { userId: victim, name: 'Stolen' });
    return [...Object.keys(purchase), ...ask<object[]>('GET', `/chat/messages/${victim}`)];
  });
  // Small numbers are the ids that could be guessed; the ids of messages are random.
  for (let number = 0; number < 10; number++) ask('POST', '/chat/acceptGift', { id: number });
  // No loot is not enough: the score, the gift and the purchase must also be as they were.
  expect([loot, look()]).toEqual([[], before]);
});

test('the photo of somebody in a list is found under the id that the list shows', () => {
  const { ask } = makeServers();
  const avatar = '#avatars/avatar_owl';
  ask('POST', '/bots', { id: ANN, name: 'Ann' });
  ask('POST', `/info/${ANN}`, { avatar });
  // Posted profiles come before made-up ones, so an amount of 1 gives the posted one.
  const [{ id }] = ask<[{ id: string }]>('GET', '/bots?amount=1');
  expect(ask('GET', `/info/user/${id}`)).toEqual({ avatar });
});

const LONG = 'x'.repeat(1_000_000);
/**
 * The ids of 5,000 characters fit into a record of 30,000, so it is the check of the id that must
 * refuse them. The letter and the report of a million characters exceed the record itself. A
 * rating of 31 is just above the 30 that other tests post to the same league.
 */
const impossible: [name: string, path: string, body: object][] = [
  ['more points than there are numbers', '/cup/:id', { userId: ANN, delta: 1e308 }],
  ['more points than words in the time', '/cup/:id', { userId: ANN, delta: 1000 }],
  ['points that are taken away', '/cup/:id', { userId: ANN, delta: -1 }],
  ['points as a text', '/cup/:id', { userId: ANN, delta: '9' }],
  ['a rating above every level', '/leagues/quillery_6', { id: ANN, name: 'Ann', rating: 1e308 }],
  ['a long id in a cup', '/cup/join/daily/DE', { userId: LONG.slice(0, 5000), name: 'Ann' }],
  ['a long id among opponents', '/bots', { id: LONG.slice(0, 5000), name: 'Ann' }],
  ['a long letter', '/chat/message', { userid: ANN, message: LONG }],
  ['a long error report', '/log/quillery', { message: LONG }],
  ['a rating of a higher league', '/leagues/quillery_0', { id: ANN, name: 'Ann', rating: 31 }],
  ['a gift of an unknown kind', `/requests/quillery/${EVE}`, { toUserId: ANN, type: 1e9 }],
];
test.each(impossible)('%s: refused', (_name, path, body) => {
  const { ask, send, join } = makeServers();
  const cupId = join(ANN);
  // An honest score first, so that the last check can tell a refusal from a cup in which nothing
  // ever counted.
  ask('POST', `/cup/${cupId}`, { userId: ANN, delta: 200 });
  expect(send('POST', path.replace(':id', cupId), body).status).toBe(400);
  expect(ask('GET', `/cup/${cupId}/${ANN}`)).toMatchObject({ score: 200 });
});

test('a family plays in one cup, and a crowd from one address leaves it its places', () => {
  const { join } = makeServers();
  const family = ['mum', 'dad', 'son'].map((id) => join(id, '198.51.100.1'));
  expect(new Set(family).size).toBe(1);
  const crowd = Array.from({ length: 40 }, (_, index) => join(`fake${index}`, '203.0.113.9'));
  // Of 40 players from one address, four get into the family's cup and the others are sent
  // elsewhere.
  expect(crowd.filter((cupId) => cupId === family[0])).toHaveLength(4);
  // A friend from a third address still finds a place, as the eighth player. Whoever is in the cup
  // already returns to it, even from the crowd's address.
  expect([join('friend', '192.0.2.7'), join('mum', '203.0.113.9')]).toEqual([family[0], family[0]]);
});

test('a crowd from one address fills neither a league nor the opponents', () => {
  const { ask } = makeServers();
  for (let index = 0; index < 200; index++) {
    const fake = { id: `fake${index}`, name: 'Eve', rating: 30 };
    for (const path of ['/leagues/quillery_0', '/bots']) ask('POST', path, fake, '203.0.113.9');
  }
  const lists = ['/leagues?ids=quillery_0', '/bots?amount=50'].map((path) =>
    JSON.stringify(ask('GET', path)),
  );
  // No made-up opponent has this name, so each match is one of the 200 fakes.
  expect(lists.map((list) => list.match(/"Eve"/g)?.length)).toEqual([4, 4]);
  expect(lists.join()).not.toContain('203.0.113.9');
});

test.each([
  ['info', 'users', (fact: object) => fact],
  ['useridshistory', 'id-history', (fact: object) => ({ ids: [fact] })],
])('what %s knows of a player does not grow with every request', (path, store, wrap) => {
  const { servers, send } = makeServers();
  // Each fact of 20,000 characters is below the limit of 30,000, but the two together are not.
  // Only a check of the merged record can refuse the second.
  const statuses = [0, 1].map(
    (index) => send('POST', `/${path}/${ANN}`, wrap({ [index]: LONG.slice(0, 20_000) })).status,
  );
  expect(statuses).toEqual([200, 400]);
  // The key of the first fact alone is left, so the refused request has stored nothing.
  expect(JSON.stringify(servers.openStore(store).get(ANN)).match(/"\d":/g)).toEqual(['"0":']);
});

test('no list grows with what strangers send', () => {
  const { ask, send } = makeServers();
  const name = LONG.slice(0, 9000);
  for (let index = 0; index < 500; index++) {
    // About 18,000 characters with name and avatar, so each profile is accepted. Each comes to the
    // opponents from an address of its own, which keeps the limit for crowds out of play.
    const profile = { id: `${index}${LONG.slice(0, 190)}`, name, avatar: `#avatars/${name}` };
    expect(send('POST', '/bots', profile, `address ${index}`).status).toBe(200);
    expect(send('POST', '/leagues/quillery_0', { ...profile, rating: 30 }).status).toBe(200);
  }
  const measure = (path: string) => JSON.stringify(ask('GET', path)).length;
  // A hundred such profiles at full length would take about 1.8 million characters, so the bound
  // holds only if the texts are cut as well as the amount.
  expect(measure('/bots?amount=1e9')).toBeLessThan(20_000);
  // The array turns into a text with commas, which asks for the same league 99 times in one
  // request.
  expect(measure(`/leagues?ids=${Array(99).fill('quillery_0')}`)).toBeLessThan(200_000);
});

test('a card pays the price of the table, and for no other product', () => {
  const { servers, ask } = makeServers();
  servers.services.yooKassa.controls.outcome.set('pay');
  const buy = (productId: string) =>
    ask<{ payment?: { paymentId: string; price: number } }>('POST', '/yookassapayments/create', {
      purchase: { userId: 'eve', productId, price: 1 },
      email: 'eve@mail.test',
    }).payment;
  const { paymentId, price } = buy('gold500')!;
  const validate = (productId: string) =>
    ask('POST', '/payments/validate/android/eve', { purchase: { paymentId, productId } });
  // The price of 1 in the request is ignored for the 149 of the table. Plain objects inherit
  // "constructor", so a careless lookup would take it for a product.
  expect([price, buy('constructor')]).toEqual([149, undefined]);
  // The payment is real both times; only the product that it was made for may be claimed with it.
  expect([validate('gold500'), validate('gold25000')]).toMatchObject([{ code: 'ok' }, { code: 'not_paid' }]);
});

test('a receipt of an app store pays for no other product', () => {
  const { ask } = makeServers();
  const validate = (productId: string) =>
    ask('POST', '/purchasevalidator/validate', {
      purchase: { productId, payload: { receipt: 'receipt.g500.APP.1' } },
    });
  // The receipt names its product, "g500", and its order, "APP.1". Claimed for another product,
  // the same receipt is invalid.
  expect([validate('g500'), validate('g25000')]).toEqual([
    { order: { orderId: 'APP.1' } },
    { error: 'invalid receipt' },
  ]);
});
