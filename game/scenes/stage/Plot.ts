import type { Scene } from '#engine';
import type { LoadErrors } from '../../bundles/FileLoads';
import type { VirtualJson } from '../../bundles/VirtualJson';
import type { Next } from '../../core/ActionPlayer';
import { getRunningScene } from '../../media/runningScene';
import { styles } from '../../ui/styles/styles';
import { vandrel } from '../../vandrel';
import type { SceneNode } from '../components/sceneNode';
import { Dialogue, type DialogueStage } from '../Dialogue';
import { offerRetry } from '../focus/offerRetry';
import { windowStep } from '../focus/windowStep';

type SceneClass = new (...args: unknown[]) => Scene;
/** A scene as it will be shown, for who only wants to know what it needs. */
export type PlannedScene =
  SceneClass | VirtualJson | { scene: SceneClass | VirtualJson; options?: unknown[] };

/** What follows a level, when a story is told between levels. */
interface LevelDialogue {
  dialogue: readonly DialogueStage[];
  bundles?: readonly string[];
}

const AUTO_SCROLL_SECONDS = 3;

/** Where the story goes on: at the start, after an episode, after a level. */
export const Plot = {
  /** Opens the first scene, or in a dry run only tells which it is. */
  onStartup(next?: Next, isDryRun?: boolean): PlannedScene | undefined {
    const { episode, level } = vandrel.user.currentPhysicalLevel;
    if (episode === 0 && level === 0) return Plot.onFirstInit(next, isDryRun);
    if (isDryRun) return vandrel.meta.getMainScene();
    vandrel.meta.gotoMainLocation(() => next?.());
    return undefined;
  },

  /** A new player begins in the first level, without a map in between. */
  onFirstInit(next?: Next, isDryRun?: boolean): PlannedScene | undefined {
    const { Level, GameScene } = vandrel;
    if (isDryRun) return { scene: GameScene, options: [{ level: new Level(0, 0) }] };
    const play = (played: Next) => Level.WantsToPlay(played, { interstitial: false });
    vandrel.focusManager.compound(next, [play]);
    return undefined;
  },

  /** The last episode that there is has an end of its own. */
  onStartEpisode(next: Next, _episode: { episodeNo: number }): void {
    const location = vandrel.meta.getSelectedLocation() as { isLocationCompleted?(): boolean } | undefined;
    if (!location?.isLocationCompleted?.()) {
      next();
      return;
    }
    windowStep(() => new vandrel.FinisherWindow())(next);
  },

  getDialogueAfterLevel(level: { isRegular(): boolean }): LevelDialogue | false {
    const dialogues = styles.dialogues as Record<string, LevelDialogue> | undefined;
    if (!dialogues || !level.isRegular()) return false;
    return dialogues[`finishLevel${vandrel.user.getHumanReadableNumber() - 1}`] ?? false;
  },

  finishLevelDialogue(done: Next, level: { isRegular(): boolean }): void {
    const entry = Plot.getDialogueAfterLevel(level);
    if (!entry) {
      done();
      return;
    }
    const scene = getRunningScene()!;
    vandrel.focusManager.compound(done, [
      (next) => loadForDialogue(entry.bundles ?? [], next),
      (next) => showDialogue(entry.dialogue, scene, next),
    ]);
  },
};

function showDialogue(stages: readonly DialogueStage[], parentScene: SceneNode, next: Next): void {
  const dialogue = new Dialogue(stages, {
    autoClose: true,
    autoScroll: AUTO_SCROLL_SECONDS,
    showUp: true,
    parentScene,
  });
  dialogue.once('afterClose', next);
  new vandrel.DialogueView!(dialogue);
}

function loadForDialogue(names: readonly string[], next: Next, retries = 0): void {
  const { bundleLoader, loading } = vandrel;
  if (!names.length) {
    next();
    return;
  }
  const owner = {};
  const onRetry = () => {
    bundleLoader.deleteBundles(names, owner);
    loadForDialogue(names, next, retries + 1);
  };
  const onFailure = (errors?: LoadErrors) => {
    loading.hide();
    offerRetry('LoadFailureRestartWindow', { errors, retries, onRetry });
  };
  const onSuccess = () => {
    loading.hide();
    next();
  };
  loading.show();
  bundleLoader.loadBundles(names, { owner, onSuccess, onFailure });
}
