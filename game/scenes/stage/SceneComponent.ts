import { CallFunc, type Color, DelayTime, Node, pool, renderState, Sequence } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { listLaterPages, loadLaterPages } from '../../bundles/laterPages';
import { ATLAS_PAGES } from '../../bundles/manifest';
import type { VirtualResource } from '../../bundles/VirtualResource';
import { accumulate, EMPTY_FUNCTION } from '../../core/callbacks';
import { ComponentMap } from '../../media/ComponentMap';
import { Spine } from '../../media/Spine';
import { Environment } from '../../ui/Environment';
import { HORIZONTAL, VERTICAL } from '../../ui/layout/fitting';
import { COLORS } from '../../ui/styles/colors';
import { defineStyles, styles } from '../../ui/styles/styles';
import { HidingComponent } from '../../ui/widgets/HidingComponent';
import { ShadowLayer } from '../../ui/widgets/ShadowLayer';
import { vandrel } from '../../vandrel';
import { CENTER } from '../components/alignments';
import type { ComponentHooks } from '../components/BaseComponent';
import { ScriptComponent } from '../components/ScriptComponent';
import { SceneBackground, type SceneStyling } from '../components/sceneBackground';
import {
  type BundleHolder,
  loadSceneBundles,
  prepareBundles,
  releaseSceneBundles,
} from '../components/sceneBundles';
import type { SceneMusic, SceneNode, SceneOptions } from '../components/sceneNode';
import { LoadingAnimation } from '../loader/LoadingAnimation';
import { createChildren, instantiate } from '../prefabs/build';
import { registerComponent } from '../prefabs/registry';
import { WindowComponent } from '../windows/WindowComponent';
import { AvoidRects } from './AvoidRects';
import { FilmEffect, type FilmOptions } from './FilmEffect';
import { uploadAtRest } from './uploadAtRest';

declare module '../focus/HudControls' {
  interface Controls {
    treasureBag: true;
  }
}

const STYLE = defineStyles('SceneComponent', {
  loading: CENTER,
  clearColor: undefined as Color | undefined,
  sound: { res: bundles.main?.urls.background_music_map, delay: 0.5 } as SceneMusic,
});

const BACKGROUND_ZORDER = -10;
const LOADING_ZORDER = 1000;
const MUSIC_FADE_SECONDS = 0.1;
/** The scene's own first frames and its sounds go before. */
const OTHER_PICTURES_DELAY_SECONDS = 1;

/** What all scenes share: bundles, background, music, the layers above the content, and the way in and out. */
export class SceneComponent extends ScriptComponent<SceneOptions, SceneNode> {
  static readonly RETAIN_SCENE_BUNDLES = true;
  /** They move on to the next scene. */
  static readonly RETAINED_NODES = new Set<Node>();

  sceneName!: string;
  bundles?: readonly string[];
  styling?: SceneStyling;
  audioStyles!: SceneMusic;
  /** The player is in the middle of a level. */
  gameplay?: boolean;
  /** From how many atlas pages of `ui` and `main` the scene draws while no window is open. */
  atlasPages: number = ATLAS_PAGES.length;
  private background?: SceneBackground;

  static retainBetweenScenes(node: Node): void {
    SceneComponent.RETAINED_NODES.add(node);
    node.addCleaner(() => SceneComponent.RETAINED_NODES.delete(node));
  }

  override onCreate(): void {
    const { sceneName = '', bundles, styling, audioStyles } = this.options;
    this.sceneName = (Environment as unknown as Record<string, string>)[sceneName] ?? sceneName;
    this.bundles = bundles;
    this.styling = styling;
    this.audioStyles = audioStyles ?? STYLE.sound;
  }

