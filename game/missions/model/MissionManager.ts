/*
 * Keeps the list of the player's missions and carries each one from start to removal. Stored or
 * synchronized records enter through `load`, and `getInfo` turns the list, the unknown records and
 * the removal times back into records for `save`. `run` starts at most one scheduled or planned
 * mission and then tries the manual ones; `remove` takes a mission off the list and notes when its
 * type ended. Each `changed` event of a listed mission leads to a save. Icons on the bars and the
 * offers are refreshed along the same path, and semaphore bits keep missions of one group apart.
 */
import { attempt } from '../../core/callbacks';
import { EventEmitter } from '../../core/EventEmitter';
import { isMergeGame } from '../../core/gameType';
import { parseInterval } from '../../core/intervals';
import { toArray } from '../../core/lists';
import type { Fields } from '../../core/records';
import * as schedules from '../../core/schedules';
import { readAs } from '../../core/shapes';
import { vandrelEvents } from '../../core/vandrelEvents';
import { type IconBar, TeaserIcon } from '../../hud/sidebar';
import type { LocationId } from '../../player/locations/LocationConfig';
import type { MissionValue } from '../../player/rewards/missionType';
import { TYPES } from '../../player/store/storageKeys';
import { registerSyncTable } from '../../player/sync/SyncAdapters';
import { vandrel } from '../../vandrel';
import { WordGame } from '../../words/WordGame';
import { MissionIcon } from '../views/MissionIcon';
import { Mission } from './Mission';
import type { MissionType } from './MissionConfig';
import type { AnyLogic, LogicOf } from './MissionLogic';
import { flushDailyRewards, MISSION_EVENTS } from './missionMetrics';
import { limitStart } from './missionTimes';
import { showStartWindow } from './missionWindows';
import {
  GetMissionType,
  hasProperLocation,
  inActiveLocation,
  Missions,
  REGISTRATIONS,
  toType,
} from './registry';
import {
  type Candidates,
  canManualStart,
  isAvailableByType,
  limitRemoval,
  listCandidates,
  passes,
} from './scheduling';
import {
  isLocationRecord,
  isRestorable,
  listRemovals,
  MISSION_RECORD,
  type MissionRecord,
  OBSOLETE_TYPES,
  readStoredList,
  STORED_LIST,
  type StoredMission,
} from './storedMissions';

declare module '../../player/sync/SyncAdapters' {
  interface SyncTables {
    missions: StoredMission[];
  }
}

/** Features add events of their own by `declare module`. */
export interface MissionManagerEvents {
  /**
   * Fired when the mission is listed but has no icon yet.
   */
  add: [mission: Mission];
  /**
   * From `remove` it comes after the mission was stopped and taken off the list; from `reset` it
   * comes while the mission is still listed and before its destructor.
   */
  remove: [mission: Mission];
  /**
   * Comes before the logic's `onComplete`, so listeners see the state the logic has not yet
   * reacted to.
   */
  complete: [mission: Mission];
}

/** A mission of that type, with the logic that `MissionLogics` names for it. */
export type MissionOf<Type> = Mission<Extract<LogicOf<Type>, AnyLogic>>;

const SEMAPHORE_HOLD_MS = parseInterval('1 minute');
const SEND_DELAY_MS = parseInterval('1 minute');
/** The start time with which older releases stored the teaser. */
const TEASER_MARK = -1;

/** The player's missions. It has no clock of its own: placements and the end of a level let it start and end them. */
export class MissionManager extends EventEmitter<MissionManagerEvents> {
  static readonly WEEKDAYS = schedules.WEEKDAYS;
  static readonly expandSchedule = schedules.expandSchedule;
  static readonly weekStart = schedules.weekStart;
  static readonly weekdayRangeWindow = schedules.weekdayRangeWindow;
  static readonly isPeriodSchedule = schedules.isPeriodSchedule;
  static readonly periodRange = schedules.periodRange;
  static readonly parseWeekdayRange = schedules.parseWeekdayRange;
  static readonly findWeekdayRange = schedules.findWeekdayRange;
  static readonly scheduleDays = schedules.scheduleDays;
  static readonly hasProperLocation = hasProperLocation;
  static readonly inActiveLocation = inActiveLocation;
  /**
   * The one pending send during a level; undefined means that nothing waits. Being static, it is
   * shared by all instances.
   */
  static sendUpdateTimeout?: ReturnType<typeof setTimeout>;

