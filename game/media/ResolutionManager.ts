import { director, type Rect, type Size, view } from '#engine';
import { accumulate } from '../core/callbacks';
import {
  mergePaddings,
  multPadding,
  type Padding,
  type PaddingLike,
  padding,
  paddingsEqual,
  rotatePadding,
} from '../core/geometry';
import { vandrel } from '../vandrel';
import { watchFrame } from './frameWatch';
import { getGameContainer, placeGameCanvas, showGameCanvas } from './gameContainer';
import { resizeFont, type SizedFont } from './resizeFont';
import { callAfterResizeHooks, callResizeHooks } from './resizeHooks';
import { chooseResolution, resolutions } from './resolutions';
import { getRunningScene } from './runningScene';
import { showSafeArea } from './safeAreaDebug';
import { fitScene, modeForWidth, placeCanvas } from './screenGeometry';
import { WideMode } from './WideMode';

declare module '../player/Flags' {
  interface FlagValues {
    showSafeArea: boolean;
  }
}

/** A square screen has no better way to be held. */
const NEARLY_SQUARE = 0.65;
/** These portals turn the game themselves, or forbid it. */
const NEVER_ROTATED = ['wechat', 'youtube', 'arkadium', 'gdcom'];

/**
 * Maps the page area that the game gets onto scenes of one height, 1334 units, whatever the screen: their width follows
 * the shape of the screen, and with it the layout (`mode`). Lengths of the page are CSS pixels here.
 */
export class ResolutionManager {
  /** Hides a hair of page that rounding would leave at the right and lower edge. */
  static VIEWPORT_OVERDRAW = 1;
  static RESIZE_THROTTLE = 0;
  static RESIZE_THROTTLE_VK = 50;

  frameWidth: number;
  frameHeight: number;
  /** The game is shown turned a quarter, because the device is held the other way. */
  isRotated = false;
  devicePixelRatio = 1;
  /** Device pixels for one unit of the scene. */
  scale = 1;
  /** The canvas in device pixels. */
  viewportRect: Rect = { x: 0, y: 0, width: 0, height: 0 };
  shown = false;
  /** False while a phone's keyboard takes a part of the frame. */
  followsFrame = true;
  containerPadding: Padding = padding();
  /** What the platform, the banner and others ask to keep free. */
  paddings: Record<string, Padding> = {};
  safePaddingDebug?: Padding;
  mode: WideMode = WideMode.VERTICAL;
  /** All that is drawn, in units. Views lay out their content in `sceneRect`, the safe part of it. */
  bgSize?: Size;
  sceneRect?: Rect;
  /** The set of resource files: also set by the settings when the player chose one. */
  resolutionName?: string;
  resolutionInitialized = false;
  resolutionInitializedCallback?: () => void;
  /** Lays out again if the frame or the safe area changed; many calls in one turn cost one look. */
  checkResize: () => void;
  private _calculatedSafePadding: Padding = padding();

  constructor() {
    const frame = this.getFrameSize();
    this.frameWidth = frame.width;
    this.frameHeight = frame.height;
    this.addSafePadding('platform', connector.platform.getSafePadding(), true);
    view.adjustViewPort(true);
    this.updateDPR();
    const { RESIZE_THROTTLE, RESIZE_THROTTLE_VK } = ResolutionManager;
    this.checkResize = accumulate(isInVKFrame() ? RESIZE_THROTTLE_VK : RESIZE_THROTTLE, () =>
      this.checkFrame(),
    );
    watchFrame(() => this.checkResize());
    if (vandrel.config.debugMode) {
      vandrel.flags.on('change:showSafeArea', () => this.updateSafeAreaDebugRect());
    }
  }

  getFrameSize(): Size {
    const { width, height } = connector.platform.getFrameSize();
    return this.isRotated ? { width: height, height: width } : { width, height };
  }

  isLandscapeOrientation(): boolean {
    return window.innerHeight < window.innerWidth;
  }

  isPortraitOrientation(): boolean {
    return window.innerHeight > window.innerWidth;
  }

  /** More pixels than the cap cost frames, and nobody sees them. */
  updateDPR(): void {
    const cap = ['Windows', 'Linux'].includes(connector.info.os) ? 2 : 3;
    this.devicePixelRatio = Math.min(cap, window.devicePixelRatio || 1);
    view.setDevicePixelRatio(this.devicePixelRatio);
  }

  addSafePadding(name: string, value?: PaddingLike, noCheck?: boolean): void {
    this.paddings[name] = padding(value);
    if (!noCheck) this.checkResize();
  }

  removeSafePadding(name: string, noCheck?: boolean): void {
    delete this.paddings[name];
    if (!noCheck) this.checkResize();
  }

  setContainerPadding(value?: PaddingLike): void {
    this.containerPadding = padding(value);
    this.setupDesignResolution();
  }

