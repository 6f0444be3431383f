import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { DAY_MS } from '../servers/Clock';
import { MakersServers } from '../servers/MakersServers';
import { TestPhone } from '../testing/TestPhone';

const MINUTE_MS = 60_000;
const ROBIN = 'android_100000000000000000001';
const ROBIN_ON_FACEBOOK = '7000000000000001';

let phone: TestPhone;
let servers: MakersServers;

beforeEach(() => {
  vi.useFakeTimers();
  phone = new TestPhone();
  servers = new MakersServers();
  phone.plugins.androidSocial.signIn.signInAs('');
  phone.plugins.facebook.signIn.signInAs('');
});
afterEach(() => void vi.useRealTimers());

async function ask(method: string) {
  const answer = phone.call(method);
  vi.advanceTimersByTime(16_000);
  const { code, data } = await answer;
  return { code, token: (data as { accessToken?: string }).accessToken };
}

const check = (user: string, accessToken?: string) =>
  servers.answer({ method: 'POST', path: `/newsync/${user}/a`, body: JSON.stringify({ accessToken }) })
    .status;

test('a token opens its own account, for an hour or, of the social network, for two months', async () => {
  const { token } = await ask('AndroidSocialPlugin.refresh');
  const { token: facebooks } = await ask('FacebookPlugin.init');
  const judge = () => [
    check(ROBIN, token),
    check(ROBIN_ON_FACEBOOK, facebooks),
    check('android_2', token),
    check(ROBIN, facebooks),
    check(ROBIN, 'undefined'),
    check('__815', 'undefined'),
  ];
  expect(judge()).toEqual([200, 200, 403, 403, 403, 200]);
  vi.advanceTimersByTime(60 * MINUTE_MS);
  expect(judge()).toEqual([403, 200, 403, 403, 403, 200]);
  vi.advanceTimersByTime(60 * DAY_MS);
  expect(judge()).toEqual([403, 403, 403, 403, 403, 200]);
});

test('the phone gives the same token until that is about to end, also after a restart', async () => {
  const first = await ask('AndroidSocialPlugin.refresh');
  vi.advanceTimersByTime(50 * MINUTE_MS);
  phone = new TestPhone({ storage: phone.handset.storage });
  expect(await ask('AndroidSocialPlugin.refresh')).toEqual(first);
  vi.advanceTimersByTime(5 * MINUTE_MS);
  const { token } = await ask('AndroidSocialPlugin.refresh');
  vi.advanceTimersByTime(50 * MINUTE_MS);
  expect([check(ROBIN, first.token), check(ROBIN, token)]).toEqual([403, 200]);
});

test.each(['offline', 'no answer'] as const)(
  'while the network is "%s", nobody can tell who is signed in',
  async (network) => {
    phone.plugins.platform.controls.network.set(network);
    const methods = ['AndroidSocialPlugin.refresh', 'AndroidSocialPlugin.login', 'FacebookPlugin.init'];
    for (const method of [...methods, 'FacebookPlugin.login'])
      expect(await ask(method), method).toEqual({ code: 1, token: undefined });
  },
);
