import { director, Node } from '#engine';
import { bundles } from '../../bundles/catalogue';
import type { LoadErrors } from '../../bundles/FileLoads';
import { loadLaterPages } from '../../bundles/laterPages';
import type { VirtualResource } from '../../bundles/VirtualResource';
import { ActionPlayer, type Next, type Step } from '../../core/ActionPlayer';
import { attempt, attemptStep, once, wait } from '../../core/callbacks';
import { throwAsync } from '../../core/errors';
import { ComponentMap } from '../../media/ComponentMap';
import { ConsoleStream } from '../../network/ConsoleStream';
import { vandrel } from '../../vandrel';
import { BaseComponent } from '../components/BaseComponent';
import { EffectsComponent } from '../components/EffectsComponent';
import type { SceneNode } from '../components/sceneNode';
import type { WindowNode } from '../components/WindowNode';
import { offerRetry } from '../focus/offerRetry';
import { interruptGameplay } from './interruptGameplay';

/** Calls exactly one of the two. */
export type LoadTask = (done: Next, fail: (errors?: LoadErrors) => void) => void;

export interface WindowOptions {
  /** False: the back button of the device does nothing to the window. */
  closeByHardwareBackButton?: boolean;
  openSound?: VirtualResource;
  showSound?: VirtualResource;
}

interface WindowWithParams extends WindowNode {
  params?: WindowOptions;
  shareCheckBoxModel?: { onWindowClose(done: Next): void };
  onResizeWhileNotLoaded?(): void;
  onAfterResize?(): void;
}

export interface WindowBundles {
  lazyUrls?: readonly VirtualResource[];
  onSuccess?: () => void;
  onFailure?: (errors?: LoadErrors) => void;
  owner?: object;
}

const CLOSED_DELAY_MS = 200;

/**
 * Makes a window of its node: adds it to the scene, loads what it needs, shows it while it is on top, and closes it.
 * A window opens by being constructed.
 */
export class WindowComponent extends BaseComponent<WindowOptions, WindowWithParams> {
  static readonly WINDOWS_ZORDER = 22;

  private _loaded = false;
  /** The player sees the window or waits for it. A focus that ends takes it from the stack before it closes. */
  private isOnTop = false;

  constructor(
    public bundles: readonly string[] = [],
    public _loadTasks: readonly LoadTask[] = [],
    options?: WindowOptions | null,
    public lazyUrls: readonly VirtualResource[] = [],
  ) {
    super(options);
  }

  static loadBundles(names: readonly string[], options: WindowBundles = {}): void {
    vandrel.bundleLoader.loadBundles(names, options);
  }

  static showLoading(): void {
    vandrel.shadow.moveUp();
    vandrel.shadow.show(true);
    vandrel.loading.show();
  }

  static hideLoading(): void {
    vandrel.shadow.hide();
    vandrel.shadow.moveDown();
    vandrel.loading.hide();
  }

  /** For a window that a tap, the end of a timer and the server's copy may all close: a second closing is reported. */
  static closeIfOpen(view: WindowNode): void {
    if (!view.closed) ComponentMap.get(view, WindowComponent)!.closeWindow();
  }

  override onAttach(): void {
    const { node } = this;
    const { focusManager, eventBus } = vandrel;
    node.setAnchorPoint(0.5, 0.5);
    node.setLocalZOrder(WindowComponent.WINDOWS_ZORDER);
    node.openTime = Date.now();
    if (!this.isClassic()) this.addBackButton();
    if (!focusManager.isFocused() && node.name !== 'promptwindow') {
      focusManager.debugMessage('Trying to show window without user focus!');
    }

    director.getRunningScene()!.addChild(node);
    const covered = focusManager.currentWindow();
    if (covered) ComponentMap.get(covered, WindowComponent)?.hideWindow();
    WindowComponent.showLoading();
    this.isOnTop = true;
    focusManager.addWindow(node);
    focusManager.clearUpdateTimeout();
    if (!this.isClassic()) this.attachSoundEffects();
    this.displayWindow();
    interruptGameplay(node);
    if (!covered) eventBus.trigger('openWindow');

    node.notLoaded = true;
    const startTime = Date.now();
    const onLoaded = node.createListener(() => this.onLoaded(startTime));
    this.loadWithRetries(onLoaded, 0);
  }

