import { bundles } from '../../bundles/catalogue';
import type { Next } from '../../core/ActionPlayer';
import { vandrelEvents } from '../../core/vandrelEvents';
import { LevelTypes } from '../../levels/model/Level';
import { Placements } from '../../missions/placements/Placements';
import { TYPES } from '../../player/store/storageKeys';
import { ScriptComponent } from '../../scenes/components/ScriptComponent';
import type { SceneNode } from '../../scenes/components/sceneNode';
import { registerComponent } from '../../scenes/prefabs/registry';
import { vandrel } from '../../vandrel';
import { DailyCupView } from './DailyCupView';

/** Optional: a bundle that has it gets it in place of the background picture. */
const PATTERN = 'daily_cup_pattern';

export class DailyCupSceneComponent extends ScriptComponent<object, SceneNode> {
  private view!: DailyCupView;

  override onAttach(): void {
    const scene = this.node.sceneComponent!;
    const patternId = bundles.daily_cup?.urls[PATTERN] ? PATTERN : undefined;
    scene.setStyling({ bundle: 'daily_cup', patternId, backgroundId: 'daily_cup_bg' });
    scene.setBundles(['daily_cup', 'table']);
  }

  override onSceneLoaded(): void {
    const { environment, dailyCup, playSession, placements } = vandrel;
    environment.setEpisode(LevelTypes.DAILYCUP);
    this.view = new DailyCupView(dailyCup!);
    this.node.addChild(this.view);
    playSession.logEventOnce(vandrelEvents.CUP_DAU + dailyCup!.type);
    placements.run(Placements.INTERMEDIATE);
  }

  /** The first visit begins with the rules. */
  override onPlayIntro(done: Next): boolean {
    const { dataLoader, dailyCup } = vandrel;
    const key = TYPES.CUP_RULES + dailyCup!.type;
    if (dataLoader.load(key)) done();
    else {
      this.view.showRules(() => {
        dataLoader.save(key, true);
        done();
      });
    }
    return true;
  }
}

registerComponent('DailyCupSceneComponent', DailyCupSceneComponent);
