import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { director } from '#engine';
import { EventEmitter } from '../core/EventEmitter';
import { vandrel } from '../vandrel';
import { Country } from './Country';
import { GameManager } from './GameManager';
import { Score } from './Score';
import { SkinManager } from './SkinManager';
import { UserPermissions } from './UserPermissions';

const platform = Object.assign(new EventEmitter(), { oneOf: () => false });
let stored: unknown;
let answerCountry: (isSucceeded: boolean, code?: string) => void;

beforeEach(() => {
  vi.spyOn(console, 'log').mockImplementation(() => {});
  stored = undefined;
  platform.purge();
  vi.stubGlobal('connector', {
    platform,
    info: {},
    multi: {
      getCountry: (callback: typeof answerCountry) => {
        answerCountry = callback;
      },
    },
  });
  Object.assign(vandrel, {
    config: {},
    gameModes: {},
    dataLoader: { load: () => stored, save: (_key: string, value: unknown) => (stored = value) },
    audio: { pause() {}, resume() {}, resumeAudioContext: vi.fn() },
  });
});
afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

const tiers: [country: string | undefined, tier: string][] = [
  ['US', 'T1'],
  ['PL', 'T2'],
  ['RU', 'T3'],
  ['IN', 'T4'],
  [undefined, 'T4'],
];
test.each(tiers)('%s belongs to %s', (country, tier) => {
  stored = country && { country };
  expect(new Country().getCountryTier()).toBe(tier);
});

test('the country of the last start counts until the server knows better', () => {
  stored = { country: 'DE' };
  const country = new Country();
  const changes = vi.fn();
  country.on('update', changes);
  answerCountry(false);
  answerCountry(true, 'DE');
  expect([country.getCountry(), changes.mock.calls]).toEqual(['DE', []]);
  answerCountry(true, 'FR');
  expect([new Country().getCountry(), changes.mock.calls]).toEqual(['FR', [['FR']]]);

  stored = undefined;
  const ready = vi.fn();
  new Country().whenReady(ready);
  expect(ready).not.toHaveBeenCalled();
  answerCountry(true, 'IT');
  expect(ready).toHaveBeenCalledWith('IT');
});

test('the next question comes when the one before is answered, and only one', () => {
  const permissions = new UserPermissions();
  const asked: string[] = [];
  const answers: (() => void)[] = [];
  for (const name of ['ads', 'pushes', 'more']) {
    permissions.queuePermission((next) => {
      asked.push(name);
      answers.push(next);
    });
  }
  expect(asked).toEqual(['ads']);
  answers[0]!();
  answers[0]!();
  expect(asked).toEqual(['ads', 'pushes']);
});

test('points never fall below nothing', () => {
  const score = new Score(3);
  const updates = vi.fn();
  score.on('onUpdate', updates);
  score.addPoints(-5, 'extra');
  expect([score.getPoints(), updates.mock.calls]).toEqual([0, [[0, 'extra']]]);
});

test('time stands still while the app is in the background, and each change is told once', () => {
  const told: string[] = [];
  const manager = new GameManager();
  for (const event of ['pause', 'resume']) manager.on(event, () => told.push(event));
  platform.trigger('resume');
  platform.trigger('pause');
  platform.trigger('pause');
  expect([director.isPaused(), told]).toEqual([true, ['pause']]);
  platform.trigger('resume');
  expect([director.isPaused(), told]).toEqual([false, ['pause', 'resume']]);
  expect(vandrel.audio.resumeAudioContext).toHaveBeenCalledTimes(2);
});

test('the first skin that has an answer gives it, then the usual look', () => {
  const { SKINS, LINKS } = SkinManager;
  const features = ['unknown', 'frost', 'sun'];
  Object.assign(vandrel, {
    meta: { selectedLocationId: 0 },
    eventManager: { listCurrentFeatures: () => features },
  });
  SKINS.sun = { slots: { windowBg: 'sunny', sidebarBg: 'beach', skinName: 'sun' }, bundle: 'sun_skin' };
  SKINS.frost = { slots: { windowBg: ({ image }: { image: string }) => (image === 'big' && 'icy') || null } };
  LINKS.sun = { page: 'sun_page' };
  const skins = new SkinManager();
  const look = () => [
    skins.getSlot('windowBg', { image: 'big' }),
    skins.getSlot('windowBg', { image: 'small' }),
    skins.getSlot('sidebarBg'),
    skins.getSlot('jumpCollectEffect'),
    skins.getBundles(),
    skins.getLink('page'),
  ];
  expect(look()).toEqual(['big', 'small', undefined, 'ui.jump.collect', undefined, 'page']);
  skins.update();
  expect(look()).toEqual(['icy', 'sunny', 'beach', 'ui.jump.collect', ['sun_skin'], 'sun_page']);
  delete SKINS.sun;
  delete SKINS.frost;
});
