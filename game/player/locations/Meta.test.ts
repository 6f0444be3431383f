import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { VirtualJson } from '../../bundles/VirtualJson';
import { type App, START_TIME, startGame } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import type { LocationDescription } from './LocationConfig';
import { LocationsClientValidator } from './LocationsClientValidator';
import { Meta, type MetaRecord } from './Meta';

const DAY = 86400000;
let app: App;

const ISLAND = { id: 'island', locationType: 'hose', slotId: '1', version: 2 };

/** Beside the map there is an island, as products with several locations describe one. */
function createMeta(island?: Partial<LocationDescription>): Meta {
  const main = Meta.GetAvailableLocations();
  const all = { ...main, ...(island && { island: { ...ISLAND, ...island } }) };
  vi.spyOn(Meta, 'GetAvailableLocations').mockReturnValue(all);
  vandrel.meta = new Meta();
  vandrel.meta.load();
  return vandrel.meta;
}

beforeEach(() => {
  app = startGame();
});

test('a new player is on the map, and a record without news is empty', () => {
  const meta = createMeta();
  expect(meta.getSelectedLocation()).toBeInstanceOf(vandrel.HoseLocation);
  expect([meta.getData(), meta.selectedLocationId, meta.listAvailableLocations()]).toEqual([{}, 0, ['0']]);
});

test('what a newer app has stored comes back as it was, and cannot be played here', () => {
  const record: MetaRecord = {
    locations: {
      moon: { version: 3, slot: '1', started: 5 },
      island: { version: 9, slot: '1', started: 5 },
    },
    extra: { a: 1 },
  };
  const meta = createMeta({ retire: false });
  meta.updateInfo(record);
  vandrel.dataLoader.processSaveQueue();
  app.restart();
  const next = createMeta({ retire: false });
  expect(next.getInfo()).toEqual({ ...record, current: 0, location: 0, progress: 0 });
  for (const id of ['moon', 'island']) {
    const location = next.getLocationMeta(id);
    expect([location.isStarted(), location.isActive(), location.canStart()]).toEqual([false, false, false]);
  }
  next.startLocation('moon');
  expect(() => vi.runOnlyPendingTimers()).toThrow('try to start unknown location moon');
  expect(next.getLocationMeta('sun').isUnknown()).toBe(true);
  expect(next.locations.sun).toBeUndefined();
});

test('a location lives once: it is started, kept over a restart, and finished', () => {
  const meta = createMeta({ retire: false });
  const started = Date.now();
  meta.startLocation('island');
  expect(app.sendTasks).toContain('metha');
  vandrel.dataLoader.processSaveQueue();
  app.restart();
  const next = createMeta({ retire: false });
  expect(next.getLocationMeta('island').getStartTime()).toBe(started);
  next.finishLocation('island');
  const island = next.getLocationMeta('island');
  expect([island.started, island.isPassed(), island.canStart()]).toEqual([false, true, false]);
});

const day = (offset: number) => new Date(START_TIME + offset * DAY).toISOString();
const starts: [name: string, island: Partial<LocationDescription>, canStart: boolean][] = [
  ['always there', { retire: false }, true],
  ['not open yet', { schedule: { start: day(1), finish: day(5) } }, false],
  ['open', { schedule: { start: day(-2), finish: day(5) } }, true],
  ['over', { schedule: { start: day(-5), finish: day(-2) } }, false],
  ['too short before its end to be played', { duration: '10 days', retire: day(15) }, false],
  ['with enough time left', { duration: '10 days', retire: day(20) }, true],
  ['in a test that this player is not part of', { abTest: 'island' }, false],
  ['only for older players', { disableForNewUsers: true }, false],
];
test.each(starts)('a location can start when it is %s', (_name, island, canStart) => {
  expect(
    createMeta({ retire: false, ...island })
      .getLocationMeta('island')
      .canStart(),
  ).toBe(canStart);
});

test('the page lists places of its own, each with a slot, its missions and what its bundle says', () => {
  const { config, Mission, bundles } = vandrel;
  bundles.location_island = { meta: { locationConfig: { version: 3, duration: '5 days' } } } as never;
  config.locations = [
    {
      id: 'island',
      slot: 0,
      retire: day(30),
      missions: [{ base: Mission.TYPE_PIGGY_BANK, name: 'IslandBank' }],
    },
    { id: 'cave', retire: day(30), available: { feature: 'caves' } },
    { id: 'sunk', retire: day(-1) },
    { id: 'elsewhere', projectName: 'other' },
    { id: 'draft', debugMode: true },
  ];
  const all = Meta.GetAvailableLocations();
  expect(Object.keys(all)).toEqual(['0', 'island', 'cave', 'sunk']);
  expect(all.island).toMatchObject({ locationType: 'merge', version: 3, duration: '5 days', slotId: '' });
  const meta = new Meta();
  meta.updateData({ locations: { sunk: { version: 1, started: 5 } } });
  expect(meta.listAvailableLocations()).toEqual(['0', 'island']);
  expect(meta.locations.sunk).toBeUndefined();

  Mission.initialize();
  const ofIsland = vandrel.Missions[`${Mission.TYPE_PIGGY_BANK}_island`];
  expect(ofIsland).toMatchObject({ name: 'IslandBank', location: 'island' });
  expect(vandrel.Missions[Mission.TYPE_PIGGY_BANK]!.location).toBeUndefined();
  delete bundles.location_island;
});

test('whoever writes a story learns which feelings its speakers cannot show', () => {
  const { bundles, persons } = vandrel;
  const skeleton = new VirtualJson('persons', 'hero', { inline: true, data: '{"animations":{"idle":{}}}' });
  persons.add('hero', { name: 'hero', bundle: 'persons', json: skeleton });
  const stages = [
    { person: 'hero' },
    { person: { role: 'hero', emotion: 'bored' } },
    { person2: { role: 'nobody' } },
  ];
  bundles.location_island_story = {
    jsons: { begin_json: { getJson: () => ({ dialogue: [...stages, stages[1]] }) } },
  } as never;
  onTestFinished(() => void delete bundles.location_island_story);
  const meta = createMeta({ retire: false });
  new LocationsClientValidator(meta).validateDialogues(meta.getLocationMeta('island'));
  expect(() => vi.runOnlyPendingTimers()).toThrow(
    'Missing dialogue animations (island):\nhero bored: 2, location_island_story.begin_json.dialogue.1.person',
  );
});
