import { expect } from 'vitest';
import { play } from '../../../tests/game';
import { goesTo } from '../../../tests/goesTo';
import { calcIntersection } from '../../hud/persons/dialoguePlaces';
import type { BoardView } from '../../words/board/BoardView';

play(
  'an hour of lightning rush: the start, stars beside other marks, the prize',
  { level: 33 },
  async (player) => {
    const { page } = player;
    const countBoosters = () =>
      page.evaluate(() => vandrel.boosters.getAmount(3) + vandrel.boosters.getAmount(24));
    const opensRush = () => page.evaluate(() => vandrel.sideBar.findMissionIcon(78)!.onPressed());
    await player.isFree();
    await page.evaluate(() => {
      // With an end of their own they run on any day of the week.
      const now = Date.now();
      const record = { started: now, finish: now + 1e8, result: 0 };
      vandrel.missionManager.add(74, { ...record, details: { unlocked: true, start: now } } as never);
      vandrel.missionManager.add(78, { ...record, details: {} } as never);
    });
    await opensRush();
    await player.taps('Start');
    await player.taps('Tap to claim');

    // The lesson survives a turn of the phone, and gives the window back.
    await player.waitFor('the lesson', () => vandrel.forces.isRunningForce(), undefined);
    await player.turns('wide');
    await player.taps('helpButton');
    await player.sees('Open letters with stars');
    await player.pressesBack();
    await player.taps('closeButton');
    await player.isFree();

    await goesTo(player, 33);
    await player.isFree();
    const marks = await page.evaluate(() => {
      const { board } = vandrel.Game.currentGame!;
      const cells = board.words.flatMap((word) => board.listWordIndexes(word));
      return [...new Set(cells.map((cell) => board.isLetterUnguessed(...cell)))];
    });
    expect(marks).toEqual(expect.arrayContaining(['*', '$', '@']));
    // The counters cover neither each other nor the board.
    for (const layout of ['square', 'upright', 'wide'] as const) {
      await player.turns(layout);
      await player.isFree();
      const boxes = await page.evaluate(() => {
        const { grid } = vandrel.Game.currentGame!.board.getView() as BoardView;
        const counters = [74, 78].map((type) => vandrel.aims.getTarget(`mission_reward${type}`)!.parent!);
        return [grid, ...counters].map((node) => node.getGlobalBoundingBox());
      });
      const covered = boxes.filter((box) =>
        boxes.some((other) => other !== box && calcIntersection(box, [other]) > 0),
      );
      expect(covered, layout).toEqual([]);
    }
    await player.solves();
    await player.waitFor('points', () => vandrel.missionManager.findByType(78)!.result, undefined);

    await page.evaluate(() => {
      const mission = vandrel.missionManager.findByType(78)!;
      mission.update(5000);
      vandrel.focusManager.distract({
        focus: 'back',
        actions: [(next) => vandrel.meta.gotoMainLocation(next), (next) => mission.useMissionIntent(next)],
      });
    });
    await player.sees('Lightning Rush');
    const before = await countBoosters();
    await page.evaluate(() => {
      const { now } = Date;
      Date.now = () => now() + 3_600_000;
    });
    await player.taps('Tap to claim');
    // The victory was cut short, before or after it had shown its pack of stickers.
    await goesTo(player, 34);
    await player.isFree();
    expect(await countBoosters()).toBe(before + 5);
  },
);
