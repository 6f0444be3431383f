/** System windows. */
import type { Node } from '#engine';
import type { Next } from '../../core/ActionPlayer';
import type { GameBase } from '../../levels/game/GameBase';

export interface SystemToCome {
  SettingsWindow?: new () => Node;
  LanguagesWindow?: new () => Node;
  ConfirmExitWindow?: new (options: { action: () => void }) => Node;
  RateWindowAction?: (game: GameBase, next: Next) => void;
}
