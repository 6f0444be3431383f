import { beforeEach, expect, test } from 'vitest';
import { vandrel } from '../../vandrel';
import { createStore, type Device, startStore } from '../testing/createStore';
import { DataSlots } from './DataSlots';
import { SyncedStorage } from './SyncedStorage';
import { SLOT_MAIN } from './slots';
import type { UniversalSlot } from './UniversalSlot';

let device: Device;
let sendTasks: string[];

function restart(): void {
  vandrel.dataLoader?.processSaveQueue();
  startStore(device);
  Object.assign(vandrel, { backwardCompatibility: { save() {} } });
  ({ sendTasks } = connector.synchronizer as unknown as { sendTasks: string[] });
}

beforeEach(() => {
  device = createStore();
  startStore(device);
  restart();
});

test('the synced bag survives a restart, and takes the place of everything when the server sends one', () => {
  const bag = new SyncedStorage();
  bag.save('a', { x: 1 });
  bag.save('b', 2);
  bag.remove('a');
  expect(sendTasks).toEqual(['syncedStorage', 'syncedStorage', 'syncedStorage']);
  restart();
  const next = new SyncedStorage();
  expect(next.getInfo()).toEqual({ b: 2 });
  next.updateInfo({ c: 3 });
  expect([next.getInfo(), next.load('b'), sendTasks]).toEqual([{ c: 3 }, undefined, []]);
  next.updateInfo({});
  restart();
  expect(new SyncedStorage().getInfo()).toEqual({});
});

test("the main slot's values are kept and sent, but for the local and the silent ones", () => {
  const slot = new DataSlots().getSlot(SLOT_MAIN);
  slot.save('progress', 0);
  slot.save('local_hint', 1);
  slot.save('stage', 4, true);
  expect(sendTasks).toEqual(['locations']);
  restart();
  expect(device.stored.get('quillery_location_progress')).toBe('0');
  const next = new DataSlots().getSlot(SLOT_MAIN) as UniversalSlot;
  expect([next.getLocationInfo(), next.load('local_hint')]).toEqual([{ progress: 0, stage: 4 }, 1]);
  next.save('stage', {});
  expect(next.load('stage')).toBeUndefined();
  next.updateLocationInfo({ stage: 7 });
  expect([next.getLocationInfo(), next.load('local_hint')]).toEqual([{ stage: 7 }, undefined]);
});

test('an unknown slot forgets', () => {
  const slots = new DataSlots();
  slots.getSlot('other').save('stage', 1);
  expect(slots.getSlot('other').load('stage')).toBeUndefined();
  expect(slots.getSlot(SLOT_MAIN)).toBe(slots.getSlot(SLOT_MAIN));
});
