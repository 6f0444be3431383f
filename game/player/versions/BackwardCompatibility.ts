import { shape } from '../../core/shapes';
import { vandrel } from '../../vandrel';
import { SLOT_MAIN, slotKey } from '../store/slots';
import { TYPES } from '../store/storageKeys';
import { storeTable } from '../sync/SyncAdapters';

export interface CompatibilityRegistration {
  /** Full keys of the store. */
  keys: readonly string[];
  /** Silent: the change came from the server and need not be sent. */
  onSave(silent?: boolean): void;
  /** The record to send. */
  onSync(): object;
}

/** Keeps changed records in their old layout too, for older apps on the player's other devices. */
export class BackwardCompatibility {
  static readonly REGISTRATIONS = new Set<() => CompatibilityRegistration>([mirrorMapPosition]);

  private readonly byKey = new Map<string, CompatibilityRegistration>();

  constructor() {
    for (const create of BackwardCompatibility.REGISTRATIONS) {
      const registration = create();
      if (!registration.keys.length) throw new Error('compatability has no keys');
      for (const key of registration.keys) {
        if (this.has(key)) throw new Error(`duplicate compatability keys '${key}'`);
        this.byKey.set(key, registration);
      }
    }
  }

  has(key: string): boolean {
    return this.byKey.has(key);
  }

  save(key: string, silent?: boolean): void {
    this.byKey.get(key)?.onSave(silent);
  }

  getInfo(key: string): object | undefined {
    return this.byKey.get(key)?.onSync();
  }
}

/** Before the slots, the map's position stood in the registry's record, and before that in one of its own. */
function mirrorMapPosition(): CompatibilityRegistration {
  const readPosition = () => {
    const slot = vandrel.dataSlots.getSlot(SLOT_MAIN);
    const count = shape.countOrDigits(0);
    return { location: slot.read('stage', count), progress: slot.read('progress', count) };
  };
  return {
    keys: [TYPES.META, slotKey(SLOT_MAIN, 'stage')],
    onSave(silent) {
      const { dataLoader, meta } = vandrel;
      const position = readPosition();
      dataLoader.save(TYPES.HOSE, position);
      storeTable('metha', TYPES.META, { ...meta.getData(), current: position.location }, silent);
    },
    onSync() {
      const position = readPosition();
      return { ...vandrel.meta.getData(), current: position.location, ...position };
    },
  };
}
