import { Messages } from '../../bundles/Messages';
import type { Next } from '../../core/ActionPlayer';
import { EventEmitter } from '../../core/EventEmitter';
import { extractDateFromDateTime, parseInterval, withoutFuture } from '../../core/intervals';
import type { MISSION_TYPES } from '../../core/missionTypes';
import { readAs, shape } from '../../core/shapes';
import { CountDown } from '../../hud/timers/CountDown';
import { RewardWindow } from '../../levels/rewards/RewardWindow';
import {
  type CompetitionConfig,
  Mission,
  type MissionDetails,
  type MissionLogic,
  type MissionStatus,
} from '../../missions';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import { RewardsConfig } from '../../player/rewards/RewardsConfig';
import { windowStep } from '../../scenes/focus/windowStep';
import { vandrel } from '../../vandrel';
import { TUTORIAL_NAME } from './LightningRushTutorial';

declare module '../../missions/model/MissionLogic' {
  interface MissionLogics {
    [MISSION_TYPES.TYPE_LIGHTNING_RUSH]: LightningRushLogic;
  }
}

declare module '../../missions/model/MissionManager' {
  interface MissionManagerEvents {
    lightningRushStart: [mission: LightningRush];
    lightningRushStateChanged: [mission: LightningRush];
  }
}

declare module '../../player/rewards/RewardsConfig' {
  interface RewardTables {
    LightningRush: RewardRecord[];
    LightingRushWelcomeBonus: RewardRecord;
  }
}

export type LightningRush = Mission<LightningRushLogic>;

const STATES = { LOCKED: 0, ACTIVE: 1, PRIZE: 2, FINISHED: 3 } as const;
type State = (typeof STATES)[keyof typeof STATES];

const DETAILS = shape.record({
  state: shape.oneOf(Object.values(STATES), STATES.LOCKED),
  day: shape.count(),
  start: shape.amount(),
});

const getToday = () => new Date().getDate();
const calcTimeToMidnight = () => new Date().setHours(24, 0, 0, 0) - Date.now();

