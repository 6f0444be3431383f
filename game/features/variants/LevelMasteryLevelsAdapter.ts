import { director, type FrameHandle, type Node } from '#engine';
import type { Next } from '../../core/ActionPlayer';
import { vandrelEvents } from '../../core/vandrelEvents';
import { RewardWindow } from '../../levels/rewards/RewardWindow';
import type { Mission } from '../../missions';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import { windowStep } from '../../scenes/focus/windowStep';
import { vandrel } from '../../vandrel';

declare module '../../missions/model/MissionManager' {
  interface MissionManagerEvents {
    addLevelMasteryBar: [mission: Mission];
    /** A stage of the bar is full. */
    levelMasteryRewardCollect: [mission: Mission];
  }
}

declare module '../../scenes/focus/HudControls' {
  interface Controls {
    levelmastery_progress: true;
  }
}

interface MasteryBar extends Node {
  animateReward(done: Next): void;
  /** What stands at its end. */
  rewardPicture: FrameHandle;
}

/** The event itself draws its bar and knows its stages. */
interface MasteryLogic {
  bar?: MasteryBar;
  createBar(): MasteryBar;
  getReward(): RewardRecord;
  /** Ends the mission after the last one. */
  nextStage(): void;
}

const NAME = 'LevelMastery';
const CONTROL = 'levelmastery_progress';

/** Shows the bar that levels fill, and pays its stages. */
export const LevelMasteryLevelsAdapter = {
  SubscribeToEvents(): void {
    const { missionManager } = vandrel;
    const follow = (
      event: 'addLevelMasteryBar' | 'levelMasteryRewardCollect' | 'complete',
      run: typeof addBar,
    ) =>
      missionManager.on(event, (mission) => {
        if (mission.name === NAME) run(mission.logic as unknown as MasteryLogic);
      });
    follow('addLevelMasteryBar', addBar);
    follow('levelMasteryRewardCollect', collectReward);
    follow('complete', removeBar);
  },
};

function addBar(logic: MasteryLogic): void {
  removeBar(logic);
  logic.bar = logic.createBar();
  director.getRunningScene()?.addChild(logic.bar);
}

function removeBar(logic: MasteryLogic): void {
  logic.bar?.removeFromParent();
  logic.bar = undefined;
  vandrel.focusManager.removeControl(CONTROL);
}

function collectReward(logic: MasteryLogic): void {
  const pay = () => {
    const reward = logic.getReward();
    const [type, ...others] = Object.keys(reward);
    const icons = type && !others.length && logic.bar ? { [type]: logic.bar.rewardPicture } : undefined;
    // First, so that the window stores both together: an app that is killed here pays no stage twice.
    logic.nextStage();
    return new RewardWindow(reward, { event: vandrelEvents.EARN.LEVELMASTERY, icons });
  };
  vandrel.focusManager.display({
    focus: 'LevelMasteryReward',
    actions: [(next) => (logic.bar ? logic.bar.animateReward(next) : next()), windowStep(pay)],
  });
}
