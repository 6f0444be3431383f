/*
 * Leads a new player through the first field: two taps that uncover one item, then a word on the
 * tool and one on the chests. The scenario runs its five start functions in order, and each hands
 * over through goOn, which finishes its step before the next one starts. The steps find the window
 * afresh and listen to tutorial events, so they follow the game instead of driving it. If the
 * window closes or no shovel is left during the taps, the whole tutorial is skipped.
 */
import type { Node } from '#engine';
import { addCleaner } from '../../core/cleaners';
import { MinimalDialogue } from '../../hud/persons/MinimalDialogue';
import {
  type ForceConfig,
  type ForceOptions,
  Forces,
  ForceView,
  TutorialScenario,
  TutorialStep,
} from '../../tutorials';
import { vandrel } from '../../vandrel';
import { type TreasureSearchWindowNode, WINDOW_NAME } from './TreasureSearchWindow';

declare module '../../tutorials/scenarios/Tutorial' {
  interface TutorialEvents {
    TreasureSearchOpen: [];
    TreasureSearchOpenAnimationFinished: [];
    TreasureSearchGoalCollected: [];
  }
}

const ADMIRE_MS = 500;

/** The two shovels of the start catch the item of two cells. */
export const TreasureSearchTutorial = new TutorialScenario('treasure_search_tutorial', {
  manual: true,
  isAvailable: () => !vandrel.forces.isShown(Forces.TREASURE_SEARCH),
  listSteps: () =>
    [waitForWindow, openFirstCell, openSecondCell, showTool, showChests].map(
      (start) =>
        new TutorialStep({
          // Each function in the list receives its own step, to which it ties its listeners and
          // its force.
          onStart() {
            start(this);
          },
        }),
    ),
});

function findWindow(): TreasureSearchWindowNode | undefined {
  const window: Node | undefined = vandrel.focusManager.currentWindow();
  // The name is checked because another window may be on top; the extra fields of the node are
  // there only for this one.
  return window?.name === WINDOW_NAME ? (window as TreasureSearchWindowNode) : undefined;
}

function goOn(step: TutorialStep): void {
  step.finish();
  vandrel.tutorial.startNextStep();
}

/** The step ends by an event that comes after its force has closed. */
function showForce(
  step: TutorialStep,
  cell: Node | undefined,
  force: ForceConfig,
  options: ForceOptions,
): void {
  // A resize calls this again for the same step, so the force laid out for the old screen has to
  // go first.
  step.force?.close();
  step.showForce(cell ?? ForceView.NO_ELEMENT, force, options);
  if (step.force) vandrel.forces.onceForceClosed = undefined;
}

function waitForWindow(step: TutorialStep): void {
  const { tutorial } = vandrel;
  // The window may be up already, and then no later window_shown would move the step on.
  if (findWindow()) {
    goOn(step);
    return;
  }
  tutorial.on('window_shown', ({ windowName }) => windowName === WINDOW_NAME && goOn(step), step);
  // It could not be built.
  tutorial.on('window_closed', () => vandrel.focusManager.currentWindow() || tutorial.skip(), step);
}

function openFirstCell(step: TutorialStep): void {
  vandrel.tutorial.on('TreasureSearchOpenAnimationFinished', () => goOn(step), step);
  pointAtCell(step, 0, Forces.TREASURE_SEARCH);
}

function openSecondCell(step: TutorialStep): void {
  const { tutorial, timeouts } = vandrel;
  // The finished item stays in view for half a second. The timer is tied to the step's cleaners,
  // so that a cleaned-up step cannot go on late.
  const admire = () => {
    const timeout = timeouts.setTimeout(() => goOn(step), ADMIRE_MS);
    addCleaner(step, () => timeouts.clearTimeout(timeout));
  };
  tutorial.on('TreasureSearchGoalCollected', admire, step);
  // Only the text is reused here, not the TREASURE_SEARCH force itself, whose showing is what
  // isAvailable checks.
  pointAtCell(step, 1, { text: Forces.TREASURE_SEARCH.text });
}

function pointAtCell(step: TutorialStep, index: number, force: ForceConfig): void {
  const { tutorial } = vandrel;
  const window = findWindow();
  const search = window?.treasureSearch;
  // In every stage only "h", a 2x1 item, has two cells. Index 0 gives the first tap its cell and
  // index 1 the second.
  const cell = Object.values(search?.goals ?? {}).find((cells) => cells.length === 2)?.[index];
  if (!window || !search || !cell) {
    // Without a window or such an item there is nothing to point at, so this step alone is passed
    // over.
    goOn(step);
    return;
  }
  // Without a shovel nobody could do what the force asks.
  if (search.mission.isMinigameReadyToFinish() || !search.canTakeCurrency()) {
    tutorial.skip();
    return;
  }
  const point = () => {
    // The view is read on every call, because a turn of the screen replaces it and the old nodes
    // no longer count.
    const { cellViews, field } = window.treasureSearchView;
    const options = { highlights: [window], importantNodes: [field] };
    // If the screen turns after the tap, the cell is already uncovered, and pointing at it again
    // would ask for a tap that does nothing.
    if (search.isOpened(cell.col, cell.row)) goOn(step);
    else showForce(step, cellViews[cell.row]![cell.col], { ...force, finger: true }, options);
  };
  search.on('finish', () => tutorial.skip(), step);
  tutorial.on('TreasureSearchOpen', () => step.force?.hideForceHints(), step);
  // A window closing above the field does not end the lesson: it is skipped only if the field's
  // own window has stopped running.
  tutorial.on('window_closed', () => window.running || tutorial.skip(), step);
  tutorial.on('onResize', point, step);
  point();
}

function showTool(step: TutorialStep): void {
  tell(step, { text: 'TreasureSearchTutorial.Force1' }, (window) => window.treasureSearchView.miningTool);
}

function showChests(step: TutorialStep): void {
  const position = MinimalDialogue.POSITIONS.CENTER;
  // The bright window leaves no room for "Tap to continue".
  tell(step, { text: 'TreasureSearchTutorial.Force2', position, okButton: true }, (window) => window);
}

function tell(
  step: TutorialStep,
  force: ForceConfig,
  subject: (window: TreasureSearchWindowNode) => Node,
): void {
  const { tutorial } = vandrel;
  const window = findWindow();
  if (!window) {
    goOn(step);
    return;
  }
  const show = () => {
    const node = subject(window);
    // When the whole window is the subject, it is highlighted but not listed as an important node.
    showForce(step, undefined, force, { highlights: [node], importantNodes: node === window ? [] : [node] });
  };
  tutorial.on('touchInShadow', () => goOn(step), step);
  tutorial.on('onResize', show, step);
  show();
}
