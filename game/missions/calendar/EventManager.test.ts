import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { hooks } from '#engine';
import type { Bundle } from '../../bundles/Bundle';
import { bundles } from '../../bundles/catalogue';
import { vandrel } from '../../vandrel';
import { EventManager } from './EventManager';
import type { CalendarItem } from './FeatureEvent';

const HOUR = 3_600_000;
const OFFSET_HOURS = 5;
/** Noon of the player's clock. */
const NOW = Date.UTC(2026, 4, 10, 12 + OFFSET_HOURS);

function createManager(calendar: CalendarItem[], debugMode = false): EventManager {
  vandrel.config = { name: 'quillery', debugMode } as typeof vandrel.config;
  bundles.main = { jsons: { friday_schedule: { getJson: () => calendar } } } as unknown as Bundle;
  return new EventManager();
}

beforeEach(() => {
  vi.useFakeTimers({ now: NOW });
  vi.spyOn(Date.prototype, 'getTimezoneOffset').mockReturnValue(OFFSET_HOURS * 60);
  vi.stubGlobal('connector', { info: { source: 'android' } });
  vandrel.skins = { update: vi.fn() } as unknown as typeof vandrel.skins;
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
  delete bundles.main;
});

const today = { start: '2026-05-10', finish: '2026-05-11' };
const cases: [name: string, item: CalendarItem, isActive: boolean][] = [
  ['a day of the calendar', today, true],
  ['an event until noon by the clock of the player', { ...today, finish: '2026-05-10T12:00Z' }, true],
  ['one that ended a second before', { ...today, finish: '2026-05-10T11:59:59Z' }, false],
  ['one that begins at one', { ...today, start: '2026-05-10T13:00Z' }, false],
  ['one without dates', {}, false],
  ['another project', { ...today, projects: ['other'] }, false],
  ['this source', { ...today, networks: ['ios', 'android'] }, true],
  ['another source', { ...today, networks: ['ios'] }, false],
  ['every source but this', { ...today, networks: { except: ['android'] } }, false],
  ['one for developers', { ...today, debug: true }, false],
  ['a switch for developers', { toolApplicable: true }, false],
];
test.each(cases)('%s', (_name, item, isActive) => {
  expect(createManager([{ features: ['xmas'], ...item }]).isActive('xmas')).toBe(isActive);
});

test('a feature begins with a scene and ends on time', () => {
  const later = { start: '2026-05-10T13:00Z', finish: '2026-05-10T14:00Z' };
  const features = ['xmas'];
  const manager = createManager([
    { features, ...today, finish: '2026-05-10T12:30Z' },
    { features, ...later, options: { period: 1 } },
  ]);
  const [first, second] = manager.events;
  expect(manager.getNextFeatureEvent('xmas')).toBe(second);
  vi.setSystemTime(NOW + HOUR);
  expect([manager.listCurrentFeatures(), manager.getFeatureEvent('xmas')]).toEqual([[], first]);
  expect(manager.getLastFeatureEvent('xmas')).toBe(first);
  hooks.beforeScene();
  expect([manager.listCurrentFeatures(), manager.getFeatureEvent('xmas')]).toEqual([['xmas'], second]);
  expect(vandrel.skins.update).toHaveBeenCalledOnce();
});

test('a tool switches a feature on, as it would be this month', () => {
  const item = { features: ['xmas'], start: '2020-05-10', finish: '2020-05-11', options: { period: 7 } };
  const manager = createManager([item]);
  manager.setCustomFeature('xmas', HOUR);
  manager.setCustomFeature('xmas', 2 * HOUR);
  const event = manager.getFeatureEvent('xmas')!;
  expect([manager.events.length, event.options, event.getTimeLeft()]).toEqual([2, { period: 7 }, 2 * HOUR]);
  vi.setSystemTime(NOW + 2 * HOUR + 1);
  expect(manager.isActive('xmas')).toBe(false);
});
