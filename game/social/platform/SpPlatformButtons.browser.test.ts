import { expect } from 'vitest';
import { play } from '../../../tests/game';

play('the start buttons of the portal go only after a login that succeeded', { level: 4 }, async (player) => {
  const { page } = player;
  await player.isFree();
  const log = await page.evaluateHandle(() => {
    const { SpPlatformButtons, focusManager } = vandrel;
    const events: string[] = [];
    connector.social.loginCallback = (done, options) => {
      events.push(options?.registration ? 'join' : 'login');
      done(Boolean(options?.registration));
    };
    const action = (next: () => void) => {
      const own = new SpPlatformButtons(next);
      SpPlatformButtons.EASY_REGISTRATION_UNAVAILABLE.length = 0;
      const all = new vandrel.Layout([own, new SpPlatformButtons(next, () => events.push('terms'))]);
      const scene = vandrel.Scenes.GetRunningScene()!;
      all.setPosition(scene.width / 2, scene.height / 2);
      scene.addChild(all, 90);
      focusManager.setEventNodes(all);
    };
    focusManager.display({ focus: 'start', action });
    return events;
  });
  await player.taps('ログイン');
  expect(await page.evaluate(() => vandrel.focusManager.focus)).toBe('start');
  await player.taps('新規会員登録');
  await player.isFree();
  expect(await log.jsonValue()).toEqual(['login', 'join']);
});