  /** Running and completed ones, the oldest first. */
  missions: Mission[] = [];
  /** The type that a locked icon announces. */
  teaser?: MissionType;
  /** Records of types that this build does not run: written back as they came. */
  unknownMissionsData: StoredMission[] = [];
  /**
   * When each type last ended, in milliseconds. A type that `run` starts again keeps its old entry
   * here, and `getInfo` leaves it out while the mission is listed.
   */
  lastRemoved: Record<MissionType, number> = {};
  /**
   * Bits of the groups whose last mission went less than a minute ago. They are not stored, so a
   * reset frees them.
   */
  semaphoresOnHold = 0;
  /**
   * Filled at the first `getExistingTypes` and kept; later registrations or newly available
   * locations do not show until it is cleared.
   */
  existingTypes?: MissionType[];
  /** Starts at the next `run`, whatever the rules say. */
  next?: MissionType;
  needSaveAfterMigration = false;
  readonly isAvailableByType = isAvailableByType;
  readonly showStartWindow = showStartWindow;
  readonly flushDailyRewards = flushDailyRewards;
  private watchedGame?: WordGame;

  constructor() {
    super();
    connector.metrics.on('startDay', flushDailyRewards);
  }

  // Storage

  init(): void {
    this.reset();
    this.load(vandrel.dataLoader.read(TYPES.MISSIONS, STORED_LIST));
    vandrel.abExperiments.whenGroupsUpdated(() => this.refreshByABExperiments());
    vandrel.gameManager.on('resume', () => this.checkEnds());
  }

  /**
   * Records are taken in their stored order, which decides conflicts: once a mission of a type is
   * restored, further records of that type are skipped, and a group taken by an earlier record is
   * closed to later ones. Obsolete types are dropped for good, because the save at the end writes
   * only what was kept. It adds to the present lists, so `updateInfo` and `init` reset first.
   */
  load(stored: unknown, isFreshCopy?: boolean): void {
    for (const record of this.migrateOldData(stored)) {
      const type = toType(record.type);
      if (this.isObsoleteMissionType(type)) continue;
      if (!this.canCreateType(type)) {
        this.unknownMissionsData.push(record);
        vandrel.playSession.logEventOnce(vandrelEvents.DEBUG.UNKNOWN_MISSION_DAU);
      } else if (!this.findByType(type) && inActiveLocation(type)) {
        this.restore(type, record, isFreshCopy);
      }
    }
    this.save(isFreshCopy);
  }

  private restore(type: MissionType, stored: StoredMission, isFreshCopy?: boolean): void {
    const record = readAs(MISSION_RECORD, stored);
    // Also when its time is damaged: as a mission it would be long over, and pay.
    if (stored.lastRemoved !== undefined) this.setLastRemoved(type, limitRemoval(type, record.lastRemoved));
    else if (record.started === TEASER_MARK) this.teaser = type;
    else if (this.canUseSemaphore(type)) {
      this.add(type, record, isFreshCopy);
      // A removal record may have stood before this one in the list; a running mission makes it
      // out of date.
      delete this.lastRemoved[type];
    }
  }

  migrateOldData(stored: unknown): StoredMission[] {
    const records = readStoredList(stored);
    if (records.some(isLocationRecord)) this.needSaveAfterMigration = true;
    return records.filter((record) => !isLocationRecord(record));
  }

  /**
   * Calls `save` on every mission, so the records hold the logic's current state. A removal time
   * is written only for a type that no other record covers: with type 7 running, an old removal of
   * 7 is left out, since one type should not come back both as a mission and as removed.
   */
  getInfo(): StoredMission[] {
    const records = [...this.missions.map((mission) => mission.save()), ...this.unknownMissionsData];
    const isListed = ({ type }: StoredMission) => records.some((record) => toType(record.type) === type);
    return [...records, ...listRemovals(this.lastRemoved).filter((removal) => !isListed(removal))];
  }

