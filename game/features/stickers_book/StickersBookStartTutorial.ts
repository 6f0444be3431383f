/*
 * Walks a new player through the sticker book in four steps: the album in the toolbar, a scroll
 * through the collections, the help button and the first collection. Each step registers what ends
 * it and then points at its target; the end comes through goOn, which finishes the step and starts
 * the next. The scroll and the last step go on at once when their target is missing, so that the
 * tutorial does not get stuck.
 */
import { CallFunc, DelayTime, type Node, Sequence } from '#engine';
import { once } from '../../core/callbacks';
import { addCleaner } from '../../core/cleaners';
import { ToolbarItem } from '../../hud/toolbar';
import { TutorialScenario, TutorialStep } from '../../tutorials';
import { vandrel } from '../../vandrel';
import type { StickersBookWindow } from './windows/StickersBookWindow';

declare module '../../tutorials/scenarios/Tutorial' {
  interface TutorialEvents {
    stickers_book_toolbar_item_clicked: [];
    stickers_collection_icon_clicked: [];
    stickers_collection_window_tooltip_shown: [];
  }
}

/**
 * Used twice, as the pause at the far end and as the length of the scroll back.
 */
const SCROLL_SECONDS = 0.5;

/** Never available, and unknown to the runner: the toolbar's force introduces the book in its place. */
export const StickersBookStartTutorial = new TutorialScenario('sticker_book_start_tutorial', {
  isAvailable: () => false,
  listSteps: () =>
    [pointAtAlbum, leafThrough, pointAtHelp, pointAtCollection].map(
      (start) =>
        new TutorialStep({
          // Must be a method and not an arrow function, since `this` has to be the step.
          onStart() {
            start(this);
          },
        }),
    ),
});

export function isStartTutorialActive(): boolean {
  return vandrel.tutorial.getActive() === StickersBookStartTutorial;
}

function findBookWindow(): StickersBookWindow | undefined {
  const window: Node | undefined = vandrel.focusManager.currentWindow();
  // The class is taken from vandrel and imported above only as a type, so this module does not
  // load the window's.
  return window instanceof vandrel.StickersBookWindow ? window : undefined;
}

function goOn(step: TutorialStep): void {
  // The step has to be finished before the next one starts.
  step.finish();
  vandrel.tutorial.startNextStep();
}

/** A tap on the element closes the force before the awaited event comes, so that is no end of the tutorial. */
function point(step: TutorialStep, element: Node | undefined, shadow?: false, important?: Node): void {
  step.showForce(element, { finger: true, shadow }, { importantNodes: important && [important] });
  if (step.force) vandrel.forces.onceForceClosed = undefined;
}

function pointAtAlbum(step: TutorialStep): void {
  const { focusManager, tutorial, toolbar } = vandrel;
  const album = toolbar.items.find(({ type }) => type === ToolbarItem.STICKERS_BOOK.type);
  focusManager.display({
    focus: 'StickersBookCollectionClickTutorial',
    stack: true,
    control: 'toolbar',
    action(next) {
      // Both the tap and the step's cleaner can release the focus, and `once` lets only the first
      // of them count.
      const release = once(next);
      addCleaner(step, release);
      tutorial.on('stickers_book_toolbar_item_clicked', () => release(), step);
      // The tap alone does not end the step; it goes on when a window is shown.
      tutorial.on('window_shown', () => goOn(step), step);
      point(step, album?.onGetView(), false, toolbar.onGetView());
    },
  });
}

function leafThrough(step: TutorialStep): void {
  const window = findBookWindow();
  if (!window?.icons.length) {
    goOn(step);
    return;
  }
  const { scroll, icons } = window;
  vandrel.focusManager.setEventNodes([]);
  // Goes to the last icon with no duration given, waits half a second and then scrolls back to the
  // first in another half. The next step starts when that scroll is done.
  scroll.scrollTo(icons[icons.length - 1]);
  const back = () => scroll.scrollTo(icons[0], SCROLL_SECONDS, { callback: () => goOn(step) });
  window.runAction(new Sequence(new DelayTime(SCROLL_SECONDS), new CallFunc(back)));
}

function pointAtHelp(step: TutorialStep): void {
  const window = findBookWindow();
  // The closing of any window ends this step, since the event is not asked which one it was.
  vandrel.tutorial.on('window_closed', () => goOn(step), step);
  point(step, window?.helpButton ?? window?.windowTitle?.helpButton, false);
}

function pointAtCollection(step: TutorialStep): void {
  const icon = findBookWindow()?.icons[0];
  if (!icon) {
    goOn(step);
    return;
  }
  icon.setPrizeBarTooltipEnabled(false);
  // Ties the tooltip's return to the step's cleaning, so it does not depend on the icon being
  // tapped.
  addCleaner(step, () => icon.setPrizeBarTooltipEnabled(true));
  vandrel.tutorial.on('stickers_collection_icon_clicked', () => goOn(step), step);
  point(step, icon);
}
