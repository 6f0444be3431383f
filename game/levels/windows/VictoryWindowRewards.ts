import { DelayTime, Spawn } from '#engine';
import type { PaddingLike } from '../../core/geometry';
import type { BonusLevelComponent } from '../../features/bonus_level';
import { getRunningScene } from '../../media/runningScene';
import { Reward } from '../../player/rewards/Reward';
import { RewardsList } from '../../player/rewards/RewardsList';
import { SceneComponent } from '../../scenes/stage/SceneComponent';
import { WindowComponent } from '../../scenes/windows/WindowComponent';
import { VERTICAL } from '../../ui/layout/fitting';
import { FONTS } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { Layout } from '../../ui/widgets/Layout';
import { vandrel } from '../../vandrel';
import { REWARD_HAPTICS } from '../rewards/RewardItem';
import { RewardsListComponent, type RewardsListOptions } from '../rewards/RewardsListComponent';
import { REWARD_PLATE } from '../rewards/rewardPlate';

export const VICTORY_STYLE = defineStyles('VictoryWindow', {
  /** Between picture, rewards and chest. */
  margin: 80,
  padding: { top: 60, bottom: 100 } as PaddingLike,
  /** Its parts come one by one. */
  windowShowUpAnimation: null,
  rewards: { ...REWARD_PLATE, iconWrap: { width: 130, height: 130 } } as RewardsListOptions,
});

/** Held from the end of a level until the player is back on the map and has seen all that was won. */
export const OUTCOME_FOCUS = 'ChangeOutcome';

const LEAST_SECONDS = 2;

/**
 * What a won level pays. The player has it from the moment in which this is made. The window shows it, and it stays on
 * the screen when the window and the level have gone, until the icons fly to their counters on the map.
 */
export class VictoryWindowRewards extends Layout {
  readonly rewards: RewardsList;
  readonly rewardsList: RewardsListComponent;
  readonly bonusChest?: BonusLevelComponent;
  private received = false;

  constructor() {
    const { resolution, dataLoader } = vandrel;
    const game = vandrel.Game.currentGame!;
    const event = game.level.isBonus() ? 'bonus_level' : 'level_complete';
    const { bonusLevelCounter } = game;
    // An empty list would fill itself with a booster, and the chest is reward enough.
    const earned = bonusLevelCounter ? [game.rewards, new Reward('hard', 0)] : game.rewards;
    const rewards = new RewardsList(earned, { event, withoutSidebar: resolution.isVertical() });
    rewards.receiveRewards();
    // Before the write that takes the level's save away: its coins are in the one or in the purse.
    const bonusChest = bonusLevelCounter && new vandrel.BonusLevelComponent(bonusLevelCounter.getCoins());
    dataLoader.processSaveQueue();
    const rewardsList = new RewardsListComponent(rewards, {
      ...VICTORY_STYLE.rewards,
      columns: resolution.isVertical() ? 3 : 5,
      font: FONTS.REWARDWINDOW_VALUE_TEXT,
      noShowControls: true,
      filterCustomAnimation: true,
    });
    super([rewardsList, bonusChest], { direction: VERTICAL, margin: VICTORY_STYLE.margin });
    this.rewards = rewards;
    this.rewardsList = rewardsList;
    this.bonusChest = bonusChest;
    this.setLocalZOrder(WindowComponent.WINDOWS_ZORDER);
    SceneComponent.retainBetweenScenes(this);
    vandrel.focusManager.on('changeFocus', () => this.checkOutcome(), this);
  }

  /** Another flow may take the screen from the outcome for good. Then nobody lets these fly any more. */
  private checkOutcome(): void {
    if (vandrel.focusManager.findFocus(OUTCOME_FOCUS)) return;
    if (!this.received) vandrel.eventBus.trigger('victoryRewardsReceive');
    this.rewards.updateViewAmount();
    this.removeFromParent();
  }

  isReceived(): boolean {
    return this.received;
  }

  showUp(done: () => void): void {
    this.rewardsList.showUp(done);
    this.bonusChest?.showUp();
  }

  receiveRewards(done: () => void): void {
    this.received = true;
    this.bonusChest?.receiveRewards();
    const flight = this.rewardsList.receiveRewardsAction(REWARD_HAPTICS);
    const action = new Spawn(new DelayTime(LEAST_SECONDS), flight).setFinalize(() => {
      // Of a flight that was cut short.
      this.rewards.updateViewAmount();
      done();
    });
    getRunningScene()!.runAction(action);
  }
}
