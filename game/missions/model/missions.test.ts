import { afterEach, describe, expect, onTestFinished, test, vi } from 'vitest';
import { applyLaunchConfig } from '../../boot/applyLaunchConfig';
import { parseInterval } from '../../core/intervals';
import { RewardWindow } from '../../levels/rewards/RewardWindow';
import { TYPES } from '../../player/store/storageKeys';
import { VandrelWindow } from '../../scenes/windows/VandrelWindow';
import { type App, collectErrors, pass, START_TIME, skip } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { OTHER, RACE, startWithMissions, WEEKLY_RACE } from '../testing/missions';
import { Mission } from './Mission';
import type { CompetitionConfig, MissionConfig } from './MissionConfig';
import type { MissionLogic } from './MissionLogic';
import { MissionManager } from './MissionManager';

const [HOUR, DAY] = [parseInterval('1 hour'), parseInterval('1 day')];
const DAILY: MissionConfig = { name: 'Daily', duration: '1 day' };

const listTypes = () => vandrel.missionManager.missions.map(({ type }) => type);
const findRace = () => vandrel.missionManager.findByType(RACE)!;
const findIcon = () => vandrel.sideBar.findMissionIcon(RACE)!;
const listLogged = (app: App, stem: string) => app.events.filter(([name]) => name.startsWith(stem));

function closeWindows(app: App): void {
  pass(200);
  for (let left = 10; app.window && left; left--) app.closeWindow();
}

/** When the bots have come. */
function startRace(config: MissionConfig = WEEKLY_RACE): App {
  const app = startWithMissions({ [RACE]: config });
  app.showMap();
  skip(12 * HOUR);
  vandrel.missionManager.run();
  return app;
}

afterEach(() => void vi.unstubAllEnvs());

test('in a year of play with kills and changes of the clocks, each week has one race, which pays once', () => {
  vi.stubEnv('TZ', 'Europe/Berlin');
  const app = startWithMissions({ [RACE]: { ...WEEKLY_RACE, prize: [{ hard: 100 }] } });
  const add = vi.spyOn(MissionManager.prototype, 'add');
  app.showMap();
  // One to three visits a week, on changing days and hours; the first one is always before Friday.
  for (let week = 0; week < 53; week++) {
    for (const day of [week % 4, ...(week % 3 ? [] : [3]), ...(week % 2 ? [4 + (week % 3)] : [])]) {
      skip(Math.max(0, new Date(2026, 5, 8 + 7 * week + day, (week * 5) % 24).getTime() - Date.now()));
      if (week % 5 === 0) app.restart();
      app.showMap();
      // Killed while the prize is on the screen.
      if (week % 7 === 1 && app.window instanceof RewardWindow) {
        app.restart();
        app.showMap();
      }
      closeWindows(app);
      vandrel.missionManager.run();
      if (findRace() && !findRace().result) findRace().update(5000);
      pass(1200);
    }
  }
  skip(new Date(2027, 5, 12).getTime() - Date.now());
  app.showMap();
  closeWindows(app);
  const mondays = Array.from({ length: 53 }, (_, week) => new Date(2026, 5, 8 + 7 * week));
  const starts = add.mock.results
    .filter((_, index) => !add.mock.calls[index]![1])
    .map(({ value }) => new Date(value.started));
  expect(starts).toEqual(mondays);
  expect(vandrel.user.gold).toBe(53 * 100);
});

describe('a journey to another time zone', () => {
  function travel(app: App, zone: string): void {
    pass(1500);
    vi.stubEnv('TZ', zone);
    app.restart();
    app.showMap();
    closeWindows(app);
    vandrel.missionManager.run();
  }

  test.each(['Europe/London', 'America/Los_Angeles', 'Asia/Tokyo'])('to %s does not end the race', (zone) => {
    vi.stubEnv('TZ', 'Europe/Berlin');
    const app = startRace();
    findRace().update(7);
    travel(app, zone);
    expect([findRace().result, vandrel.user.gold]).toEqual([7, 0]);
    expect(findRace().finishTime()).toBe(new Date(2026, 5, 5).getTime());
  });

  test('east with the app in memory ends the race at midnight there, with the places of that moment', () => {
    vi.stubEnv('TZ', 'Europe/Berlin');
    startRace();
    const comesBack = (time: number) => skip(time - Date.now());
    comesBack(new Date(2026, 5, 4, 12).getTime());
    vi.stubEnv('TZ', 'Asia/Tokyo');
    const finish = new Date(2026, 5, 5).getTime();
    comesBack(finish - HOUR);
    expect(findIcon().leftTime).toBeLessThanOrEqual(HOUR);
    pass(6000);
    // The first rival makes three points an hour.
    findRace().update(findRace().runningCompetition!.getResults()[0]!.amount + 8);
    comesBack(finish + 6 * HOUR);
    expect([findRace().isRunning(), findIcon().title]).toEqual([false, 'Finished']);
    expect(findRace().getSummary().place).toBe(0);
  });

  test('back into Thursday does not bring the race of that week again', () => {
    vi.stubEnv('TZ', 'Europe/Berlin');
    const app = startRace();
    skip(findRace().getTimeLeft() + HOUR);
    app.showMap();
    closeWindows(app);
    travel(app, 'America/New_York');
    expect(listTypes()).toEqual([]);
  });
});

