/*
 * Plays levels 15, 16 and 29 in a browser and checks that the chest, score bar, kite, praise and
 * hint keep clear of the cells and the wheel in several screen layouts. The tests tap and turn
 * from outside, while the measuring functions run inside the page on its globals and hand back
 * plain values. Layout checks are polled, so a turned screen has time to settle. The last test is
 * about timing instead: when a hint comes and what removes it.
 */
import { expect } from 'vitest';
import type { CenterHintView } from '../game/hud';
import type { BaseButtonBooster } from '../game/words/boosters/BaseButtonBooster';
import { play } from './game';
import { goesTo } from './goesTo';
import type { Player } from './Player';

/** Each of the things around the board that is shown, and whether it lies on the board or the wheel. */
async function expectClear(player: Player, clear: Record<string, boolean>): Promise<void> {
  for (const layout of ['wide', 'upright'] as const) {
    await player.turns(layout);
    const look = () =>
      player.page.evaluate(() => {
        const { ComponentMap, WordGameSceneComponent, FlyingAdView } = vandrel;
        const scene = engineLibrary.director.getRunningScene()!;
        const { boardView, keypadView, bonusLevelView, gameSceneComponent } = ComponentMap.get(
          scene,
          WordGameSceneComponent,
        )!;
        const played = [boardView, keypadView].map((view) => view.getGlobalBoundingBox());
        const things = {
          chest: bonusLevelView?.getOverlappingNodes()[0],
          scoreBar: gameSceneComponent.scoreBarView,
          kite: scene.children.find((child) => child instanceof FlyingAdView),
        };
        // A thing that is missing or hidden drops out here, so the expected record must name
        // exactly what is shown: level 15 expects the chest alone.
        const shown = Object.entries(things).filter(([, node]) => node?.visible);
        return Object.fromEntries(
          shown.map(([name, node]) => {
            const { x, y, width, height } = node!.getGlobalBoundingBox();
            // The comparisons are strict, so touching edges do not count: a thing from x 0 to 100
            // beside a board that starts at 100 is clear.
            const covers = played.some(
              (box) =>
                x < box.x + box.width && box.x < x + width && y < box.y + box.height && box.y < y + height,
            );
            return [name, !covers];
          }),
        );
      });
    await expect.poll(look, { message: layout }).toEqual(clear);
  }
}

/** Runs in the page: whether a word of praise stays between the cells and the wheel at every moment of its burst. */
function keepsToTheWater(): boolean {
  const { director } = engineLibrary;
  const { boardView, keypadView, gameSceneComponent } = vandrel.ComponentMap.get(
    director.getRunningScene()!,
    vandrel.WordGameSceneComponent,
  )!;
  const wheel = keypadView.getSceneBoundingBox()!;
  // Y grows upwards: the free strip runs from the top edge of the wheel to the bottom edge of the
  // cells.
  const [from, to] = [wheel.y + wheel.height, boardView.grid.getSceneBoundingBox()!.y];
  const view = gameSceneComponent.exclamationView!;
  // Six letters, of which the middle one bursts together with the word.
  view.showMessage('Cancel');
  // The word just shown is the view's last child, with its letters two levels down. Each poll
  // shows the word anew.
  const letters = view.children.at(-1)!.children.flatMap((line) => line.children);
  // Without this count, an empty list of letters would pass the loop below unchecked.
  let isClear = letters.length === 6;
  for (let step = 0; step < 50; step++) {
    // Dividing by the time scale cancels the scheduler's own multiplication, so a step is 0.01
    // seconds at any pace and the fifty steps cover half a second.
    director.scheduler.update(0.01 / director.scheduler.getTimeScale());
    for (const letter of letters) {
      const { y, height } = letter.getSceneBoundingBox()!;
      // A label has air above and below its letters.
      if (y + 0.15 * height < from || y + 0.85 * height > to) isClear = false;
    }
  }
  return isClear;
}