  /** A window that goes with its scene was never closed. */
  override onDestroy(): void {
    this.unload();
  }

  private isClassic(): boolean {
    return this.node instanceof vandrel.VandrelWindow;
  }

  private addBackButton(): void {
    const { node } = this;
    if (node.closeByHardwareBackButton || this.options.closeByHardwareBackButton === false) return;
    node.closeByHardwareBackButton = node.createListener(() => {
      if (vandrel.focusManager.checkEventNode(node)) this.closeWindow();
    });
  }

  // Loading

  load(onLoaded: () => void, onFailure: (errors?: LoadErrors) => void): void {
    const tasks: LoadTask[] = [
      (done, fail) => {
        const { lazyUrls } = this;
        WindowComponent.loadBundles(this.bundles, {
          lazyUrls,
          owner: this,
          onSuccess: done,
          onFailure: fail,
        });
      },
      (onSuccess, onFailure) => loadLaterPages({ onSuccess, onFailure }),
      // A window is never built inside its own constructor.
      (done) => void setTimeout(done, 0),
      ...this._loadTasks,
    ];
    const done = wait(tasks.length, onLoaded)!;
    const fail = once(onFailure);
    for (const task of tasks) task(once(done), fail);
  }

  private loadWithRetries(onLoaded: () => void, retries: number): void {
    const onRetry = this.node.createListener(() => {
      this.unload();
      this.loadWithRetries(onLoaded, retries + 1);
    });
    const onFailure = this.node.createListener((errors?: LoadErrors) =>
      offerRetry('LoadWindowFailureRestart', { errors, retries, onRetry }),
    );
    this.load(onLoaded, onFailure);
  }

  setLoaded(): void {
    this._loaded = true;
  }

  isWindowLoaded(): boolean {
    return this._loaded;
  }

  /** Releases only what this window holds, however often it is called. */
  unload(): void {
    vandrel.bundleLoader.deleteBundles(this.bundles, this);
  }

  private onLoaded(startTime: number): void {
    try {
      this.build();
    } catch (error) {
      throwAsync(error, error);
      // Nobody could use half a window, nor close it: whoever opened it goes on as if the player had.
      this._loaded = false;
      this.closeWindow();
      return;
    }
    this.displayWindow();
    ConsoleStream.sendLoadingTime(`window ${this.node.name} ${Date.now() - startTime}ms`);
  }

  private build(): void {
    const { node } = this;
    const isClassic = this.isClassic();
    if (isClassic) node.onResizeWhileNotLoaded?.();
    this.setLoaded();
    node.onWindowLoaded?.(...(node._windowArgs ?? []));
    if (!isClassic) return;
    node.notLoaded = false;
    node.onAfterResize?.();
  }

  // Showing

  displayWindow(): void {
    const { node } = this;
    const { focusManager, shadow } = vandrel;
    if (!this._loaded || focusManager.currentWindow() !== node) return;
    this.isOnTop = true;
    WindowComponent.hideLoading();
    focusManager.updateControlsVisibility();
    node.setVisible(true);
    node.focusState!.eventNodes = node.closed ? [] : [node];
    if (node.withShadow) shadow.show();
    else shadow.hide();
    attempt(() => node.popUpAnimation?.());
    this.callHooks('onShow');
    this.announce('window_shown');
  }

  hideWindow(): void {
    const { node } = this;
    if (vandrel.focusManager.currentWindow() !== node) return;
    this.isOnTop = false;
    node.setVisible(false);
    if (node.withShadow) vandrel.shadow.hide();
    if (this._loaded) this.callHooks('onHide');
  }