  /** The page's screen stands in for a frame that is still too small. */
  setupScreenResolution(): void {
    const { width, height } = this.getFrameSize();
    const { screen } = window;
    if (Math.min(width, height) >= vandrel.SETUP_RESOLUTION_MIN_FRAME_SIZE || !screen)
      this.setupDesignResolution();
    else if (this.isRotated) this.setupDesignResolution({ width: screen.height, height: screen.width });
    else this.setupDesignResolution({ width: screen.width, height: screen.height });
  }

  /** Lays everything out. An explicit size is taken as it is, without a limit to the scene's width. */
  setupDesignResolution(size?: Size): void {
    this.isRotated = this._willRotateToPreferredOrientation();
    if (connector.info.source !== 'wechat')
      getGameContainer().classList.toggle('rotate-container', this.isRotated);
    const frame = size ?? this.getFrameSize();
    this.frameWidth = Math.max(vandrel.MIN_FRAME_SIZE, frame.width);
    this.frameHeight = Math.max(vandrel.MIN_FRAME_SIZE, frame.height);
    this._calculatedSafePadding = this._calculateSafePadding();
    if (Math.min(this.frameWidth, this.frameHeight) < vandrel.SETUP_RESOLUTION_MIN_FRAME_SIZE) {
      this.bgSize ??= { width: this.frameWidth, height: this.frameHeight };
      this.sceneRect ??= { x: 0, y: 0, ...this.bgSize };
      return;
    }

    this.updateDPR();
    this._updateSceneRect(size !== undefined);
    this._updateEngine();
    this.mode = modeForWidth(this.sceneRect!.width, vandrel.styles);
    this.resizeScene();
    if (vandrel.config.debugMode) this.updateSafeAreaDebugRect();
    this.resolutionInitialized = true;
    const callback = this.resolutionInitializedCallback;
    this.resolutionInitializedCallback = undefined;
    callback?.();
  }

  /** Chooses the resource files and fits all style tables to them, once, before the first scene. */
  setupResolutionScale(): void {
    const { source } = connector.info;
    if (source === 'gamesnack') vandrel.styles.SCENE_MAX_WIDTH *= 1.5;
    if (!this.resolutionName || !(this.resolutionName in resolutions)) {
      const height =
        source === 'mbga'
          ? vandrel.platformLogic.screenHeight!
          : Math.max(this.frameHeight, window.screen?.height ?? 0);
      this.resolutionName = chooseResolution(
        resolutions,
        height * this.devicePixelRatio,
        vandrel.styles.SCENE_HEIGHT,
        Boolean(vandrel.config.webpSupport),
      );
    }
    vandrel.resolutionScale = resolutions[this.resolutionName]!.scale;
    vandrel.UI.updateSizes(vandrel.resolutionScale);
    this.setupDesignResolution();
  }

  resizeScene(resize = true, afterResize = true): void {
    vandrel.bannerAd?.doResize();
    const scene = getRunningScene();
    if (!scene) return;
    if (resize) callResizeHooks(scene);
    if (!afterResize) return;
    callAfterResizeHooks(scene);
    vandrel.tutorial?.onAfterResize();
    vandrel.availableMove?.onAfterResize();
  }

  /** Keeps one call-back: a later one takes the place of the one that waits. */
  whenResolutionInitialized(callback: () => void): void {
    if (this.resolutionInitialized) callback();
    else this.resolutionInitializedCallback = callback;
  }

  /** The resource files are chosen, so their addresses are known. */
  isInitialized(): boolean {
    return this.resolutionName !== undefined;
  }

  /** Ends the page's loading picture. */
  showCanvas(): void {
    if (this.shown) return;
    this.shown = true;
    showGameCanvas();
    this.setupDesignResolution();
  }

  getSceneSize(): Size {
    const { width, height } = this.sceneRect!;
    return { width, height };
  }

  getBgSize(): Size {
    return { ...this.bgSize! };
  }

  /** In units, around the scene. */
  getSafePadding(): Padding {
    const { x, y, width, height } = this.sceneRect!;
    const bg = this.bgSize!;
    return { top: bg.height - y - height, right: bg.width - x - width, bottom: y, left: x };
  }

  /** The background as the scene sees it. */
  getBgRect(): Rect {
    return { x: -this.sceneRect!.x, y: -this.sceneRect!.y, ...this.bgSize! };
  }

  isVertical(): boolean {
    return this.mode === WideMode.VERTICAL;
  }

  isHorizontal(): boolean {
    return this.mode === WideMode.HORIZONTAL;
  }

  resizeFont(font: SizedFont): SizedFont {
    return resizeFont(font, this.mode);
  }

