import { ScriptComponent } from '../../scenes/components/ScriptComponent';
import type { SceneNode } from '../../scenes/components/sceneNode';
import { registerComponent } from '../../scenes/prefabs/registry';
import { levels, vandrel } from '../../vandrel';

interface MainSceneOptions {
  /** For windows that the player may open from here. */
  preloadBundles?: readonly string[];
}

/** The scene with the map, to which levels lead back. */
export class MainSceneComponent extends ScriptComponent<MainSceneOptions, SceneNode> {
  override onSceneLoaded(options: { levelNo?: number; episodeNo?: number } = {}): void {
    const { environment, placements, Placements, bundleLoader, flyingAd, FlyingAdView } = vandrel;
    const { episode, level } = levels.user.currentPhysicalLevel;
    if (flyingAd) this.node.addChild(new FlyingAdView());
    environment.setLevel(options.levelNo ?? level);
    environment.setEpisode(options.episodeNo ?? episode);
    placements.run(Placements.INTERMEDIATE);
    bundleLoader.preloadBundles([...(this.options.preloadBundles ?? ['starter_pack', 'tile_shop'])]);
  }

  /** The back button of the device leaves the game, after a question. */
  override onCloseAction(): boolean {
    const { focusManager, ConfirmExitWindow } = vandrel;
    if (!connector.platform.hasCloseApplication()) return false;
    const action = () => connector.platform.closeApplication();
    focusManager.showWindow({ focus: 'ConfirmExitWindow' }, () => new ConfirmExitWindow({ action }));
    return true;
  }
}

registerComponent('MainSceneComponent', MainSceneComponent);
