import { Mission } from '#game';
import type { WindowArguments } from '../../../scenes/testing/windowTable';

/** A bank made by hand: the player of the test has not reached its level. */
function withBank(type: number): WindowArguments[string] {
  return {
    async prepare() {
      await new Promise<void>((resolve) => connector.payments.whenConnected(resolve));
    },
    args: () => [new Mission(type)],
  };
}

export const WINDOW_ARGUMENTS: WindowArguments = {
  PiggyBankWindow: withBank(Mission.TYPE_PIGGY_BANK),
  OldPiggyBankWindow: withBank(Mission.TYPE_OLD_PIGGY_BANK),
};
