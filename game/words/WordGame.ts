import type { Next } from '../core/ActionPlayer';
import { parseInterval } from '../core/intervals';
import { MISSION_TYPES } from '../core/missionTypes';
import { PseudoRandom } from '../core/PseudoRandom';
import { registerPlacement, TRIGGERS } from '../core/placements';
import { readAs, shape } from '../core/shapes';
import { CountDown } from '../hud/timers/CountDown';
import { Boosters } from '../levels/boosters/Boosters';
import { GameBase, type LevelSave } from '../levels/game/GameBase';
import type { GameOptions } from '../levels/game/roadToPlay';
import type { Level } from '../levels/model/Level';
import type { Cell } from '../levels/model/LevelEntry';
import { OUTCOMES } from '../levels/outcome/outcomes';
import { bringNear } from '../scenes/windows/bringNear';
import { vandrel } from '../vandrel';
import { BOARD_COIN, Board } from './board/Board';
import type { HintBooster } from './boosters/HintBooster';
import { HintNotification, type LevelCompetition } from './boosters/HintNotification';
import type { OpenLetterBooster } from './boosters/OpenLetterBooster';
import { CupSaver, GameSaver } from './GameSaver';
import { announceWord, Extra, readExtraDictionary } from './jar/Extra';
import { STATUSES, type Status } from './statuses';
import { Current } from './wheel/Current';
import { KEYPAD_FOCUS, Keypad, type KeypadInfo } from './wheel/Keypad';
import type { KeypadLetter } from './wheel/KeypadLetter';

export interface WordSave extends LevelSave {
  language?: string;
  words?: string[];
  extra?: string[];
  /** Open cells that no word explains. */
  hints?: Cell[];
  /** Cells that a booster was still opening. */
  promised?: Cell[];
  /** Only in a snapshot. */
  keypad?: KeypadInfo;
}

/** Words in a row that are worth a cheer. */
const STREAK = 2;

/** A crossword level: judges what the wheel sends, and wins when the board is complete. */
export class WordGame extends GameBase {
  static readonly STATUSES = STATUSES;
  static readonly BOARD_COIN = BOARD_COIN;
  static readonly BONUS_LEVEL_DURATION = '2 minutes';
  /** The running level, or the one that has just ended. */
  static currentGame?: WordGame;

  declare readonly savedGame: WordSave;
  /** Language of the puzzle: the setting may change while it runs. */
  readonly language = vandrel.settings.language;
  readonly board: Board;
  readonly keypad: Keypad;
  readonly extra: Extra;
  readonly current: Current;
  readonly hintBooster?: HintBooster;
  readonly openLetterBooster?: OpenLetterBooster;
  readonly hintNotification: HintNotification;
  /** Only a level that is played as a race has one. */
  competition?: LevelCompetition;
  /** Wins a bonus level when it ends. */
  readonly bonusTimer?: CountDown;
  readonly kingsCupMission?: object;
  readonly lightingRushMission?: object;
  /** The last verdict, until the stages have run. */
  status?: Status;
  streakCounter = 0;
  needShowExclamation = false;
  lastWordFound = false;
  private readonly ownerNumber = this.getSaver().ownerNumber;

  constructor(level: Level, options?: GameOptions) {
    super(level, options);
    const { savedGame, levelContent } = this;
    const { boosters, missionManager } = vandrel;
    if (this.countsForMissions()) {
      const kingsCup = missionManager.findRunningMission(MISSION_TYPES.TYPE_KINGSCUP);
      const lightningRush = missionManager.findRunningMission(MISSION_TYPES.TYPE_LIGHTNING_RUSH);
      if (kingsCup?.logic.isUnlocked()) this.kingsCupMission = kingsCup;
      if (lightningRush?.logic.isActiveState()) this.lightingRushMission = lightningRush;
    }
    this.registerWordStages();
    this.hintBooster = boosters.getBoosterById(Boosters.TYPE_HINT);
    this.openLetterBooster = boosters.getBoosterById(Boosters.TYPE_OPEN_LETTER);
    this.hintNotification = new HintNotification(this);
    const { words, hints, promised } = savedGame;
    this.board = new Board(this, readWords(words), readCells(hints), readCells(promised));
    this.keypad = new Keypad(this, savedGame.keypad);
    this.keypad.on('attempt', (letters: KeypadLetter[]) => this.onAttempt(letters));
    this.extra = new Extra(readExtraDictionary() ?? levelContent.extra, readWords(savedGame.extra));
    this.extra.onChangedListener = () => this.storeSave();
    this.current = new Current(this.keypad);
    if (savedGame.empty || !savedGame.timeStart) this.storeSave();
    if (this.kingsCupMission && vandrel.config.features.includes('kingscup_board'))
      new vandrel.KingsCupButterfly();
    if (!this.needAddBonusTimer()) return;
    const onFinish = () => this.win();
    this.bonusTimer = new CountDown(parseInterval(WordGame.BONUS_LEVEL_DURATION), { onFinish });
  }

