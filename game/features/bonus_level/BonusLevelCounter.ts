import { EventEmitter } from '../../core/EventEmitter';

/** The coins that a bonus level has collected. They are paid when it ends. */
export class BonusLevelCounter extends EventEmitter<{ onCollect: [amount: number] }> {
  coins = 0;
  /** The most that it counts. */
  target = Number.POSITIVE_INFINITY;

  addCoins(amount: number): void {
    this.coins = Math.min(this.target, this.coins + amount);
    this.trigger('onCollect', amount);
  }

  setTarget(target: number): void {
    this.target = target;
  }

  getCoins(): number {
    return this.coins;
  }
}
