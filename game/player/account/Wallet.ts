import type { Node } from '#engine';
import { EventEmitter } from '../../core/EventEmitter';
import { throwAsync } from '../../core/errors';
import { vandrelEvents } from '../../core/vandrelEvents';
import { vandrel } from '../../vandrel';
import { isHighscoreGame } from '../levelGame';
import { pendingRewards } from '../rewards/PendingRewards';
import { offerHard, offerSoft } from './shortage';

const { EARN, SPENT, STATS } = vandrelEvents;
const LOW_HARD = 100;

/** How much a change counts when two devices' copies of the player are compared. */
const PROGRESS = { HARD: 3, SOFT: 1 };

export interface SoftOptions {
  /** Where it came from, for the statistics. */
  event?: string;
}

interface UserEvents {
  changeHard: [value?: number];
  changeSoft: [];
  changePhysicalLevel: [];
  recheckAvailable: [];
  updateLeague: [silent?: boolean];
  updateCheater: [];
  userInfoChanged: [];
}

/**
 * The player's money: coins that are also sold ("hard"), and coins that are only earned ("soft"). Nobody else writes
 * the balances. What is silent raises "changeHard" or "changeSoft" later, when the coins have flown to their counter.
 */
export abstract class Wallet extends EventEmitter<UserEvents> {
  /** Soft units worth one hard unit. */
  static readonly HARD_TO_SOFT = 4.17;

  gold = 0;
  soft = 0;
  /** Grows with all that the player does. */
  progressCompare = 0;
  /** Gets the missing amount. Whoever sells something may put a reaction of its own here. */
  onCantTakeGold: (missing: number) => void = offerHard;

  /** False: stored, but not sent. */
  abstract save(mode?: boolean): void;

  canTakeHard(amount: number): boolean {
    return this.gold >= amount;
  }

  canTakeSoft(amount: number): boolean {
    return this.soft >= amount;
  }

  earnHard(itemId: string | undefined, amount: number, silent?: boolean): void {
    if (!isAmount('earnHard', amount) || !amount) return;
    const { metrics, abExperiments } = vandrel;
    metrics.logEvent(EARN.HARD, { value: amount, itemId });
    abExperiments.allLogEvent(EARN.HARD, { value: amount });
    if (!itemId) throwAsync('undefined earn hard event');
    if (itemId === EARN.PURCHASE) abExperiments.allLogEvent(`${EARN.HARD}-${itemId}`, { value: amount });
    this.gold += amount;
    this.progressCompare += PROGRESS.HARD;
    this.save();
    if (!silent) this.onChangeHard(this.gold);
  }

  /** False when the player has less; nothing has changed then, and the shop offers more. */
  spendHard(itemId: string, amount: number, silent?: boolean): boolean {
    if (!isAmount('spendHard', amount)) return false;
    if (!amount) return true;
    if (!this.canTakeHard(amount)) {
      this.onCantTakeGold(amount - this.gold);
      return false;
    }
    this.announceHardSpent(itemId, amount);
    const before = this.gold;
    this.gold -= amount;
    if (this.gold < LOW_HARD && before >= LOW_HARD) {
      vandrel.metrics.logEvent(STATS.LOW_HARD, { value: this.gold, itemId });
    }
    this.progressCompare += PROGRESS.HARD;
    this.save();
    pendingRewards.release('hard');
    if (!silent) this.onChangeHard(this.gold);
    return true;
  }

  private announceHardSpent(itemId: string, value: number): void {
    const { eventBus, metrics, abExperiments, aims } = vandrel;
    eventBus.trigger('taskEvent', 'SPEND_HARD', value);
    eventBus.trigger('spend_hard', value, itemId);
    abExperiments.allLogEvent(SPENT.HARD, { value });
    metrics.logEvent(SPENT.HARD, { value, itemId });
    if (isHighscoreGame()) metrics.logEvent(`${SPENT.HARD}-highscore`, { value });
    const counter = aims.getTarget('hard', { noDefault: true });
    if (counter) aims.showTarget(counter);
  }

  setSoft(value: number, silent?: boolean, { event }: SoftOptions = {}): void {
    if (!isAmount('setSoft', value)) return;
    const change = value - this.soft;
    if (!change) return;
    this.soft = value;
    this.progressCompare += PROGRESS.SOFT;
    this.save();
    if (change < 0) pendingRewards.release('soft');
    if (!silent) this.trigger('changeSoft');
    if (change < 0) return;
    if (!event) throwAsync('undefined earn soft event');
    vandrel.abExperiments.allLogEvent(`${EARN.SOFT}-${event}`, { value: change });
    vandrel.metrics.logEvent(`${EARN.SOFT}-${event}`, { value: change });
    vandrel.eventBus.trigger('EARN_SOFT', change);
  }

  /** From the source fly the points of an event that counts what is spent. */
  spendSoft(itemId: string, amount: number, { source }: { source?: Node } = {}): boolean {
    if (!isAmount('spendSoft', amount)) return false;
    if (!this.canTakeSoft(amount)) {
      this.onCantTakeSoft();
      return false;
    }
    this.setSoft(this.soft - amount);
    const { metrics, abExperiments, eventBus, effects } = vandrel;
    if (isHighscoreGame()) metrics.logEvent(`${SPENT.SOFT}-highscore`, { value: amount });
    abExperiments.allLogEvent(SPENT.SOFT, { value: amount });
    metrics.logEvent(`${SPENT.SOFT}-${itemId}`, { value: amount });
    eventBus.trigger('taskEvent', 'SPEND_SOFT', amount);
    effects.fire('ui.shop.buy');
    eventBus.trigger('spend_soft', amount, source);
    return true;
  }

  onCantTakeSoft(): void {
    offerSoft();
  }

  onChangeHard(value?: number): void {
    this.trigger('changeHard', value);
  }
}

/**
 * A missing price would make the balance "not a number", which is stored as nothing and comes back as 0; a negative one
 * would pay the player; a fraction would make the stored balance count as damaged.
 */
function isAmount(operation: string, amount: unknown): amount is number {
  if (Number.isSafeInteger(amount) && (amount as number) >= 0) return true;
  throwAsync(`${operation}: wrong amount - ${amount}`);
  return false;
}