/** A race of one hour, which the player may start once a day. The first place wins. */
export class LightningRushLogic
  extends EventEmitter<{ updateStatus: []; updateResult: [points: number] }>
  implements MissionLogic
{
  static readonly STATES = STATES;
  static readonly TOURNAMENT_DURATION = '1 hour';

  state: State;
  /** Day of the month: when the last tournament was started, or the next one was offered. */
  day?: number;
  start?: number;
  /** Points that have not flown to the side bar yet. */
  pendingDelta = 0;
  private countdown?: CountDown;

  constructor(private readonly mission: LightningRush) {
    super();
    const { state, day, start } = readAs(DETAILS, mission.details);
    // An hour without a start would be over at once, before any bot has moved, and pay.
    this.state = state === STATES.ACTIVE && start === undefined ? STATES.LOCKED : state;
    this.day = day;
    this.start = start && withoutFuture(start);
  }

  /** A start that was corrected when it was read must stay so: each restart would begin the hour anew. */
  save(details: MissionDetails): void {
    details.start = this.start;
  }

  destructor(): void {
    this.countdown?.remove();
    this.purge();
  }

  // State

  isUnlocked(): boolean {
    return this.state !== STATES.LOCKED;
  }
  isActiveState(): boolean {
    return this.state === STATES.ACTIVE;
  }
  isPrizeState(): boolean {
    return this.state === STATES.PRIZE;
  }

  setState(state: State, delta = 0): void {
    this.state = state;
    this.store(delta);
    this.trigger('updateStatus');
    vandrel.missionManager.trigger('lightningRushStateChanged', this.mission);
  }

  /** Not by `update`, which stores nothing after the end of the week: a prize may still be claimed then. */
  private store(delta: number): void {
    const { state, day, start } = this;
    this.mission.increaseResult(delta, { state, day, start });
  }

  /** The server's copy may replace the mission behind its window; only the successor pays then. */
  private isReplaced(): boolean {
    return !vandrel.missionManager.missions.includes(this.mission);
  }

  // Time

  private getFinish(): number {
    return (this.start ?? 0) + parseInterval(LightningRushLogic.TOURNAMENT_DURATION);
  }

  /** A clock that goes back over midnight, as on a flight west, brings none: its tournament would pay once more. */
  private isNewDay(): boolean {
    const { day, start = 0 } = this;
    const isLater = extractDateFromDateTime(start) < extractDateFromDateTime(Date.now());
    return day !== getToday() && isLater && this.mission.isRunning();
  }

  competitionTimeLeft(): number | undefined {
    if (!this.isUnlocked()) return undefined;
    return this.isActiveState() ? Math.max(0, this.getFinish() - Date.now()) : 0;
  }

  /** A change of the state comes back here through the mission, and sets the next countdown. */
  onUpdateState(): void {
    this.countdown?.remove();
    const timeLeft = this.competitionTimeLeft();
    if (this.state === STATES.FINISHED && this.isNewDay()) this.resetCompetition();
    else if (this.isActiveState() && !timeLeft) this.stopCompetition();
    else {
      const onFinish = () => this.onUpdateState();
      this.countdown = new CountDown(timeLeft || calcTimeToMidnight(), { permanent: true, onFinish });
    }
  }

  // The tournament

  getCompetitionOptions(): CompetitionConfig {
    return { ...this.mission.competition, start: this.start, finish: this.getFinish() };
  }

  onUpdateCompetition(): void {
    if (!this.isActiveState()) this.mission.stopCompetition();
  }

  getWelcomeRewards(): RewardRecord {
    return RewardsConfig.LightingRushWelcomeBonus;
  }

  startCompetition(): void {
    const { mission } = this;
    if (this.isUnlocked() || !mission.isRunning() || this.isReplaced()) return;
    this.start = Date.now();
    this.day = getToday();
    this.setState(STATES.ACTIVE);
    // Before the reward window, which writes all that is waiting to be stored.
    mission.updateCompetition(true);
    const title = Messages.get('LightningRushRewardWindow.Title');
    const welcome = () => new RewardWindow(this.getWelcomeRewards(), { event: mission.name, title });
    const teach = (next: Next) => {
      const scenario = vandrel.tutorial.findScenario(TUTORIAL_NAME);
      if (scenario?.isAvailable()) vandrel.tutorial.startScenario(scenario);
      next();
    };
    vandrel.focusManager.display({
      focus: 'LightingRushWelcome',
      stack: true,
      actions: [windowStep(welcome), teach],
    });
    this.trigger('updateStatus');
  }

  stopCompetition(): void {
    const { mission } = this;
    // On a phone that slept through the end, the bots have not made their last moves yet.
    mission.runningCompetition?.catchUp();
    mission.stopCompetition();
    this.setState(mission.getPrize() ? STATES.PRIZE : STATES.FINISHED);
  }

  resetCompetition(): void {
    const { mission } = this;
    mission.clearCompetition();
    this.start = undefined;
    this.day = getToday();
    this.setState(STATES.LOCKED, -mission.result);
  }

  // Points

  earnPoints(points: number): void {
    // The countdown of a phone that has just woken up may not have ticked yet.
    this.onUpdateState();
    if (!this.isActiveState()) return;
    this.mission.logEvent(Mission.EVENTS.MISSION_POINTS, { value: points });
    this.store(points);
  }

  onUpdateMission(delta: number): void {
    if (delta <= 0) return;
    vandrel.personalBest.addPoint('lightning', delta);
    this.pendingDelta += delta;
    this.trigger('updateResult', delta);
  }

  onChangeResults(): void {
    this.trigger('updateStatus');
  }

  receiveRewards(next: Next): void {
    const income = this.pendingDelta;
    this.pendingDelta = 0;
    this.mission.receiveIncome(income, next);
  }

  // The prize

  receivePrize(): void {
    const { mission } = this;
    if (!this.isPrizeState() || this.isReplaced()) return;
    const reward = mission.getPrize();
    const finish = () => this.setState(STATES.FINISHED);
    if (!reward) {
      finish();
      return;
    }
    vandrel.focusManager.showWindow({ focus: 'LightingRushRewardWindow', stack: true }, () => {
      mission.logEvent(Mission.EVENTS.MISSION_REWARD_VALUE, { reward });
      // Marked as taken in the same write in which the window gives it.
      finish();
      return new RewardWindow(reward, { event: mission.name, toBubbleStack: true });
    });
  }

  /** The end of the week pays nothing of its own. */
  receiveReward(): undefined {
    this.mission.rewardsReceived = true;
  }

  /** A prize whose window could not be shown keeps the icon on the map. */
  canRemove(): boolean {
    return Boolean(this.mission.rewardsReceived) && !this.isPrizeState();
  }

  // The windows and the icon

  getView() {
    return this.isUnlocked() ? vandrel.LightningRushWindow : vandrel.LightningRushStartWindow;
  }

  getFinishWindow() {
    return this.isUnlocked() ? vandrel.LightningRushWindow : undefined;
  }

  isAttentionRequired(): boolean {
    return Boolean(this.mission.runningCompetition?.hasPlaceChanged()) || !this.isUnlocked();
  }

  calcStatusInfo(): MissionStatus {
    const { mission } = this;
    if (this.isActiveState()) return { text: `%% ${mission.result}`, icons: { '%%': mission.getIcon()! } };
    return { text: this.isUnlocked() ? Messages.get('Finished') : Messages.get('SideBarPlace.Start') };
  }
}
