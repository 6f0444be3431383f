import { expect, test } from 'vitest';
import { pass } from '../../testing/startGame';
import { Buyer } from '../testing/Buyer';
import { type RestoreAnswer, restorePurchases } from './RestorePurchasesButton';

const histories: [name: string, arrange: (buyer: Buyer) => void, answer: RestoreAnswer][] = [
  ['has bought nothing', () => {}, 'nothing'],
  ['has coins that were consumed', (buyer) => buyer.buys('gold500'), 'nothing'],
  ['has the end of ads on this phone already', (buyer) => buyer.buys('noAds'), 'owned'],
];

test.each(histories)('who %s and asks for past purchases hears so', (_name, arrange, answer) => {
  const buyer = new Buyer();
  arrange(buyer);
  buyer.waits(60_000);
  const answers: RestoreAnswer[] = [];
  restorePurchases((heard) => answers.push(heard));
  pass(5000);
  expect(answers).toEqual([answer]);
});