  override onAttach(): void {
    const { node, options } = this;
    node.sceneComponent = this;
    node.avoidNodes = {};
    node.dynamicNodes = {};
    node.retainBundlesEnabled = options.retainBundles ?? SceneComponent.RETAIN_SCENE_BUNDLES;
    node.screen = new Node();
    node.addChild(node.screen, BACKGROUND_ZORDER);
    if (vandrel.gameModes.showAvoidRects) node.addChild(new AvoidRects(this), Number.MAX_SAFE_INTEGER);
    const update = node.createListener((flag?: boolean) => this.updateDynamicNodes(flag));
    node.updateDynamicNodesThrottled = accumulate(0, update);
  }

  setBundles(names: readonly string[]): void {
    this.bundles = names;
  }
  setStyling(styling: SceneStyling): void {
    this.styling = styling;
  }
  setAudioStyles(music: SceneMusic): void {
    this.audioStyles = music;
  }
  setGameplay(on: boolean): void {
    this.gameplay = on;
  }

  isSceneReady(): boolean {
    return !this.node.isAboutToRemove && !this.node.isAboutToShow;
  }
  hasSideBar(): boolean {
    return !vandrel.gameModes.noSidebar;
  }
  hasToolbar(): boolean {
    return !vandrel.gameModes.noControls && !vandrel.gameModes.noToolbar;
  }

  // The way in

  listBaseBundles(): string[] {
    const names = ['main', 'ui'];
    if (vandrel.config.debugMode) names.push('dev_resources');
    names.push(...(vandrel.skins.getBundles() ?? []));
    if ('persons_important' in bundles) names.push('persons_important');
    return names;
  }

  /** A bundle may hold the pictures of several scenes: one scene waits only for its own. */
  listLazyUrls(): VirtualResource[] {
    const { bundle = '', backgroundId = '' } = this.styling ?? {};
    const picture = bundles[bundle]?.urls[backgroundId];
    return picture?.isLazy() ? [picture] : [];
  }

  /** Every window and every other scene draws from them. */
  loadOtherPictures(): void {
    const onSuccess = this.gameplay ? undefined : uploadAtRest(this.node, listLaterPages);
    const load = new CallFunc(() => loadLaterPages({ onSuccess }));
    this.node.runAction(new Sequence(new DelayTime(OTHER_PICTURES_DELAY_SECONDS), load));
  }

  prepareBundles(previous?: BundleHolder | null): void {
    this.node.lazyUrls = this.listLazyUrls();
    prepareBundles(this.node, [...(this.bundles ?? []), ...this.listBaseBundles()], previous);
  }

  load(done: () => void): void {
    vandrel.lazyAssets.setPreferredBundles(this.options.lazyBundles);
    loadSceneBundles(this.node, done);
  }

  handleSceneLoaded(): void {
    const { node, context } = this;
    for (const hook of ['onBeforeSceneLoaded', 'onSceneLoaded'] as const) {
      ComponentMap.callHooks(node, hook);
      ComponentMap.callHook(node, hook);
    }
    if (context.config) createChildren(context.config, context, node);
    ComponentMap.callHooks(node, 'onReady');
  }

  override onSceneLoaded(): void {
    const { node } = this;
    const { WINDOWS_ZORDER } = WindowComponent;
    vandrel.environment.setScene(this.sceneName);
    node.movingNode = new Node();
    node.addChild(node.movingNode, WINDOWS_ZORDER + 3);
    const shadow = new ShadowLayer();
    shadow.setLocalZOrder(WINDOWS_ZORDER - 3);
    shadow.subscribeToModel();
    const loading = new LoadingAnimation();
    loading.setVisible(false);
    loading.subscribeToModel();
    node.addChild(loading, LOADING_ZORDER);
    loading.setAlignment(STYLE.loading);
    this.setBackground();
    this.addTreasureBag();
    if (!this.context.config && !this.options.noMenuBar) this.addMenuBar();
    const { CenterHintView, RestoreProgressButton, flyingAd } = vandrel;
    node.centerHintView = new CenterHintView(vandrel.centerHint);
    node.addChild(node.centerHintView);
    this.startOrRestartMusic(this.audioStyles);
    flyingAd?.reset();
    vandrel.userStatus.initTimeouts();
    renderState.clearColor = STYLE.clearColor ?? COLORS.BLACK;
    node.debugId = 'Scene';
    if (vandrel.restoreProgress.isAvailable()) node.addChild(new RestoreProgressButton());
    vandrel.scenes.onAvoidNodeVisibilityChanged = () => node.updateDynamicNodesThrottled!();
  }

