import { vandrel } from '../vandrel';

interface RunningGame {
  getMode(): string;
  stop(): void;
}

/** The level that is being played, for the player's records: its room stands below this one. */
function findHolder(): { currentGame?: RunningGame } | undefined {
  return (vandrel as { Game?: { currentGame?: RunningGame } }).Game;
}

export function isHighscoreGame(): boolean {
  return findHolder()?.currentGame?.getMode() === 'highscore';
}

export function dropLevelGame(): void {
  const holder = findHolder();
  holder?.currentGame?.stop();
  if (holder) holder.currentGame = undefined;
}
