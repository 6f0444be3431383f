/*
 * Sets a three-second timeout on each of three clocks, the page's, the game's and the connector's,
 * and checks which have fired after the phone has played, stood still or been away. Fake time
 * advances in small frames through every stretch, but the game's clock is updated only while
 * playing, and absences are announced through the pause and resume listeners.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ConnectorTimeouts } from '../connector/core/ConnectorTimeouts';
import { connector } from '../connector/core/connector';
import { Timeouts } from '../game/core/Timeouts';

/** What the phone does for a number of seconds. */
type Stretch = ['plays' | 'stands still' | 'is away', seconds: number];

const FRAME_SECONDS = 0.05;
let listeners: Record<string, () => void>;

beforeEach(() => {
  vi.useFakeTimers();
  listeners = {};
  const on = (event: string, listener: () => void) => {
    listeners[event] = listener;
  };
  Object.assign(connector, { platform: { isPaused: false, on } });
});
afterEach(() => vi.useRealTimers());

function setAway(isPaused: boolean): void {
  // Listeners are called only on a real change, and after the flag is set, so one that reads it
  // sees the new state.
  if (connector.platform.isPaused === isPaused) return;
  Object.assign(connector.platform, { isPaused });
  listeners[isPaused ? 'pause' : 'resume']!();
}

/**
 * In the fourth case, 2 + 0.5 seconds of play leave the game and the connector short of three,
 * while the page has counted 62.5.
 */
const cases: [name: string, stretches: Stretch[], fired: string[]][] = [
  ['all run while the game is played', [['plays', 5]], ['page', 'game', 'connector']],
  ['game time needs frames', [['stands still', 5]], ['page', 'connector']],
  ['only the page goes on in the background', [['is away', 5]], ['page']],
  [
    'an absence counts for nothing',
    [
      ['plays', 2],
      ['is away', 60],
      ['plays', 0.5],
    ],
    ['page'],
  ],
  [
    'what was left is waited for afterwards',
    [
      ['plays', 2],
      ['is away', 60],
      ['plays', 3],
    ],
    ['page', 'game', 'connector'],
  ],
];

test.each(cases)('three seconds on three clocks: %s', (_name, stretches, expected) => {
  const [game, service] = [new Timeouts(), new ConnectorTimeouts()];
  const fired: string[] = [];
  setTimeout(() => fired.push('page'), 3000);
  game.setTimeout(() => fired.push('game'), 3000);
  service.setTimeout(() => fired.push('connector'), 3000);

  for (const [state, seconds] of stretches) {
    setAway(state === 'is away');
    for (let passed = 0; passed < seconds; passed += FRAME_SECONDS) {
      vi.advanceTimersByTime(FRAME_SECONDS * 1000);
      if (state === 'plays') game.update(FRAME_SECONDS);
    }
  }
  // Sorting leaves the order of firing open, yet a timeout that fired twice would still fail.
  expect(fired.sort()).toEqual(expected.sort());
});
