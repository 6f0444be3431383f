/*
 * Plays the side bar in a real browser and checks where its icons stand and what they point at.
 * The first test adds and removes icons, plays a level and changes the screen, and after these
 * steps reads the titles in slot order while checking that nothing overlaps. The second follows
 * the hints for a new icon and a new button until both are pressed. Callbacks given to `waitFor`
 * and `evaluate` run in the page, so values from the test reach them as arguments and results come
 * back as plain data.
 */
import { expect } from 'vitest';
import type { Node, Rect } from '#engine';
import { play } from '../../../tests/game';
import { collectsStickers, goesTo } from '../../../tests/goesTo';
import type { Player } from '../../../tests/Player';

/**
 * The comparisons are strict, so boxes that merely share an edge, such as 0 to 10 and 10 to 20, do
 * not overlap.
 */
const overlap = (one: Rect, other: Rect) =>
  one.x < other.x + other.width &&
  other.x < one.x + one.width &&
  one.y < other.y + other.height &&
  other.y < one.y + one.height;

/** On a phone, in pixels of the page. */
const SMALLEST_TOP_BUTTON = 38;

/** The titles that the slots show, once they stand still. None may touch another, the map's page or the buttons above. */
async function readSlots(player: Player): Promise<string> {
  const { icons, page, top, screen, unit } = await player.waitFor(
    'sees the icons at rest',
    () => {
      const slots = vandrel.findSideBar()?.slots.filter((slot) => slot.isOccupied());
      // Undefined keeps the wait going: while there is no side bar, while a slot is hidden, or
      // while one still moves. `isShown` alone is not enough, as it turns true when the movement
      // starts.
      if (!slots?.every(({ node, isShown }) => isShown && !node.getNumberOfRunningActions()))
        return undefined;
      const pages: Rect[] = [];
      vandrel.Node.PerformRecursive(vandrel.Scenes.GetRunningScene()!, (node: Node) => {
        const isGround =
          node.parent instanceof vandrel.LocationView && node instanceof vandrel.NineSliceSprite;
        if (isGround && node.isDisplayed()) pages.push(node.getGlobalBoundingBox());
      });
      const screen = vandrel.resolution.getBgSize();
      const icons = slots.map(({ iconView }) => ({
        box: iconView!.getGlobalBoundingBox(),
        title: vandrel.ComponentMap.get(iconView!, vandrel.SideBarIconController)!.getTitle(),
      }));
      // Several pages of the map can be displayed at once; the one wanted has its left edge inside
      // the screen.
      const page = pages.find(({ x }) => x > 0 && x < screen.width);
      const top = vandrel
        .findShownUpMenu()!
        .listNodes()
        .map((node) => node.getGlobalBoundingBox());
      // Pixels of the page for one unit of the scene. At 320 pixels for 1000 units it is 0.32, and
      // a button 120 units high measures 38.4 pixels.
      const unit = vandrel.resolution.frameWidth / screen.width;
      return page && { icons, page, top, screen, unit };
    },
    null,
  );
  for (const [index, { box, title }] of icons.entries()) {
    // Icons are compared with the later ones only, so a pair is checked once and no icon is
    // compared with itself.
    const others = [page, ...top, ...icons.slice(index + 1).map((icon) => icon.box)];
    expect(
      others.filter((other) => overlap(box, other)),
      title,
    ).toEqual([]);
    // A negative value means that the box sticks out at the left, at the bottom or at the right.
    expect(Math.min(box.x, box.y, screen.width - box.x - box.width), title).toBeGreaterThanOrEqual(0);
  }
  for (const { height } of top) expect(height * unit).toBeGreaterThanOrEqual(SMALLEST_TOP_BUTTON);
  return icons.map(({ title }) => title).join(' ');
}

const add = (player: Player, titles: string, priority = 1) =>
  player.page.evaluate(
    ([names, priority]) => {
      const animation = vandrel.bundles.sidebar!.jsons.pack_icon_json;
      // Walks through the string letter by letter, so "ABC" adds three icons.
      for (const title of names) {
        const icon = new vandrel.SideBarIcon({
          available: true,
          animation,
          title,
          priority,
          locked: title === 'L',
        });
        icon.getLockedTipData = () => 25;
        // A press takes the icon away, which is how the tests make room in the bar.
        icon.onPressed = () => vandrel.sideBar.removeTemporaryIcon(icon);
        vandrel.sideBar.addTemporaryIcon(icon);
      }
    },
    [titles, priority] as const,
  );

