/** The player has got further on another phone, and this one does not know it yet. */
import { expect, test } from 'vitest';
import {
  acceptConflict,
  CHECK_PATH,
  findConflict,
  SYNC_MS,
  serverCopy,
  userId,
} from '../../system/progress/testing/phones';
import { pass } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { Buyer, withServerTrouble } from '../testing/Buyer';

const COINS_THERE = 900;
const VALIDATION = '/quillery/purchasevalidator';

function fallBehind(): Buyer {
  const buyer = new Buyer();
  buyer.waits(SYNC_MS);
  buyer.app.servers.services.progress.plant(userId(), { users: { episode: 2, level: 3, gold: COINS_THERE } });
  return buyer;
}

function expectBoth(buyer: Buyer): void {
  buyer.waits(2 * SYNC_MS);
  const coins = COINS_THERE + 500;
  expect([vandrel.user.getVirtualLevel(), vandrel.user.gold, buyer.consumptions]).toEqual([34, coins, [1]]);
  expect(serverCopy(buyer.app)?.users).toMatchObject({ gold: coins });
  buyer.comesBack();
  buyer.waits(45_000);
  expect([vandrel.user.gold, vandrel.focusManager.getFocus()]).toEqual([coins, false]);
}

const races: [name: string, slowPath: string | undefined, thinksMs: number][] = [
  ['before the next send is due', undefined, SYNC_MS],
  ['while the server is deciding', CHECK_PATH, 2 * SYNC_MS],
  ['behind the conflict window', VALIDATION, 2 * SYNC_MS],
  ['after the copy was taken', VALIDATION, 2500],
];

test.each(races)('a purchase that ends %s is added to the better copy', (_, path, thinksMs) => {
  const buyer = fallBehind();
  if (path) buyer.app.servers.faults.add({ kind: 'stall', path, ms: 4000 });
  buyer.buys('gold500', { type: 'shop' });
  pass(thinksMs);
  acceptConflict(buyer.app);
  expectBoth(buyer);
});

test('a purchase that waits behind the conflict window outlives a kill', () => {
  const buyer = fallBehind();
  buyer.buys();
  pass(SYNC_MS);
  expect(findConflict(buyer.app)).toBeDefined();
  buyer.comesBack();
  expectBoth(buyer);
});

test('a restore waits for a server that is slow at the start', () => {
  const buyer = new Buyer();
  const { faults, services } = buyer.app.servers;
  faults.add({ kind: 'cut', path: VALIDATION, times: Infinity });
  buyer.buys();
  withServerTrouble(() => pass(SYNC_MS));
  faults.clear();
  services.progress.plant(userId(), { users: { episode: 2, level: 3, gold: COINS_THERE } });
  faults.add({ kind: 'stall', path: CHECK_PATH, ms: 8000 });
  buyer.comesBack();
  pass(10_000);
  expectBoth(buyer);
});
