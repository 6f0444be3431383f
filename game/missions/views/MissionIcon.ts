/*
 * Keeps a mission's side bar icon in step with the mission and opens the right view when it is
 * pressed. `resetState` is the centre: it asks the mission's logic for one status, then sets
 * attention, time, skin, progress, place and animation from it. The `logic` hooks are optional, so
 * nearly every answer has a fallback in the mission itself or in its running race. A press goes to
 * the logic if that handles presses, and otherwise through the focus manager.
 */
import type { FrameHandle } from '#engine';
import { Messages } from '../../bundles/Messages';
import { VirtualJson } from '../../bundles/VirtualJson';
import type { Next } from '../../core/ActionPlayer';
import { SideBar, SideBarIcon } from '../../hud/sidebar';
import { getUnlockLevel } from '../../hud/sidebar/TeaserIcon';
import { listWindowBundles } from '../../scenes/windows/createWindow';
import type { ForceConfig } from '../../tutorials';
import { vandrel } from '../../vandrel';
import { Mission } from '../model/Mission';
import type { MissionStatus } from '../model/MissionLogic';
import { showMainView } from '../model/missionWindows';
import { hasProperLocation } from '../model/registry';

declare module '../../scenes/focus/HudControls' {
  interface Controls {
    /**
     * Admits any control name that ends in `MissionIcon`, since the names are built from mission
     * names at run time.
     */
    [control: `${string}MissionIcon`]: true;
  }
}

/** A mission at the side of the map: its time, the player's place, and the way to its window. */
export class MissionIcon extends SideBarIcon {
  static IsAvailable(mission: Mission): boolean {
    return hasProperLocation(mission.type) && mission.isAvailable();
  }

  readonly progressIconJson?: VirtualJson;

  constructor(readonly mission: Mission) {
    super({
      animation: mission.sideBarJson || undefined,
      extraBarIcon: mission.extraBarIcon,
      targets: [`mission${mission.type}`, ...(mission.logic?.getTargets?.() ?? [])],
      control: `${mission.name}MissionIcon`,
      priority: mission.sideBarPriority ?? SideBar.PRIORITY_NORMAL,
    });
    this.progressIconJson = mission.sideBarProgressIconJson;
    // Called only here because `mission` and the field above get their values after `super`
    // returns, and `resetState` reads the mission.
    this.resetState();
  }

  override resetState(): void {
    const { mission } = this;
    this.available = MissionIcon.IsAvailable(mission);
    // An unavailable icon keeps whatever it showed before; nothing below is refreshed.
    if (!this.available) return;
    this.setLocked(false);
    this.showAttention();
    // Asked once and shared, so time, disabled state and standing all come from the same status.
    const status = mission.logic?.calcStatusInfo?.();
    this.showTime(status);
    if (status) this.setDisabled(status.disabled);
    if (mission.logic?.getSideBarSkin) this.setSkin(mission.logic.getSideBarSkin());
    this.showStanding(status);
  }

  private showAttention(): void {
    const { MISSION_ATTENTION_ON, MISSION_ATTENTION_OFF } = Mission.EVENTS;
    // Set before the event is logged, as `attention` chooses between the two events.
    this.setAttention(this.isAttentionRequired());
    this.onUpdateAttentionCounter();
    this.mission.logEvent(this.attention ? MISSION_ATTENTION_ON : MISSION_ATTENTION_OFF, { once: true });
  }

  private showTime(status?: MissionStatus): void {
    const { mission } = this;
    const raceLeft = mission.logic?.competitionTimeLeft?.();
    const timeLeft = raceLeft ?? mission.getTimeLeft();
    // A race at exactly 0 is over. A completed mission is over too, unless it runs till its time
    // ends: completed with 500 left, it still shows the clock, and at 0 it shows the finished
    // title.
    const isOver = raceLeft === 0 || (mission.isCompleted() && (!mission.tillTheTimeEnds || timeLeft === 0));
    const title = isOver ? Messages.get('Finished') : status?.sidebarTitle || undefined;
    // A title takes the place of the time, so the time is zeroed whenever there is one.
    this.setLeftTime(title ? 0 : timeLeft);
    this.setTitle(title);
  }

  private showStanding(status?: MissionStatus): void {
    const { mission } = this;
    const { place: index } = mission.getSummary();
    // The summary's place counts from 0, so 0 is shown as 1. A '?' means no known place, and none
    // is shown.
    let place: string | number | undefined = index === '?' ? undefined : index + 1;
    let animation = status?.animation ?? 'animation';
    // Once there is an outcome, the win or lose animation and text replace both the status
    // animation and the number.
    const isDecided = mission.runningCompetition?.getOutcome() !== undefined;
    if (isDecided) {
      const hasWon = Boolean(mission.getPrize());
      animation = hasWon ? 'win' : 'lose';
      place = Messages.get(hasWon ? 'SideBarPlace.Win' : 'SideBarPlace.Lose');
    }
    const bar = mission.isRunning() && !isDecided ? mission.sideBarProgressBar : undefined;
    // The status is spread last, so its values win over the mission's bar. Without a bar or
    // without status values the progress is cleared.
    const progress = bar && status?.progressBar && { ...bar, ...status.progressBar };
    this.setProgress(progress);
    // Progress and place exclude each other. A mission without `sideBarPlace` gets no place text
    // at all, not even the one for a win.
    if (mission.sideBarPlace) this.setPlace(progress ? undefined : place);
    this.setAnimation(animation, status?.transition);
  }

  isAttentionRequired(): boolean {
    const { mission } = this;
    if (mission.isMinigameMission()) return mission.canPlayMinigame();
    if (mission.needReview) return true;
    // `??` lets a plain false from the logic stand; only when it gives no answer is the race asked
    // whether the place has changed.
    return mission.logic?.isAttentionRequired?.() ?? mission.runningCompetition?.hasPlaceChanged() ?? false;
  }

  override getAttentionCounter(): number | undefined {
    return this.mission.logic?.getAttentionCounter?.();
  }
  override getAttentionCounterFrame(): FrameHandle | undefined {
    return this.mission.logic?.getAttentionCounterFrame?.();
  }
  override getForce(): ForceConfig | undefined {
    return this.mission.iconForce;
  }
  override getIncomeIcon(): FrameHandle | undefined {
    return this.mission.logic?.getIncomeIcon?.() ?? this.mission.getIcon();
  }
  override getLockedTipData(): number | undefined {
    return getUnlockLevel(this.mission.type);
  }

  override listWindowBundles(): readonly string[] {
    const view = this.mission.getViewClass();
    // A view that is a `VirtualJson` is no window class, so it has no window bundles to list.
    return view instanceof VirtualJson ? [] : listWindowBundles(view, this.mission);
  }

  override onPressed(): void {
    const { mission } = this;
    const { logic } = mission;
    logic?.logEventOnSideBarClick?.();
    // A logic with its own `onPressed` takes over completely: no focus is displayed. The click is
    // logged in both cases.
    if (logic?.onPressed) {
      logic.onPressed();
      return;
    }
    vandrel.focusManager.display({
      focus: `${mission.name}MissionIconClicked`,
      control: logic?.getControls?.(),
      stack: Mission.isTutorialRunning(),
      // The mission's state is read when the action runs, not at the press, so a race that ended
      // in between goes to `displayCompleted`. Either branch gets `next` to pass control on.
      action(next: Next) {
        if (mission.isRunning() || mission.isWaitingForEnd()) showMainView(mission, next);
        else mission.displayCompleted(next);
      },
    });
  }
}
