/*
 * Runs postActivity after a won level in two game types and compares the titles that reach
 * connector.social.sendActivity: match3 sends one post, board sends none.
 */
import { expect, test, vi } from 'vitest';
import { PseudoRandom } from '../../core/PseudoRandom';
import { Score } from '../../hud/Score';
import { startGame } from '../../testing/startGame';
import { levels, vandrel } from '../../vandrel';
import { postActivity } from './ReportLevelOutcomeAction';

test.each([
  ['match3', ['Activity.PassLevel.title']],
  ['board', []],
])('a won level of a game of the type %s is posted as %j', (type, titles) => {
  startGame({ level: 20 });
  vandrel.config.type = type;
  // Pins this random source to 0, so nothing drawn from it can vary between runs.
  vi.spyOn(PseudoRandom, 'mathRandom').mockReturnValue(0);
  const send = vi.spyOn(connector.social, 'sendActivity');
  postActivity({ level: levels.user.getCurrentLevel(), score: new Score(300) });
  expect(send.mock.calls.map(([post]) => (post as { title: string }).title)).toEqual(titles);
});
