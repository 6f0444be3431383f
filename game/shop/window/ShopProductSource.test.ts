import { expect, test } from 'vitest';
import { type GameStart, START_TIME } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { paid, startWithAds } from '../ads/testing/watch';
import { ShopProductSource } from './ShopProductSource';

const list = (tab = 0) =>
  ShopProductSource.listProductsToDisplay(tab)
    .filter(({ offerData }) => !offerData)
    .map(({ itemId, badge }) => (badge ? `${itemId}:${badge}` : itemId))
    .join(' ');

const USUAL = 'gold500:bestSeller gold1800 gold3800 gold6000 gold25000:save';

const cases: [name: string, start: GameStart, listed: string][] = [
  ['a beginner, who gets no videos yet', { level: 5 }, USUAL],
  ['who has never paid', { level: 25 }, `hardForVideo ${USUAL}`],
  ['who may subscribe', { level: 45 }, `hardForVideo ${USUAL} subsMonth`],
  [
    'who has paid a little',
    { stored: paid(5, START_TIME) },
    'gold500 gold1800:bestSeller gold3800 gold6000 gold25000:save',
  ],
  [
    'whose best seller is the dearest',
    { stored: paid(5000, START_TIME) },
    'gold500 gold1800 gold3800 gold6000 gold25000:save',
  ],
];

test.each(cases)('the shop of a player %s', (_name, start, listed) => {
  startWithAds(start);
  expect(list()).toBe(listed);
});

test('a level sells no subscription', () => {
  startWithAds({ level: 45 });
  vandrel.environment.setScene('game');
  expect(list()).toBe(`hardForVideo ${USUAL}`);
});

test('where only videos pay, the dearest two are missing and nothing has a badge', () => {
  startWithAds();
  vandrel.flags.set('monetization', 'ads');
  expect(list()).toBe('hardForVideo gold500 gold1800 gold3800');
});
