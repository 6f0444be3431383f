import { bundles } from '../../bundles/catalogue';
import type { Next } from '../../core/ActionPlayer';
import { vandrel } from '../../vandrel';

/** For the console: builds anew what is on the screen. */
export function refreshScene(): void {
  const { focusManager } = vandrel;
  const options = { focus: 'sceneRefresh', action: reopen };
  if (focusManager.isFocused()) focusManager.distract(options);
  else focusManager.display(options);
}

function reopen(done: Next): void {
  const { environment, meta, scenes, Game, Level } = vandrel;
  if (environment.isMainScene()) meta.gotoMainLocation(done);
  else if (environment.isGameScene())
    Level.WantsToPlay(done, { level: Game.currentGame?.level, interstitial: false });
  else if (environment.isDailyCupScene())
    scenes.replaceScene(bundles.main!.jsons.dailycupscene_prefab_json!, done);
  else done();
}
