import type { Next } from '../../core/ActionPlayer';
import { addCleaner, runCleaners } from '../../core/cleaners';
import { PseudoRandom } from '../../core/PseudoRandom';
import { readAs, shape } from '../../core/shapes';
import type { Timeout } from '../../core/Timeouts';
import { isKnockoutGame } from '../../core/texts';
import { vandrelEvents } from '../../core/vandrelEvents';
import type { BonusLevelCounter } from '../../features/bonus_level';
import type { ScoreBar, ScoreBarInfo } from '../../features/score_bar/ScoreBar';
import { Score } from '../../hud/Score';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import { windowStep } from '../../scenes/focus/windowStep';
import { vandrel } from '../../vandrel';
import type { Level } from '../model/Level';
import type { LevelEntry } from '../model/LevelEntry';
import { BeforeOutcomeAction } from '../outcome/BeforeOutcomeAction';
import { OUTCOMES, type Outcome } from '../outcome/outcomes';
import { Boatswain } from './Boatswain';
import { Counter } from './Counter';
import { FPS } from './FPS';
import { GameRewards } from './GameRewards';
import { GameTimer } from './GameTimer';
import { type IntroAction, listIntroActions, needDifficultyHint, showDifficultyHint } from './introActions';
import { findLives } from './lives';
import type { GameOptions } from './roadToPlay';

/** An unfinished level. */
export interface LevelSave {
  rewards?: RewardRecord;
  score?: number;
  moves?: number;
  /** Seconds of play. */
  seconds?: number;
  /** Key of the puzzle that it belongs to. */
  puzzle_key?: string;
  hash?: number;
  /** Collected on a bonus level, and not paid yet. */
  bonusCoins?: number;
  /** Only in a snapshot. */
  scoreBar?: ScoreBarInfo;
  /** When the level was begun. */
  timeStart?: number;
  /** Nothing was played yet. */
  empty?: boolean;
}

const MESSAGE_DELAY = 200;
const MESSAGE_DURATION = 1600;
const PROGRESS = { VICTORY: 30, OTHER: 1 };
const PROLONGATION_MOVES = 5;

/** One running level: its save, its stages, what it will pay, and how it ends. The game's own rules derive from it. */
export abstract class GameBase extends GameRewards {
  static readonly OUTCOME_UNKNOWN = undefined;
  static readonly OUTCOME_VICTORY = OUTCOMES.VICTORY;
  static readonly OUTCOME_LOST = OUTCOMES.LOST;
  static readonly OUTCOME_GAVEUP = OUTCOMES.GAVEUP;
  static readonly MODE_REGULAR = 'regular';
  static readonly MODE_HIGHSCORE = 'highscore';

  readonly levelContent: LevelEntry;
  readonly savedGame: LevelSave;
  readonly score: Score;
  /** A word level counts none. */
  moves: number;
  /** In games that limit them. */
  leftMoves?: number;
  readonly timer: GameTimer;
  readonly counter = new Counter();
  /** What the level was started with. */
  readonly options: Required<GameOptions>;
  readonly afterStartActions: IntroAction[];
  readonly boatswain: Boatswain;
  scoreBar?: ScoreBar;
  bonusLevelCounter?: BonusLevelCounter;
  outcome?: Outcome;
  /** The player has made a first attempt. */
  began = false;
  stopped = false;
  introPlaying = false;

  constructor(level: Level, options: GameOptions = {}) {
    super(level);
    this.options = { afterStartActions: [], boostersBefore: {}, ...options };
    const { Game, flyingAd } = vandrel;
    (Game as { currentGame?: GameBase }).currentGame = this;
    this.levelContent = level.content;
    this.savedGame = this.chooseSave();
    this.score = new Score(readAs(shape.count(0), this.savedGame.score));
    this.moves = readAs(shape.count(0), this.savedGame.moves);
    this.timer = new GameTimer(this);
    this.afterStartActions = this.options.afterStartActions;
    this.setupRewards(this.savedGame.rewards);
    // Every player meets the same tutorial.
    if (this.levelWithTutorial()) PseudoRandom.GET().seed(level.getHumanReadableNumber() - 1);
    else PseudoRandom.GET().randomSeed();
    if (this.needAddFlyingAd()) flyingAd?.setGame();
    this.boatswain = new Boatswain(level);
    // The intro turns it on.
    this.counter.turnOff();
    this.registerStages();
    this.setupCounters();
    this.takeLife();
  }

  private registerStages(): void {
    const { counter } = this;
    const { availableMove, tutorial } = vandrel;
    counter.registerStage(-2, () => this.begin());
    counter.registerStage(-1, () => availableMove.pause('game'));
    counter.registerStage(1000, () => this.checkOutcome());
    counter.registerStage(1001, () => availableMove.resume('game'));
    counter.registerStage(10000, () => tutorial.startNextStep());
    counter.registerStage(10001, () => this.startTutorial());
  }

