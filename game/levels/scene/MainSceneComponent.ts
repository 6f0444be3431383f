import { bundles } from '../../bundles/catalogue';
import { FilesAhead } from '../../bundles/FilesAhead';
import { ScriptComponent } from '../../scenes/components/ScriptComponent';
import type { SceneNode } from '../../scenes/components/sceneNode';
import { registerComponent } from '../../scenes/prefabs/registry';
import { uploadAtRest } from '../../scenes/stage/uploadAtRest';
import { levels, vandrel } from '../../vandrel';
import { loadBackground } from './nextBackground';

interface MainSceneOptions {
  /** Bundles of the window that the player opens most. Its pictures are even decoded. */
  preloadBundles?: readonly string[];
}

/** The scene with the map, to which levels lead back. */
export class MainSceneComponent extends ScriptComponent<MainSceneOptions, SceneNode> {
  override onSceneLoaded(options: { levelNo?: number; episodeNo?: number } = {}): void {
    const { environment, placements, Placements, bundleLoader, focusManager, flyingAd, FlyingAdView } =
      vandrel;
    const { episode, level } = levels.user.currentPhysicalLevel;
    if (flyingAd) this.node.addChild(new FlyingAdView());
    environment.setLevel(options.levelNo ?? level);
    environment.setEpisode(options.episodeNo ?? episode);
    placements.run(Placements.INTERMEDIATE);
    const { preloadBundles = ['tile_shop', 'badge'] } = this.options;
    const files = new FilesAhead();
    this.node.addCleaner(() => files.forget());
    const upload = uploadAtRest(this.node, () =>
      preloadBundles.flatMap((name) => Object.values(bundles[name]?.urls ?? {})),
    );
    bundleLoader.preloadBundles([...preloadBundles], () => {
      // A bundle that was released keeps its pictures, and asks for its data again.
      files.fetch(preloadBundles);
      upload();
    });
    loadBackground(this.node, levels.user.getCurrentLevel());
    focusManager.whenFreeFocus(this.node.createListener(() => files.fetch(this.listWindowBundles())));
  }

  override onReady(): void {
    for (const item of vandrel.toolbar.items) if (item.isVisible()) item.bringWindowNear();
  }

  /** Of the windows that the player may open from here. */
  private listWindowBundles(): string[] {
    const { toolbar, sideBar } = vandrel;
    const icons = [...toolbar.items.filter((item) => item.isVisible()), ...sideBar.icons];
    return ['starter_pack', ...icons.flatMap((icon) => icon.listWindowBundles())];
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