play(
  'the chest of a bonus level leaves cells and letters free, and goes with the victory',
  { level: 15 },
  async (player) => {
    await goesTo(player, 15);
    await player.isFree();
    await expectClear(player, { chest: true });
    // The handle refers to the live array in the page, so the poll below also sees names pushed
    // after this call has returned. The wrapper must be in place before the win, and it passes
    // each effect on so that the victory still plays.
    const fired = await player.page.evaluateHandle(() => {
      const { effects, Game } = vandrel;
      const { fire } = effects;
      const names: unknown[] = [];
      effects.fire = (name, ...rest) => {
        names.push(name);
        return fire.call(effects, name, ...rest);
      };
      Game.currentGame!.win();
      return names;
    });
    await player.sees('Tap to continue');
    await expect.poll(() => fired.jsonValue()).toContain('victory.window.bonus_animation');
    for (const layout of ['upright', 'square', 'wide'] as const) await player.turns(layout);
    await goesTo(player, 16);
  },
);

/** Runs in the page: what the hint before the first word lies on. */
function listUnderHint(): string[] {
  const scene = engineLibrary.director.getRunningScene()!;
  const { boardView, keypadView, gameSceneComponent } = vandrel.ComponentMap.get(
    scene,
    vandrel.WordGameSceneComponent,
  )!;
  vandrel.centerHint.createTextHint('12.3% of all players complete this level', 'bottom');
  const view = scene.children.find((child) => child instanceof vandrel.CenterHintView) as CenterHintView;
  const box = view.current!.bg.getGlobalBoundingBox();
  const find = (name: string) => vandrel.ComponentUtils.findChildByName(scene, name) as BaseButtonBooster;
  const parts = {
    cells: boardView.grid,
    wheel: keypadView,
    scoreBar: gameSceneComponent.scoreBarView,
    hint: find('hint_3'),
    magnifier: find('hint_24'),
    bulb: find('hint_3').getIcon(),
    lens: find('hint_24').getIcon(),
  };
  // Names the covered parts instead of answering yes or no, so a failed poll tells what the hint
  // lies on.
  return Object.entries(parts)
    .filter(([, node]) => {
      const { x, y, width, height } = node!.getGlobalBoundingBox();
      return x < box.x + box.width && box.x < x + width && y < box.y + box.height && box.y < y + height;
    })
    .map(([name]) => name);
}

play('so do praise, the score bar and the kite', { level: 16, hasAds: true }, async (player) => {
  await player.taps('Level 16');
  // With no game yet the chain gives undefined, which is not false, so the wait lasts until a game
  // exists and its counter is inactive.
  await player.waitFor('sees the level', () => vandrel.Game.currentGame?.counter.isActive() === false, null);
  await player.isFree();
  await player.page.evaluate(() => {
    vandrel.flyingAd!.setDelay(0);
    vandrel.flyingAd!.update();
  });
  await expectClear(player, { scoreBar: true, kite: true });
  for (const layout of ['upright', 'square', 'wide'] as const) {
    await player.turns(layout);
    await expect.poll(() => player.page.evaluate(keepsToTheWater), { message: layout }).toBe(true);
    await expect.poll(() => player.page.evaluate(listUnderHint), { message: layout }).toEqual([]);
  }
  // At this pace it would fly from under the finger.
  await player.page.evaluate(() => {
    const { children } = engineLibrary.director.getRunningScene()!;
    children.find((child) => child instanceof vandrel.FlyingAdView)!.stopAllActions();
  });
  await player.taps('flyingAd');
  await player.sees('Your reward');
  await player.pressesBack();
});

play(
  'how many complete a hard level is told after its banner, and not over a window',
  { level: 29, pace: 1 },
  async (player) => {
    await player.taps('Hard level');
    await player.taps('Play');
    const look = () => {
      // The same words were tapped on the way in, so they count as the banner only once there is a
      // game.
      const isBannerThere = eyes.sees('Hard level') && Boolean(vandrel.Game.currentGame);
      if (isBannerThere) document.body.dataset.banner = 'seen';
      // The sighting is kept on the body because this function is called repeatedly. The array
      // makes a false answer count as a result: [false] says the hint came with the banner gone,
      // [true] that both were there at once.
      return document.body.dataset.banner && eyes.sees('players complete level') ? [isBannerThere] : null;
    };
    expect(await player.waitFor('sees the banner, then the hint', look, null)).toEqual([false]);
    const isHintLeft = () => {
      // The hint is still up at this point, and its content is read in the same call, so opening
      // the window has to clear it at once, with no frame between.
      vandrel.focusManager.showWindow({ focus: 'test' }, () => new vandrel.SettingsWindow());
      return Boolean(vandrel.centerHint.content);
    };
    expect(await player.page.evaluate(isHintLeft)).toBe(false);
    await player.taps('closeButton');
  },
);
