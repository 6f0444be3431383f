/** Days and sessions of play, and the way of events to the server: the connector's and the game's together. */
import { describe, expect, test, vi } from 'vitest';
import { MAX_BATCHES } from '../../../connector/metrics/EventQueue';
import { type App, collectErrors, pass, START_TIME, skip, startGame } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { DAY, listArrived, MINUTE, nameArrived, playFor } from './testing/events';

test('days 0, 1, 3 and 7, two of them offline: each event arrives once, in order', () => {
  const app = startGame();
  for (const [day, isOnline] of [
    [0, true],
    [1, false],
    [3, false],
    [7, true],
  ] as const) {
    if (day) {
      app.kill();
      vi.setSystemTime(START_TIME + day * DAY + MINUTE);
      app.isOnline = isOnline;
      app.restart();
    }
    vandrel.playSession.logEventOnce(`mark_${day}`);
    vandrel.playSession.logEventOnce('mark_daily');
    pass(2000);
    app.phone.setForeground(false);
    pass(100);
    // Once more on the same day.
    app.restart();
    vandrel.playSession.logEventOnce('mark_daily');
    pass(2000);
  }
  expect(nameArrived(app, /^(dau|mau|registered|d1_dau|retention_\d+)$/).join(' ')).toBe(
    'dau mau registered d1_dau dau retention_1 dau retention_3 dau retention_7',
  );
  expect(nameArrived(app, /^(mark_|day_1_dau|ab_retention|kpi_installs)/).join(' ')).toBe(
    'day_1_dau kpi_installs kpi_installs kpi_installs mark_0 mark_daily ' +
      [1, 3, 7].map((day) => `ab_retention_${day} mark_${day} mark_daily`).join(' '),
  );
});

test('a day begins at the hour of the registration, with the first engaged minute after it', () => {
  const app = startGame();
  vandrel.playSession.set('gift', true);
  skip(DAY - 5 * MINUTE);
  playFor(2 * MINUTE);
  expect(vandrel.playSession.get('gift')).toBe(true);
  playFor(5 * MINUTE);
  expect(vandrel.playSession.get('gift')).toBeUndefined();
  expect(nameArrived(app, /^(dau|retention_1|visit)$/)).toEqual([
    'dau',
    'visit',
    'dau',
    'retention_1',
    'visit',
  ]);
  expect(listArrived(app, /^transit$/).map(({ parameters }) => parameters?.value)).toEqual([undefined, -1]);
});

test('a first start that was cut short begins one day when the player is back, not two', () => {
  const registered = START_TIME - 3 * DAY;
  const app = startGame({ user: { registered, visited: registered } });
  pass(100);
  expect(nameArrived(app, /^(dau|registered|retention_\d+)$/)).toEqual(['dau', 'retention_3']);
});

test.each([
  [59, 0],
  [60, 1],
])('after %i minutes away, the session is number %i', (minutes, session) => {
  const app = startGame();
  pass(2000);
  app.kill();
  vi.setSystemTime(Date.now() + minutes * MINUTE);
  app.restart();
  expect(connector._metrics.session).toBe(session);
});

test('only time with touches and on the screen is engaged', () => {
  const app = startGame({ level: 20 });
  const minutes = () => vandrel.personalBest.getData().active_time?.[0]?.value;
  playFor(2.5 * MINUTE + 500);
  expect([connector._metrics.activeTime, minutes()]).toEqual([2, 2]);
  // Three more minutes count after the last touch.
  pass(5 * MINUTE);
  expect(minutes()).toBe(5);
  app.phone.setForeground(false);
  playFor(2 * MINUTE);
  expect(minutes()).toBe(5);
  const sent = listArrived(app, /^atime$/).map(({ parameters }) => Number(parameters?.value));
  expect(sent.reduce((sum, value) => sum + value)).toBe(5);
});

