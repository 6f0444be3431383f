/*
 * Keeps two measures of a level: wall time since a start that a save can carry over, and played
 * seconds counted by an interval. The interval runs from construction until stop, and listeners of
 * onSecond hear just the seconds that count.
 */
import { EventEmitter } from '../../core/EventEmitter';
import { readAs, shape } from '../../core/shapes';
import type { Timeout } from '../../core/Timeouts';
import { vandrel } from '../../vandrel';
import type { GameBase } from './GameBase';

const SECOND = 1000;

/** How long a level takes: by the clock on the wall since its first start, and in seconds of play. */
export class GameTimer extends EventEmitter<{ onSecond: [] }> {
  readonly start: number;
  seconds: number;
  private readonly interval: Timeout;

  constructor(private readonly game: GameBase) {
    super();
    // The game must have chosen its save before it creates the timer.
    this.start = game.savedGame.timeStart || Date.now();
    this.seconds = readAs(shape.count(0), game.savedGame.seconds);
    this.interval = vandrel.timeouts.setInterval(() => this.onSecond(), SECOND);
  }

  getStartTime(): number {
    return this.start;
  }

  getTime(): number {
    return Date.now() - this.start;
  }

  getInGameTime(): number {
    return this.seconds;
  }

  stop(): void {
    vandrel.timeouts.clearInterval(this.interval);
  }

  private onSecond(): void {
    // Ticks before the first attempt or after the outcome add nothing.
    if (this.game.outcome || !this.game.began) return;
    this.seconds++;
    this.trigger('onSecond');
  }
}
