import { EventEmitter } from '../../core/EventEmitter';
import { throwAsync } from '../../core/errors';
import { vandrel } from '../../vandrel';
import type { LocationConfig } from '../locations/LocationConfig';

const SLOT_KEY = 'exp';

/** Experience. The main counter's value is part of the user record; a location with levels of its own keeps another. */
export class Exp extends EventEmitter<{ changeExp: [] }> {
  private exp = 0;

  constructor(readonly locationConfig?: LocationConfig) {
    super();
  }

  destructor(): void {
    this.purge();
  }

  /** Nothing in this game gives experience; what an account has is kept for the maker's others. */
  isAvailable(): boolean {
    return false;
  }

  load(value?: unknown): void {
    const stored = this.locationConfig ? this.locationConfig.slot.load(SLOT_KEY) : value;
    this.exp = Math.floor(Number(stored)) || 0;
  }

  save(): void {
    if (this.locationConfig) this.locationConfig.slot.save(SLOT_KEY, this.exp);
    else vandrel.user.save();
  }

  reset(): void {
    this.exp = 0;
    this.save();
  }

  getExp(): number {
    return this.exp;
  }

  setExp(value: number | string, silent?: boolean): void {
    const exp = Math.floor(Number(value));
    if (exp === this.exp) return;
    if (Number.isNaN(exp)) {
      throwAsync(`Try set non number exp - ${exp}`);
      return;
    }
    this.exp = exp;
    this.save();
    if (!silent) this.onChange();
  }

  onChange(): void {
    this.trigger('changeExp');
  }

  canTakeExp(amount: number): boolean {
    return this.exp >= amount;
  }

  takeExp(amount: number, silent?: boolean): boolean {
    if (!amount) return true;
    if (!this.canTakeExp(amount)) return false;
    this.setExp(this.exp - amount, silent);
    return true;
  }
}
