import { addCleaner } from '../../core/cleaners';
import { hideAfterFlights } from '../../hud/aims/hideAfterFlights';
import { Forces, TutorialScenario, TutorialStep } from '../../tutorials';
import { vandrel } from '../../vandrel';
import { findRunningRush } from './LightningRushLevelsAdapter';
import { LightningRushWindow } from './LightningRushWindow';

declare module '../../tutorials/scenarios/Tutorial' {
  interface TutorialEvents {
    infoClicked: [];
  }
}

export const TUTORIAL_NAME = 'lightning_rush_tutorial';
const PAUSE_MS = 200;
const TABLE_FOCUS = 'LightningRushWindow';

/** After the first start: opens the table, and points at the rules. */
export function LightningRushTutorial(): TutorialScenario {
  return new TutorialScenario(TUTORIAL_NAME, {
    manual: true,
    isAvailable: () =>
      findRunningRush()?.logic.isActiveState() && !vandrel.forces.isShown(Forces.LIGHTNING_RUSH),
    listSteps: () => [openTable, pause, pointAtHelp].map((onStart) => new TutorialStep({ onStart })),
  });
}

function goOn(step: TutorialStep): void {
  if (step.isFinished()) return;
  step.finish();
  vandrel.tutorial.startNextStep();
}

function openTable(this: TutorialStep): void {
  const { focusManager, tutorial } = vandrel;
  const mission = findRunningRush()!;
  const name = `${mission.name}_missionwindow`;
  tutorial.on('window_shown', ({ windowName }) => windowName === name && goOn(this), this);
  // A window that could not be built closes without having been shown.
  tutorial.on('window_closed', () => focusManager.currentWindow() || goOn(this), this);
  focusManager.showWindow({ focus: TABLE_FOCUS, stack: true }, () => new LightningRushWindow(mission));
  // The present of the start is still flying to it.
  hideAfterFlights('play_button', TABLE_FOCUS);
}

function pause(this: TutorialStep): void {
  const timeout = vandrel.timeouts.setTimeout(() => goOn(this), PAUSE_MS);
  addCleaner(this, () => vandrel.timeouts.clearTimeout(timeout));
}

function pointAtHelp(this: TutorialStep): void {
  const { focusManager, forces, tutorial } = vandrel;
  const window = focusManager.currentWindow();
  if (!(window instanceof LightningRushWindow) || !window.board) {
    goOn(this);
    return;
  }
  const point = () => {
    const { helpButton, titleSlot } = window.board!;
    forces.onceForceClosed = undefined;
    this.force?.close();
    this.showForce(
      helpButton,
      { ...Forces.LIGHTNING_RUSH, gravitate: 'bottom' },
      { importantNodes: [titleSlot], pointerDirection: 'up' },
    );
  };
  const end = () => {
    this.force?.hideForceHints();
    goOn(this);
    // The force has taken the input from all of the window but its own button.
    if (!window.closed && focusManager.currentWindow() === window) focusManager.setEventNodes(window);
  };
  tutorial.on('infoClicked', end, this);
  tutorial.on('window_closed', () => window.closed && end(), this);
  window.controller.eventBus.on('contentChanged', point, this);
  point();
}
