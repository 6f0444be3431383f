import { beforeEach, expect, test, vi } from 'vitest';
import { connector } from '../core/connector';
import type { Status } from '../core/constants';
import { Social } from './Social';

const DEVICE = '7c0e9d5a';

class Account extends Social {
  constructor(private readonly userId?: string) {
    super('account');
  }

  override isLoggedIn(): boolean {
    return this.userId !== undefined;
  }

  override _getUserID(): string | undefined {
    return this.userId;
  }
}

beforeEach(() => {
  vi.spyOn(console, 'log').mockImplementation(() => {});
});

const cases: [name: string, source: string, account: string | undefined, status: Status, userId: string][] = [
  ['a signed-in player is who the account says', 'rustore', 'account_1', 'connected', 'account_1'],
  ['a store without a login knows the player by the device', 'rustore', undefined, 'connected', DEVICE],
  ['elsewhere a guest stays a guest', 'android', undefined, 'connected', '__1'],
  ['a lost connection makes no other player', 'rustore', 'account_1', 'disconnected', '__1'],
];

test.each(cases)('%s', (_name, source, account, status, expected) => {
  let userId = '__1';
  Object.assign(connector, {
    info: { deviceID: DEVICE },
    platform: {
      oneOf: (...sources: string[]) => sources.includes(source),
      getUserID: () => userId,
      setUserID: (id: string) => {
        userId = id;
      },
    },
    _playerManager: { refresh() {} },
  });
  new Account(account).onStatusChanged(status);
  expect(userId).toBe(expected);
});
