import { CallFunc, FadeOut, Node, Sequence } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Spine } from '../../media/Spine';

const OPEN_SECONDS = 0.4;
/** The puffs are made for a button; here they cover a page. */
const SCALE = 3;

/** Clouds over a page of the map whose pictures are still loading. Kept in a pool between pages. */
export class CloudsAnimation extends Node {
  private readonly clouds = new Spine(bundles.animations_library!.jsons.change_stage_cloud_json!);

  constructor() {
    super();
    this.clouds.setScale(SCALE);
    this.addChild(this.clouds);
    this.setCascadeOpacityEnabledRecursively();
    this.reuse();
  }

  /** Out of the pool. */
  reuse(): void {
    this.setOpacity(255);
    this.clouds.setAnimation(0, 'animation', true);
  }

  /** Into the pool. */
  unuse(): void {
    this.stopAllActions();
    this.clouds.clearTrack(0);
  }

  open(done: () => void): void {
    this.runAction(new Sequence(new FadeOut(OPEN_SECONDS), new CallFunc(done)));
  }
}
