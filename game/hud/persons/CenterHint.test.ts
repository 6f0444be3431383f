import { expect, test } from 'vitest';
import { pass, startGame } from '../../testing/startGame';
import { vandrel } from '../../vandrel';

/** After a first hint and two seconds; the times are from then on. */
const cases: [name: string, then: () => void, shown: number, goneAfterMs: number][] = [
  ['goes by itself', () => {}, 1, 700],
  ['that is asked for again stays longer', () => vandrel.centerHint.createTextHint('first'), 1, 2700],
  ['gives way to another', () => vandrel.centerHint.createTextHint('second'), 2, 2700],
  ['goes soon when the player begins', () => vandrel.centerHint.finishCenterHint(), 1, 200],
];
test.each(cases)('a centre hint %s', (_, then, shown, goneAfterMs) => {
  startGame();
  const { centerHint } = vandrel;
  const seen = { shown: 0, isOnScreen: false };
  centerHint.onShowHint = () => Object.assign(seen, { shown: seen.shown + 1, isOnScreen: true });
  centerHint.onHideHint = () => Object.assign(seen, { isOnScreen: false });
  centerHint.createTextHint('first');
  pass(2000);
  then();
  pass(goneAfterMs - 100);
  expect(seen).toEqual({ shown, isOnScreen: true });
  pass(300);
  expect(seen).toEqual({ shown, isOnScreen: false });
});
