import type { Node } from '#engine';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import { RewardsList } from '../../player/rewards/RewardsList';
import { vandrel } from '../../vandrel';

export interface Delivery {
  event: string | undefined;
  /** Of the window that shows the rewards. */
  focus: string;
  createWindow(rewards: RewardsList): Node;
  /** Notes what has been sold, so that nobody gives it again. */
  mark?(): void;
}

/**
 * Gives what was paid for, then marks it as given, then shows it. In this order, for the window writes the store: an app
 * that is killed has given it and knows of it, or neither.
 */
export function deliverBought(reward: RewardRecord, { event, focus, createWindow, mark }: Delivery): void {
  const rewards = receiveBoughtRewards(reward, event);
  mark?.();
  showBoughtRewards(focus, rewards, createWindow);
}

/** Gives what was paid for, as a reward window would: the counters follow when the icons have flown. */
export function receiveBoughtRewards(reward: RewardRecord, event: string | undefined): RewardsList {
  const withoutSidebar = vandrel.resolution.isVertical();
  const rewards = new RewardsList(reward, { event, fromRewardWindow: true, withoutSidebar });
  rewards.receiveRewards();
  return rewards;
}

/** Over whatever is open. Under a focus that lets nothing in there is no window, and the counters follow at once. */
export function showBoughtRewards(
  focus: string,
  rewards: RewardsList,
  createWindow: (rewards: RewardsList) => Node,
): void {
  const { focusManager } = vandrel;
  if (focusManager.getState().important) rewards.onAnimationFinished();
  else focusManager.showWindow({ focus, stack: true }, () => createWindow(rewards));
}