  private registerWordStages(): void {
    const { counter } = this;
    counter.registerStage(100, () => this.discoverOpened());
    counter.registerStage(110, () => this.saveStable());
    counter.registerStage(200, () => this.showExclamation());
    counter.registerStage(800, () => this.checkComplete());
    counter.registerStage(801, () => this.checkOneWordLeft());
    counter.registerStage(900, () => this.showInterstitial());
    if (this.scoreBar) counter.registerStage(901, () => this.runScoreBarReward());
    counter.registerStage(2000, () => this.resetStatus());
  }

  private countsForMissions(): boolean {
    return this.level.isRegular() && !this.level.isBonus() && !this.level.isDanger();
  }

  // The save

  private getSaver(): typeof GameSaver {
    return this.level.isDailyCup() ? CupSaver : GameSaver;
  }

  protected override loadSave(): WordSave | undefined {
    const { episodeNo, levelNo } = this.level;
    const save = this.getSaver().load<WordSave>(episodeNo, levelNo, vandrel.settings.language);
    return save && Object.keys(save).length ? save : undefined;
  }

  protected override getInitialInfo(): WordSave {
    return { words: [], extra: [], hints: [], timeStart: Date.now(), empty: true };
  }

  /** A new pack has another board here: it begins closed, but with all that the old one had earned and cost. */
  protected override keepValue({ language, rewards, bonusCoins, hints, promised }: WordSave): WordSave {
    // The puzzle of another language goes on where it was left.
    if (language && language !== vandrel.settings.language) return {};
    const { words, field = words, opened = [] } = this.levelContent;
    const cells = field.flatMap((letters, row) =>
      [...letters].flatMap((letter, column): Cell[] => (letter === Board.EMPTY ? [] : [[row, column]])),
    );
    const bought = readCells(hints).length + readCells(promised).length - opened.length;
    const step = Math.max(2, Math.ceil(cells.length / Math.max(1, bought)));
    const given = cells.filter((_, place) => place % step === 0).slice(0, Math.max(0, bought));
    return { rewards, bonusCoins, promised: given };
  }

  override getInfo(): WordSave {
    const { board, extra, timer } = this;
    return {
      ...super.getInfo(),
      language: this.language,
      words: board.getAllFoundWords(),
      hints: board.calcHints(),
      promised: board.listPromised(),
      extra: extra.getAllFoundWords(),
      timeStart: timer.getStartTime(),
    };
  }

  storeSave(): void {
    const saver = this.getSaver();
    if (this.ownerNumber !== saver.ownerNumber) return;
    saver.save(this.getInfo(), this.level.episodeNo, this.level.levelNo);
  }

  override removeSave(): void {
    this.getSaver().remove(this.level.episodeNo, this.level.levelNo);
  }

  /** A bonus level pays at its end what its cells have given, also those of the languages that were left. */
  override addBasicReward(): void {
    super.addBasicReward();
    const { episodeNo, levelNo } = this.level;
    const coins = this.getSaver()
      .listOthers(episodeNo, levelNo, this.language)
      .reduce((sum, { bonusCoins }) => sum + readAs(shape.count(0), bonusCoins), 0);
    if (!coins) return;
    if (this.bonusLevelCounter) this.bonusLevelCounter.addCoins(coins);
    else this.addHardReward(coins);
  }

  override addMissionReward(missionType: number | string, amount: number): void {
    super.addMissionReward(missionType, amount);
    this.saveStable();
  }

  // Judging

  /** What the wheel sends, or a word that is open already. */
  onAttempt(attempt: readonly KeypadLetter[] | string): void {
    const { keypad, current, board, extra } = this;
    const isText = typeof attempt === 'string';
    const word = isText ? attempt : keypad.combineWord(attempt);
    this.begin(true);
    const status = this.analyze(word);
    keypad.status(status);
    current.status(status, word);
    this.streakCounter = status === STATUSES.BOARD ? this.streakCounter + 1 : 0;
    if (status === STATUSES.BOARD) this.discover(word, isText ? [] : attempt);
    if (status === STATUSES.BOARD_FOUND) board.alreadyDiscovered(word);
    if (status === STATUSES.EXTRA) extra.discover(word);
    if (status === STATUSES.EXTRA_FOUND) extra.wordFound(word);
    if (status === STATUSES.WRONG) this.trigger('WrongWord_Booster');
    if (status === STATUSES.BOARD || status === STATUSES.EXTRA) vandrel.userStatus.reportUserAction();
    this.status = status;
  }

