import { expect, test } from 'vitest';
import { SignInPlay } from './SignInPlay';
import { listRows, nameOf, type Player, type Row } from './signInRows';

/** With a player who signs in when asked to, and then, if there was a window, with one who closes it. */
export function expectRight(row: Row): void {
  for (const closesWindows of [false, true]) {
    const play = new SignInPlay(row, closesWindows);
    play.play();
    const steps = [nameOf(row), `The player ${closesWindows ? 'closes' : 'follows'} windows.`, ...play.steps];
    if (process.env.STEPS) process.stdout.write(`\n${steps.join('\n')}\n`);
    expect(play.faults, steps.join('\n')).toEqual([]);
    if (!play.signInWindows) return;
  }
}

/**
 * A test for each row. `npm run soak signin -- -t "tablet, phone fails once, .*, start"` plays some of them; with `STEPS=1`
 * it also tells the steps of those that are right.
 */
export function testSignIns(...players: Player[]): void {
  const rows = players.flatMap(listRows).map((row) => [nameOf(row), row] as const);
  test.each(rows)('%s', (_, row) => expectRight(row));
}
