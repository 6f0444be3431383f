import type { IdChange } from '#connector';
import { vandrel } from '../../vandrel';

/**
 * For what belongs to a player and stays on this device: when another account signs in, the record waits here until its
 * owner is back. The account is the owner, whatever other ids the record knows, such as that of the guest who began it.
 */
export function changeOwnerOfRecord(key: string, { oldId, newId }: IdChange): void {
  const { dataLoader } = vandrel;
  const left = dataLoader.load(key);
  const keyOf = (id: string) => `${key}_${id}`;
  const own = dataLoader.load(keyOf(newId));
  if (oldId && left !== undefined) dataLoader.save(keyOf(oldId), left);
  if (own === undefined) dataLoader.remove(key);
  else dataLoader.save(key, own);
  dataLoader.remove(keyOf(newId));
}
