import type { Next } from '../core/ActionPlayer';
import { wait } from '../core/callbacks';
import { OUTCOMES } from '../levels/outcome/outcomes';
import type { GameSceneComponent } from '../levels/scene/GameSceneComponent';
import { ComponentMap } from '../media/ComponentMap';
import { vandrel } from '../vandrel';
import { WordGameSceneComponent } from './WordGameSceneComponent';

interface Hiding {
  hide(done: Next): void;
}

/** The board and the wheel leave before the window that tells the outcome. Goes on when the last of them is gone. */
export function HideAnimations({ game, node, scoreBarView }: GameSceneComponent, next: Next): void {
  if (game.outcome !== OUTCOMES.LOST) vandrel.focusManager.hideControlsWhileFocused('MenuBarGoldItem');
  const bonusLevelView = ComponentMap.get(node, WordGameSceneComponent)?.bonusLevelView;
  const views = [game.keypad, game.board, bonusLevelView, scoreBarView];
  const hiding = views.filter((view) => view !== undefined) as Hiding[];
  const onHidden = wait(hiding.length, next)!;
  for (const view of hiding) view.hide(onHidden);
}