describe('the prize', () => {
  test.each([0, 1, 2, 3, 4, 5])('is paid once when the app dies after %i writes', (writes) => {
    const app = startRace();
    findRace().update(5000);
    pass(3000);
    skip(4 * DAY);
    pass(3000);
    app.dieAfterWrites(writes);
    app.showMap();
    closeWindows(app);
    pass(1500);
    app.restart();
    app.showMap();
    closeWindows(app);
    expect([vandrel.user.gold, listTypes()]).toEqual([100, []]);
  });

  test('goes by the places at the end, also when the phone slept through it', () => {
    const app = startRace();
    // Ahead of all now, behind all on Friday.
    findRace().update(100);
    expect(findRace().getSummary().place).toBe(0);
    vi.setSystemTime(Date.now() + 4 * DAY);
    findRace().onUpdateState();
    expect(findIcon().title).toBe('Finished');
    findIcon().onPressed();
    closeWindows(app);
    expect([vandrel.user.gold, listTypes()]).toEqual([0, []]);
  });

  test("is counted for the mission's last moment, and reported on the next day", () => {
    const app = startRace();
    findRace().update(5000);
    const finish = findRace().finishTime();
    skip(5 * DAY);
    app.showMap();
    closeWindows(app);
    expect(listLogged(app, 'mission_rwcost-')).toMatchObject([
      [
        'mission_rwcost-race',
        { itemId: '0', value: 100, event: finish - 1, details: { reward: { hard: 100 } } },
      ],
    ]);
    vandrel.missionManager.flushDailyRewards();
    vandrel.missionManager.flushDailyRewards();
    expect(listLogged(app, 'mission_rw-').map(([name]) => name)).toEqual(['mission_rw-0Race']);
  });
});

test('the end of a mission shows its windows in order, with a last chance for as long as the player stays', () => {
  class Finish extends VandrelWindow<[Mission]> {}
  class View extends VandrelWindow<[Mission]> {}
  class LastChance extends VandrelWindow<[Mission]> {
    stay = chances-- > 1;
  }
  let chances = 2;
  const prizes = [{ hard: 5 }, { hard: 7 }];
  class Logic implements MissionLogic {
    hasLastChance = () => chances > 0;
    canRemove = () => true;
    receiveReward = () => prizes.shift();
  }
  const app = startRace({
    ...DAILY,
    oneShot: true,
    logic: Logic,
    view: View,
    finishWindow: Finish,
    lastChanceView: LastChance,
  });
  skip(2 * DAY);
  app.showMap();
  closeWindows(app);
  const shown = app.windows.map((window) => window.constructor);
  expect(shown).toEqual([Finish, LastChance, View, LastChance, RewardWindow, RewardWindow]);
  expect([vandrel.user.gold, listTypes(), vandrel.focusManager.focus]).toEqual([12, [], false]);
});

test('rules and nudge open once, also when the app was killed before them', () => {
  class Rules extends VandrelWindow<[Mission]> {}
  class Nudge extends VandrelWindow<[Mission]> {}
  const app = startRace({
    ...DAILY,
    startWindow: vandrel.GuideWindow,
    guideWindow: Rules,
    nudgeWindow: Nudge,
  });
  pass(1500);
  for (const expected of [[Rules, Nudge], []]) {
    app.restart();
    app.showMap();
    pass(200);
    expect(app.windows.length).toBe(expected.length && 1);
    closeWindows(app);
    pass(1500);
    expect([app.windows.map((window) => window.constructor), vandrel.focusManager.focus]).toEqual([
      expected,
      false,
    ]);
  }
});

