import { expect, test } from 'vitest';
import { levels } from '../../vandrel';
import { Player } from '../testing/Player';
import { findTextKey } from './FinishEpisodeWindow';

test('only the last episode does not say that the journey goes on', () => {
  new Player();
  const last = levels.user.getEpisodesAmount() - 1;
  expect([last - 1, last].map(findTextKey)).toEqual([
    'FinishEpisodeWindow.Text',
    'FinishEpisodeWindow.TextLast',
  ]);
});
