/** System windows. */
import type { Next } from '../../core/ActionPlayer';
import type { GameBase } from '../../levels/game/GameBase';

export interface SystemToCome {
  SettingsWindow?: new () => unknown;
  LanguagesWindow?: new () => unknown;
  ConfirmExitWindow?: new (options: { action: () => void }) => object;
  RateWindowAction?: (game: GameBase, next: Next) => void;
}
