import { expect, test } from 'vitest';
import { MakersServers } from './MakersServers';

const GUEST = '__17800000001';
const PHOTO = 'https://photos.test/vast.png';

function makeServers() {
  const servers = new MakersServers();
  const ask = <T = unknown>(method: string, path: string, body = {}) =>
    servers.answer({ method, path, body: JSON.stringify(body) }).body as T;
  return { servers, ask };
}

test('no list of players tells a stranger the id of a guest, or shows a picture that lies elsewhere', () => {
  const { servers, ask } = makeServers();
  const profile = { name: 'Ann', avatar: PHOTO };
  const { cupId } = ask<{ cupId: string }>('POST', '/cup/join/daily/DE', { userId: GUEST, ...profile });
  ask('POST', `/cup/${cupId}`, { userId: GUEST, delta: 1000 });
  ask('POST', '/bots', { id: GUEST, ...profile });
  ask('POST', '/leagues/quillery_0', { id: GUEST, ...profile, rating: 7 });
  ask('POST', `/info/${GUEST}`, profile);
  const standings = (viewer: string) => ask('GET', `/cup/${cupId}/${viewer}`);
  expect(standings(GUEST)).toMatchObject({
    participants: [{ id: GUEST, score: 1000 }, ...Array(8).fill({})],
  });
  const seen = [standings('eve')];
  servers.services.cups.controls.end.run({});
  const lists = [
    '/cup/leaders/daily/eve',
    '/bots?amount=50',
    '/leagues?ids=quillery_0',
    `/info/user/${GUEST}`,
  ];
  seen.push(...lists.map((path) => ask('GET', path)));
  const text = JSON.stringify(seen);
  expect(text.match(/"(name|text)":"Ann"/g)).toHaveLength(2);
  expect([GUEST, PHOTO].filter((secret) => text.includes(secret))).toEqual([]);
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
  expect([price, buy('constructor')]).toEqual([149, undefined]);
  expect([validate('gold500'), validate('gold25000')]).toMatchObject([{ code: 'ok' }, { code: 'not_paid' }]);
});

test('a receipt of an app store pays for no other product', () => {
  const { ask } = makeServers();
  const validate = (productId: string) =>
    ask('POST', '/purchasevalidator/validate', {
      purchase: { productId, payload: { receipt: 'receipt.g500.APP.1' } },
    });
  expect([validate('g500'), validate('g25000')]).toEqual([
    { order: { orderId: 'APP.1' } },
    { error: 'invalid receipt' },
  ]);
});
