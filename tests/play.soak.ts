import { expect } from 'vitest';
import { awaitsEnding, type Death, type Ending, seesEnding } from './deaths';
import { LAYOUTS, type Player, play } from './game';
import { findPlace, goesTo } from './goesTo';

type Layout = keyof typeof LAYOUTS;

const LEVELS = 20;
const PACE = 2;
const HOUR_MS = 60 * 60_000;

/** Those before it follow each other without a window, and pay nothing. */
const FIRST_PAID_LEVEL = 3;
const BASIC_COINS = 7;
/** It pays a hint, and a coin for every cell. */
const BONUS_LEVEL = 15;

/** All that a level may change of the player. */
const readRecord = ({ page }: Player) =>
  page.evaluate(() => {
    const { user, boosters, meta, dataLoader, DataLoader } = vandrel;
    const { stage, progress } = meta.getSelectedLocation<InstanceType<typeof vandrel.HoseLocation>>()!;
    return {
      level: user.getVirtualLevel(),
      onMap: 15 * stage + progress + 1,
      coins: user.gold,
      hints: boosters.getAmount(3),
      saves: Object.keys(dataLoader.load(DataLoader.TYPES.GAME_SAVE) ?? {}),
    };
  });

const listFound = ({ page }: Player) =>
  page.evaluate(() => vandrel.Game.currentGame!.board.getAllFoundWords());

async function joinsNextWord(player: Player): Promise<string> {
  const [word] = await player.waitFor('looks for a word', () => eyes.listNextWords(), null);
  await player.joins(word!);
  return word!;
}

/** Time stands still while letters are in the air, however long the browser takes to turn. */
async function turnsDuringFlight(player: Player, from: Layout, to: Layout): Promise<void> {
  const { page } = player;
  const turns = async (layout: Layout) => {
    await page.setViewportSize(LAYOUTS[layout]);
    const hasTurned = (width: number) => vandrel.resolution.frameWidth === width;
    await player.waitFor('turns the screen', hasTurned, LAYOUTS[layout].width);
  };
  const catchLetters = () => {
    const { Scenes, WordGameSceneComponent } = vandrel;
    const letters = [...Scenes.GetSceneComponent(WordGameSceneComponent)!.boardView.letters.values()];
    const isFlying = letters.some(({ parent }) => parent === Scenes.GetMovingNode());
    if (!isFlying) return false;
    eyes.hurry(0);
    return true;
  };
  await player.waitFor('waits for the wheel', () => eyes.listNextWords(), null);
  await page.evaluate(() => eyes.hurry(0));
  await joinsNextWord(player);
  const caught = player.waitFor('sees letters fly', catchLetters, null);
  await page.evaluate(() => eyes.hurry(0.1));
  await caught;
  await turns(to);
  await page.evaluate((pace) => eyes.hurry(pace), PACE);
  await player.isFree();
  await turns(from);
}

async function comesBackToSave(player: Player, level: number): Promise<void> {
  const word = await joinsNextWord(player);
  await player.isFree();
  const [record, found] = [await readRecord(player), await listFound(player)];
  await player.page.evaluate(() => phone.setForeground(false));
  await player.opens();
  await goesTo(player, level);
  await player.isFree();
  expect(found).toContain(word);
  expect([await readRecord(player), await listFound(player)]).toEqual([record, found]);
}

/** A level that is killed before it counts opens with what its save holds, and may win by itself. */
async function finishes(player: Player, level: number, death?: Death): Promise<Ending> {
  await awaitsEnding(player, death);
  await goesTo(player, level);
  await player.solves();
  const ending = await seesEnding(player);
  expect(ending.shown, `the board of level ${level}`).toEqual(ending.field);
  expect(ending.app, `level ${level}, step ${death?.step}`).toBe(death ? 'dead' : 'alive');
  if (death) await player.opens();
  return ending;
}

async function isNewAgain(player: Player): Promise<void> {
  await player.page.evaluate(() => {
    Storage.prototype.setItem = () => {};
    localStorage.clear();
  });
  await player.opens();
}

const layouts = Object.keys(LAYOUTS) as Layout[];

for (const [index, layout] of layouts.entries()) {
  const options = { layout, pace: PACE, timeout: HOUR_MS };
  play(`levels 1 to ${LEVELS}, killed at every step of a victory: ${layout}`, options, async (player) => {
    // Each layout meets the same step in another level, and in the other manner than the one before.
    const firstKilledLevel = FIRST_PAID_LEVEL + index;
    let [step, steps, coins] = [0, Number.POSITIVE_INFINITY, 0];
    for (let level = 1; level <= LEVELS; level++) {
      await goesTo(player, level);
      // The daily gift is drawn by chance, and only its forced step would make the player take it.
      await player.page.evaluate(() => vandrel.forces.saveForce(vandrel.Forces.MINIGAME_FORCE));
      const { onBoard, cells } = await player.page.evaluate(() => {
        const { levelContent, board } = vandrel.Game.currentGame!;
        return { onBoard: levelContent.gold?.length ?? 0, cells: board.listEmptyPositions().length };
      });
      if (level === BONUS_LEVEL) coins += cells;
      else if (level >= FIRST_PAID_LEVEL) coins += BASIC_COINS + onBoard;
      // The magnifier's lesson would take no word.
      if (level === 3) await player.skipsLesson();
      if (level % 4 === 3) await turnsDuringFlight(player, layout, layouts[(index + 1) % layouts.length]!);
      if (level % 5 === 4) await comesBackToSave(player, level);
      do {
        const isKilled = level >= firstKilledLevel && step < steps;
        const death = isKilled ? { step, isWarned: (step + index) % 2 === 1 } : undefined;
        const ending = await finishes(player, level, death);
        if (isKilled) [step, steps] = [step + 1, ending.steps];
      } while ((await findPlace(player)) === level);
      const { saves, ...record } = await readRecord(player);
      expect(record, `before step ${step}`).toEqual({ level: level + 1, onMap: level + 1, coins, hints: 1 });
      // The first levels lead straight into the next one, which is saved as it opens.
      if (level >= FIRST_PAID_LEVEL) expect(saves).toEqual([]);
    }
    expect(step).toBe(steps);
    await goesTo(player, LEVELS + 1);
  });
}

play(
  'the first level, killed at every step to the second',
  { pace: PACE, timeout: HOUR_MS },
  async (player) => {
    for (let step = 0, steps = 1; step < steps; step++) {
      const ending = await finishes(player, 1, { step, isWarned: step % 2 === 1 });
      steps = ending.steps;
      if ((await findPlace(player)) === 1) await finishes(player, 1);
      await goesTo(player, 2);
      expect(await readRecord(player)).toEqual({ level: 2, onMap: 2, coins: 0, hints: 1, saves: ['1x0'] });
      await isNewAgain(player);
    }
  },
);
