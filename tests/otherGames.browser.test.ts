/** What only the maker's other games and other platforms show, by way of the "go to" entries that open it here. */
import { expect } from 'vitest';
import { type Player, play } from './game';

/** From one share of the screen's width to another. The finger rests before it lifts, and so throws nothing. */
async function pulls({ page }: Player, from: number, to: number): Promise<void> {
  const { width, height } = page.viewportSize()!;
  const y = 0.6 * height;
  await page.mouse.move(from * width, y);
  await page.mouse.down();
  await page.mouse.move(to * width, y, { steps: 8 });
  await page.waitForTimeout(300);
  await page.mouse.up();
}

play(
  'a map that is moved by hand follows the finger, and its levels take taps',
  { entry: 'dragged-map' },
  async (player) => {
    await player.sees('Episode 3');
    await player.isFree();
    await pulls(player, 0.95, 0.05);
    await player.sees('Episode 4');
    await player.seesNoMore('Episode 3');
    await pulls(player, 0.05, 0.95);
    await player.sees('Episode 3');
    await player.taps('35');
    await player.waitFor('enters the level', () => vandrel.environment.isGameScene(), null);
  },
);

play('a gift goes to the friends whom the player has chosen', { entry: 'choose-friends' }, async (player) => {
  await player.isFree();
  const findBalloon = () => {
    const { type } = vandrel.ToolbarItem.FRIENDS_LIST_REQUESTS;
    const view = vandrel.toolbar.getItem(type)?.onGetView();
    const spot = view && eyes.locate(view);
    return spot && spot.y < innerHeight ? eyes.atRest(spot) : undefined;
  };
  const [balloon] = await player.waitFor('finds the balloon', findBalloon, null);
  await player.page.touchscreen.tap(balloon!.x, balloon!.y);
  for (const choice of ['Anna', 'Li', 'Anna', 'Send']) await player.taps(choice);
  const { requests } = player.game.servers.makers.services;
  const listGifts = () => ['friend-0', 'friend-5'].map((id) => requests.listBox(id).map(({ type }) => type));
  await expect.poll(listGifts).toEqual([[], [13]]);
});
