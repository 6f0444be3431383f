import type { Node } from '#engine';
import { vandrel } from '#game';

/** A window is as big as the scene; what the player calls a window is its content. */
export function spreadOverScene(view: Node): void {
  const { width, height } = vandrel.resolution.getSceneSize();
  view.setContentSize(width, height);
  view.setPosition(width / 2, height / 2);
}
