import type { Connector } from '#connector';
import { throwAsync } from '../../core/errors';
import type { DeviceStorage } from '../store/BatchWriter';
import { TYPES } from '../store/storageKeys';
import { POSITION, SyncUtils } from './SyncUtils';

type Verdict = 'equals' | 'local' | 'cloud';
type StoredRecord = Record<string, unknown>;

export interface Copy {
  users?: StoredRecord;
  metha?: StoredRecord;
}

/** Which of the device's copy and the platform cloud's is further ahead. */
export function compareCopies(cloud: Connector['cloudStorage']) {
  const localSnapshot = readCopy(cloud.getLocalStorage());
  const remoteSnapshot = readCopy(cloud.getCloudStorage());
  console.log('compare cloud save: ', localSnapshot.users, remoteSnapshot.users);
  console.log('compare cloud meta: ', localSnapshot.metha, remoteSnapshot.metha);
  return { verdict: judge(localSnapshot.users, remoteSnapshot.users), localSnapshot, remoteSnapshot };
}

function judge(local?: StoredRecord, remote?: StoredRecord): Verdict {
  if (!local || !remote) return local ? 'local' : remote ? 'cloud' : 'equals';
  const lead = SyncUtils.progressComparator(local, { users: remote });
  if (!lead) return 'equals';
  return lead > 0 ? 'local' : 'cloud';
}

function readCopy(storage?: DeviceStorage): Copy {
  const users = readRecord(storage, TYPES.ID);
  for (const name of [...POSITION, 'exp']) if (users) users[name] = Number(users[name]) || 0;
  const metha = readRecord(storage, TYPES.META);
  if (metha) metha.knockoutLevel ??= 0;
  return { users, metha };
}

function readRecord(storage: DeviceStorage | undefined, key: string): StoredRecord | undefined {
  try {
    return JSON.parse(storage?.getItem(key) ?? 'null') ?? undefined;
  } catch (error) {
    throwAsync(error, error);
    return undefined;
  }
}
