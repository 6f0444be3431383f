import { DelayTime, FadeIn, Node, RemoveSelf, Sequence, Show, Sprite } from '#engine';
import type { SpriteFrame } from '../../bundles/SpriteFrame';
import { VirtualJson } from '../../bundles/VirtualJson';
import type { VirtualResource } from '../../bundles/VirtualResource';
import { throwAsync } from '../../core/errors';
import { Spine } from '../../media/Spine';
import { StandartAnimations } from '../../media/StandartAnimations';
import { vandrel } from '../../vandrel';
import { CENTER } from '../components/alignments';

export interface LazyAssetOptions {
  /** Shown until the asset is there. */
  preview?: Node;
  /** The bundle stays until the scene changes. */
  keepLazy?: boolean;
  onLoad?: () => void;
}

type Call = (() => void) | { method: string; args: unknown[] };
type Methods = Record<string, ((...args: unknown[]) => unknown) | undefined>;

/** A load that takes no longer shows no preview. */
const PREVIEW_DELAY_SECONDS = 0.2;
const FADE_SECONDS = 0.5;

/** Stands in for a picture or a skeleton whose bundle is still on its way, and takes its commands meanwhile. */
export class LazyAsset extends Node {
  readonly virtualResource?: VirtualResource;
  asset?: Sprite | Spine;
  preview?: Node;
  /** Holds a reference on the bundle. */
  loaded = false;
  _pendingCalls: Call[] = [];
  private isCleaned = false;

  constructor(
    resource: VirtualResource,
    readonly options: LazyAssetOptions = {},
  ) {
    super();
    this.virtualResource = resource.resolve();
    this.setAnchorPoint(0.5, 0.5);
    const size = (this.virtualResource ?? resource).getDimensions();
    if (size) this.setContentSize(size);
    else throwAsync(`Empty dimensions for lazy asset ${this.virtualResource} ${resource}`);
    // Without a preview the place stays empty.
    this.preview = options.preview ?? new Sprite();
    this.addChild(this.preview);
    this.preview.setAlignment(CENTER);
    this.preview.setVisible(false);
    this.preview.runAction(new Sequence(new DelayTime(PREVIEW_DELAY_SECONDS), new Show()));
    if (!vandrel.gameModes.stopLazyLoading) this.load(resource);
  }

  private load(reference: VirtualResource): void {
    const { virtualResource: resource } = this;
    const { lazyAssets } = vandrel;
    if (
      !resource ||
      !(lazyAssets.isLoaded(resource) || lazyAssets.isPreferredBundle(resource.getBundleName()))
    ) {
      throwAsync(`Image is not allowed to be load ${resource} ${reference}`);
      return;
    }
    this.loaded = true;
    // Also while the node is off the scene: only its clean-up ends the wait.
    lazyAssets.loadResource(resource, () => this.isCleaned || this.createAsset(resource), this);
    if (this.options.keepLazy) lazyAssets.keepResource(resource);
  }

  private createAsset(resource: VirtualResource): void {
    if (this.asset) return;
    const isSkeleton = resource instanceof VirtualJson;
    this.asset = isSkeleton ? new Spine(resource) : new Sprite(resource as SpriteFrame);
    this.addChild(this.asset);
    this.asset.setAlignment(CENTER);
    this.replacePreview(this.asset);
    this.options.onLoad?.();
    for (const call of this._pendingCalls.splice(0)) {
      if (this.isCleaned) return;
      this.run(call);
    }
  }

  private replacePreview(asset: Node): void {
    const { preview } = this;
    this.preview = undefined;
    if (!preview) return;
    if (!preview.isDisplayed()) {
      preview.removeFromParent();
      return;
    }
    const skeleton = preview as Spine;
    if (skeleton.hasAnimation?.('open')) {
      skeleton.setLocalZOrder(1);
      skeleton.setAnimation(0, 'open', false);
      skeleton.setCompleteListenerRemove();
    } else {
      const leave = StandartAnimations.disappear(preview, { dust: true });
      preview.runAction(new Sequence(leave, new RemoveSelf()));
    }
    asset.setOpacity(0);
    asset.runAction(new FadeIn(FADE_SECONDS));
  }

  override cleanup(): void {
    this.isCleaned = true;
    if (this.loaded) {
      this.loaded = false;
      vandrel.lazyAssets.deleteResource(this.virtualResource!, this);
    }
    super.cleanup();
  }

  whenAssetLoaded(callback: () => void): void {
    if (this.asset) callback();
    else this._pendingCalls.push(callback);
  }
  isSpine(): boolean {
    return this.virtualResource instanceof VirtualJson;
  }
  isLoaded(): boolean {
    return this.asset !== undefined;
  }

  // Questions: the asset's answer, or the one of something that stands still

  getAnimationData(...args: unknown[]): unknown {
    return this.ask('getAnimationData', args, undefined);
  }
  getAnimationDuration(...args: unknown[]): number {
    return this.ask('getAnimationDuration', args, 0);
  }
  getTimeLeft(...args: unknown[]): number {
    return this.ask('getTimeLeft', args, 0);
  }
  isSaveToRemove(): boolean {
    return this.ask('isSaveToRemove', [], true);
  }
  getTimeScale(): number {
    return this.ask('getTimeScale', [], 1);
  }
  hasAnimation(name: string): boolean {
    if (!this.asset && this.isSpine()) {
      throwAsync(`using hasAnimation while resource not loaded ${this.virtualResource}`);
    }
    return this.ask('hasAnimation', [name], false);
  }

  // Listeners: without an asset there is nothing to wait for

  setCompleteListener(callback?: () => void): void {
    if (this.asset) this.run({ method: 'setCompleteListener', args: [callback] });
    else callback?.();
  }
  setCompleteListenerOnce(callback?: () => void): void {
    if (this.asset) this.run({ method: 'setCompleteListenerOnce', args: [callback] });
    else callback?.();
  }
  setCompleteListenerRemove(callback?: () => void): void {
    if (this.asset) {
      this.run({ method: 'setCompleteListenerRemove', args: [callback] });
      return;
    }
    callback?.();
    this.removeFromParent();
  }

  // Commands: they wait for the asset

  setIdle(...args: unknown[]): void {
    this.command('setIdle', args);
  }
  setIdleSet(...args: unknown[]): void {
    this.command('setIdleSet', args);
  }
  setAnimation(...args: unknown[]): void {
    this.command('setAnimation', args);
  }
  addAnimation(...args: unknown[]): void {
    this.command('addAnimation', args);
  }
  setTimeScale(...args: unknown[]): void {
    this.command('setTimeScale', args);
  }
  clearTrack(...args: unknown[]): void {
    this.command('clearTrack', args);
  }
  setAnimationFrame(...args: unknown[]): void {
    this.command('setAnimationFrame', args);
  }
  setSkin(...args: unknown[]): void {
    this.command('setSkin', args);
  }
  setAnimationAndIdleAfter(...args: unknown[]): void {
    this.command('setAnimationAndIdleAfter', args);
  }
  setSafeToRemove(...args: unknown[]): void {
    this.command('setSafeToRemove', args);
  }

  private ask<T>(method: string, args: unknown[], otherwise: T): T {
    const asset = this.asset as unknown as Methods | undefined;
    return asset?.[method] ? (asset[method](...args) as T) : otherwise;
  }

  private command(method: string, args: unknown[]): void {
    if (this.asset) this.run({ method, args });
    else this._pendingCalls.push({ method, args });
  }

  private run(call: Call): void {
    if (typeof call === 'function') call();
    else this.ask(call.method, call.args, undefined);
  }
}