  private setupCounters(): void {
    if (!this.level.isBonus()) {
      if (vandrel.ScoreBar.isAvailable()) this.scoreBar = new vandrel.ScoreBar(this, this.savedGame.scoreBar);
      return;
    }
    this.bonusLevelCounter = new vandrel.BonusLevelCounter();
    // Their cells are open and will not give them again.
    this.bonusLevelCounter.addCoins(readAs(shape.count(0), this.savedGame.bonusCoins));
  }

  // What the game's own rules say

  /** What a level that begins anew takes over from the save of its former puzzle. */
  protected abstract keepValue(save: LevelSave): LevelSave;
  /** Ends what the finger is doing when the level ends. */
  abstract cancelInput(): void;
  abstract removeSave(): void;

  /** What is kept of the level, if anything is. */
  protected loadSave(): LevelSave | undefined {
    return undefined;
  }
  protected getInitialInfo(): LevelSave {
    return {};
  }
  showScreen(done: Next, _silent?: boolean): void {
    done();
  }
  showStartGameMessage(done: Next, _silent?: boolean): void {
    if (this.level.isHard()) this.showMessage('message.hardLevel', done);
    else done();
  }
  getDailyCupStars(): number {
    return 1;
  }
  getMode(): string {
    return GameBase.MODE_REGULAR;
  }
  needAddFlyingAd(): boolean {
    return true;
  }
  getPercentOfCompletion(): number {
    return 0;
  }
  /** Whether leaving has a price. No word gives a level one. */
  hasBegan(): boolean {
    return this.hasDanger() || this.moves > 0 || this.getPercentOfCompletion() > 0;
  }
  shouldSkipVictoryWindow(): boolean {
    return Boolean(this.levelContent.skipVictoryWindow);
  }
  /** For games that pay for what is left of their moves, before the window. */
  needBonusByLeftMoves(): boolean {
    return false;
  }
  bonusByLeftMoves(done: Next): void {
    this.animateBonus(done);
  }
  /** Only shows what has been paid: the player may skip it. */
  animateBonus(done: Next): void {
    done();
  }
  /** So many more a player would get who goes on after a loss. */
  getProlongationMoves(): number {
    return PROLONGATION_MOVES;
  }
  /** The object pools are empty, and the scene is about to draw. */
  initPool(): void {}
  /** For a level with a lesson that is no scenario of the tutorial runner. */
  displayTutorial(done: Next): void {
    done();
  }
  /** The coins of a bonus level are paid beside the other rewards. */
  needBonusReward(): boolean {
    return this.bonusLevelCounter !== undefined;
  }

  // The save

  getInfo(): LevelSave {
    const { rewards, score, levelContent, level, bonusLevelCounter } = this;
    return {
      rewards,
      score: score.getPoints(),
      puzzle_key: levelContent.puzzle_key,
      hash: level.hash,
      bonusCoins: bonusLevelCounter?.getCoins(),
    };
  }

  loadFromSnapshot(): LevelSave | undefined {
    const save = vandrel.loadedSnapshot?.games;
    return save && save.episode === this.level.episodeNo && save.level === this.level.levelNo
      ? save
      : undefined;
  }

  private chooseSave(): LevelSave {
    const snapshot = this.loadFromSnapshot();
    if (snapshot) return snapshot;
    const save = this.loadSave();
    if (save && this.isSaveValid(save)) return save;
    return { ...this.getInitialInfo(), ...(save && this.keepValue(save)) };
  }

  /** The same place may hold another puzzle now: a new version, or the one of another language. */
  protected isSaveValid({ puzzle_key, hash }: LevelSave): boolean {
    const { levelContent, level } = this;
    if (levelContent.puzzle_key) return levelContent.puzzle_key === puzzle_key;
    return hash === undefined || hash === level.hash;
  }

  // The way in

  listIntroActions(): IntroAction[] {
    return listIntroActions(this);
  }

  gameplayStartIntroAction(next: Next): void {
    this.gameplayStart();
    next();
  }
  gameplayStart(): void {
    const number = this.level.getHumanReadableNumber();
    connector.platform.gameplayStart(number);
    addCleaner(this, () => connector.platform.gameplayStop(number));
  }
  incCounter(next: Next): void {
    if (!vandrel.config.editorMode) this.counter.turnOn();
    this.counter.inc();
    next();
  }
  startBoosters(next: Next): void {
    for (const booster of vandrel.boosters.listBoosters()) booster.onGameStarted();
    next();
  }
  showDifficultyHint(next: Next): void {
    if (this.needDifficultyHint()) showDifficultyHint(this);
    next();
  }
  restoreProgressUpdate(next: Next): void {
    vandrel.restoreProgress.update();
    next();
  }
  runBeforeStartActions(next: Next): void {
    this.trigger('beforeStartActions');
    next();
  }
  decCounter(next: Next): void {
    this.counter.dec();
    vandrel.userStatus.reportUserAction();
    next();
  }
  /** It takes a focus of its own, and the next step waits for its end. */
  startIntroTutorial(next: Next): void {
    vandrel.tutorial.startScenario();
    next();
  }
  startOldTutorial(next: Next): void {
    if (this.levelWithTutorial()) this.displayTutorial(next);
    else next();
  }
  runAfterStartActions(next: Next, silent?: boolean): void {
    if (this.level.isRegular()) FPS.active.run();
    vandrel.focusManager.compound(next, silent ? [] : this.afterStartActions);
  }