  /**
   * The argument must be built before the call, as `run` does with `getInfo()`, because the reset
   * empties the lists it is made from.
   */
  updateInfo(list: unknown, isFreshCopy?: boolean): void {
    console.log('updateInfo', list);
    this.reset();
    this.load(list, isFreshCopy);
  }

  /**
   * A fresh copy is stored but not queued for sending, otherwise a list received by
   * synchronization would be sent straight back.
   */
  save(isFreshCopy?: boolean): void {
    vandrel.dataLoader.save(TYPES.MISSIONS, this.getInfo());
    if (!isFreshCopy) this.addUpdateTask();
  }

  /** During a level the server hears once a minute, and at its end. */
  addUpdateTask(): void {
    const game = WordGame.currentGame;
    if (isMergeGame() || !game || game.stopped || game.outcome !== WordGame.OUTCOME_UNKNOWN) {
      this.sendUpdateTask();
      return;
    }
    if (!vandrel.environment.isSceneWithPreview()) {
      // `??=` keeps a timer that already runs instead of starting it anew: saves at 0, 20 and 50
      // seconds give one send at 60. Restarting it would let frequent saves put the send off again
      // and again.
      MissionManager.sendUpdateTimeout ??= setTimeout(() => this.sendUpdateTask(), SEND_DELAY_MS);
    }
    // One listener for each game is enough, however many saves happen during it.
    if (game === this.watchedGame) return;
    this.watchedGame = game;
    game.once('stop', () => {
      this.watchedGame = undefined;
      // A pending timer means changes that have not been sent. If it has already fired, there is
      // nothing left to send at the end of the level.
      if (MissionManager.sendUpdateTimeout !== undefined) this.sendUpdateTask();
    });
  }

  sendUpdateTask(): void {
    clearTimeout(MissionManager.sendUpdateTimeout);
    MissionManager.sendUpdateTimeout = undefined;
    connector.synchronizer.addSendTask('missions');
  }

  /** Forgets everything, and stores nothing. */
  reset(): void {
    // Missions are not stopped here and no removal time or semaphore hold is noted, unlike in
    // `remove`: their records may be loaded again right after.
    for (const mission of this.missions) {
      this.announceRemoval(mission);
      mission.destructor();
    }
    this.missions = [];
    this.setTeaser(undefined);
    this.unknownMissionsData = [];
    this.lastRemoved = {};
    this.semaphoresOnHold = 0;
  }

  // The list

  add(type: MissionType, record?: MissionRecord, isFreshCopy?: boolean): Mission {
    // The constructor may already complete the mission, which calls `complete` before it is
    // listed. The save listener is attached only later, and `add` itself stores nothing, so every
    // caller has to save afterwards.
    const mission = new Mission(type, record, isFreshCopy);
    this.missions.push(mission);
    this.trigger('add', mission);
    mission.on('changed', () => this.save());
    this.addMissionIcon(mission);
    // Without a record the mission has just been started and not restored, which the offers are
    // told as new.
    this.refreshOffer(mission, !record);
    if (mission.isRunning()) mission.logEvent(MISSION_EVENTS.MISSION_DAU, { once: true });
    return mission;
  }

  /** Called by the mission, perhaps before it is listed. */
  complete(mission: Mission): void {
    this.trigger('complete', mission);
    // Places count from zero, so 0 is the first place. With stages a win is only a step, and no
    // finish is logged.
    if (mission.isCompetitionMission() && !mission.stages && mission.getSummary().place === 0) {
      mission.logEvent(MISSION_EVENTS.MISSION_FINISH, { once: true });
    }
    mission.logic?.onComplete?.();
    this.refreshOffer(mission);
  }

