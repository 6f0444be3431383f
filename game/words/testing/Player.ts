import { FLIGHT_MS, VERDICT_MS } from '../../testing/screen';
import { type App, type GameStart, pass, startGame } from '../../testing/startGame';
import { levels, vandrel } from '../../vandrel';
import { WordGame } from '../WordGame';

const RACE_MS = 3000 + VERDICT_MS;

/** Plays through the wheel, in the place of a finger. */
export class Player {
  readonly app: App;
  game!: WordGame;

  constructor(start?: GameStart) {
    this.app = startGame(start);
    // Has just been asked to sign in: from level 9 on that window would come between the finger and the wheel.
    vandrel.placements.lastStarts.checkConnection = Date.now();
    vandrel.placements.save();
  }

  /** The app was killed: whatever had not reached the phone is lost. */
  restarts(): void {
    this.app.restart();
  }

  get place(): string {
    const { episode, level, progress } = vandrel.user.currentPhysicalLevel;
    return [episode, level, progress].join('.');
  }

  isAt(episode: number, level: number, progress = 0): void {
    vandrel.user.currentPhysicalLevel = { episode, level, progress };
    vandrel.user.save();
  }

  /** The level that comes next, or the one that was left. Whatever holds the screen is cut short. */
  opens(level = levels.user.getCurrentLevel()): WordGame {
    const { focusManager } = vandrel;
    const opening = { focus: 'openLevel', action: (next: () => void) => level.play(next) };
    if (focusManager.isFocused()) focusManager.distract(opening);
    else focusManager.display(opening);
    this.game = WordGame.currentGame!;
    pass(2000);
    return this.game;
  }

  /** Across the letters of the word, and waits until nothing moves. */
  joins(...words: string[]): void {
    for (const word of words) {
      this.swipes(word);
      pass(VERDICT_MS + FLIGHT_MS);
      this.waitsForRace();
    }
  }

  /** A stage of the score bar takes the screen, opens a letter, and may complete a word with it. */
  private waitsForRace(): void {
    while (this.game.scoreBar?.movingNextStage && !vandrel.focusManager.currentWindow()) pass(RACE_MS);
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

  /** Until the level has counted and paid. Its window stays open: `app.closeWindow()` leads on to the map. */
  solves(): void {
    const { board } = this.game;
    for (const word of board.getUndiscoveredWords()) {
      if (board.getUndiscoveredWords().includes(word)) this.joins(word);
    }
    pass(2000);
  }
}
