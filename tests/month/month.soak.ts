/** `npm run soak -- month`. A failure names its seed; `SEED=…` plays that month again, `WAY=video` only one of the three. */
import { expect, test } from 'vitest';
import { Month } from './Month';
import { BUYER, THRIFTY, WATCHER } from './ways';

const seed = Number(process.env.SEED ?? Date.now() % 1_000_000);

/** What each must have met, or the month has proved less than it says. */
const ways = [
  [THRIFTY, ['gift', 'jar', 'goal', 'pack', 'cup level', 'lot']],
  [WATCHER, ['video for toolbar', 'video for hard', 'video for booster_1', 'video for score_bar']],
  [BUYER, ['purchase g', 'purchase pack', 'purchase kit', 'purchase piggybank', 'stickers']],
] as const;

for (const [way, deeds] of ways.filter(([{ name }]) => name.includes(process.env.WAY ?? ''))) {
  test(`a month of a player who ${way.name} (seed ${seed})`, async () => {
    const began = Date.now();
    const onEvening = (day: number, { level, entries }: Month) => {
      const minutes = ((Date.now() - began) / 60_000).toFixed(1);
      process.stdout.write(
        `${way.name}, seed ${seed}: day ${day}, level ${level}, ${entries.length} entries, ${minutes} min\n`,
      );
    };
    const month = await Month.play({ way, seed, days: 30, sittingsADay: 2, levelsASitting: 4, onEvening });
    expect(month.level).toBeGreaterThan(200);
    expect(deeds.filter((deed) => !month.entries.some((entry) => entry.for.startsWith(deed)))).toEqual([]);
  });
}
