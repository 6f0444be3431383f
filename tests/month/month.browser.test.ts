/*
 * Plays short months in the browser, one kind of check for honest play and one for broken rewards.
 * The first tests start each way of playing at a level of its own and look only at the level
 * reached. The others spoil one reward through `tamper` and expect the month to reject with a
 * matching complaint.
 */
import { expect, test } from 'vitest';
import { PATIENCE_MS } from '../Player';
import { Month, type Plan } from './Month';
import { BUYER, THRIFTY, WATCHER } from './ways';

const options = { timeout: 4 * PATIENCE_MS };
const plan: Omit<Plan, 'way'> = { seed: 1, days: 2, sittingsADay: 1, levelsASitting: 2 };

for (const [way, level] of [
  [THRIFTY, 18],
  [WATCHER, 44],
  [BUYER, 80],
] as const) {
  test(`two days of a player who ${way.name}`, options, async () => {
    const month = await Month.play({ ...plan, way, level });
    // Two days of one sitting with two levels make 2 * 1 * 2 = 4.
    expect(month.level).toBe(level + 4);
  });
}

const frauds: [name: string, tamper: () => void, complaint: RegExp][] = [
  [
    'comes twice',
    () => {
      const { prototype } = vandrel.Game;
      prototype.addBasicReward = function () {
        this.addHardReward(2 * this.basicReward);
      };
    },
    /coins: \d+ in place of \d+/,
  ],
  [
    'is lost',
    () => {
      // Otherwise a matter of chance.
      vandrel.stickersBook!.getLevelReward = () => 1;
      vandrel.stickersBook!.givePrize = () => {};
    },
    /stickers: 0 in place of 1/,
  ],
];
test.each(frauds)('the ledger notices a reward that %s', options, async (_, tamper, complaint) => {
  const month = Month.play({
    ...plan,
    way: THRIFTY,
    level: 21,
    days: 1,
    levelsASitting: 1,
    badLuck: 0,
    tamper,
  });
  await expect(month).rejects.toThrow(complaint);
});
