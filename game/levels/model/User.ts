import { Messages } from '../../bundles/Messages';
import { PseudoRandom } from '../../core/PseudoRandom';
import { isRecord } from '../../core/records';
import { shape } from '../../core/shapes';
import { humanReadableNumber, LEVELS_PER_EPISODE } from '../../core/texts';
import { vandrelEvents } from '../../core/vandrelEvents';
import type { Mission } from '../../missions/model/Mission';
import { ExpHelper } from '../../player/account/ExpHelper';
import { User as Account, type LevelPosition, type UserRecord } from '../../player/account/User';
import { SLOT_MAIN } from '../../player/store/slots';
import { registerSyncTable } from '../../player/sync/SyncAdapters';
import { vandrel } from '../../vandrel';
import { type AvailabilityRule, chooseRule, isOpenHere, isReached } from './availability';
import { countPublished, type PublishedLevels } from './episodePacks';
import { Level, type LevelOptions, type LevelType } from './Level';
import { reportEpisode } from './levelConversions';

declare module '../../player/sync/SyncAdapters' {
  interface SyncTables {
    users: SyncedUser;
  }
}

export type { UserRecord };

/** On the sync server. */
export interface SyncedUser {
  id?: string;
  gold?: number;
  soft?: number;
  registered?: number;
  visited?: number;
  /** Set by whoever knows the visit better than the device. */
  forcedVisited?: number;
  source?: string;
  channel?: string;
  progressCompare?: number;
  episode?: number;
  level?: number;
  progress?: number;
  exp?: number;
  cheater?: number | boolean;
  version?: string;
}

export interface RandomLevelOptions {
  /** The same one gives the same level. */
  seed?: number;
  tag?: string;
  type?: LevelType;
}

/** Earlier episodes are too easy for those who have played all. */
const FIRST_REPEATED_EPISODE = 5;
const LEAST_REPEATED_EPISODES = 3;
const SEED_STEP = 7237;

const isAmount = (value: unknown): value is number => Number.isFinite(value) && (value as number) >= 0;
const isText = (value: unknown): value is string => typeof value === 'string';
const isCount = (value: unknown): value is number => isAmount(value) && Number.isInteger(value);

/**
 * The player's way through the levels. Raises "changePhysicalLevel" and "recheckAvailable" with every level won,
 * "updateLeague" with every episode, and "userInfoChanged".
 *
 * The base constructor loads the record, so no field here may have an initial value.
 */
export class User extends Account {
  /** The level whose first start was reported last. */
  uniqueStartEvent?: string;
  private episodesAmount?: number;

  constructor(firstSession: boolean) {
    const { debugMode, availables } = vandrel.config;
    if (debugMode && !Object.keys(availables ?? {}).length) throw new Error('No availables config');
    super(firstSession);
    connector.platform.on('userIdChanged', (change) => this.onUserIdChanged(change));
    connector.player.on('changed', () => this.onUserInfoChanged());
    vandrel.settings.on('changedAvatar', () => this.onUserInfoChanged());
    vandrel.settings.on('changedNickname', () => this.onUserInfoChanged());
  }

  static CalcEpisodesAndLevelsAmount(importMode?: boolean): PublishedLevels {
    return countPublished(importMode);
  }

  static CalcEpisodesAmount(importMode?: boolean): number {
    return countPublished(importMode).amountEpisodes;
  }

  // What is stored

  override loadData(record: UserRecord): void {
    this.takePosition(readMapPosition());
    this.takePosition(record);
    this.uniqueStartEvent = record.uniqueStartEvent;
    this.migrateEpisode();
    super.loadData(record);
    if (this.isPassedAllPhysicalLevels()) this.reportAllPassed();
  }

  override getSaveInfo(): UserRecord {
    const { episode, level, progress } = this.currentPhysicalLevel;
    return { ...super.getSaveInfo(), episode, level, uniqueStartEvent: this.uniqueStartEvent, progress };
  }

