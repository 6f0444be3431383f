import type { Next } from '../../core/ActionPlayer';
import { vandrelEvents } from '../../core/vandrelEvents';
import { RewardWindow } from '../../levels/rewards/RewardWindow';
import { getRunningScene } from '../../media/runningScene';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import { RewardsList } from '../../player/rewards/RewardsList';
import { SLOT_MAIN } from '../../player/store/slots';
import { windowStep } from '../../scenes/focus/windowStep';
import { vandrel } from '../../vandrel';

/** An accepted gift on its way from the chat to the map. */
export interface ChatPresents {
  reward: RewardRecord;
  /** Marks the gift as taken. */
  callback(): void;
}

export function movePlayer({ episode, level }: { episode: number; level: number }): void {
  const { user, dataSlots, meta, playButton } = vandrel;
  user.currentPhysicalLevel = { episode, level, progress: 0 };
  user.save();
  const slot = dataSlots.getSlot(SLOT_MAIN);
  slot.save('stage', episode);
  slot.save('progress', level);
  meta.resetProgress();
  playButton?.reset();
}

export function leaveChat(location?: string): void {
  const { meta, focusManager } = vandrel;
  if (!location || !meta.listActiveLocations().includes(location)) {
    getRunningScene()?.sceneComponent?.closeAction();
    return;
  }
  focusManager.display({
    focus: 'closeScene',
    action(next) {
      meta.switchLocation(location);
      meta.gotoLocationScene(next);
    },
  });
}

/** All is given and marked as taken in one step; the windows only show it. */
export function handOut({ reward: { stickers, ...rest }, callback }: ChatPresents): void {
  const event = vandrelEvents.EARN.CHAT_PRESENT;
  const options = { event, fromRewardWindow: true, withoutSidebar: vandrel.resolution.isVertical() };
  const others = RewardsList.isEmpty(rest) ? undefined : new RewardsList(rest, options);
  if (stickers) new RewardsList({ stickers }, { event }).receiveRewards();
  others?.receiveRewards();
  callback();

  const showStickers = (next: Next) => {
    if (!stickers || !vandrel.stickersBook?.newStickers?.length) next();
    else windowStep(() => new vandrel.StickersRewardWindow())(next);
  };
  const showOthers = (next: Next) => {
    if (others) windowStep(() => new RewardWindow(others, { event }))(next);
    else next();
  };
  vandrel.focusManager.display({ focus: 'chatPresentsWindow', actions: [showStickers, showOthers] });
}
