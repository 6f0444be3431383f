import { vandrel } from '../vandrel';

// The level that is being played, for the player's records.

export function isHighscoreGame(): boolean {
  return vandrel.Game.currentGame?.getMode() === 'highscore';
}

export function dropLevelGame(): void {
  const { Game } = vandrel;
  Game.currentGame?.stop();
  Game.currentGame = undefined;
}
