/*
 * Sets up the start of a game for tests of either bank, with or without one that runs already.
 */
import { BANKS, describeBank } from '../../../../local/describePlayer';
import { Buyer } from '../../../shop/testing/Buyer';
import { type App, type GameStart, START_TIME } from '../../../testing/startGame';

/** A player of that bank's group; with an amount, their bank runs already. */
export function startWithBank(type: number, amount?: number): GameStart {
  // An amount of 0 still stores a running bank; none is stored when the amount is left out.
  return {
    level: 24,
    stored: { quillery_missions: amount === undefined ? [] : describeBank(type, amount, START_TIME) },
    prepare: ({ servers }: App) =>
      servers.controls.use('configuration.piggyBank', type === BANKS.new ? 'new' : 'old'),
  };
}

export const meetBank = (type: number, amount?: number) =>
  new Buyer('app store', startWithBank(type, amount));