  levelWithTutorial(): boolean {
    const { level, levelContent } = this;
    if (!levelContent.tutorial || vandrel.config.editorMode || isKnockoutGame()) return false;
    return level.isBonusWorldLevel() || (level.isRegular() && !vandrel.user.isPlayingFakeLevels());
  }

  needDifficultyHint(): boolean {
    return needDifficultyHint(this);
  }

  /** The share of players who finish a level. It falls slowly from level to level, and is the same for everybody. */
  calcCompletePercent(number: number): number {
    const random = PseudoRandom.GET('secondary');
    random.seed(number);
    const trend = 100 * Math.exp(-0.0005 * number) * (0.1 * Math.cos(0.075 * number) + 0.85);
    return Math.round(10 * (trend + random.random(0, 5))) / 10;
  }

  startTutorial(): void {
    const { tutorial, focusManager } = vandrel;
    if (!tutorial.isActive() && !focusManager.isFocused()) tutorial.startScenario();
  }

  begin(force?: boolean): void {
    if (this.began || !(force || this.hasBegan())) return;
    this.began = true;
    const { level } = this;
    const { episodeNo, levelNo, version } = level;
    const counts = level.isRegular() || level.isBonusWorldLevel();
    if (counts && vandrel.user.isUniqueStart(episodeNo, levelNo, version)) {
      vandrel.metrics.logEvent(vandrelEvents.STATS.UNIQUE_START, this.getLevelStatsParams());
    }
    vandrel.centerHint.finishCenterHint();
  }

  getLevelStatsParams(): Record<string, unknown> {
    const { hash, version, missionTag } = this.level;
    return { hash, levelVersion: version, mission: missionTag };
  }

  showMessage(key: string, done: Next): void {
    vandrel.timeouts.setTimeout(() => this.trigger('showMessage', key), MESSAGE_DELAY);
    vandrel.timeouts.setTimeout(done, MESSAGE_DURATION);
  }

  /** Game time; nothing happens when the level has stopped by then. */
  setTimeout(callback: () => void, ms: number): Timeout {
    return vandrel.timeouts.setTimeout(() => {
      if (!this.stopped) callback();
    }, ms);
  }

  // The race for points

  calcScoreBarGoal(stage: number): number {
    return 100 + 100 * stage;
  }

  runScoreBarReward(): void {
    if (!this.outcome && this.scoreBar?.isStageCompleted()) this.scoreBar.nextStage();
  }

  // Lives

  useLives(): typeof vandrel.lives {
    return findLives(this.level);
  }

  takeLife(silent?: boolean): void {
    this.useLives()?.take(silent);
  }

  /** Only a lost level keeps it. */
  giveLife(): void {
    this.useLives()?.give(1, 'level');
  }

  // The end

  win(): void {
    this.setOutcome(OUTCOMES.VICTORY);
  }
  lose(): void {
    this.setOutcome(OUTCOMES.LOST);
  }
  giveUp(): void {
    this.setOutcome(OUTCOMES.GAVEUP);
  }

  setOutcome(outcome: Outcome): void {
    if (this.outcome) return;
    this.outcome = outcome;
    vandrel.notification.forgetWaiting();
    const isVictory = outcome === OUTCOMES.VICTORY;
    vandrel.user.incProgressCompare(isVictory ? PROGRESS.VICTORY : PROGRESS.OTHER);
    if (vandrel.config.debugMode) console.log(`OUTCOME: ${outcome}`);
    BeforeOutcomeAction(this);
    this.trigger('outcome', outcome);
    this.counter.trigger();
  }

  /** The last window of the level has to close before the outcome shows. */
  checkOutcome(): void {
    if (this.outcome && !vandrel.focusManager.isFocused()) this.trigger('haveOutcome', this.outcome);
  }

  /** The level can be left and waits as it is. The clock of a bonus level does not wait. */
  stillNoPenalty(): boolean {
    return !this.outcome && !this.level.isBonus() && !this.hasBegan();
  }

  /** A bonus level pays what was collected. Only who would lose the level by it is asked. */
  leave(done: Next): void {
    if (this.outcome) done();
    else if (this.stillNoPenalty()) {
      done();
      this.giveUp();
    } else if (this.level.isBonus()) {
      done();
      this.win();
    } else windowStep(() => new vandrel.ConfirmExitWindow({ action: () => this.lose() }))(done);
  }

  /** Both the end of the level and the end of its scene come here. */
  stop(): void {
    if (this.stopped) return;
    this.stopped = true;
    const { userStatus, menuBar, exclamation, flyingAd } = vandrel;
    this.counter.turnOff();
    this.timer.stop();
    FPS.active.stop();
    runCleaners(this);
    userStatus.destructor();
    menuBar.stopItems();
    exclamation.remove();
    flyingAd?.onGameStop();
    this.trigger('stop');
    this.purge();
  }
}
