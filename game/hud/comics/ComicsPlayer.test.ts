import { expect, test } from 'vitest';
import type { Spine } from '../../media/Spine';
import { ComicsPlayer, type ComicsStage } from './ComicsPlayer';

/** "line" is a line of the dialogue, "end" the end of an animation; each gives what plays after it. */
const cases: [name: string, stages: ComicsStage[], events: string, played: string][] = [
  [
    'a stage of two lines',
    [{ idleAnimation: 'a', dialogueStages: 2 }, { idleAnimation: 'b' }],
    'line line line',
    'a a b',
  ],
  ['more lines than stages', [{ showAnimation: 'in', idleAnimation: 'a' }], 'line end line line', 'in a a a'],
  ['no idle animation: the last frame stays', [{ showAnimation: 'in' }], 'line end', 'in in'],
  [
    'a line before the stage has come in',
    [{ showAnimation: 'in', idleAnimation: 'a' }, { idleAnimation: 'b' }],
    'line line end',
    'in b b',
  ],
];

test.each(cases)('%s', (_name, stages, events, played) => {
  let playing = '';
  let onComplete: (() => void) | undefined;
  const player = new ComicsPlayer(stages, {
    setTimeScale() {},
    createListener: (listener: unknown) => listener,
    setAnimation(_track: number, name: string) {
      playing = name;
    },
    setCompleteListener(listener?: () => void) {
      onComplete = listener;
    },
  } as unknown as Spine);
  const seen = events.split(' ').map((event) => {
    if (event === 'line') player.onChangeStage();
    else onComplete?.();
    return playing;
  });
  expect(seen.join(' ')).toBe(played);
});
