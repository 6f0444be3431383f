/*
 * Drives a strip inside the running game and reads back what it did. One call in the page loads
 * the bundle, builds three tabs and selects the first from code. Its `tabs` and `log` stay in the
 * page behind a handle, so the taps that follow write to the same log that `read` fetches.
 */
import { expect } from 'vitest';
import type { Tabs } from '#game';
import { play } from '../../../tests/game';

play(
  'a strip keeps one tab selected and taller, and makes each content once',
  { level: 5 },
  async (player) => {
    await player.isFree();
    const strip = await player.page.evaluateHandle(async () => {
      await new Promise<void>((onSuccess) => vandrel.bundleLoader.loadBundles(['tabs'], { onSuccess }));
      const log: string[] = [];
      const items = ['One', 'Two', 'Three'].map((text) => ({
        text,
        disabled: text === 'Three',
        generator() {
          log.push(`made ${text}`);
          return Object.assign(new vandrel.Node(), { onClickTab: () => log.push(`again ${text}`) });
        },
      }));
      const options = { width: 200, height: 100, selectedDh: 20 };
      const tabs = vandrel.Prefab.instantiate({
        type: 'tabs',
        items,
        options,
        position: { x: 375, y: 700 },
      }) as Tabs;
      vandrel.director.getRunningScene()!.addChild(tabs, 100);
      for (const [id, button] of tabs.buttons) button.name = `tab${id}`;
      tabs.onTabChanged = (id) => log.push(id);
      tabs.activateTab(0);
      tabs.activateTab('0');
      return { tabs, log };
    });
    for (const id of [1, 1, 0]) await player.taps(`tab${id}`);
    const read = () =>
      strip.evaluate(({ tabs, log }) => ({
        log,
        heights: [...tabs.buttons.values()].map(({ face }) => face.height),
      }));
    // The second `activateTab` finds tab 0 selected and logs nothing. The repeated tap on tab 1
    // adds `again Two` but no second `1`, and the return to tab 0 logs `0` without making it
    // again. The height of 120 is 100 plus the `selectedDh` of 20.
    await expect.poll(read).toEqual({
      log: ['made One', '0', 'made Two', '1', 'again Two', '0'],
      heights: [120, 100, 100],
    });
  },
);
