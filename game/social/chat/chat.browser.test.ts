import { expect } from 'vitest';
import type { Node } from '#engine';
import { type Player, play } from '../../../tests/game';

/** The scene moves up for the phone's keyboard, and back after it: a tap on its way would miss. */
const seesKeyboard = (player: Player, isOpen: boolean) =>
  player.waitFor(
    `waits for the keyboard to ${isOpen ? 'open' : 'close'}`,
    (wanted) => Boolean(document.getElementById('GameContainer')!.style.marginTop) === wanted,
    isOpen,
  );

/** Of the button that leads back, in pixels of the page. */
function measureBack(): number {
  let height = 0;
  vandrel.Node.PerformRecursive(vandrel.Scenes.GetRunningScene()!, (node: Node) => {
    if (node.name === 'chatBack') height = node.getGlobalBoundingBox().height;
  });
  return (height * vandrel.resolution.frameWidth) / vandrel.resolution.getBgSize().width;
}

/** Otherwise the chat asks once a minute. */
const loads = ({ page }: Player) =>
  page.evaluate(() => new Promise<void>((loaded) => vandrel.chat.load(() => loaded())));

play(
  'a question that is lost comes back as typed, and the gift that answers it is taken',
  { level: 6, user: { gold: 100 }, expectedErrors: /ERR_FAILED/ },
  async (player) => {
    const { page } = player;
    const desk = player.game.servers.makers.services.chat;
    const user = await page.evaluate(() => connector.platform.getUserID()!);
    await player.taps('MenuControlButton');
    await player.taps('Support');
    await player.isFree();
    const field = page.locator('textarea');
    await page.route('**/chat/message', (route) => route.abort(), { times: 1 });
    await field.fill('Где 🙂 $$ #1?');
    await seesKeyboard(player, true);
    await player.taps('chatSend');
    await seesKeyboard(player, false);
    await player.sees('Check your internet connection');
    expect(await field.inputValue()).toBe('Где 🙂 $$ #1?');
    await player.taps('chatSend');
    await player.sees('Где \uFFFD $$ #1?');
    await expect.poll(() => desk.readSnapshot(user)).toBeDefined();
    desk.sendGift(user, { presents: [{ type: 'gold', amount: 50 }] });
    await loads(player);
    await player.taps('Accept');
    await player.taps('Tap to claim');
    await player.isFree();
    expect(await page.evaluate('vandrel.user.gold')).toBe(150);
    expect(await field.count()).toBe(0);
  },
);

/** Runs in the page. Nothing while the list still moves. */
function lookAtAnswer() {
  const find = (node: Node & { getString?(): string }): Node | undefined =>
    node.getString?.().startsWith('Sentence 0.') ? node : node.children.map(find).find(Boolean);
  const text = find(vandrel.Scenes.GetRunningScene()!);
  if (!text) return undefined;
  const { y, height } = text.getGlobalBoundingBox();
  const top = y + height;
  return eyes.atRest({ x: 0, y: top }) && { isShown: text.isDisplayed(), top: Math.round(top) };
}

play('a long answer is read from its beginning, whatever loads meanwhile', { level: 6 }, async (player) => {
  const { page } = player;
  const desk = player.game.servers.makers.services.chat;
  const user = await page.evaluate(() => connector.platform.getUserID()!);
  const text = Array.from({ length: 80 }, (_, line) => `Sentence ${line}.`).join(' ');
  desk.controls.answer.run({ to: user, text });
  await player.taps('MenuControlButton');
  await player.taps('Support');
  await player.isFree();
  await player.turns('wide');
  expect(await page.evaluate(measureBack)).toBeGreaterThanOrEqual(38);
  await player.turns('upright');
  await loads(player);
  const height = await page.evaluate(() => vandrel.resolution.getSceneSize().height);
  let answer = (await player.waitFor('sees the answer', lookAtAnswer, null))!;
  expect(answer.top).toBeGreaterThan(height);

  while (answer.top > height * 0.8) {
    await player.swipes(
      [
        { x: 180, y: 200 },
        { x: 180, y: 320 },
      ],
      10,
    );
    answer = await player.waitFor('reads further up', lookAtAnswer, null);
  }
  expect(answer.isShown).toBe(true);
  await loads(player);
  expect(await player.waitFor('is left there', lookAtAnswer, null)).toEqual(answer);
});

/** Runs in the page. All that stands in the list, seen or not. */
function readTexts(): string {
  const read = (node: Node & { getString?(): string }): string =>
    node.children.reduce((text, child) => text + read(child), node.getString?.() ?? '');
  return read(vandrel.Scenes.GetRunningScene()!);
}

play(
  'a flood of messages is built as far as it is read, and an endless one as far as anybody would',
  { level: 6 },
  async (player) => {
    const { page } = player;
    const desk = player.game.servers.makers.services.chat;
    const user = await page.evaluate(() => connector.platform.getUserID()!);
    desk.answer(user, `Endless: ${'🦊🦊 and so on '.repeat(100_000)}`);
    for (let number = 1; number <= 100; number++)
      desk.answer(user, `Message ${number} ${'word '.repeat(20)}`);
    await loads(player);
    await player.taps('MenuControlButton');
    await player.taps('Support');
    await player.sees('Message 100 ');
    await player.isFree();
    expect((await page.evaluate(readTexts)).length).toBeLessThan(12_000);
    const seesFirst = () => page.evaluate(() => eyes.sees('Endless'));
    while (!(await seesFirst()))
      await player.swipes(
        [
          { x: 180, y: 150 },
          { x: 180, y: 450 },
        ],
        3,
      );
    const texts = await page.evaluate(readTexts);
    expect(texts.length).toBeLessThan(30_000);
    expect(texts, 'a torn emoji').not.toMatch(/[\p{Cs}\ufffd]/u);
  },
);
