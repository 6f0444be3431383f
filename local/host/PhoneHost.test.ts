import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { DAY_MS, HOUR_MS } from '../servers/Clock';
import { TestPhone } from '../testing/TestPhone';
import type { Sheet } from './Sheets';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const BACK = 'AndroidPlatformPlugin.onBackButtonPressed';

const endings: [name: string, sheet: Partial<Sheet>, act: (phone: TestPhone) => void, button: string][] = [
  ['a button', {}, (phone) => phone.sheets.press('finish'), 'finish'],
  ['the back key', { back: 'close' }, (phone) => phone.pressBack(), 'close'],
  ['its time', { timeout: { ms: 5000, button: 'finish' } }, () => vi.advanceTimersByTime(5000), 'finish'],
  [
    'a button before its time',
    { timeout: { ms: 5000, button: 'finish' } },
    (phone) => phone.sheets.press('close'),
    'close',
  ],
  ['a chosen outcome', { outcome: 'close' }, () => {}, 'close'],
];
test.each(endings)(
  'a video that ends by %s pauses the page, and answers once',
  async (_, sheet, act, button) => {
    const phone = new TestPhone();
    const pressed: string[] = [];
    phone.addMethods({
      'Cinema.show': () => (reply) =>
        phone.sheets.show(
          { look: 'video', title: 'Video', buttons: { finish: '', close: '' }, ...sheet },
          (name) => {
            pressed.push(name);
            reply({ data: `100% ${name}` });
          },
        ),
    });
    const answer = phone.call('Cinema.show');
    act(phone);
    vi.runAllTimers();
    expect(await answer).toEqual({ code: 0, data: `100% ${button}` });
    expect([pressed, phone.events, phone.sheets.open]).toEqual([[button], [['pause'], ['resume']], []]);
  },
);

test('a strip leaves the page running and the back key to it; a closed video wakes no page in the background', () => {
  const phone = new TestPhone();
  phone.sheets.show({ look: 'strip', title: 'Banner' });
  phone.pressBack();
  vi.runAllTimers();
  const video = phone.sheets.show({ look: 'video', title: 'Video' });
  phone.pressBack();
  phone.setForeground(false);
  video.close();
  vi.runAllTimers();
  expect(phone.events).toEqual([[BACK], ['pause']]);
});

test('each phone has its own records, id and account; a reinstall takes only those of the app', () => {
  const first = new TestPhone();
  const { storage } = first.handset;
  const open = (name: string) => {
    const phone = new TestPhone({ name, storage });
    return {
      phone,
      stores: [phone.appStore, phone.openStore('plans', { endsWithApp: true }), phone.openStore('orders')],
    };
  };
  const read = (name: string) => open(name).stores.map((store) => store.get('pc_quillery_user_id'));
  for (const name of ['', 'anna', 'ben']) {
    for (const store of open(name).stores) store.set('pc_quillery_user_id', `id of ${name}`);
  }
  open('anna').phone.reinstallApp();
  open('ben').phone.wipe();

  expect(read('')).toEqual(['id of ', 'id of ', 'id of ']);
  expect(read('anna')).toEqual([undefined, undefined, 'id of anna']);
  expect(read('ben')).toEqual([undefined, undefined, undefined]);
  expect(first.listPhones().map(({ account, playerId }) => [account.name, playerId])).toEqual([
    ['Robin', 'id of '],
    ['Anna', undefined],
  ]);
  const ids = ['', 'anna', 'ben'].flatMap((name) => {
    const { settings, account } = open(name).phone;
    return [settings.idfa, account.userId];
  });
  expect(new Set(ids).size).toBe(6);
});

test('a payment that waits since before the clock was set back keeps no timer busy', () => {
  const phone = new TestPhone();
  phone.controls.use('purchases.outcome', 'pending');
  phone.call('PurchasesPlugin.purchase', { productId: 'g500' });
  vi.advanceTimersByTime(1000);
  vi.setSystemTime(Date.now() - 60 * DAY_MS);
  phone.noticeClock();
  const movedAt = Date.now();
  vi.advanceTimersToNextTimer();
  expect(Date.now() - movedAt).toBe(HOUR_MS);
  vi.advanceTimersByTime(60 * DAY_MS);
  expect(phone.events.slice(-1)).toEqual([['WebViewPayments.requestRestore']]);
});

test('a notification that a dead phone cannot strike off keeps no timer busy', () => {
  const phone = new TestPhone();
  phone.call('LocalPushesPlugin.sendPush', { id: 1, timeout: HOUR_MS });
  phone.handset.storage.removeItem = () => {};
  vi.advanceTimersByTime(2 * HOUR_MS);
  expect(vi.getTimerCount()).toBe(0);
});

test('a phone that was left offline starts offline', () => {
  const phone = new TestPhone();
  phone.controls.use('platform.network', 'offline');
  expect(new TestPhone({ storage: phone.handset.storage }).handset.network).toBe('offline');
});