  /** Scenes that are described by a prefab have it in their description. */
  private addMenuBar(): void {
    const menuBar = bundles.upmenu?.jsons.upmenu_prefab_json;
    if (menuBar) this.node.addChild(instantiate(menuBar, { theme: bundles.theme?.jsons.theme_prefab_json }));
  }

  /** It comes into view when a reward flies to it. */
  addTreasureBag(): void {
    const { node } = this;
    node.treasureBag?.removeFromParent();
    node.treasureBag = new Node();
    node.treasureBag.addChild(new vandrel.TreasureBagIcon());
    node.addChild(node.treasureBag);
    const { hideVertical } = (styles.TreasureBag ?? {}) as { hideVertical?: boolean };
    const direction = hideVertical ? VERTICAL : HORIZONTAL;
    const hiding = new HidingComponent({ direction, control: 'treasureBag', hiddenByDefault: true });
    ComponentMap.attach(node.treasureBag, hiding);
  }

  startOrRestartMusic({ res, delay = 0, fadeIn = 0 }: SceneMusic): void {
    const start = new CallFunc(() => {
      const { audio } = vandrel;
      const isNew = res !== audio.disk;
      if (isNew) audio.insertDisk(res);
      audio.fadeIn(isNew ? fadeIn : 0);
    });
    this.node.startMusicAction = this.node.runAction(new Sequence(new DelayTime(delay), start));
  }

  createFilmEffect(options: FilmOptions): void {
    const { node } = this;
    this.removeFilmEffect();
    node.filmEffect = new FilmEffect();
    node.addChild(node.filmEffect, FilmEffect.ZORDER);
    node.filmEffect.show(options);
  }

  removeFilmEffect(seconds = 0, done: () => void = EMPTY_FUNCTION): void {
    const { filmEffect } = this.node;
    this.node.filmEffect = undefined;
    if (filmEffect) filmEffect.hide(seconds, done);
    else done();
  }

  // Layout

  setBackground(styling = this.styling): void {
    if (!styling || vandrel.gameModes.noBg) return;
    this.background = SceneBackground.create(styling);
    if (!this.background) return;
    this.node.background?.removeFromParent();
    this.updateBackgroundScale();
    this.updateBackgroundPosition();
    this.node.background = this.background.node;
    this.node.addChild(this.background.node, BACKGROUND_ZORDER);
  }
  /** For a screen that was turned: the picture made for it takes the old one's place when it has come. */
  changeStyling(styling: SceneStyling): void {
    const { bundle = '' } = styling;
    if (bundle === this.styling?.bundle || !(bundle in bundles)) return;
    this.styling = styling;
    const { node } = this;
    const { bundleLoader } = vandrel;
    const show = node.createListener(() => {
      if (this.styling === styling) this.setBackground();
    });
    const loadPicture = node.createListener(() => {
      const [picture] = this.listLazyUrls();
      if (!picture) {
        show();
        return;
      }
      node.lazyUrls = [...(node.lazyUrls ?? []), picture];
      bundleLoader.loadLazyResource(picture, show);
    });
    const owner = {};
    node.addCleaner(() => bundleLoader.deleteBundle(bundle, owner));
    bundleLoader.loadBundle(bundle, { owner, onSuccess: loadPicture });
  }
  updateBackgroundScale(): void {
    this.background?.updateScale();
  }
  updateBackgroundPosition(): void {
    this.background?.updatePosition();
  }

