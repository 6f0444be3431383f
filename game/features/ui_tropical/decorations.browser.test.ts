/*
 * Runs the game in a browser and counts the optional ornaments that Decors builds, first with the
 * window style alone, then with each optional name switched on.
 */
import { expect } from 'vitest';
import { play } from '../../../tests/game';

play(
  'a window has the ornaments that are off by default only when it names them',
  { level: 4 },
  async (player) => {
    const { page } = player;
    await player.isFree();
    const [usual, asked] = await page.evaluate(async () => {
      await new Promise<void>((onSuccess) =>
        vandrel.bundleLoader.loadBundles(['seasonal_decors', 'tile_shop'], { onSuccess }),
      );
      // Eight of the matching names stand in OPTIONAL_DECORATIONS: three with marquise, four with
      // _front and one with _background.
      const isOptional = (name: string) => /xmas|halloween|marquise|_front|_background/.test(name);
      const names = Object.keys(vandrel.styles.Decorators as object).filter(isOptional);
      const listShown = (decors: object) => {
        const parent = Object.assign(new vandrel.Node(), {
          bg: new vandrel.Node(),
          window: new vandrel.Node(),
        });
        // The later spread wins, so a name given by the caller beats the default.
        const shown = new vandrel.Decors(parent, { ...vandrel.WINDOW_STYLE.decors, ...decors }).decors;
        return Object.keys(shown).filter(isOptional).length;
      };
      return [listShown({}), listShown(Object.fromEntries(names.map((name) => [name, true])))];
    });
    expect([usual, asked]).toEqual([0, 20]);
  },
);