describe.each([
  ['the connector', () => connector._metrics, 'c_payments'],
  ['the game', () => vandrel.metrics, 'payments'],
])('the events of %s', (_name, getLogger, important) => {
  const log = (...names: string[]) => {
    for (const name of names) getLogger().logEvent(name);
    pass(100);
  };
  const arrived = (app: App) => nameArrived(app, /^(e\d+|(c_)?payments)$/);
  function startVeteran(): App {
    const app = startGame({ level: 20, user: { registered: START_TIME - 40 * DAY } });
    pass(100);
    return app;
  }

  test('of one turn make one batch, which waits for the minute, a purchase or the hundredth', () => {
    const app = startVeteran();
    log('e1', 'e2');
    expect(arrived(app)).toEqual([]);
    pass(MINUTE);
    expect(listArrived(app, /^e1$/)[0]?.batch).toMatchObject({
      events: 'e1,e2',
      params: [{}, {}],
      id: connector.platform.getUserID(),
      registered: START_TIME - 40 * DAY,
      payer: 'none',
      source: 'android',
    });
    log(important);
    expect(arrived(app)).toHaveLength(3);
    log(...Array<string>(100).fill('e3'));
    expect(arrived(app)).toHaveLength(103);
  });

  test('outlast a server that fails, and a kill', () => {
    const app = startVeteran();
    app.servers.faults.add({ kind: 'fail', status: 500, path: '/quillery/events', times: 99 });
    log('e1', important);
    pass(2000);
    app.servers.faults.clear();
    app.restart();
    log('e2');
    pass(MINUTE + 1000);
    expect(arrived(app)).toEqual(['e1', important, 'e2']);
  });

  test('go once and in order while the server is slow', () => {
    const app = startVeteran();
    app.servers.faults.add({ kind: 'stall', ms: 5000, path: '/quillery/events' });
    log('e1', important);
    log('e2', important);
    app.phone.setForeground(false);
    pass(6000);
    expect(arrived(app)).toEqual(['e1', important, 'e2', important]);
  });

  test('leave when the app is hidden, are not stored meanwhile, and come back if that request fails', async () => {
    const app = startVeteran();
    const fetch = vi.fn(async () => ({ ok: false }));
    vi.stubGlobal('fetch', fetch);
    log('e1');
    app.phone.setForeground(false);
    expect(fetch).toHaveBeenCalledWith(expect.stringContaining('/events/?pause=1'), expect.anything());
    expect(getLogger().queue.getStored()).toEqual([]);
    await Promise.resolve();
    app.phone.setForeground(true);
    pass(MINUTE + 1000);
    expect(arrived(app)).toEqual(['e1']);
  });

  test('of an app that is killed in the background are not lost', () => {
    const app = startVeteran();
    app.phone.setForeground(false);
    log('e1');
    app.restart();
    pass(100);
    expect(arrived(app)).toEqual(['e1']);
  });

  test('are not all written anew with each one that a server refuses, and a kill loses none', () => {
    const app = startVeteran();
    app.servers.faults.add({ kind: 'fail', status: 503, path: '/quillery/events', times: Infinity });
    const names = Array.from({ length: 90 }, (_, number) => `e${number}`);
    const writes: number[] = [];
    for (const name of names) {
      log(name);
      pass(5000);
      writes.push(app.phone.calls.filter(({ options }) => /\be0\b/.test(String(options.value))).length);
    }
    expect(writes[89]! - writes[29]!).toBeLessThan(10);
    app.servers.faults.clear();
    app.restart();
    pass(MINUTE + 1000);
    expect(arrived(app)).toEqual(names);
  });

  test('arrive once, also when the app dies between two records that hold them', () => {
    const app = startVeteran();
    app.servers.faults.add({ kind: 'fail', status: 503, path: '/quillery/events', times: Infinity });
    for (let number = 0; number < 60; number++) {
      app.dieAfterWrites(1 + (number % 4));
      log(`e${number}`);
      pass(2000);
      app.restart();
    }
    app.servers.faults.clear();
    app.restart();
    pass(MINUTE + 1000);
    const names = arrived(app);
    expect(names.length).toBeGreaterThan(20);
    expect(names).toEqual([...new Set(names)]);
  });

  test('that came during a request outlast a kill while the sent ones leave the store', () => {
    const app = startVeteran();
    const during = Array.from({ length: 10 }, (_, number) => `e${number}`);
    for (let number = 0; number < 15; number++) log('earlier');
    app.servers.faults.add({ kind: 'stall', ms: 5000, path: '/quillery/events' });
    log(important);
    for (const name of during) log(name);
    pass(3000);
    app.dieAfterWrites(1);
    pass(2000);
    app.restart();
    pass(MINUTE + 1000);
    expect(arrived(app)).toEqual([important, ...during]);
  });

  test('do not pile up without end offline: the oldest go, but no purchase', () => {
    const app = startVeteran();
    app.isOnline = false;
    log(important);
    for (let number = 0; number < MAX_BATCHES + 20; number++) log(`e${number}`);
    expect(getLogger().queue.batches).toHaveLength(MAX_BATCHES);
    app.isOnline = true;
    pass(MINUTE + 1000);
    expect([arrived(app)[0], arrived(app).at(-1)]).toEqual([important, `e${MAX_BATCHES + 19}`]);
  });
});

test('a name that is too long is cut and reported, and events of an older release are sent', () => {
  const events = { old: { value: 1 }, 7: { eventName: 'older' } };
  const app = startGame({ level: 20, stored: { quillery_metrics: { events } } });
  expect(collectErrors(() => vandrel.metrics.logEvent('x'.repeat(60)))).toHaveLength(1);
  vandrel.metrics.sendEventsNow();
  pass(100);
  expect(nameArrived(app, /^(old|xx)/)).toEqual(['older', 'old', 'x'.repeat(50)]);
});

test('a test device of the store tells nobody anything', () => {
  const app = startGame({ settings: { isGoogleTestDevice: true } });
  playFor(MINUTE + 2000);
  expect(listArrived(app, /./)).toEqual([]);
  expect(app.phone.plugins.adjust.controls.reports.entries).toEqual([]);
});

test('a clock that was a year ahead holds back neither the report of a month nor the question about pushes', () => {
  const app = startGame({ level: 20 });
  app.kill();
  vi.setSystemTime(START_TIME + 365 * DAY);
  app.restart();
  connector.notifications.askPermission(() => {});
  playFor(2 * MINUTE);
  const months = nameArrived(app, /^mau$/).length;

  const { outcome, permit } = app.phone.plugins.localPushes.controls;
  outcome.set('ask');
  permit.run({ to: 'denied' });
  app.kill();
  vi.setSystemTime(START_TIME + DAY);
  app.restart();
  playFor(2 * MINUTE);
  expect(nameArrived(app, /^mau$/)).toHaveLength(months + 1);
  expect(app.phone.sheets.top?.title).toMatch(/notifications/);
});
