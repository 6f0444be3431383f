import type { Availability } from '../../core/config';
import { shape } from '../../core/shapes';
import { vandrelEvents } from '../../core/vandrelEvents';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import { TYPES } from '../../player/store/storageKeys';
import { vandrel } from '../../vandrel';
import { findRow } from '../products/ProductRow';

/** Codes that give a reward, each once on a device. */
export class PromoCodes {
  static readonly CODES: Record<string, { reward: RewardRecord; available?: Availability }> = {};

  isUsedCode(code: string): boolean {
    return listUsed().includes(code);
  }

  canUseCode(code: string): boolean {
    const entry = findRow(PromoCodes.CODES, code);
    if (!code || !entry || this.isUsedCode(code)) return false;
    return !entry.available || vandrel.user.checkAvailable(entry.available);
  }

  hasAvailableCodes(): boolean {
    return Object.keys(PromoCodes.CODES).some((code) => this.canUseCode(code));
  }

  save(code: string): void {
    vandrel.dataLoader.save(TYPES.PROMOCODES, [...listUsed(), code]);
  }

  /** The caller gives the reward. */
  useCode(code: string): RewardRecord | false {
    if (!this.canUseCode(code)) return false;
    vandrel.metrics.logEvent(vandrelEvents.PROMOCODE_REWARD + code);
    this.save(code);
    return PromoCodes.CODES[code]!.reward;
  }
}

function listUsed(): string[] {
  return vandrel.dataLoader.read(TYPES.PROMOCODES, shape.list(shape.text('')));
}