  getInfo(): SyncedUser {
    const { gold, soft, registered, visited, channel, progressCompare, cheater } = this;
    return {
      id: connector.platform.getUserID(),
      gold,
      soft,
      registered,
      visited,
      source: connector.info.source,
      channel,
      progressCompare,
      ...this.currentPhysicalLevel,
      exp: ExpHelper.GetMainInstance().getExp(),
      cheater: cheater ? 1 : 0,
      version: vandrel.config.version,
    };
  }

  /** The server's copy. Whatever it lacks, or holds in another form, stays as it is on the device. */
  updateInfo(record: SyncedUser): void {
    this.firstSession = false;
    if (isAmount(record.visited)) this.lastVisited = record.visited;
    if (isAmount(record.forcedVisited)) this.visited = record.forcedVisited;
    this.takePosition(record);
    if (isAmount(record.exp)) ExpHelper.GetMainInstance().load(record.exp);
    if (isCount(record.gold)) this.gold = record.gold;
    if (isCount(record.soft)) this.soft = record.soft;
    if (isAmount(record.registered)) this.registered = record.registered;
    if (isAmount(record.progressCompare)) this.progressCompare = record.progressCompare;
    if (isText(record.channel)) this.channel = record.channel;
    if (shape.flag().fits(record.cheater)) this.cheater = record.cheater ? true : undefined;
    this.migrateEpisode();
    this.save(false);
    this.updateMetrics();
    this.trigger('updateCheater');
  }

  /** Runs on every position that was loaded. This game changes none. */
  migrateEpisode(): void {}

  private takePosition({ episode, level, progress }: Partial<LevelPosition>): void {
    const { currentPhysicalLevel: own } = this;
    this.currentPhysicalLevel = {
      episode: isCount(episode) ? episode : own.episode,
      level: isCount(level) && level < LEVELS_PER_EPISODE ? level : own.level,
      progress: isCount(progress) ? progress : own.progress,
    };
  }

  // How far the player is

  getHumanReadableNumber(): number {
    return humanReadableNumber(this.currentPhysicalLevel.episode, this.currentPhysicalLevel.level);
  }

  /** Goes on counting past the last episode. Other players see this one. */
  getVirtualLevel(): number {
    return this.getHumanReadableNumber() + this.currentPhysicalLevel.progress;
  }

  /** In halves of an episode. */
  getLevel(): number {
    return Math.floor(this.calcHalfEpisodes());
  }

  /** The part of the next half, of `getExpThreshold`. */
  getExp(): number {
    return Math.round((this.calcHalfEpisodes() % 1) * this.getExpThreshold());
  }

  getExpThreshold(): number {
    return LEVELS_PER_EPISODE;
  }

  private calcHalfEpisodes(): number {
    const { episode, level } = this.currentPhysicalLevel;
    return 2 * (episode + level / LEVELS_PER_EPISODE);
  }

  override checkAvailable(rule: AvailabilityRule = {}, options: { ignoreProgress?: boolean } = {}): boolean {
    const own = chooseRule(rule);
    return isOpenHere(own, this) && (Boolean(options.ignoreProgress) || isReached(own, this));
  }

  // Going on

  /** A regular level was won. */
  incPhysicalLevel(): void {
    const position = this.currentPhysicalLevel;
    if (this.isPlayingFakeLevels()) position.progress++;
    else if (++position.level === LEVELS_PER_EPISODE) {
      position.level = 0;
      this.incPhysicalEpisode();
    }
    this.trigger('recheckAvailable');
    this.trigger('changePhysicalLevel');
    this.save();
  }

  incPhysicalEpisode(): void {
    const episode = ++this.currentPhysicalLevel.episode;
    this.save();
    vandrel.metrics.logEvent(vandrelEvents.GENERAL.LEVEL_UP, { level: episode });
    if (this.isPassedAllPhysicalLevels()) this.reportAllPassed();
    reportEpisode(episode);
    this.trigger('updateLeague');
  }

  /** Only the last start is remembered: who goes to and fro between two levels starts both again. */
  isUniqueStart(episode: number | string, level: number, version?: number): boolean {
    const start = [episode, level, version].join('_');
    if (start === this.uniqueStartEvent) return false;
    this.uniqueStartEvent = start;
    this.save(false);
    return true;
  }