describe('who may start', () => {
  const GROUP = { ...DAILY, semaphore: Mission.SEMAPHORE_CUSTOM_PIGGY_BANK };
  const pauses: [name: string, config: MissionConfig, blockedMs: number][] = [
    ['its own cooldown', { ...DAILY, cooldown: '3 hours' }, 3 * HOUR],
    ['that of its group', GROUP, 2 * DAY],
    ['a single shot', { ...DAILY, oneShot: true }, Infinity],
  ];
  test.each(pauses)('after a removal: %s', (_name, config, blockedMs) => {
    const app = startRace(config);
    vandrel.missionManager.remove(findRace());
    pass(1500);
    app.restart();
    app.showMap();
    skip(Math.min(blockedMs, 400 * DAY) - 60_000);
    expect(vandrel.missionManager.canCreateTypes().missions).toEqual([]);
    skip(60_000);
    expect(vandrel.missionManager.canCreateTypes().missions).toEqual(blockedMs < Infinity ? [RACE] : []);
  });

  test('one type a run, the one that has waited longest first', () => {
    startWithMissions({ [RACE]: DAILY, [OTHER]: DAILY }).showMap();
    vandrel.missionManager.setLastRemoved(RACE, 1);
    vandrel.missionManager.run();
    expect(listTypes()).toEqual([OTHER]);
    vandrel.missionManager.run();
    vandrel.missionManager.run();
    expect(listTypes()).toEqual([OTHER, RACE]);
  });

  test('a large race waits for its bots, a small one takes fill-ins', () => {
    const small = { ...DAILY, competition: { amount: 4 } };
    startWithMissions({ [RACE]: WEEKLY_RACE, [OTHER]: small }, { isOnline: false }).showMap();
    skip(12 * HOUR);
    expect(vandrel.missionManager.canCreateTypes().missions).toEqual([OTHER]);
  });

  test('a type is announced five levels before it opens', () => {
    const at = (actualLevel: number) => ({ ...DAILY, teaser: true, available: { actualLevel } });
    startWithMissions({ [RACE]: at(14), [OTHER]: at(13) }).showMap();
    pass(200);
    expect([vandrel.sideBar.findTeaserIcon()?.type, listTypes()]).toEqual([OTHER, []]);
  });

  test('a launch needs no weekday', () => {
    startWithMissions({ [RACE]: WEEKLY_RACE }).showMap();
    applyLaunchConfig();
    skip(5.5 * DAY);
    vandrel.missionManager.run();
    expect(findRace().getTimeLeft()).toBe(4 * DAY);
  });

  test('an event of the calendar has one mission, which ends with it', () => {
    const app = startWithMissions({ [RACE]: { name: 'Feast', feature: 'feast', oncePerEvent: true } });
    app.showMap();
    const { missionManager, eventManager } = vandrel;
    expect(missionManager.canCreateTypes().missions).toEqual([]);
    eventManager.setCustomFeature('feast', DAY);
    missionManager.run();
    expect(findRace().getTimeLeft()).toBe(DAY);
    missionManager.remove(findRace());
    expect(missionManager.canCreateTypes().missions).toEqual([]);
    missionManager.run();
    expect(findRace()).toBeUndefined();
    eventManager.setCustomFeature('feast', 2 * DAY);
    expect(missionManager.canCreateTypes().missions).toEqual([RACE]);
  });

  test('a change of the test groups takes a mission away', () => {
    let isInGroup = true;
    const app = startRace({ ...DAILY, abTest: () => isInGroup });
    isInGroup = false;
    vandrel.missionManager.refreshByABExperiments();
    expect([listTypes(), findIcon(), listLogged(app, 'mission_ab_remove').length]).toEqual([
      [],
      undefined,
      1,
    ]);
  });
});