  remove(mission: Mission): void {
    mission.stop();
    mission.destructor();
    // A mission that is not listed, such as one removed already, is only torn down: no second end
    // event, no new removal time, no save.
    if (!this.missions.includes(mission)) return;
    if (mission.semaphore) this.holdSemaphore(mission.semaphore);
    // A new array is made, so a loop over the old one is not disturbed. It must happen before the
    // save, or the mission would be written back as running.
    this.missions = this.missions.filter((other) => other !== mission);
    mission.logEvent(MISSION_EVENTS.MISSION_END, {
      itemId: mission.rewardsReceived ? 'rewarded' : 'no_reward',
    });
    // For a scheduled mission the finish time counts and not the moment of removal: if it finished
    // at noon and the prize was taken at three, noon is noted. Others use the stored end of their
    // event, or now when there is none.
    this.setLastRemoved(
      mission.type,
      mission.schedule ? mission.finishTime() : (mission.eventFinishTime ?? Date.now()),
    );
    this.save();
    this.announceRemoval(mission);
  }

  private announceRemoval(mission: Mission): void {
    this.trigger('remove', mission);
    this.removeMissionIcon(mission);
    this.refreshOffer(mission);
  }

  /**
   * Keeps the group closed for a minute, so that another mission of it does not start at once.
   * With 1 on hold, adding 2 gives 3; a minute later `3 & ~2` leaves 1.
   */
  private holdSemaphore(bit: number): void {
    this.semaphoresOnHold |= bit;
    setTimeout(() => {
      this.semaphoresOnHold &= ~bit;
    }, SEMAPHORE_HOLD_MS);
  }

  refreshByABExperiments(): void {
    for (const mission of this.missions.filter(({ abTest }) => !passes(abTest))) {
      vandrel.metrics.logEvent(vandrelEvents.DEBUG.MISSION_AB_REMOVE, {
        itemId: mission.name,
        value: mission.result,
      });
      this.remove(mission);
    }
  }

  refreshOffer({ type }: Mission, isNew?: boolean): void {
    vandrel.offerManager.refreshByMission(Number(type), isNew);
  }

  clearLocationMissions(id: LocationId): void {
    for (const mission of this.listLocationMissions(id)) this.remove(mission);
    // Has to follow the removals above, since each of them notes a new time for its type. The
    // second save is needed because those removals stored the times that are deleted here.
    for (const type of Object.keys(this.lastRemoved))
      if (Missions[type]?.location === id) delete this.lastRemoved[type];
    this.save();
  }

  // Lookups

  findByType<Type extends MissionType>(type: Type): MissionOf<Type> | undefined {
    return this.missions.find((mission) => mission.type === toType(type)) as MissionOf<Type> | undefined;
  }
  findRunningMission<Type extends MissionType>(types: Type | readonly Type[]): MissionOf<Type> | undefined {
    const wanted = toArray(types as Type | Type[]).map(toType);
    return this.getRunningMissions().find(({ type }) => wanted.includes(type)) as MissionOf<Type> | undefined;
  }
  getRunningMissions(): Mission[] {
    return this.missions.filter((mission) => mission.isRunning());
  }
  getPlayableMissions(): Mission[] {
    return this.getRunningMissions().filter((mission) => mission.canPlayMinigame());
  }
  /**
   * `bits` may join several groups: 3 finds a mission of group 1 or of group 2. Locked missions
   * are passed over.
   */
  findBySemaphore(bits: number): Mission | undefined {
    return this.getRunningMissions().find(
      (mission) => (mission.semaphore ?? 0) & bits && mission.isUnlocked(),
    );
  }
  findLocalPass(): Mission | undefined {
    const passTypes: MissionType[] = [Mission.TYPE_SLOT1_PASS, Mission.TYPE_SLOT2_PASS];
    return this.getRunningMissions().find(
      ({ type }) => passTypes.includes(GetMissionType(type)) && hasProperLocation(type),
    );
  }
  listLocationMissions(id: LocationId): Mission[] {
    return this.missions.filter(({ location }) => location === id);
  }
  getMissionWithIntent(): Mission | undefined {
    return this.missions.find(({ logic }) => logic?.hasIntent?.());
  }
  getWantToShowNewStateMission(): Mission | undefined {
    return this.missions.find(({ logic }) => logic?.wantToShowNewState?.());
  }
  skipNext(): boolean {
    return this.missions.some((mission) => mission.skipNext());
  }
  /**
   * Zero stands for a type that has no noted removal.
   */
  getLastRemoved(type: MissionType): number {
    return this.lastRemoved[type] ?? 0;
  }
  setLastRemoved(type: MissionType, time: number): void {
    this.lastRemoved[type] = time;
  }