  private reportAllPassed(): void {
    vandrel.playSession.logEventOnce(vandrelEvents.PASS_ALL_LEVELS);
  }

  // The levels that there are

  getEpisodesAmount(): number {
    this.episodesAmount ??= User.CalcEpisodesAmount();
    return this.episodesAmount;
  }

  /** Every language has its own. */
  resetEpisodesAmount(): void {
    this.episodesAmount = undefined;
  }

  isPassedAllPhysicalLevels(): boolean {
    const amount = this.getEpisodesAmount();
    return amount > 0 && this.currentPhysicalLevel.episode >= amount;
  }

  /** One that hands out levels of its own. */
  getFakeLevelsMission(): Mission | undefined {
    // The player is there before the missions are.
    const missions = vandrel.missionManager?.getRunningMissions() ?? [];
    return missions.find(({ logic }) => logic?.getCurrentLevel);
  }

  /** Past the last episode the player meets earlier levels again. */
  isPlayingFakeLevels(): boolean {
    return this.isPassedAllPhysicalLevels() || this.getFakeLevelsMission() !== undefined;
  }

  getFakeLevelsRange(): { first: number; last: number } {
    // The current episode is still to be played on the map.
    const last = Math.max(1, Math.min(this.getEpisodesAmount(), this.currentPhysicalLevel.episode));
    const earliest = vandrel.config.type === 'blocks' ? 1 : FIRST_REPEATED_EPISODE;
    // Fewer would give the same boards over and over. The very first ones come again only while there are no others.
    return { first: Math.max(0, Math.min(earliest, last - LEAST_REPEATED_EPISODES)), last };
  }

  getRandomLevel({ seed = this.currentPhysicalLevel.progress, tag, type }: RandomLevelOptions = {}): Level {
    const random = PseudoRandom.GET('randomLevel');
    random.seed(SEED_STEP * seed);
    const { first, last } = this.getFakeLevelsRange();
    const options: LevelOptions = { type };
    const tagged = tag === undefined ? [] : Level.ListTagged(first, last, tag);
    if (tagged.length) return Level.CreateByNumber(tagged[random.random(0, tagged.length - 1)]!, options);
    const episode = random.random(first, last - 1);
    return new Level(episode, random.random(0, LEVELS_PER_EPISODE - 1), options);
  }

  getCurrentLevel(): Level {
    const ofMission = this.getFakeLevelsMission()?.logic?.getCurrentLevel?.();
    if (ofMission) return ofMission;
    const { episode, level } = this.currentPhysicalLevel;
    return this.isPassedAllPhysicalLevels() ? this.getRandomLevel() : new Level(episode, level);
  }

  // Who the player is

  getPlayerInfo(): { id?: string; name: string; avatar?: string; firstName: string; lastName: string } {
    const { id, firstName, lastName } = connector.player;
    const { settings } = vandrel;
    const name = settings.getNickname() || Messages.get('Friends.You');
    return { id, name, avatar: settings.getAvatar(), firstName, lastName };
  }

  onUserInfoChanged(): void {
    this.trigger('userInfoChanged');
  }

  onUserIdChanged({ oldId }: { oldId?: string }): void {
    this.idfa = undefined;
    this.save(false);
    vandrel.userIdsHistory.add(oldId);
    this.updateIDFA();
  }
}

/** The map keeps the position too, which saves it when the user record has lost it. */
function readMapPosition(): Partial<LevelPosition> {
  const slot = vandrel.dataSlots.getSlot(SLOT_MAIN);
  const episode = slot.read('stage', shape.countOrDigits(0));
  const level = slot.read('progress', shape.countOrDigits(0));
  return level < LEVELS_PER_EPISODE ? { episode, level } : { episode: episode + 1, level: 0 };
}

registerSyncTable('users', {
  blank: { gold: 0, soft: 0, episode: 0, level: 0, progress: 0, progressCompare: 0, exp: 0, cheater: 0 },
  getInfo: () => vandrel.user.getInfo(),
  updateInfo(record) {
    if (isRecord(record)) vandrel.user.updateInfo(record);
    vandrel.playButton?.update();
  },
});
