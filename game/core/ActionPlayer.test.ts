import { expect, test } from 'vitest';
import { vandrel } from '../vandrel';
import { ActionPlayer, type Step } from './ActionPlayer';
import { Timeouts } from './Timeouts';

function play(steps: Step[], options = {}): string[] {
  const log: string[] = [];
  const player = new ActionPlayer({ actions: steps, ...options });
  player.onComplete(() => log.push('complete'));
  player.onSuccess(() => log.push('success'));
  player.onFailure((...reasons) => log.push(`failure ${reasons}`));
  player.play();
  return log;
}

const next: Step = (goOn) => goOn();

test.each<[name: string, steps: Step[], log: string[]]>([
  ['no steps', [], ['complete', 'success']],
  ['both call-backs, twice', [(goOn, fail) => [goOn(), goOn(), fail(1)], next], ['complete', 'success']],
  [
    'a failure ends the run',
    [next, (_next, fail) => fail(1, 'x'), () => expect.fail()],
    ['complete', 'failure 1,x'],
  ],
  ['an empty group', [ActionPlayer.parallel([]), next], ['complete', 'success']],
  ['a member counts once', [ActionPlayer.parallel([(done) => [done(), done()], () => {}])], []],
  [
    'a failure inside a series',
    [ActionPlayer.serial([next, (_next, fail) => fail(7)])],
    ['complete', 'failure 7'],
  ],
])('%s', (_name, steps, log) => expect(play(steps)).toEqual(log));

test('a step that hangs fails after its cap of game time, and its late answer is not heard', () => {
  vandrel.timeouts = new Timeouts();
  let late = () => {};
  const log = play([next, (goOn) => (late = goOn)], { actionTimeout: 1000 });
  for (let frame = 0; frame < 10; frame++) vandrel.timeouts.update(0.1);
  expect(log).toEqual([]);
  vandrel.timeouts.update(0.1);
  late();
  expect(log).toEqual(['complete', 'failure ']);
});
