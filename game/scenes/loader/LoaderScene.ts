import { type LoadItem, Scene } from '#engine';
import { bundles } from '../../bundles/catalogue';
import type { LoadErrors } from '../../bundles/FileLoads';
import type { VirtualResource } from '../../bundles/VirtualResource';
import { EMPTY_FUNCTION } from '../../core/callbacks';
import { unique } from '../../core/lists';
import { ComponentMap } from '../../media/ComponentMap';
import { WideMode } from '../../media/WideMode';
import { ErrorHandler } from '../../network/ErrorHandler';
import { Environment } from '../../ui/Environment';
import { ShadowLayer } from '../../ui/widgets/ShadowLayer';
import { vandrel } from '../../vandrel';
import type { SceneNode } from '../components/sceneNode';
import { SceneComponent } from '../stage/SceneComponent';
import { LoaderSceneBackground } from './LoaderSceneBackground';
import { getLoadingText } from './loadingTexts';

type Callback = () => void;

export interface LoadingHandlers {
  lazyUrls?: readonly VirtualResource[];
  onSuccess?: Callback;
  onFailure?: (errors: LoadErrors) => void;
  onProgress?: (loaded: number, count: number) => void;
  onRetry?: (failedAttempts: number) => void;
}

const TRIES = 10;
/** What the bar gives to the files; the other tasks of start-up share the rest. */
const FILES_PERCENT = 80;
const TASKS_PERCENT = 20;
/** A start whose files are at hand is over by then, and leads from the page's own picture straight to the first scene. */
const QUICK_START_MS = 1000;
const MODE_NAMES = {
  [WideMode.VERTICAL]: 'vertical',
  [WideMode.SQUARE]: 'square',
  [WideMode.HORIZONTAL]: 'horizontal',
};

/** The first scene: shows how far the loading is. */
export class LoaderScene extends Scene {
  /** 0 or 1 for each task that start-up waits for. */
  static readonly progress: Record<string, number> = {};
  static progressListener?: Callback;
  static start = 0;
  static readonly getLoadingText = getLoadingText;

  readonly debugId = 'LoadingScene';
  declare sceneComponent: SceneComponent;
  override bundles: string[] = [];
  prevSceneBundles: string[] = [];
  loaderBackground?: LoaderSceneBackground;
  /** Progress of the files, from 0 to 1. */
  resourcesProgress = 0;
  /** What the player sees: it never goes back. */
  percent = 0;
  /** The start has ended here, with a window. */
  hasStayed = false;
  private readonly countBackground: Callback;
  /** The host shows the progress on a picture of its own. */
  readonly customProgressReport = connector.platform.hasNativeLoadingScreen;

  /** The lazy files are those that the first scene needs at once. */
  constructor(names: readonly string[], onLoaded: Callback, lazyUrls: readonly VirtualResource[] = []) {
    super();
    const options = { sceneName: Environment.SCENE_LOADER, noMenuBar: true };
    const component = ComponentMap.attach(this as SceneNode, new SceneComponent(options));
    LoaderScene.progressListener = () => this.updateProgress();
    this.addCleaner(() => {
      LoaderScene.progressListener = undefined;
    });
    this.updateProgress();
    // Nobody waits for the picture: it only counts in the bar.
    this.countBackground = LoaderScene.track('background', EMPTY_FUNCTION);
    const timeout = vandrel.timeouts.setTimeout(() => this.showBackground(), QUICK_START_MS);
    this.addCleaner(() => vandrel.timeouts.clearTimeout(timeout));
    component.onResize();
    vandrel.environment.setScene(Environment.SCENE_LOADER);
    this.bundles.push(...names);
    LoaderScene.startLoading(names, {
      lazyUrls,
      onSuccess: () => {
        vandrel.timeouts.clearTimeout(timeout);
        this.countBackground();
        onLoaded();
      },
      onFailure: (errors) => this.onLoadFailure(errors),
      onProgress: (loaded, count) => this.onProgress(loaded, count),
      onRetry: (attempt) => this.onRetry(attempt),
    });
  }

  /** Makes a wait of start-up count in the bar. */
  static track<A extends unknown[]>(task: string, callback: (...args: A) => void): (...args: A) => void {
    LoaderScene.progress[task] = 0;
    return (...args) => {
      LoaderScene.progress[task] = 1;
      LoaderScene.progressListener?.();
      callback(...args);
    };
  }

