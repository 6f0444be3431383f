/*
 * Plays the tropical look of the game in a real browser, from the tutorial to the removal of the
 * mission. The helpers read the model inside the page, so the test knows where the items lie and
 * taps only the cells it needs. The steps build on each other: the counts of floats checked later
 * follow from every tap before them.
 */
import { expect } from 'vitest';
import { play } from '../../../tests/game';
import type { Player } from '../../../tests/Player';
import type { TreasureSearchWindowNode } from './TreasureSearchWindow';

/** The names of the covered cells of some items. */
const listCells = (player: Player, keys: string) =>
  player.page.evaluate((wanted) => {
    const search = (vandrel.focusManager.currentWindow() as unknown as TreasureSearchWindowNode)
      .treasureSearch;
    return Object.entries(search.goals)
      .flatMap(([key, cells]) => (wanted.includes(key) ? cells : []))
      .filter(({ col, row }) => !search.isOpened(col, row))
      .map(({ col, row }) => `cell_${col}_${row}`);
  }, keys);

/**
 * Gives the result and the floats left, or undefined once the mission is gone.
 */
const readMission = (player: Player) =>
  player.page.evaluate(() => {
    const mission = vandrel.missionManager.findByType(vandrel.Mission.TYPE_TREASURE_SEARCH);
    return mission && [mission.result, mission.currency];
  });

play(
  'the lesson, a first chest through a turn of the phone, and the last chance',
  { level: 39 },
  async (player) => {
    const { page } = player;
    await player.isFree();
    await page.evaluate(() => {
      const { missionManager, Missions, Mission } = vandrel;
      // On any day of the week.
      Object.assign(Missions[Mission.TYPE_TREASURE_SEARCH]!, { schedule: undefined, duration: '1 day' });
      missionManager.showStartWindow(missionManager.add(Mission.TYPE_TREASURE_SEARCH));
    });
    await player.sees('cast your line');
    // "h" is the item of two cells, the one the tutorial points at. The names hold column and row,
    // so they stay valid after the turn.
    const [first, second] = await listCells(player, 'h');
    await player.turns('wide');
    await player.taps(first!);
    await player.taps(second!);
    await player.sees('Each cast takes a');
    await player.sees('Tap to continue');
    await page.touchscreen.tap(20, 200);
    await player.taps('OK');
    await player.seesNoMore('Catch all four');
    const rest = await listCells(player, 'kjg');
    // Both starting floats are spent, so this tap uncovers nothing and the same cell can be tapped
    // again in the volley.
    await player.taps(rest[0]!);
    await player.sees('Out of floats');
    expect(await readMission(player)).toEqual([0, 0]);

    await page.evaluate(() => vandrel.missionManager.dispatchEvent(7, { missionType: 7, amount: 36 }));
    // In one volley: each tap comes while the floats before it still swim.
    const spots = await page.evaluate((names) => names.map((name) => eyes.findControl(name)!), rest);
    for (const { x, y } of spots) await page.touchscreen.tap(x, y);
    await player.turns('upright');
    await player.taps('cell_4_4');
    // The other items of the first field cover 6 + 4 + 1 = 11 cells, so 36 floats become 25. The
    // tap on the new field leaves 24, and the result is 1.
    expect(await readMission(player)).toEqual([1, 24]);

    await page.evaluate(() => {
      const mission = vandrel.missionManager.findByType(7)!;
      // With a start this far back, the duration of one day is long over.
      mission.started = 1;
      mission.onUpdateState();
    });
    // Not by the back key, which takes no second press so soon.
    await player.taps('closeButton');
    await player.sees('Lagoon Fishing is over!');
    await player.pressesBack();
    // Digging goes on after the end: 24 floats for 24 covered cells become 23 for 23, so the next
    // chest is still certain and the last chance is offered again.
    await player.taps('cell_0_0');
    await player.taps('closeButton');
    await player.sees('Lagoon Fishing is over!');
    await player.sees('23');
    await player.taps('Give up');
    await player.isFree();
    expect(await readMission(player)).toBeUndefined();
  },
);
