/** What a level has beside its board. */
import type { Node } from '#engine';
import type { BonusCoins, GameBase, LevelScoreBar } from '../../levels/game/GameBase';
import type { BonusChest } from '../../levels/windows/VictoryWindowRewards';
import type { BonusView } from '../../words/WordGameSceneComponent';

export interface LevelExtrasToCome {
  flyingAd?: { setGame(game: GameBase): void; onGameStop(): void; reset(): void };
  miniGame?: { refreshItems(): void };
  FlyingAdView?: new () => Node;
  ScoreBar?: { new (): LevelScoreBar; isAvailable(): boolean };
  ScoreBarView?: new (scoreBar: LevelScoreBar) => Node;
  BonusLevelCounter?: new () => BonusCoins;
  BonusLevelComponent?: new (coins: number) => BonusChest;
  BonusLevelView?: { new (counter: unknown, timeLeft: number): BonusView; getTarget(): string };
}