  analyze(word: string): Status {
    const { board, extra } = this;
    if (word.length < this.getMinWordLength()) return STATUSES.SHORT;
    if (board.contains(word)) return board.analyze(word);
    // The tutorial wants its own word.
    if (extra.contains(word) && !vandrel.tutorial.isActive()) return extra.analyze(word);
    return STATUSES.WRONG;
  }

  getMinWordLength(): number {
    return Math.min(...this.levelContent.words.map((word) => word.length));
  }

  discover(word: string, letters?: readonly KeypadLetter[]): void {
    announceWord(word);
    this.board.discover(word, letters);
    this.keypad.markDiscovered(word);
    this.trigger('openWord');
    // The coins on its cells are already the player's, so the cells must not come back closed.
    this.saveStable();
    if (this.streakCounter >= STREAK) {
      this.needShowExclamation = true;
      this.streakCounter = 0;
    }
    vandrel.tutorial.trigger('discover_word');
  }

  // Stages

  discoverOpened(): void {
    const word = this.board.findNewlyOpenedWord();
    if (word !== undefined) this.onAttempt(word);
  }

  /** A level that is left goes on later. One that is won has no save any more, and must not get a new one. */
  saveStable(): void {
    if (this.outcome !== OUTCOMES.VICTORY) this.storeSave();
  }

  showExclamation(): void {
    if (!this.needShowExclamation || this.board.isComplete()) return;
    this.needShowExclamation = false;
    const { exclamation } = vandrel;
    exclamation.show(PseudoRandom.GET().choose(exclamation.getCongratulations())!);
  }

  checkComplete(): void {
    if (this.board.isComplete()) this.win();
  }

  checkOneWordLeft(): void {
    const left = this.board.getUndiscoveredWords();
    if (this.lastWordFound || left.length !== 1) return;
    this.lastWordFound = true;
    bringNear(['victory_window', 'fireworks']);
    this.board.trigger('lastWord', this.board.listWordIndexes(left[0]!));
  }

  showInterstitial(): void {
    if (this.status !== STATUSES.WRONG || this.level.isBonus()) return;
    const ad = { limit: 'interstitial', placement: 'inter_inactive' };
    const action = (next: Next) => vandrel.rewardedAdsManager.showInterstitial(ad, next);
    vandrel.focusManager.display({ focus: 'showInterstitialWrong', action });
  }

  resetStatus(): void {
    this.status = undefined;
  }

  // On the screen

  override showScreen(done: Next, silent?: boolean): void {
    // The board goes on at once, and what follows looks for places that the wheel leaves free.
    this.keypad.showUp(undefined, silent);
    this.board.showUp(done, silent);
  }

  override showStartGameMessage(done: Next, silent?: boolean): void {
    const { level } = this;
    const kind = level.isHard() ? 'hard' : level.isTricky() ? 'tricky' : undefined;
    if (kind && !silent) this.showMessage(`message.${kind}Level`, done);
    else done();
  }

  /** A bonus level ends by the clock. */
  needAddBonusTimer(): boolean {
    return this.level.isBonus();
  }

  /** The clock of a bonus level stands in its place. */
  override needAddFlyingAd(): boolean {
    return !this.needAddBonusTimer();
  }

  /** For a race that many play on the same board. */
  totalItemsToSolve(): number {
    return this.board.countTotalWords();
  }

  override getDailyCupStars(): number {
    return this.extra.getAllFoundWords().length + this.board.countDiscoveredWords();
  }

  override cancelInput(): void {
    if (this.openLetterBooster?.isActive()) this.openLetterBooster.cancel();
    // While the finger is down, the focus of its drag lies on top.
    if (vandrel.focusManager.findFocus(KEYPAD_FOCUS)) this.keypad.cancel();
  }

  override stop(): void {
    if (this.stopped) return;
    vandrel.competitionStatistics.onGameStop(this);
    this.keypad.stop();
    this.hintNotification.stop();
    this.current.clear();
    for (const booster of vandrel.boosters.listBoosters()) booster.clear();
    this.bonusTimer?.stop();
    super.stop();
  }
}

/** A save may be older than these rules, or damaged: it must not keep the level from opening. */
function readWords(words: unknown): string[] {
  if (!Array.isArray(words)) return [];
  return words.filter((word) => typeof word === 'string').map((word) => word.toLowerCase());
}

function readCells(cells: unknown): Cell[] {
  return Array.isArray(cells) ? cells.filter((cell) => Array.isArray(cell) && cell.length === 2) : [];
}

/** Stages of the level that waited for a window to close. */
registerPlacement('triggerGameCounter', {
  type: TRIGGERS.FREE_FOCUS_GAME,
  filter: () => WordGame.currentGame,
  action: () => WordGame.currentGame!.counter.trigger(),
});
