import { EventEmitter } from '../core/EventEmitter';

interface ScoreEvents {
  onUpdate: [points: number, extra: unknown];
  onHide: [];
  onShow: [];
}

/** The points of one running level. `extra` goes on to whoever hears of the change. */
export class Score extends EventEmitter<ScoreEvents> {
  constructor(public points = 0) {
    super();
  }

  getPoints(): number {
    return this.points;
  }

  setPoints(points: number, extra?: unknown): void {
    this.points = Math.max(0, points);
    this.trigger('onUpdate', this.points, extra);
  }

  addPoints(delta: number, extra?: unknown): void {
    this.setPoints(this.points + delta, extra);
  }

  hide(): void {
    this.trigger('onHide');
  }

  show(): void {
    this.trigger('onShow');
  }
}
