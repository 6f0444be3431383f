import type { VirtualJson } from '../../bundles/VirtualJson';
import { vandrel } from '../../vandrel';
import type { Slot } from '../store/UniversalSlot';
import type { Location, LocationConfig, LocationId } from './LocationConfig';
import type { LocationMeta } from './LocationMeta';

/** Stands for what a newer app has started. It can be kept, not played. */
export class UnknownLocation implements Location {
  readonly locationId: LocationId;
  readonly slot: Slot;

  constructor(readonly locationConfig: LocationConfig) {
    this.locationId = locationConfig.locationId;
    this.slot = vandrel.dataSlots.getSlot('fake');
  }

  static GetMainScene(): VirtualJson {
    throw new Error("Can't switch to unknown location scene");
  }

  static OnLocationStart(meta: LocationMeta): void {
    throw new Error(`Can't start location with unknown type ${JSON.stringify(meta.getInfo())}`);
  }

  static OnLocationFinish(meta: LocationMeta): void {
    throw new Error(`Can't finish location with unknown type ${JSON.stringify(meta.getInfo())}`);
  }

  checkAvailable(): boolean {
    return false;
  }
}