  /** Debug tool: one padding in place of all others. */
  setSafePaddingDebug(value?: PaddingLike): void {
    this.safePaddingDebug = value === undefined ? undefined : padding(value);
    this.setupDesignResolution();
  }

  /** Debug tool: outlines the scene while the flag is set. */
  updateSafeAreaDebugRect(): void {
    if (!this.sceneRect) return;
    showSafeArea(
      getGameContainer(),
      vandrel.flags.get('showSafeArea') ? this.getSafePadding() : undefined,
      this.bgSize!,
    );
  }

  private checkFrame(): void {
    if (!this.followsFrame) return;
    this.addSafePadding('platform', connector.platform.getSafePadding(), true);
    this.addSafePadding('banner', vandrel.bannerAd?.getSafePadding(), true);
    const frame = this.getFrameSize();
    if (
      Math.max(vandrel.MIN_FRAME_SIZE, frame.width) === this.frameWidth &&
      Math.max(vandrel.MIN_FRAME_SIZE, frame.height) === this.frameHeight &&
      paddingsEqual(this._calculateSafePadding(), this._calculatedSafePadding)
    ) {
      return;
    }
    console.log(`update resolution - ${JSON.stringify(frame)}`);
    this.setupDesignResolution();
  }

  private _calculateSafePadding(): Padding {
    const list = this.safePaddingDebug
      ? [this.safePaddingDebug]
      : [...Object.values(this.paddings), this._calculateSafeAreaDefault()];
    return mergePaddings(this._willRotateToPreferredOrientation() ? list.map(rotatePadding) : list);
  }

  /** Nothing at first: the picture after the page's loading picture fills the screen. */
  private _calculateSafeAreaDefault(): Padding {
    if (!this.resolutionInitialized) return padding();
    const { width, height } = this._calculateContainerRect();
    const { SafeArea } = vandrel.styles.UI;
    const area = padding(width < 1.1 * height ? SafeArea.Vertical : SafeArea.Horizontal);
    return multPadding(this.isRotated ? rotatePadding(area) : area, height / vandrel.styles.SCENE_HEIGHT);
  }

  private _calculateContainerRect(): Rect {
    const { top, right, bottom, left } = this.containerPadding;
    const across = this.isRotated ? top + bottom : left + right;
    const down = this.isRotated ? left + right : top + bottom;
    return {
      x: this.isRotated ? top : left,
      y: this.isRotated ? left : top,
      width: this.frameWidth - across + ResolutionManager.VIEWPORT_OVERDRAW,
      height: this.frameHeight - down + ResolutionManager.VIEWPORT_OVERDRAW,
    };
  }

  private _updateSceneRect(isExact: boolean): void {
    const container = this._calculateContainerRect();
    const { drawn, bgSize, sceneRect } = fitScene(
      container,
      this._calculatedSafePadding,
      vandrel.styles,
      isExact,
    );
    this.bgSize = bgSize;
    this.sceneRect = sceneRect;
    this._positionContainer(drawn, container);
  }

  private _positionContainer(drawn: Size, container: Rect): void {
    const ratio = this.devicePixelRatio;
    const place = placeCanvas(drawn, container, this.containerPadding, this.isRotated);
    this.scale = (ratio * container.height) / drawn.height;
    this.viewportRect = { x: 0, y: 0, width: place.width * ratio, height: place.height * ratio };
    view.setViewPortRect(0, 0, this.frameWidth * ratio, this.frameHeight * ratio);
    view.setVisibleRect(0, 0, drawn.width, drawn.height);
    view.setWinSize(drawn.width, drawn.height);
    view.setScale(this.scale, this.scale);

    placeGameCanvas(place, ratio);
    const { source, isInApp } = connector.info;
    if (source === 'instant' && isInApp)
      Object.assign(document.body.style, { width: '100vw', height: '100vh' });
  }

  private _updateEngine(): void {
    director.setGLDefaultValues();
    view.updateFrameSize();
    if (connector.info.isMobile) view.adjustViewportMeta();
  }

  /** Never in the app, whose host turns the screen itself. */
  private _willRotateToPreferredOrientation(): boolean {
    const { isNative, isMobile, source } = connector.info;
    if (isNative || !isMobile || NEVER_ROTATED.includes(source)) return false;
    const { width, height } = window.screen ?? connector.platform.getFrameSize();
    if (Math.min(width, height) > NEARLY_SQUARE * Math.max(width, height)) return false;
    const { orientation } = vandrel.config;
    return (
      (orientation === 'vertical' && this.isLandscapeOrientation()) ||
      (orientation === 'horizontal' && this.isPortraitOrientation())
    );
  }
}

function isInVKFrame(): boolean {
  const { source } = connector.info;
  return (
    source === 'vk' || source === 'okbridge' || (source === 'ok' && Boolean(connector.config.ok?.bridge))
  );
}
