import { expect } from 'vitest';
import { LAYOUTS, type Player, play } from '../../../tests/game';
import { goesTo } from '../../../tests/goesTo';
import type { Forces } from '../../tutorials';

/** Also two tablets held sideways, and a tall phone, on which a text takes more lines. */
const SCREENS = [
  ...Object.values(LAYOUTS).reverse(),
  { width: 1024, height: 768 },
  { width: 1280, height: 800 },
  { width: 412, height: 915 },
];

/** Of the longest line: a last one that is shorter is a word that was left over. */
const SHORTEST_LINE = 0.4;

/** Runs in the page, once the hero speaks and the hand shows: what is wrong with their places. */
function judge([key, shortestLine]: readonly [string, number]) {
  const { forces, Messages, resolution } = globalThis.vandrel ?? {};
  const force = (forces as Forces | undefined)?.getRunningForce();
  const { dialogue, finger } = force ?? {};
  if (!force || force.text !== Messages.get(key) || !finger?.finger.isDisplayed()) return undefined;
  if (!dialogue?.shown || dialogue.bg.displayedOpacity < 255) return undefined;
  const box = dialogue.getSceneBoundingBox()!;
  const { width, height } = resolution.getSceneSize();
  const { boardView, keypadView } = vandrel.Scenes.GetSceneComponent(vandrel.WordGameSceneComponent)!;
  const cells = boardView.grid.listCells(0).filter((cell) => cell._globalZOrder || boardView._globalZOrder);
  const covered = [...cells, ...force.actives, keypadView].filter((node) => {
    const other = node.getSceneBoundingBox()!;
    const across = Math.min(box.x + box.width, other.x + other.width) - Math.max(box.x, other.x);
    return across > 2 && Math.min(box.y + box.height, other.y + other.height) - Math.max(box.y, other.y) > 2;
  });
  const isOff = box.x < -1 || box.y < -21 || box.x + box.width > width + 1 || box.y + box.height > height + 1;
  const lines = dialogue.content!.children[0]!.children[0]!.children;
  const isForlorn = lines.at(-1)!.width < shortestLine * Math.max(...lines.map((line) => line.width));
  return { covered: covered.length, isOff, isForlorn, goesByItself: dialogue.temporaryPosition };
}

/** On every screen, and with all that could lock the game in between. */
async function hears(player: Player, key: string): Promise<void> {
  for (const size of SCREENS) {
    await player.page.evaluate(() => phone.setForeground(false));
    await player.page.setViewportSize(size);
    await player.page.evaluate(() => phone.setForeground(true));
    await player.pressesBack();
    const isTurned = (width: number) => vandrel.resolution.frameWidth === width;
    await player.waitFor('sees the screen turn', isTurned, size.width);
    const verdict = await player.waitFor(`hears ${key}`, judge, [key, SHORTEST_LINE] as const);
    const sound = { covered: 0, isOff: false, isForlorn: false, goesByItself: false };
    expect(verdict, `${key}, ${size.width} wide`).toEqual(sound);
  }
}

/** Runs in the page: from the fingertip to the middle of the nearest letter, in units of the scene. */
function measureGap(): number {
  const view = vandrel.FingerView.currentFinger!;
  const tip = view.convertToWorldSpace(view.finger.getPosition());
  const { keypadView } = vandrel.Scenes.GetSceneComponent(vandrel.WordGameSceneComponent)!;
  const gaps = keypadView.letters.map((letter) => {
    const { x, y, width, height } = letter.getGlobalBoundingBox();
    return Math.hypot(x + width / 2 - tip.x, y + height / 2 - tip.y);
  });
  return Math.min(...gaps);
}

/** Letter by letter: the hand must not draw on the wheel while the player's own letters are on it. */
async function tapsTheWord(player: Player): Promise<void> {
  const word = await player.page.evaluate(() => vandrel.tutorial.getCurrentStep()!.word!);
  for (const letter of word) {
    await player.joins(letter);
    expect(await player.page.evaluate(() => vandrel.FingerView.currentFinger!.stopped)).toBe(true);
  }
  await player.taps('submit');
  await player.waitFor(
    'finds the word',
    (text) => vandrel.Game.currentGame!.board.foundWordsSet.has(text),
    word,
  );
}

for (const language of ['en', 'ja']) {
  play(`a new player is led through the first three levels: ${language}`, { language }, async (player) => {
    await player.isFree();
    await hears(player, 'Keypad.force');
    await tapsTheWord(player);
    await player.solves();

    await goesTo(player, 2);
    await player.isFree();
    await player.opens();
    await player.isFree();
    await player.page.evaluate(() => vandrel.playButton!.onClick());
    await player.isFree();
    await hears(player, 'hintTutorialMessage');
    await player.solves();

    await goesTo(player, 3);
    await player.isFree();
    await hears(player, 'OpenLetter.force');
    await player.taps('hint_24');
    await hears(player, 'OpenLetter.force2');
    expect(await player.page.evaluate(measureGap), 'the letter is readable').toBeGreaterThan(25);
    await player.solves();
    await player.opens();
    expect(await player.page.evaluate(() => vandrel.boosters.data)).toEqual({ 3: 1, 24: 1 });
  });
}
