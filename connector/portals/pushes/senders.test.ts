/*
 * Checks what each portal's sender lets out of the page, using the real Notifications class and
 * the senders that the first import registers. start() puts a fake connector and window in place,
 * and everything that would leave ends up in one list, in order. Fake timers stand in for the ten
 * seconds during which the social sender collects its batch.
 */
import '..';
import { afterEach, expect, test, vi } from 'vitest';
import { ConnectorRestClient } from '../../core/ConnectorRestClient';
import { connector } from '../../core/connector';
import { Notifications } from '../../pushes/Notifications';

const HOUR = 3_600_000;
const DAY = 24 * HOUR;
/**
 * Built from the fake config in start(): the server's address, the project's id and the fixed last
 * part.
 */
const BATCH_ADDRESS = 'https://pushes.test/game/sendBatch';
const push = (id: number, msstartId?: number) => ({
  id,
  msstartId,
  code: 'hi',
  title: 'Hi',
  message: 'Play',
});

/** `sent` is all that leaves the page: for the server, the host, the portal's kit or the site around. */
function start(source: string, isGuest = false) {
  const sent: unknown[][] = [];
  const steps: string[] = [];
  const note = (...call: unknown[]) => void sent.push(call);
  // Only the message is noted; the target origin given with it is left out.
  const site = { postMessage: (message: unknown) => note(message) };
  // Holds one listener per event name, because the map's own set and delete serve as the window's
  // methods and ignore further arguments. Tests call the listeners by name.
  const listeners = new Map<string, (event?: object) => void>();
  const notifications = new Notifications();
  vi.useFakeTimers();
  vi.stubGlobal('window', {
    parent: site,
    addEventListener: listeners.set.bind(listeners),
    removeEventListener: listeners.delete.bind(listeners),
  });
  vi.spyOn(ConnectorRestClient, 'post').mockImplementation(note);
  Object.assign(connector, {
    notifications,
    config: { projectId: 'game', notificationsApiURL: 'https://pushes.test' },
    info: { language: 'en' },
    dataLoader: { read() {}, save() {} },
    _platformManager: { getPlugin: () => ({ scheduleNotification: note }) },
    platform: {
      // Flattened because senders pass either single names or one array of them.
      oneOf: (...names: unknown[]) => names.flat().includes(source),
      getName: () => source,
      getUserID: () => '7',
      withTmpID: () => isGuest,
      subscribeNative() {},
      callNative: note,
    },
  });
  // Attached before permission is asked, since the first step is reported during that call.
  notifications.on('stream:logs', (step) => steps.push(step));
  notifications.initialize();
  notifications.askPermission(() => {});
  return { notifications, sent, steps, site, listeners };
}

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

test.each([
  ['an account', false, [[BATCH_ADDRESS, { userId: 'ok_7', language: 'en', batch: { 5: 3600, 6: 0 } }]]],
  ['a guest', true, []],
])("a portal's server gets one batch, without what lies past its horizon: %s", (_name, isGuest, batches) => {
  const { notifications, sent } = start('okbridge', isGuest);
  notifications.send(push(5), HOUR);
  notifications.send(push(6), HOUR);
  notifications.send(push(7), 15 * DAY);
  // Cancelling overwrites the hour planned for push 6 with 0, which the server still has to
  // receive. Push 7 lies 15 days ahead, past this portal's 14, and is left out. For the guest
  // nothing is sent at all.
  notifications.cancel(6);
  vi.runAllTimers();
  expect(sent).toEqual(batches);
});

// The player counts as a guest here too, but that does not matter where the server calls a
// browser: the endpoint takes the place of the user's id.
test("on the maker's site pushes wait for the subscription, which only the site may give", () => {
  const { notifications, sent, steps, site, listeners } = start('vandrel', true);
  const answer = (source: object, endpoint: string) => {
    listeners.get('message')!({ source, data: { subscription: { endpoint, keys: { auth: 'k' } } } });
    vi.runAllTimers();
  };
  notifications.send(push(5), HOUR);
  // The first touch removes the listeners for both inputs, so the click finds none and the site is
  // asked once.
  for (const input of ['touchend', 'click']) listeners.get(input)?.();
  // The source is not the parent window, so the answer is ignored. The timers that run with it try
  // to post, and the batch stays for want of a subscription.
  answer({}, 'of-an-ad');
  answer(site, 'own');
  expect(sent).toEqual([
    [{ initServiceWorker: true }],
    [BATCH_ADDRESS, { userId: 'vd_own', keys: { auth: 'k' }, language: 'en', batch: { 5: 3600 } }],
  ]);
  expect(steps).toEqual(['prm_want', 'prm_show', 'prm_got']);
});

test('the portal with sixteen ids gets only those, a week ahead at most', () => {
  const { notifications, sent } = start('msstart');
  notifications.send(push(22), HOUR);
  // Id 26 goes out as 1, and its nine days are cut to seven. Push 22 has no id of the portal's own
  // and does not appear.
  notifications.send(push(26, 1), 9 * DAY);
  expect(sent).toMatchObject([[{ id: 1, seconds: (7 * DAY) / 1000, payload: { push_code: 'hi' } }]]);
});

test("the desktop stores' host gets its ids as texts", () => {
  const { notifications, sent } = start('pcstore');
  notifications.send(push(5), HOUR);
  notifications.cancel(5);
  expect(sent).toEqual([
    ['localPushes.send', { id: '5', title: 'Hi', message: 'Play', timeout: HOUR }],
    ['localPushes.cancel', { id: '5' }],
  ]);
});