  /** Whether a running mission has got it. */
  dispatchEvent(target: Mission | MissionType, event: MissionValue): boolean {
    const mission = typeof target === 'object' ? target : this.findByType(target);
    if (!mission?.isRunning()) return false;
    mission.logic?.processEvent?.(event);
    return true;
  }

  // Types

  getExistingTypes(): MissionType[] {
    // Every type in the result has an entry in `Missions`, on which the `Missions[type]!` of the
    // other methods relies.
    this.existingTypes ??= [...REGISTRATIONS.keys()].map(toType).filter((type) => {
      const config = Missions[type];
      return config && (config.location === undefined || vandrel.meta.isLocationAvailable(config.location));
    });
    return this.existingTypes;
  }
  hasCompetitions(): boolean {
    return this.getExistingTypes().some((type) => Missions[type]!.competition);
  }
  isObsoleteMissionType(type: MissionType): boolean {
    return OBSOLETE_TYPES.includes(GetMissionType(type));
  }
  /** Whether a stored mission of it may go on. */
  canCreateType(type: MissionType): boolean {
    return this.getExistingTypes().includes(type) && isRestorable(Missions[type]!.available);
  }

  /**
   * Joins the bits on hold with those of all listed missions, completed ones included, and of the
   * unknown records. With 1 on hold and a mission of group 2, `taken` is 3: a type of group 2 is
   * refused, one of group 4 may start. A type without a semaphore always passes.
   */
  canUseSemaphore(type: MissionType): boolean {
    const holders = [...this.missions, ...this.unknownMissionsData];
    const taken = holders.reduce(
      (bits, { semaphore }) => bits | Number(semaphore ?? 0),
      this.semaphoresOnHold,
    );
    return !(taken & (Missions[type]?.semaphore ?? 0));
  }

  // Starting

  canCreateTypes(): Candidates {
    return listCandidates(this);
  }

  planMission(type: MissionType): void {
    this.next = type;
  }

  /** One scheduled mission at a time, so that two never announce themselves together. */
  run(): void {
    // Reading the records anew passes the times through their limits, and must come before the
    // candidates are chosen from them.
    if (this.hasFuture()) this.updateInfo(this.getInfo());
    const type = this.next ?? this.canCreateTypes().missions[0];
    // Cleared before the start, so a planned type is used once.
    this.next = undefined;
    if (type !== undefined) {
      this.add(type);
      if (type === this.teaser) this.setTeaser(undefined);
      this.save();
    }
    // Comes last, so the scheduled mission has already taken its group when the manual ones are
    // checked.
    this.runManualMissions();
  }

  /** The clock has been set back. What was begun or removed before lasts as long as ever when it is read anew. */
  private hasFuture(): boolean {
    return (
      this.missions.some(
        (mission) =>
          limitStart(mission) < mission.started ||
          (mission.logic?.getCompetitionOptions?.().start ?? 0) > Date.now(),
      ) || Object.entries(this.lastRemoved).some(([type, time]) => limitRemoval(type, time) < time)
    );
  }

  /**
   * Each start is listed before the next type is checked, so a mission begun here can close its
   * group to the types after it.
   */
  runManualMissions(): void {
    for (const type of this.getExistingTypes())
      if (Missions[type]!.autoStart !== false) this.manualStart(type);
  }

  canManualStart(type: MissionType, options: Fields = {}): boolean {
    return canManualStart(this, type, options);
  }

  /**
   * Gives undefined when the type may not start now, and then nothing is stored.
   */
  manualStart(type: MissionType, options?: Fields): Mission | undefined {
    if (!this.canManualStart(type, options)) return undefined;
    const mission = this.add(type);
    this.save();
    return mission;
  }

  pendingStartWindow(): Mission | undefined {
    return this.missions.find(
      (mission) => this.hasPendingStartWindow(mission) && vandrel.user.checkAvailable(mission.available),
    );
  }

