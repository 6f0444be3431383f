import type { Node, Scene } from '#engine';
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
import { FilmEffect } from './FilmEffect';

type SceneClass = new (...args: unknown[]) => Scene;
/** A scene as it will be shown, for who only wants to know what it needs. */
export type PlannedScene =
  SceneClass | VirtualJson | { scene: SceneClass | VirtualJson; options?: unknown[] };

declare module '../../vandrel' {
  interface Optionals {
    /** For games that tell a story between their episodes. */
    StartEpisodeWindow?: (new (episodeNo: number) => Node) & { isAvailable(episodeNo: number): boolean };
  }
}

/** What follows a level, when a story is told between levels. */
interface LevelDialogue {
  dialogue: readonly DialogueStage[];
  bundles?: readonly string[];
}

const AUTO_SCROLL_SECONDS = 3;
const FILM = { zoom: 1.2, lift: 0.2 };
const FILM_END_SECONDS = 0.4;
/** Locations whose progress is made in levels. */
const LEVEL_LOCATIONS = ['hose', 'simple'];

/** Where the story goes on: at the start, after an episode, after a level. */
export const Plot = {
  /** Opens the first scene, or in a dry run only tells which it is. */
  onStartup(next?: Next, isDryRun?: boolean): PlannedScene | undefined {
    const { episode, level } = vandrel.user.currentPhysicalLevel;
    if (episode === 0 && level === 0) return Plot.onFirstInit(next, isDryRun);
    return openMainScene(next, isDryRun);
  },

  /** A new player begins in the first level, without a map in between. */
  onFirstInit(next?: Next, isDryRun?: boolean): PlannedScene | undefined {
    const { Level, GameScene, ComicsScene, meta } = vandrel;
    const { locationType } = meta.getLocationMeta(meta.getMainLocationId());
    if (!LEVEL_LOCATIONS.includes(locationType)) return openMainScene(next, isDryRun);
    const comics = vandrel.COMICSES.begin;
    if (isDryRun && comics) return { scene: ComicsScene.getPrefab(), options: [comics] };
    if (isDryRun) return { scene: GameScene, options: [{ level: new Level(0, 0) }] };
    const play = (played: Next) => Level.WantsToPlay(played, { interstitial: false });
    vandrel.focusManager.compound(
      next,
      comics ? [(told) => ComicsScene.showComics(told, comics), play] : [play],
    );
    return undefined;
  },

  /** The last episode that there is has an end of its own. */
  onStartEpisode(next: Next, { episodeNo }: { episodeNo: number }): void {
    const { meta, FinisherWindow, StartEpisodeWindow } = vandrel;
    const location = meta.getSelectedLocation() as { isLocationCompleted?(): boolean } | undefined;
    if (location?.isLocationCompleted?.()) windowStep(() => new FinisherWindow())(next);
    else if (StartEpisodeWindow?.isAvailable(episodeNo)) {
      windowStep(() => new StartEpisodeWindow(episodeNo))(next);
    } else next();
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
      (onShown) => scene.sceneComponent!.createFilmEffect({ ...FILM, onShown }),
      (next) => showDialogue(entry.dialogue, scene, next),
      (next) => scene.sceneComponent!.removeFilmEffect(FILM_END_SECONDS, next),
    ]);
  },
};

function openMainScene(next?: Next, isDryRun?: boolean): PlannedScene | undefined {
  if (isDryRun) return vandrel.meta.getMainScene();
  vandrel.meta.gotoMainLocation(() => next?.());
  return undefined;
}

function showDialogue(stages: readonly DialogueStage[], parentScene: SceneNode, next: Next): void {
  const dialogue = new Dialogue(stages, {
    autoClose: true,
    autoScroll: AUTO_SCROLL_SECONDS,
    showUp: true,
    parentScene,
  });
  dialogue.once('afterClose', next);
  new vandrel.DialogueView(dialogue).setLocalZOrder(FilmEffect.ZORDER + 1);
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