describe('the stored list', () => {
  const running = { type: RACE, started: START_TIME, result: 3, details: { step: 2 } };
  const foreign = { type: 555, semaphore: 8, anything: [1] };
  const removal = { type: RACE, lastRemoved: 77 };
  const lists: [name: string, stored: unknown, kept: object[]][] = [
    ['the form of older releases', { missions: [], lastRemoved: { [RACE]: 77 } }, [removal]],
    ['a mission beside its removal', [removal, running, removal], [running]],
    ['retired types', [{ type: 3 }, { type: '55v2', started: 1 }, { type: '8_2' }], []],
    ['an unknown type holds its group', [foreign, running], [foreign]],
    [
      'damaged records',
      [null, 7, {}, { ...running, result: 'x', details: 5 }],
      [{ ...running, result: 0, details: {} }],
    ],
    ['a damaged removal is no mission', [{ ...removal, lastRemoved: 'x' }], [{ lastRemoved: 0 }]],
    ['no list at all', 'rubbish', []],
  ];
  test.each(lists)('%s', (_name, stored, kept) => {
    const config = { ...DAILY, semaphore: 8 };
    collectErrors(() => startWithMissions({ [RACE]: config }, { stored: { quillery_missions: stored } }));
    expect(vandrel.dataLoader.load(TYPES.MISSIONS)).toMatchObject(kept);
  });

  test.each([
    ['a week', { name: 'Weekly', schedule: 'MON-FRI' }, 4 * DAY],
    ['a day', DAILY, DAY],
    ['a day whose end is stored', { ...DAILY, fixedFinish: true }, DAY],
  ] satisfies [string, MissionConfig, number][])(
    '%s that began on a clock ahead by a year lasts no longer than any other',
    (_name, config, longest) => {
      const started = START_TIME + 364 * DAY;
      const finish = 'fixedFinish' in config ? started + DAY : undefined;
      startWithMissions(
        { [RACE]: config, [OTHER]: { ...config, name: 'Other' } },
        {
          stored: {
            quillery_missions: [
              { ...running, started, finish },
              { type: OTHER, lastRemoved: started },
            ],
          },
        },
      ).showMap();
      expect(findRace().getTimeLeft()).toBeGreaterThan(0);
      expect(findRace().getTimeLeft()).toBeLessThanOrEqual(longest);
      skip(7.5 * DAY);
      expect(vandrel.missionManager.canCreateTypes().missions).toContain(OTHER);
    },
  );

  test.each([WEEKLY_RACE, DAILY])('a clock that is set back makes no race longer: $name', (config) => {
    startWithMissions({ [RACE]: config }).showMap();
    skip(364.5 * DAY);
    vandrel.missionManager.run();
    findRace().update(70);
    skip(-364 * DAY);
    vandrel.missionManager.run();
    expect(findRace().result).toBe(70);
    expect(findRace().getTimeLeft()).toBeLessThanOrEqual(4 * DAY);
  });

  test("the server's copy is stored and not sent back", () => {
    const app = startRace(DAILY);
    app.sendTasks = [];
    vandrel.SyncAdapters.missions!.updateInfo!([running]);
    expect([findRace().result, app.sendTasks.includes('missions')]).toEqual([3, false]);
    expect(vandrel.dataLoader.load(TYPES.MISSIONS)).toMatchObject([running]);
    expect(vandrel.sideBar.availableIcons.filter((icon) => icon instanceof vandrel.MissionIcon)).toHaveLength(
      1,
    );
  });

  test('during a level the server hears once a minute, and at its end', () => {
    const app = startRace(DAILY);
    vandrel.focusManager.display({ focus: 'play', action: (next) => vandrel.Level.WantsToPlay(next) });
    pass(3000);
    app.sendTasks = [];
    const countSends = () => app.sendTasks.filter((table) => table === 'missions').length;
    findRace().update(1);
    findRace().update(1);
    expect(countSends()).toBe(0);
    pass(60_000);
    findRace().update(1);
    expect(countSends()).toBe(1);
    vandrel.Game.currentGame!.stop();
    expect(countSends()).toBe(2);
  });
});

test('a race keeps its opponents over restarts, and its icon calls the player when the place has changed', () => {
  const competition: CompetitionConfig = { ...WEEKLY_RACE.competition, amount: [25, 30] };
  const app = startRace({ ...WEEKLY_RACE, competition, sideBarPlace: true });
  const listIds = () =>
    findRace()
      .runningCompetition!.results.map(({ id }) => id)
      .sort();
  const ids = listIds();
  for (const amount of [[20, 20], 2] as const) {
    pass(1500);
    competition.amount = amount;
    app.restart();
    expect(listIds()).toEqual(ids);
  }
  app.showMap();
  findRace().updateMissionIcon();
  expect([findIcon().place, findIcon().attention]).toEqual([ids.length, false]);
  findRace().update(100);
  expect([findIcon().place, findIcon().attention]).toEqual([1, true]);
});

test('a second bar of icons, which other games have, shows a mission only while it is available', () => {
  startWithMissions({ [OTHER]: { ...DAILY, sideBarJson: false, extraBarIcon: {} } });
  const extraBar = new vandrel.SideBar();
  vandrel.extraBar = extraBar;
  onTestFinished(() => void delete vandrel.extraBar);
  const mission = vandrel.missionManager.add(OTHER);
  const isAvailable = vi.spyOn(mission, 'isAvailable');
  const isShown = (available: boolean) => {
    isAvailable.mockReturnValue(available);
    mission.updateMissionIcon();
    return Boolean(extraBar.findMissionIcon(OTHER));
  };
  expect([true, false, true].map(isShown)).toEqual([true, false, true]);
  vandrel.missionManager.remove(mission);
  expect(extraBar.findMissionIcon(OTHER)).toBeUndefined();
});