  /** First the files, with patience and a progress; then the bundles, which find them there. */
  static startLoading(names: readonly string[], handlers: LoadingHandlers): void {
    const { onSuccess, onFailure, onProgress, onRetry, lazyUrls = [] } = handlers;
    LoaderScene.start = Date.now();
    const dictionary = `dictionary_${vandrel.settings.language}`;
    const files = names.flatMap((name) => {
      const { jsons, urls } = bundles[name]!;
      const texts = jsons[dictionary] ?? urls[dictionary];
      return [...bundles[name]!.listUrls(), ...(texts?.getUrl() ? [texts] : [])];
    });
    const { bundleLoader } = vandrel;
    // Scenery is the largest picture: decoded first, it holds up nothing.
    bundleLoader.loadUrls(unique([...lazyUrls, ...files] as LoadItem[]), {
      tries: TRIES,
      onRetry,
      onProgress,
      onFailure,
      onSuccess: () => {
        onProgress?.(1, 1);
        bundleLoader.loadBundles(names, { onSuccess, onFailure: (errors = []) => onFailure?.(errors) });
      },
    });
  }

  private showBackground(): void {
    const name = findBackground();
    if (!name || this.loaderBackground) this.countBackground();
    else this.loadBackground(name);
  }

  /** A device that was turned gets the picture of its new layout, in place of the old one when it has come. */
  onResize(): void {
    const former = this.loaderBackground;
    const name = findBackground();
    if (!former || !name || name === former.bundleId) return;
    // Its place in one picture is the hero's head in another.
    former.logo?.setVisible(false);
    this.loadBackground(name, former);
  }

  private loadBackground(name: string, former?: LoaderSceneBackground): void {
    const background = new LoaderSceneBackground(name, former);
    this.loaderBackground = background;
    const screen = this.sceneComponent.node.screen!;
    screen.addChild(background);
    const bundles = [name];
    if (vandrel.config.debugMode && !this.bundles.includes('dev_resources')) bundles.push('dev_resources');
    const onSuccess = background.createListener(() => {
      // Several, after several quick turns.
      for (const other of [...screen.children]) if (other !== background) other.removeFromParent();
      background.addBackground();
      this.countBackground();
      if (this.customProgressReport) return;
      background.addProgressBar();
      background.setProgressBarPercentage(this.percent);
    });
    const { bundleLoader } = vandrel;
    bundleLoader.loadBundles(bundles, { onSuccess });
    // The scene gives each bundle back once, so a phone that was turned and back must not hold its picture twice.
    if (this.bundles.includes(name)) bundleLoader.deleteBundle(name);
    else this.bundles.unshift(...bundles);
  }

  /** For a start that ends on this scene, with a window. */
  stay(): void {
    this.hasStayed = true;
    this.showBackground();
    this.loaderBackground?.hideProgress();
    const shadow = new ShadowLayer();
    shadow.moveDown();
    shadow.subscribeToModel();
  }

  onProgress(loaded: number, count: number): void {
    this.resourcesProgress = count ? loaded / count : 1;
    this.updateProgress();
  }

  updateProgress(): void {
    const tasks = Object.values(LoaderScene.progress);
    const done = tasks.length ? tasks.reduce((sum, task) => sum + task, 0) / tasks.length : 1;
    const percent = Math.floor(FILES_PERCENT * this.resourcesProgress + TASKS_PERCENT * done);
    if (percent <= this.percent) return;
    this.percent = percent;
    if (this.customProgressReport) connector.platform.reportLoadingProgress(percent);
    this.loaderBackground?.setProgressBarPercentage(percent);
  }

  onRetry(attempt: number): void {
    if (attempt >= 2) this.loaderBackground?.showSlowLoading();
  }

  onLoadFailure(errors: LoadErrors): void {
    ErrorHandler.showRestartWindow({ errors: errors.filter((error) => error !== undefined) });
  }

  override destructor(): void {
    this.loaderBackground?.setProgressBarPercentage(100);
  }
}

function findBackground(): string | undefined {
  const { resolution, config, user } = vandrel;
  const special = LoaderSceneBackground.BACKGROUNDS.find(
    ({ bundle, available }) => bundle in bundles && user.checkAvailable(available),
  );
  const kinds = [MODE_NAMES[resolution.mode], config.orientation, ...Object.values(MODE_NAMES)];
  const names = kinds.map((kind) => `loading_scene_${kind}`);
  return special?.bundle ?? names.find((name) => name in bundles);
}