play('eleven icons come, go and move up beside the map, over a level too', { level: 20 }, async (player) => {
  await player.isFree();
  await add(player, 'ABCDEFGHIL');
  expect(await readSlots(player)).toBe('A B C D E F G H I L');
  // The bubble does not stay until somebody looks.
  await Promise.all([player.sees('Unlocks at level 25'), player.taps('L')]);
  await player.taps('B');
  // B has left, the others have moved up, and Invite gets the place that became free at the end.
  expect(await readSlots(player)).toBe('A C D E F G H I L Invite');

  await goesTo(player, 20);
  // Priority 2 goes before the icons added with 1, so X is expected in front; Invite drops out
  // again.
  await add(player, 'X', 2);
  await player.solves();
  await player.taps('Tap to continue');
  await collectsStickers(player);
  await player.sees('Level 21');
  await player.isFree();
  expect(await readSlots(player)).toBe('X A C D E F G H I L');
  // Y makes eleven icons for the ten places read above. Pressing D brings the number back to ten.
  await add(player, 'Y', 3);
  // It has moved to another slot, and still takes a press.
  await player.taps('D');
  for (const layout of ['square', 'wide'] as const) {
    await player.turns(layout);
    expect(await readSlots(player)).toBe('Y X A C E F G H I L');
  }
  await player.page.setViewportSize({ width: 320, height: 800 });
  // The new size reaches the game with a delay, and reading earlier would measure the old layout.
  await player.waitFor('takes a narrow phone', () => vandrel.resolution.frameWidth === 320, null);
  expect(await readSlots(player)).toBe('Y X A C E F G H I L');
});

play('a new icon and a new button are pointed at until they are pressed', { level: 20 }, async (player) => {
  const { page } = player;
  await player.isFree();
  await page.evaluate(() => {
    const { sideBar, toolbar, Forces, SideBarIcon, ToolbarItem, placements, Placements } = vandrel;
    vandrel.gameModes.noPlacementsThrottle = true;
    const icon = new SideBarIcon({ available: true, title: 'Cup' });
    // The ids 1 and 2 tell the two hints apart in the checks below.
    icon.getForce = () => ({ ...Forces.DAILY_CUP, id: 1 });
    sideBar.addTemporaryIcon(icon);
    const item = new ToolbarItem({
      ...ToolbarItem.MINIGAME_BONUS,
      type: 1,
      force: { ...Forces.MINIGAME_FORCE, id: 2 },
    });
    item.title = 'Soon';
    item.onClick = (force) => {
      // Written to the page's body, where the test can read it from outside. Attributes hold text,
      // so the id 2 comes back as '2'.
      document.body.dataset.closedForce = String(force?.id);
    };
    toolbar.addItem(item);
    item.enable();
    placements.run(Placements.FREE_FOCUS_MAIN);
  });
  await player.waitFor('sees the hint', () => vandrel.forces.isRunningForce({ id: 1 }), null);
  // The icon is pushed into another slot under its hint.
  await add(player, 'X', 2);
  await player.waitFor(
    'sees the icon again',
    () => vandrel.forces.getRunningForce()?.element?.isDisplayed(),
    null,
  );
  for (const [id, title] of [
    [1, 'Cup'],
    [2, 'Soon'],
  ] as const) {
    // The id is handed over as an argument, since the callback cannot see the loop's variables
    // from inside the page.
    await player.waitFor('sees the hint', (force) => vandrel.forces.isRunningForce({ id: force }), id);
    await player.taps(title);
  }
  await player.isFree();
  expect(await page.getAttribute('body', 'data-closed-force')).toBe('2');
  await player.sees('Level 20');
  // The button hops now and then, and must not vanish behind the one above. What is on top is read first.
  const texts = new Set(await page.evaluate(() => eyes.readAll()));
  // The set keeps the order of first reading and drops repeats, so the comparison checks that both
  // texts are seen and that the button's comes first.
  expect([...texts].filter((text) => ['soon', 'level 20'].includes(text))).toEqual(['soon', 'level 20']);
});
