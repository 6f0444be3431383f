import type { EpisodeMeta } from '../../bundles/manifest';
import type { Next } from '../../core/ActionPlayer';
import { humanReadableNumber, LEVELS_PER_EPISODE } from '../../core/texts';
import { levels, vandrel } from '../../vandrel';
import { isEnoughLives, openLivesShop } from '../game/lives';
import { type GameOptions, openGameScene, type PlayWish, wantsToPlay } from '../game/roadToPlay';
import { countPublished, type EpisodeId, findEpisodeMeta, getPackName, readLevel } from './episodePacks';
import { hashContent } from './hashContent';
import type { LevelEntry } from './LevelEntry';

/** Where a level is played, not how it is built. */
export const LevelTypes = {
  REGULAR: 'regular',
  BONUSROUNDS: 'bonusrounds',
  EDITOR: 'editor',
  DAILYCUP: 'dailycup',
  HIGHSCORE_MODE: 'score_mode',
  BONUS_WORLD: 'bonus_world',
  ADS: 'ads',
  PROMO: 'promo',
  SCREENSHOTS: 'screenshots',
  PLAYABLE_ADS: 'playable_ads',
  WEEKLY_TOURNAMENT: 'weekly_tournament',
} as const;
export type LevelType = (typeof LevelTypes)[keyof typeof LevelTypes];
export const LevelTypeValues: ReadonlySet<unknown> = new Set(Object.values(LevelTypes));
const ADS_TYPES: readonly LevelType[] = [LevelTypes.ADS, LevelTypes.PROMO, LevelTypes.SCREENSHOTS];

export type LevelTag = 'hard' | 'superhard' | 'tricky' | 'bonus' | 'rules';
type LevelMeta = EpisodeMeta['levels'][number];

export interface LevelOptions {
  type?: LevelType;
}

/** A place in the sequence of levels. It knows its kind at once, and its puzzle when the episode's pack is loaded. */
export class Level {
  static readonly LEVELS_PER_EPISODE = LEVELS_PER_EPISODE;
  static readonly TAGS = {
    HARD: 'hard',
    SUPERHARD: 'superhard',
    TRICKY: 'tricky',
    BONUS: 'bonus',
    RULES: 'rules',
  } as const;
  /** States of its button on the map. */
  static readonly TYPE_PASSED = 0;
  static readonly TYPE_CURRENT = 1;
  static readonly TYPE_NOTPASSED = 2;

  static readonly BundleId = getPackName;
  static readonly CalcHash = hashContent;
  static readonly WantsToPlay = wantsToPlay;
  static readonly IsEnoughLives = isEnoughLives;
  static readonly OpenLivesShop = openLivesShop;

  readonly levelType: LevelType;
  readonly meta: LevelMeta;
  content!: LevelEntry;
  hash?: number;
  version?: number;
  /** Tag of the mission that gave the level out; for the statistics. */
  missionTag?: string;

  constructor(
    readonly episodeNo: EpisodeId,
    readonly levelNo: number,
    options: LevelOptions = {},
  ) {
    const episode = findEpisodeMeta(episodeNo);
    if (!episode) throw new Error(`This build has no pack "${getPackName(episodeNo)}"`);
    this.levelType = options.type ?? Level.CalcLevelType(episodeNo);
    this.meta = { ...episode.levels[levelNo] };
  }

  /** By its number from 0. Past the last episode each number stands for one of the levels that there are. */
  static CreateByNumber(number: number, options?: LevelOptions): Level {
    const episode = Math.floor(number / LEVELS_PER_EPISODE);
    const { amountEpisodes } = countPublished();
    if (episode < amountEpisodes) return new Level(episode, number % LEVELS_PER_EPISODE, options);
    const seed = number - LEVELS_PER_EPISODE * amountEpisodes;
    return levels.user.getRandomLevel({ seed, ...options });
  }

  /** Numbers of the levels with this tag, from one episode to before the other. */
  static ListTagged(first: number, end: number, tag: string): number[] {
    const numbers: number[] = [];
    for (let episode = first; episode < end; episode++) {
      for (const [index, meta] of (findEpisodeMeta(episode)?.levels ?? []).entries()) {
        if (meta.tag === tag) numbers.push(episode * LEVELS_PER_EPISODE + index);
      }
    }
    return numbers;
  }

  /** A special pack is named after the type of its levels. */
  static CalcLevelType(episode: EpisodeId): LevelType {
    return LevelTypeValues.has(episode) ? (episode as LevelType) : LevelTypes.REGULAR;
  }

  static GetCurrentLevel(): Level {
    return levels.user.getCurrentLevel();
  }

  static IsHardTag(tag?: string): boolean {
    return tag === Level.TAGS.HARD || tag === Level.TAGS.SUPERHARD;
  }

  bundleId(): string {
    return getPackName(this.episodeNo);
  }
  /** Pictures that only this level shows. */
  getImageBundle(): string | undefined {
    return this.meta.bundleName;
  }
  getHumanReadableNumber(): number {
    return humanReadableNumber(this.episodeNo, this.levelNo);
  }

  // Its kind

  isRegular(): boolean {
    return this.levelType === LevelTypes.REGULAR;
  }
  isDailyCup(): boolean {
    return this.levelType === LevelTypes.DAILYCUP;
  }
  isBonusRound(): boolean {
    return this.levelType === LevelTypes.BONUSROUNDS;
  }
  isBonusWorldLevel(): boolean {
    return this.levelType === LevelTypes.BONUS_WORLD;
  }
  isAdsLevel(): boolean {
    return ADS_TYPES.includes(this.levelType);
  }
  isWeeklyTournamentLevel(): boolean {
    return this.levelType === LevelTypes.WEEKLY_TOURNAMENT;
  }
  getTag(): LevelTag | undefined {
    return this.meta.tag;
  }
  isHard(): boolean {
    return Level.IsHardTag(this.getTag());
  }
  isSuperHard(): boolean {
    return this.getTag() === Level.TAGS.SUPERHARD;
  }
  isTricky(): boolean {
    return this.getTag() === Level.TAGS.TRICKY;
  }
  /** Pays more, and is lost by leaving it. */
  isDanger(): boolean {
    return this.isTricky() && vandrel.config.features.includes('danger');
  }

  isBonus(): boolean {
    return this.getTag() === Level.TAGS.BONUS;
  }
  /** Its row in reward tables; none for a plain level. */
  getRewardTag(): LevelTag | undefined {
    return this.isSuperHard() ? Level.TAGS.HARD : this.getTag();
  }

  setMissionTag(tag: string): void {
    this.missionTag = tag;
  }
  getMissionTag(): string | undefined {
    return this.missionTag;
  }

  // Playing it

  /** Once the pack is loaded. */
  setupContent(): void {
    this.content = readLevel(this.episodeNo, this.levelNo);
    this.hash = hashContent(this.content);
    this.version = this.content.version;
  }

  onPressed(): void {
    const action = (next: Next) => wantsToPlay(next, { level: this });
    vandrel.focusManager.display({ focus: 'LevelPressedPlay', action });
  }

  play(done: Next, gameOptions?: GameOptions): void {
    openGameScene(this, done, gameOptions);
  }

  getStartWindowOptions(): PlayWish {
    return this.isDanger() ? { level: this, danger: true } : { level: this };
  }

  clone(): Level {
    return Object.assign(Object.create(Level.prototype) as Level, this);
  }
}
