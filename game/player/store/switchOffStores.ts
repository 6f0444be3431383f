import { vandrel } from '../../vandrel';

/** For the rest of the run nothing reaches the device or the sync server. */
export function switchOffStores(): void {
  vandrel.dataLoader.setEnabled(false);
  connector.dataLoader.setEnabled(false);
  // Last, for it would store that it has forgotten its session.
  connector.synchronizer.disable();
}
