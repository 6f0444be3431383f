/** The ways in which a mission comes onto the screen. What the windows show is the features' business. */
import type { Node } from '#engine';
import { Messages } from '../../bundles/Messages';
import { VirtualJson } from '../../bundles/VirtualJson';
import type { Next } from '../../core/ActionPlayer';
import { type Rewards, RewardWindow } from '../../levels/rewards/RewardWindow';
import type { SceneNode } from '../../scenes/components/sceneNode';
import type { FocusStep } from '../../scenes/focus/FocusManager';
import { windowStep } from '../../scenes/focus/windowStep';
import { instantiate } from '../../scenes/prefabs/build';
import { vandrel } from '../../vandrel';
import type { Mission } from './Mission';
import type { MissionViewSource } from './MissionConfig';
import { MISSION_EVENTS } from './missionMetrics';

export interface MissionRewardOptions {
  shareId?: string;
  event?: string;
  callback?: () => void;
}

/** Places that are worth telling friends of. */
const SHARED_PLACES = 3;

/** Opens a window or changes to a scene. Goes on when the window is gone or the scene is there, at once without a view. */
export function showView(
  source: MissionViewSource<never> | undefined,
  mission: Mission,
  next: (view?: Node) => void,
): void {
  if (!source) {
    next();
    return;
  }
  // These windows fill the screen, and a banner would lie over their title and clock.
  vandrel.notification.clear();
  // The registration has held the view to the logic of its own type.
  const view =
    source instanceof VirtualJson ? instantiate(source, { mission }) : new source(mission as never);
  const done = () => next(view);
  if ((view as Partial<SceneNode>).sceneComponent) vandrel.scenes.replaceScene(view as SceneNode, done);
  else vandrel.focusManager.onceNoWindowsListener = done;
}

/** Whoever has seen the mission itself needs no start window. */
export function showMainView(mission: Mission, next: Next): void {
  showView(mission.getViewClass(), mission, () => next());
  mission.skipStartWindow();
}

export function showStartWindow(mission: Mission): void {
  const action: FocusStep = (next) => {
    const { tutorial, GuideWindow } = vandrel;
    const { startWindow, tutorialScenario, nudgeWindow, nudgeScene } = mission;
    mission.skipStartWindow();
    if (startWindow === GuideWindow) {
      const rules: FocusStep = (done) => {
        GuideWindow.createMissionRulesWindow(mission);
        // The rules hold a focus of their own, under which the next step waits.
        done();
      };
      const nudge: FocusStep = (done) => showView(nudgeWindow ?? nudgeScene, mission, () => done());
      vandrel.focusManager.compound(next, [rules, nudge]);
    } else showView(startWindow as MissionViewSource<never>, mission, () => showOffer(mission, next));
    const scenario = tutorialScenario ? tutorial.findScenario(tutorialScenario) : undefined;
    if (scenario?.isAvailable()) tutorial.startScenario(scenario);
  };
  vandrel.focusManager.display({ focus: `missionStartWindow${mission.name}`, action });
}

function showOffer({ type }: Mission, next: Next): void {
  const { offerManager } = vandrel;
  const offer = offerManager.findOffer({ mission: Number(type) });
  if (offer && !offer.offerWindowShown) offerManager.showOfferWindow(offer);
  next();
}

export function displayCompleted(mission: Mission, done: Next): void {
  const showFinish: FocusStep = (next) => {
    mission.wasDisplayedCompleted = true;
    showView(mission.logic?.getFinishWindow?.() ?? mission.finishWindow, mission, () => next());
  };
  const offerLastChance: FocusStep = (next) => {
    if (mission.lastChanceUsed || !mission.hasLastChance()) return next();
    mission.lastChanceUsed = true;
    displayLastChance(mission, next);
  };
  const leave: FocusStep = (next) => {
    if (!mission.canRemove() && !mission.manualFinish) return next();
    if (mission.logic?.beforeRemove) mission.logic.beforeRemove(next);
    else next();
    vandrel.missionManager.remove(mission);
  };
  vandrel.focusManager.compound(done, [
    showFinish,
    offerLastChance,
    (next) => payPrizes(mission, next),
    leave,
  ]);
}

export function displayLastChance(mission: Mission, done: Next): void {
  const askAgain = () => (mission.hasLastChance() ? displayLastChance(mission, done) : done());
  showView(mission.lastChanceView, mission, (window?: Node & { stay?: boolean }) => {
    if (window?.stay) showView(mission.getViewClass(), mission, askAgain);
    else done();
  });
}

function payPrizes(mission: Mission, done: Next): void {
  const { runningCompetition, place: known } = mission;
  const shareId =
    runningCompetition && typeof known === 'number' && known < SHARED_PLACES ? 'tournament' : undefined;
  const pay = (isFirst: boolean) => {
    // The server's copy may have replaced the mission behind a window; its successor pays then.
    const reward = vandrel.missionManager.missions.includes(mission) && mission.receiveReward();
    if (!reward) return done();
    // Marked as taken in the same write in which the window gives it.
    mission.onChanged();
    if (isFirst) {
      const place = typeof mission.place === 'number' ? mission.place : 0;
      mission.logEvent(MISSION_EVENTS.MISSION_REWARD_VALUE, { reward, itemId: String(place) });
      mission.logDailyReward(place);
    }
    windowStep(() => createRewardWindow(reward, mission, { shareId }))(() => pay(false));
  };
  pay(true);
}

export function createRewardWindow(
  reward: Rewards,
  mission: Mission,
  options: MissionRewardOptions = {},
): RewardWindow {
  const { rewardTitle, rewardText } = mission;
  return new RewardWindow(reward, {
    shareId: options.shareId ?? mission.rewardShareId,
    title: rewardTitle && Messages.get(rewardTitle),
    text: rewardText && Messages.get(rewardText),
    toMainWorld: mission.mainWorldReward,
    event: options.event ?? mission.name,
    callback: options.callback,
  });
}
