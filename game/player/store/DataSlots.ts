import { FakeSlot } from './FakeSlot';
import { SLOTS } from './slots';
import { type Slot, UniversalSlot } from './UniversalSlot';

/** Hands out the stores of the locations. */
export class DataSlots {
  readonly cache = new Map<string, UniversalSlot>();

  /** An unknown slot is a new, empty one at every call. */
  getSlot(slotId: string): Slot {
    const slot = this.cache.get(slotId) ?? this.createSlot(slotId);
    if (!slot) return new FakeSlot();
    this.cache.set(slotId, slot);
    return slot;
  }

  createSlot(slotId: string): UniversalSlot | undefined {
    return SLOTS.includes(slotId) ? new UniversalSlot(slotId) : undefined;
  }

  reset(): void {
    for (const slotId of SLOTS) this.getSlot(slotId);
    for (const slot of this.cache.values()) slot.reset();
  }
}
