import { expect } from 'vitest';
import type { Node } from '#engine';
import type { Spot } from '../../../tests/eyes.page';
import { type Player, play } from '../../../tests/game';
import { goesTo } from '../../../tests/goesTo';

/** Its wheel is "rhaic". */
const LEVEL = 4;
const POCKET_MONEY = 100;

/** The coins are counted without those that lay in the opened cells. */
const read = ({ page }: Player, id: number) =>
  page.evaluate((booster) => {
    const { user, boosters, Game } = vandrel;
    const { board, levelContent } = Game.currentGame!;
    const found = levelContent.gold!.filter((cell) => board.isLetterGuessed(...cell)).length;
    return { held: boosters.getAmount(booster), coins: user.gold - found, open: board.calcHints().length };
  }, id);

async function rests(player: Player): Promise<void> {
  await player.waitFor('waits for the wheel', () => eyes.listNextWords(), null);
  await player.isFree();
}

async function holdsOne(player: Player, id: number): Promise<void> {
  await goesTo(player, LEVEL);
  await rests(player);
  await player.page.evaluate((booster) => vandrel.boosters.add(booster), id);
}

const findLetters = (player: Player, word: string): Promise<Spot[]> =>
  player.waitFor(`looks for "${word}"`, (letters) => eyes.atRest(eyes.findLetters(letters)), word);

const boosters: [name: string, id: number, price: number, letters: string[], open: number[]][] = [
  ['a hint', 3, 160, [], [1, 2]],
  ['a letter', 24, 475, ['a', 'h'], [2, 5]],
];
for (const [name, id, price, letters, open] of boosters) {
  const options = { level: LEVEL, user: { gold: price + POCKET_MONEY } };
  play(`${name} is taken from those held, then bought, then too dear`, options, async (player) => {
    const uses = async (letter?: string) => {
      await player.taps(`hint_${id}`);
      if (letter) await player.joins(letter);
      await rests(player);
      return read(player, id);
    };
    await holdsOne(player, id);
    await player.sees('x1');
    expect(await uses(letters[0])).toEqual({ held: 0, coins: price + POCKET_MONEY, open: open[0] });
    await player.seesNoMore('x1');
    const bought = { held: 0, coins: POCKET_MONEY, open: open[1] };
    expect(await uses(letters[1])).toEqual(bought);
    await player.taps(`hint_${id}`);
    await player.sees('Shop');
    await player.taps('closeButton');
    await rests(player);
    expect(await read(player, id)).toEqual(bought);
  });
}

play('a phone is turned while the magnifier circles', { level: LEVEL, pace: 1 }, async (player) => {
  const findMagnifier = () => {
    const wheel = (vandrel.Game.currentGame!.keypad.letters[0]!.onLocateView() as Node).parent!;
    const isResting = (node: Node) =>
      node.avoidNode === 'MagnifierAnimation' && !node.getNumberOfRunningActions();
    const magnifier = wheel.children.find(isResting);
    return magnifier && `${Math.round(magnifier.x)} ${Math.round(magnifier.y)}`;
  };
  const locate = () => player.waitFor('looks for the magnifier', findMagnifier, null);
  await holdsOne(player, 24);
  await player.taps('hint_24');
  await player.turns('wide');
  const place = await locate();
  await player.turns('upright');
  await locate();
  await player.turns('wide');
  expect(await locate()).toBe(place);
  await player.joins('a');
});

play('a finger that slips as it chooses a letter begins no word', { level: LEVEL }, async (player) => {
  await holdsOne(player, 24);
  await player.taps('hint_24');
  const [{ x, y }] = (await findLetters(player, 'a')) as [Spot];
  await player.swipes([
    { x, y },
    { x: x + 15, y: y + 15 },
  ]);
  await rests(player);
  // As a tap, it would wait for more letters. As a swipe, it is judged too short at once.
  await player.joins('r');
  expect(await player.page.evaluate(() => vandrel.Game.currentGame!.current.letters)).toEqual(['r']);
  await player.joins('r');
});

play(
  'letters that are shuffled while cells open come to their places',
  { level: LEVEL, pace: 1 },
  async (player) => {
    const listPlaces = async () =>
      (await findLetters(player, 'rhaic')).map(({ x, y }) => `${Math.round(x)} ${Math.round(y)}`).sort();
    await holdsOne(player, 24);
    const before = await listPlaces();
    await player.taps('hint_24');
    await player.joins('a');
    await player.taps('ShuffleButton');
    expect(await listPlaces()).toEqual(before);
  },
);