  hasPendingStartWindow(mission: Mission): boolean {
    return Boolean(
      mission.isRunning() &&
        mission.needShowStartWindow &&
        mission.startWindow &&
        hasProperLocation(mission.type),
    );
  }

  // Ending

  /** The phone may have come to another time zone meanwhile, where a week ends at another moment. */
  private checkEnds(): void {
    // The filter makes a copy, so a mission that completes or goes during its update does not
    // upset the loop.
    for (const mission of this.missions.filter((one) => !one.isCompleted())) {
      attempt(() => mission.onUpdateState());
    }
  }

  removeSilents(): void {
    // Searched anew after each removal, because `remove` replaces the list and its listeners may
    // change other missions. Each pass takes one mission off the list, which is what ends the
    // loop.
    const findSilent = () =>
      this.missions.find((mission) => mission.isCompleted() && mission.canRemoveSilently());
    for (let mission = findSilent(); mission; mission = findSilent()) this.remove(mission);
  }

  wantsToShowCompleted(): Mission | undefined {
    return this.missions.find(
      (mission) =>
        mission.isCompleted() &&
        !mission.isWaitingForEnd() &&
        !mission.canRemoveSilently() &&
        !mission.wasDisplayedCompleted &&
        hasProperLocation(mission.type),
    );
  }

  // Icons

  /** Not while a mission of the same group is about to start. */
  showTeaser(): void {
    const { missions, teasers } = this.canCreateTypes();
    const [teaser] = teasers;
    const starting = this.next ?? missions[0];
    if (teaser === undefined) return;
    if (starting !== undefined && Missions[starting]?.semaphore === Missions[teaser]!.semaphore) return;
    // This runs whenever the screen is free: an icon that is there already must not slide in again.
    if (teaser !== this.teaser || !vandrel.sideBar.findTeaserIcon()) this.setTeaser(teaser);
  }

  /**
   * The old icon goes first, so the bar does not hold two teasers; undefined only takes it away.
   */
  setTeaser(type: MissionType | undefined): void {
    this.removeTeaserIcon();
    this.teaser = type;
    this.addTeaserIcon();
  }
  addTeaserIcon(): void {
    if (this.teaser !== undefined) vandrel.sideBar.addTemporaryIcon(new TeaserIcon(this.teaser));
  }
  removeTeaserIcon(): void {
    vandrel.sideBar.removeTemporaryIcon(vandrel.sideBar.findTeaserIcon());
  }

  updateMissionIcon(mission: Mission, isRemoved = false): void {
    // A mission can report a change while it is being constructed; an icon made then would stand
    // for a mission not yet listed. Removal must pass, since `remove` has already unlisted it.
    if (!isRemoved && !this.missions.includes(mission)) return;
    const { sideBar, extraBar } = vandrel;
    if (mission.sideBarJson !== false) updateIcon(sideBar, mission, isRemoved);
    // On the extra bar an unavailable mission loses its icon, and gets it back at a later update.
    if (extraBar && mission.extraBarIcon)
      updateIcon(extraBar, mission, isRemoved || !MissionIcon.IsAvailable(mission));
  }
  addMissionIcon(mission: Mission): void {
    this.updateMissionIcon(mission);
  }
  removeMissionIcon(mission: Mission): void {
    this.updateMissionIcon(mission, true);
  }
  updateMissionIcons(): void {
    for (const mission of this.missions) this.updateMissionIcon(mission);
  }
}

/**
 * Icons are found by type, not by mission. One that exists is reset in place, so calling this
 * repeatedly adds no second icon.
 */
function updateIcon(bar: IconBar, mission: Mission, isRemoved: boolean): void {
  const icon = bar.findMissionIcon(mission.type);
  if (isRemoved) bar.removeTemporaryIcon(icon);
  else if (icon) icon.resetState();
  else bar.addTemporaryIcon(new MissionIcon(mission));
}

// The manager is looked up at each call, so it need not exist yet when this module is loaded. The
// `true` marks the list as a fresh copy.
registerSyncTable('missions', {
  blank: [],
  getInfo: () => vandrel.missionManager.getInfo(),
  updateInfo: (list) => vandrel.missionManager.updateInfo(list, true),
});
