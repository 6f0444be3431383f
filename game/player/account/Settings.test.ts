import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Bundle } from '../../bundles/Bundle';
import { bundles } from '../../bundles/catalogue';
import { type App, startGame } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { SyncAdapters } from '../sync/SyncAdapters';
import type { SettingsRecord } from './Settings';

let app: App;

beforeEach(() => {
  app = startGame({ settings: { defaultLanguage: 'de' } });
  const frames = { avatar_a: {}, avatar_a_big: {}, other: {}, avatar_b: {} };
  bundles.avatars = { frames } as unknown as Bundle;
});
afterEach(() => {
  delete bundles.avatars;
});

const OLD = 'https://servers.test/info/user/avatar/';
const records: [name: string, record: Partial<SettingsRecord>, expected: object][] = [
  ['nothing stored', {}, { sound: true, music: true, vibrate: true, language: 'de' }],
  ['one switch off', { sound: false }, { sound: false, music: true }],
  ['a language that is gone', { language: 'pt' }, { language: 'de' }],
  ['an old picture address', { avatar: `${OLD}1` }, { avatar: '#avatars/avatar_b.png' }],
  ['an old picture that is gone', { avatar: `${OLD}7` }, { avatar: undefined }],
];
test.each(records)('loads a record with %s', (_name, record, expected) => {
  vandrel.settings.loadData(record);
  expect(vandrel.settings).toMatchObject(expected);
});

test("the server's copy brings the profile, not the device's switches", () => {
  const { settings } = vandrel;
  settings.toggleSound();
  settings.setAvatar('#avatars/avatar_a.png');
  const sent = app.sendTasks.length;
  SyncAdapters.settings!.updateInfo!({ nickname: 'A', sound: true, language: 'en' });
  expect(app.sendTasks).toHaveLength(sent);
  vandrel.dataLoader.processSaveQueue();
  app.restart();
  expect(vandrel.settings).toMatchObject({ nickname: 'A', avatar: undefined, sound: false, language: 'de' });
});

test('a changed profile wins over the copy on the server; an unchanged one is no change', () => {
  const { settings, user } = vandrel;
  const changes = vi.fn();
  connector.platform.setUserID('player-123');
  settings.on('changedNickname', changes);
  settings.setNickname('A');
  settings.setNickname('A');
  expect([changes.mock.calls.length, user.progressCompare]).toEqual([1, 10]);
  expect([settings.getNickname(), settings.getAvatar()]).toEqual(['A', '#avatars/avatar_a.png']);
  vi.spyOn(vandrel.ProfileWindow, 'IsSelectionAvailable').mockReturnValueOnce(false);
  expect([settings.getNickname(), settings.generateName()]).toEqual(['Player_123', 'Player_123']);
});