  /** The window itself, then all components in it. One that fails must not keep the window on the screen. */
  private callHooks(hook: 'onShow' | 'onHide' | 'onClose'): void {
    attempt(() => this.node[hook]?.());
    attempt(() => Node.PerformRecursive(this.node, (node) => ComponentMap.callHooks(node, hook)));
  }

  private announce(event: 'window_shown' | 'window_closed'): void {
    const payload = { windowName: this.node.name };
    vandrel.eventBus.trigger(event, payload);
    vandrel.tutorial.trigger(event, payload);
  }

  override onResize(): void {
    const { width, height } = vandrel.resolution.getSceneSize();
    this.node.setContentSize(width, height);
    this.node.setPosition(width / 2, height / 2);
  }

  // Closing

  closeWindow(): void {
    const { node } = this;
    const { focusManager } = vandrel;
    if (node.closed) {
      throwAsync(`Closing already closed window: ${node.name}`);
      return;
    }
    node.closed = true;
    const isLoaded = this._loaded;
    if (isLoaded) attempt(() => node.hideComponents?.());
    const state = node.focusState;
    const isCurrent = () => focusManager.currentWindow() === node;
    if (isCurrent()) state!.eventNodes = [];

    const before = (next: Next) => {
      if (node.beforeCloseAnimation) node.beforeCloseAnimation(next);
      else next();
    };
    const animate = (next: Next) => {
      if (node.closeAnimation && isCurrent()) node.closeAnimation(next);
      else next();
    };
    const share = (next: Next) => {
      if (node.shareCheckBoxModel) node.shareCheckBoxModel.onWindowClose(next);
      else next();
    };
    const makeWay = (next: Next) => {
      focusManager.deleteWindow(node);
      if (this.isOnTop) this.uncover();
      next();
    };
    const remove = (next: Next) => {
      if (isLoaded) this.callHooks('onClose');
      node.removeFromParent();
      this.unload();
      setTimeout(next, 0);
    };
    const steps = isLoaded ? [before, animate, share, makeWay, remove] : [makeWay, remove];
    new ActionPlayer(steps.map((step): Step => attemptStep.bind(undefined, step))).play(() => {
      focusManager.notifyPopWindow(state);
      this.announce('window_closed');
    });
  }

  /** Gives the screen to the window below, or back to the scene. */
  private uncover(): void {
    this.isOnTop = false;
    const { focusManager, eventBus } = vandrel;
    const next = focusManager.currentWindow();
    const component = next && ComponentMap.get(next, WindowComponent);
    // A focus that took the screen from this window may have opened its own already.
    if (component?.isOnTop && component._loaded) return;
    if (!this._loaded) WindowComponent.hideLoading();
    if (component) {
      WindowComponent.showLoading();
      component.displayWindow();
      return;
    }
    WindowComponent.hideLoading();
    (director.getRunningScene() as SceneNode | null)?.onShow?.();
    setTimeout(() => {
      if (!focusManager.currentWindow()) eventBus.trigger('closeWindows');
    }, CLOSED_DELAY_MS);
  }

  /** Gives the window its own sounds for opening, closing and showing. */
  attachSoundEffects(): void {
    const { openSound, showSound } = this.node.params ?? this.options;
    const fromMain = (key: string) => (bundles.main?.urls[key] ? { bundle: 'main', sound: key } : undefined);
    const of = (sound?: VirtualResource) => sound && { bundle: sound.getBundleName(), sound: sound.key };
    const map = {
      'ui.window.open': of(openSound) ?? fromMain('open_window_effect'),
      'ui.window.close': fromMain('close_window_effect'),
      'ui.window.show': of(showSound),
    };
    const known = Object.entries(map).filter(([, sound]) => sound);
    if (known.length)
      ComponentMap.attach(this.node, new EffectsComponent({ map: Object.fromEntries(known) }));
  }
}