  onResizeWhileNotLoaded(): void {
    const { node } = this;
    const { left, bottom } = vandrel.resolution.getSafePadding();
    node.setContentSize(vandrel.resolution.getSceneSize());
    node.setPosition(left, bottom);
    node.screen!.setContentSize(vandrel.resolution.getBgSize());
    node.screen!.setPosition(-left, -bottom);
  }
  override onResize(): void {
    this.removeFilmEffect();
    this.onResizeWhileNotLoaded();
    this.updateBackgroundScale();
    this.updateBackgroundPosition();
  }
  override onAfterResize(): void {
    this.node.updateDynamicNodesThrottled!(true);
  }

  // Nodes that keep clear of others

  addDynamicNode(node: Node): void {
    this.node.dynamicNodes![node.instanceId] = node;
  }
  removeDynamicNode(node: Node): void {
    delete this.node.dynamicNodes![node.instanceId];
  }
  addAvoidNode(node: Node): void {
    this.node.avoidNodes![node.instanceId] = node;
    this.node.updateDynamicNodesThrottled!();
  }
  removeAvoidNode(node: Node): void {
    delete this.node.avoidNodes![node.instanceId];
    this.node.updateDynamicNodesThrottled!();
  }
  getAvoidNodes(kinds: readonly string[]): Node[] {
    return Object.values(this.node.avoidNodes!).filter(({ avoidNode }) => kinds.includes(avoidNode!));
  }
  updateDynamicNodes(flag?: boolean): void {
    for (const node of Object.values(this.node.dynamicNodes!)) node.updateDynamicPosition?.(flag);
  }

  // What others may answer in place of this component

  /** The scene node is asked first, then its components, the last attached one first. */
  private ask<Name extends keyof ComponentHooks>(
    hook: Name,
    ...args: Parameters<ComponentHooks[Name]>
  ): void {
    if (!ComponentMap.callHook(this.node, hook, ...args))
      ComponentMap.callFirstHook(this.node, hook, ...args);
  }

  closeAction(): void {
    if (!vandrel.focusManager.isFocused()) this.ask('onCloseAction');
  }
  override onCloseAction(): boolean {
    if (vandrel.environment.isMainScene()) return true;
    const action = (next: () => void) => vandrel.meta.gotoMainLocation(next);
    vandrel.focusManager.display({ focus: 'closeScene', action });
    return true;
  }

  transitionAnimationDidStart(): void {
    this.ask('onTransitionAnimationDidStart');
  }
  override onTransitionAnimationDidStart(): void {
    vandrel.audio.fadeOutAndEject(MUSIC_FADE_SECONDS);
  }

  playIntro(next: () => void, silent?: boolean): void {
    this.ask('onPlayIntro', next, silent);
  }
  override onPlayIntro(next: () => void): boolean {
    next();
    return true;
  }

  // The way out

  /** The scene still stands on the screen, but nothing in it happens any more. */
  destructor(): void {
    const { node } = this;
    vandrel.sideBar.clearListeners();
    vandrel.centerHint.destructor();
    vandrel.menuBar.clean();
    vandrel.aims.clear();
    vandrel.focusManager.clearTempControls();
    this.updateDynamicNodes = EMPTY_FUNCTION;
    node.updateDynamicNodesThrottled = EMPTY_FUNCTION;
    vandrel.pointerManager.removeAll(node, true);
    Node.PerformRecursive(node, (child) => {
      child.stopAllActions();
      if (child instanceof Spine) child.setCompleteListener();
    });
    ComponentMap.callHooks(node, 'onDestruct');
    node.destructor();
  }

  unload(next: BundleHolder): void {
    releaseSceneBundles(this.node, next);
    vandrel.bundleLoader.clearUnusedResources();
    pool.drainAllPools();
  }
}

registerComponent('SceneComponent', SceneComponent);
