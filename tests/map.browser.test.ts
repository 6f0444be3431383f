import { readFileSync } from 'node:fs';
import { expect } from 'vitest';
import { type Player, play } from './game';

/** Every language has its own number of episodes. */
function countLevels(language: string): number {
  const file = new URL(`../content/levels/${language}/levels.txt`, import.meta.url);
  return readFileSync(file, 'utf8').trim().split('\n').filter(Boolean).length;
}

async function solves(player: Player): Promise<void> {
  for (;;) {
    await player.page.waitForTimeout(300);
    const word = await player.page.evaluate(() => {
      const game = vandrel.Game.currentGame;
      return game?.outcome ? undefined : (game?.board.getUndiscoveredWords()[0] ?? '');
    });
    if (word === undefined) return;
    if (word) await player.joins(word);
  }
}

const TURNED = { width: 667, height: 375 };

play('a full page turns by itself, also after the app was killed', { level: 15, pace: 3 }, async (player) => {
  await player.taps('Bonus level');
  await player.taps('Play');
  await solves(player);
  await player.sees('Level complete!');
  await player.taps('Tap to continue');
  await player.sees('Episode complete!');
  await player.opens();
  await player.taps('OK');
  // Also while the page is on its way.
  await player.page.setViewportSize(TURNED);
  await player.sees('Episode 2');
  await player.seesNoMore('Episode 1');
  await player.sees('Level 16');
});

const last = countLevels('nl');
play(
  'the last victory leads to what comes soon',
  { language: 'nl', level: last, pace: 3 },
  async (player) => {
    await player.taps('Bonuslevel');
    await player.taps('Spelen');
    await solves(player);
    await player.taps('Tik om verder te gaan');
    await player.taps('OK');
    await player.sees('Alles gehaald!');
    await player.pressesBack();
    await player.sees('Binnenkort meer!');
    await player.taps('Spelen');
    await player.isFree();
    expect(await player.page.evaluate(() => vandrel.environment.getScreen())).toBe('game');
  },
);

// There the English levels have ended long before.
const late = countLevels('ru') - 3;
play('an episode says how long the words of its language are', { language: 'ru', level: late }, (player) =>
  player.sees('Буквы: 3 - '),
);

const SLOWER = 4;
const FRAME_MS = 1000 / 60;

interface TraceEvent {
  name: string;
  /** Microseconds that the thread itself has worked, however busy the machine is. */
  tdur?: number;
}

play('the page turns smoothly on a phone four times slower', { level: 40 }, async (player) => {
  await player.isFree();
  const { page } = player;
  const browser = page.context().browser()!;
  await browser.startTracing(page, { categories: ['devtools.timeline'] });
  await page.evaluate(
    () =>
      new Promise<void>((done) => {
        const map = vandrel.Scenes.GetSceneComponent(vandrel.HoseSceneComponent)!;
        map.gotoNextStage(done, map.pagingScroll.getCurrentPosition() + 1);
      }),
  );
  const { traceEvents } = JSON.parse(String(await browser.stopTracing())) as { traceEvents: TraceEvent[] };
  const frames = traceEvents.filter(({ name }) => name === 'FireAnimationFrame');
  const times = frames.map(({ tdur = 0 }) => tdur / 1000).sort((a, b) => a - b);
  expect(SLOWER * times[Math.floor(times.length / 2)]!).toBeLessThan(FRAME_MS);
});
