import { vi } from 'vitest';
import type { Timeout } from '../../core/Timeouts';
import { SaveFinalResultsAction } from '../../levels/outcome/SaveFinalResultsAction';
import { RewardsList } from '../../player/rewards/RewardsList';
import { createStore } from '../../player/testing/createStore';
import type { Start } from '../../player/testing/startPlayer';
import { levels, vandrel } from '../../vandrel';
import type { OpenLetterOptions } from '../board/Board';
import { WordGame } from '../WordGame';
import { type GameStart, pass, startGame } from './startGame';

type Callback = () => void;

const FLIGHT = 600;
const VERDICT = 1100;

/** A new player, who plays through the wheel in the place of screen and finger. */
export class Player {
  readonly device = createStore();
  start!: Start;
  game!: WordGame;

  constructor(given?: Partial<GameStart>) {
    this.restarts(given);
  }

  /** The app was killed: whatever had not reached the device is lost. */
  restarts(given?: Partial<GameStart>): void {
    vi.clearAllTimers();
    this.start = startGame(this.device, given);
  }

  get place(): string {
    const { episode, level, progress } = vandrel.user.currentPhysicalLevel;
    return [episode, level, progress].join('.');
  }

  isAt(episode: number, level: number, progress = 0): void {
    vandrel.user.currentPhysicalLevel = { episode, level, progress };
    vandrel.user.save();
  }

  /** The level that comes next, or the one that was left. */
  opens(level = levels.user.getCurrentLevel()): WordGame {
    level.setupContent();
    this.game = new WordGame(level);
    levels.cookieJar.setShouldRewardInCurrentLevel(true);
    this.showScreen();
    this.game.once('haveOutcome', () => this.finish());
    const actions = this.game.listIntroActions();
    vandrel.focusManager.display({ focus: 'Scene.intro', actions });
    pass(2000);
    return this.game;
  }

  /** Across the letters of the word, and waits until nothing moves. */
  joins(...words: string[]): void {
    for (const word of words) {
      this.swipes(word);
      pass(VERDICT + FLIGHT);
    }
  }

  swipes(word: string): boolean {
    const { keypad } = this.game;
    const letters = keypad.findWordIndexes(word);
    if (letters.length !== word.length) throw new Error(`The wheel does not spell "${word}"`);
    if (!keypad.touchBegan(letters[0])) return false;
    keypad.swipe();
    for (const letter of letters) keypad.letterTouched(letter);
    keypad.touchEnded();
    return true;
  }

  solves(): void {
    this.joins(...this.game.board.getUndiscoveredWords());
    pass(1000);
  }

  /** The end of a level, without its windows. */
  private finish(): void {
    const { game } = this;
    const pay = (next: Callback) => {
      const hasWindow = game.outcome === WordGame.OUTCOME_VICTORY && !game.shouldSkipVictoryWindow();
      if (hasWindow) new RewardsList(game.rewards, { event: 'level_complete' }).receiveRewards();
      next();
    };
    const actions = [
      (next: Callback) => {
        game.stop();
        SaveFinalResultsAction(game, next);
      },
      pay,
    ];
    vandrel.focusManager.display({ focus: 'ChangeOutcome', actions });
  }

  private showScreen(): void {
    const { board, current } = this.game;
    board.on('showUp', (fill: Callback) => fill());
    board.on('openLetter', (_row: number, _column: number, { silent }: OpenLetterOptions, done: Callback) => {
      if (silent) done();
      else vandrel.timeouts.setTimeout(done, FLIGHT);
    });
    let verdict: Timeout | undefined;
    const animate = (ms: number) => (_picture: unknown, done: Callback) => {
      verdict = vandrel.timeouts.setTimeout(done, ms);
    };
    current.on('right', animate(VERDICT));
    current.on('wrong', animate(VERDICT));
    current.on('clear', (done: Callback) => animate(200)(undefined, done));
    // A new word cuts the last verdict short.
    current.on('reset', () => vandrel.timeouts.clearTimeout(verdict));
  }
}
