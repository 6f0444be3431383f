import { registerPlacement, TRIGGERS } from '../../core/placements';
import { vandrel } from '../../vandrel';
import { showMainView, showView } from './missionWindows';

function showMissionStart(): void {
  const mission = vandrel.missionManager.pendingStartWindow();
  if (mission) vandrel.missionManager.showStartWindow(mission);
}

registerPlacement('minigameNudge', {
  type: TRIGGERS.FREE_FOCUS_MAIN,
  priority: 4,
  throttled: true,
  interval: '10 minutes',
  filter: () => vandrel.missionManager.getPlayableMissions().length,
  action() {
    // Not in the run in which the player has seen it already.
    const mission = vandrel.missionManager
      .getPlayableMissions()
      .find(
        ({ nudgeWindow, started, needShowStartWindow }) =>
          nudgeWindow && started && needShowStartWindow !== false,
      );
    if (!mission) return;
    vandrel.focusManager.display({
      focus: 'NudgeWindow',
      action: (next) => showView(mission.nudgeWindow, mission, () => next()),
    });
  },
});

registerPlacement('missionShowNewState', {
  type: TRIGGERS.FREE_FOCUS_MAIN,
  priority: 1000,
  filter: () => vandrel.missionManager.getWantToShowNewStateMission(),
  action() {
    const mission = vandrel.missionManager.getWantToShowNewStateMission()!;
    vandrel.focusManager.display({ focus: 'missionWindow', action: (next) => showMainView(mission, next) });
  },
});

registerPlacement('missionManagerProcess', {
  type: TRIGGERS.FREE_FOCUS,
  priority: 2,
  throttled: true,
  delayFromStart: '1 minutes',
  filter: () => vandrel.environment.isMainScene(),
  action() {
    vandrel.missionManager.run();
    showMissionStart();
  },
});

registerPlacement('missionTeaserShowing', {
  type: TRIGGERS.FREE_FOCUS,
  priority: 2,
  filter: () => vandrel.environment.isMainScene(),
  action: () => vandrel.missionManager.showTeaser(),
});

registerPlacement('missionFinished', {
  type: TRIGGERS.FREE_FOCUS,
  priority: 900,
  filter() {
    const { config, missionManager, environment } = vandrel;
    if (config.demoMode) return false;
    missionManager.removeSilents();
    return environment.isMainScene() && missionManager.wantsToShowCompleted();
  },
  action() {
    const mission = vandrel.missionManager.wantsToShowCompleted()!;
    vandrel.focusManager.display({
      focus: `missionCompleted${mission.name}`,
      action: (next) => mission.displayCompleted(next),
    });
  },
});

registerPlacement('missionStartWindow', {
  type: TRIGGERS.FREE_FOCUS,
  priority: 6,
  throttled: true,
  filter: () => vandrel.environment.isMainScene() && vandrel.missionManager.pendingStartWindow(),
  action: showMissionStart,
});
