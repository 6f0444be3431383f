/*
 * Plays forced steps in a started game and checks how they end, what takes input meanwhile and
 * what is remembered. Before each test a new game gets a button on its running scene, and
 * showForce makes a force for it as the action of a focus. The last two tests follow the shown ids
 * through the store and the sync table.
 */
import { beforeEach, expect, test } from 'vitest';
import { Node } from '#engine';
import { getRunningScene } from '../../media/runningScene';
import { SyncAdapters } from '../../player/sync/SyncAdapters';
import { type App, pass, startGame } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import type { ForceConfig } from './ForceConfig';
import { Forces } from './Forces';

const FORCE = Forces.DAILY_CUP;

let app: App;
let button: Node;

beforeEach(() => {
  app = startGame();
  button = new Node();
  getRunningScene()!.addChild(button);
});

/** As the bars do it. */
function showForce(config: ForceConfig = FORCE): void {
  const { forces, focusManager } = vandrel;
  const action = (next: () => void) => {
    forces.create(button, config);
    // Has to come after create: when that refuses the force, this setter calls next at once and
    // the focus still ends.
    forces.onceForceClosed = next;
  };
  focusManager.display({ focus: 'force', action });
}

/**
 * isShown is whether the id is remembered afterwards: closeRunningForce saves it, but losing the
 * scene or the focus does not.
 */
const endings: [name: string, before: () => void, after: () => void, isShown: boolean][] = [
  ['its element is not on the scene', () => button.removeFromParent(), () => {}, false],
  ['it was shown before', () => vandrel.forces.saveForce(FORCE), () => {}, true],
  ['it is closed', () => {}, () => vandrel.forces.closeRunningForce(), true],
  ['its element goes', () => {}, () => button.removeFromParent(), true],
  ['its scene goes', () => {}, () => vandrel.scenes.replaceScene(undefined!, () => {}), false],
  [
    'the screen is taken from it',
    () => {},
    () => vandrel.focusManager.distract({ focus: 'other', action: (next) => next() }),
    false,
  ],
];
test.each(endings)('the focus of a force ends when %s', (_, before, after, isShown) => {
  const { forces, focusManager } = vandrel;
  before();
  showForce();
  after();
  // Outlasts the 5000 ms interval at which a force checks that its element is still running.
  pass(5200);
  expect([focusManager.findFocus('force'), forces.isRunningForce()]).toEqual([undefined, false]);
  expect([forces.isShown(FORCE), button._globalZOrder]).toEqual([isShown, false]);
});

test('only its element takes input, also after a window has lain above it', () => {
  const { focusManager, eventBus } = vandrel;
  const look = () => [focusManager.checkEventNode(button), button._globalZOrder];
  showForce();
  expect([...look(), focusManager.checkEventNode(new Node())]).toEqual([true, true, false]);
  // The focus changes first, since a force that still has it ignores openWindow and would leave
  // the button lifted.
  focusManager.grabFocus('window');
  eventBus.trigger('openWindow');
  expect(look()).toEqual([false, false]);
  focusManager.freeFocus('window');
  expect(look()).toEqual([true, true]);
});

test('what was shown is kept over a restart, and goes to the server and back as bits', () => {
  const table = SyncAdapters.forces!;
  for (const force of [Forces.FREE_HINT_FORCE, Forces.KEYPAD, FORCE]) vandrel.forces.saveForce(force);
  // Joins the location's own list, so 2 ** 7 is missing from the sum below.
  vandrel.forces.saveForce({ id: 7, saveInLocation: true });
  vandrel.forces.clearForce(FORCE);
  pass(2000);
  app.restart();
  expect(table.getInfo!()).toEqual({ forces: 2 ** 3 + 2 ** 25 });
  expect(vandrel.forces.locationShownForces).toEqual([7]);
  table.updateInfo!({ forces: 'damaged' });
  expect(vandrel.forces.shownForces).toEqual([3, 25]);
  // A valid number replaces the stored ids, where the damaged one left them alone.
  table.updateInfo!({ forces: 2 ** 49 });
  expect(vandrel.forces.shownForces).toEqual([49]);
});

// Added twice, id 3 would give 8 + 8 = 16, which is the bit of id 4.
test('a stored id that stands twice, or is too large, marks no other force', () => {
  startGame({ stored: { quillery_forces: [3, 3, 52] } });
  expect(SyncAdapters.forces!.getInfo!()).toEqual({ forces: 2 ** 3 });
});
