import { expect } from 'vitest';
import { play } from '../../../tests/game';

play('a table of a prefab shows its rows, and follows their results', { level: 20 }, async (player) => {
  const { page } = player;
  await player.isFree();
  const race = await page.evaluateHandle(async () => {
    await new Promise((onSuccess) => vandrel.bundleLoader.loadBundle('table', { onSuccess }));
    const prize = { prizeIcon: vandrel.bundles.sidebar!.frames.chain_png, prizeRewards: { hard: 777 } };
    const rows = [
      { id: 'guest7f2', weight: -1, score: 480, data: { place: 1, ...prize } },
      { id: 5, weight: -2, score: 450, pinned: true, data: { place: 94, player: true, name: 'Robin' } },
      { id: 6, weight: -3, score: 1, data: { place: 95, name: 'Anna\nMarie von Hohenzollern-Sigmaringen' } },
      // No medal yet.
      { id: 7, weight: -4, score: 0, data: { place: 3, name: 'Kim' } },
    ];
    const table = new vandrel.ScrollTable({ getData: () => rows });
    const content = {
      type: 'table',
      src: '#params.table',
      rowOptions: { width: 700 },
      position: { x: 375, y: 700 },
    };
    const view = vandrel.Prefab.instantiate({ params: { table: null }, content }, { table });
    vandrel.Scenes.GetRunningScene()!.addChild(view, 10);
    return { rows, table };
  });
  for (const text of ['Player_7f2', 'Robin', '94']) await player.sees(text);
  expect(await page.evaluate(() => eyes.readAll())).toContainEqual(expect.stringMatching(/^anna m.*\.{3}$/));
  const hasThirdPlace = () => page.evaluate(() => eyes.readAll().includes('3'));
  expect(await hasThirdPlace()).toBe(true);
  await race.evaluate(({ rows, table }) => {
    Object.assign(rows[1]!, { score: 451, data: { ...rows[1]!.data, notInTop: true } });
    rows[3] = { ...rows[3]!, score: 12 };
    table.updateAll();
  });
  await player.seesNoMore('94');
  expect(await hasThirdPlace()).toBe(false);
  await player.taps('451');
  await player.sees('Points scored');
});
