import type { Node } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { instantiate } from '../prefabs/build';

/** What the curtain's own script offers: it comes with the bundle. */
export interface TransitionController {
  show(next: () => void, silent?: boolean): void;
  hide(next: () => void): void;
}

/** The curtain that hides a change of scenes. */
export const Transition = {
  /** Above windows and everything else of a scene. */
  ZORDER: 1000,

  create(scene: Node): Node {
    const { transition_prefab_json: prefab, transition_theme_json: theme } = bundles.transition!.jsons;
    const curtain = instantiate(prefab!, { theme });
    curtain.setVisible(false);
    scene.addChild(curtain, Transition.ZORDER);
    return curtain;
  },
};
