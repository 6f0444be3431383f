/*
 * Registers one long test per heading of the destinations, in which a single player visits all
 * entries under that heading. Calls with 0 and with 1 together cover every heading once. One
 * presser serves all tests of a call, and its count is logged after them.
 */
import { afterAll, expect, test } from 'vitest';
import { DESTINATIONS } from '../local/destinations';
import { LAYOUTS, Player } from './Player';
import { Presser } from './Presser';

const MINUTE_MS = 60_000;
const layouts = Object.keys(LAYOUTS) as (keyof typeof LAYOUTS)[];
const entries = Object.values(DESTINATIONS).flatMap((group) => Object.keys(group));

/** A test for each heading of the "go to" entries, every other one from the first or from the second on. */
export function testEveryButton(first: 0 | 1): void {
  const presser = new Presser();
  const groups = Object.entries(DESTINATIONS).filter((_, index) => index % 2 === first);

  for (const [heading, group] of groups) {
    test(`${heading}: nothing is silent or dead`, { timeout: 30 * MINUTE_MS }, async () => {
      const player = await Player.create({ pace: 10, isBlind: true, hasAds: true, before: Presser.prepare });
      const findings: string[] = [];
      try {
        for (const entry of Object.keys(group)) {
          // The index runs over the entries of all headings, so an entry keeps its layout
          // whichever half runs: with three layouts, index 4 gets the second.
          const layout = layouts[entries.indexOf(entry) % layouts.length]!;
          findings.push(...(await presser.visits(player, entry, layout)));
        }
      } finally {
        await player.close();
      }
      expect(findings).toEqual([]);
    });
  }

  afterAll(() => console.log(`${presser.count} presses`));
}
