import { RenderTexture, type Sprite } from '#engine';
import { bundles } from '../bundles/catalogue';
import type { VirtualJson } from '../bundles/VirtualJson';
import { PseudoRandom } from '../core/PseudoRandom';
import { getRunningScene } from '../media/runningScene';
import { Spine } from '../media/Spine';
import { vandrel } from '../vandrel';
import type { PointerTouch } from './input/PointerTouch';

const TAP_ZORDER = 10000;

export interface AnimationStyle {
  spine: { json: VirtualJson; openAnimation: string; idleAnimation?: string };
}

/** Opens once, then idles for ever. */
export function createAnimation({ spine: style }: AnimationStyle): Spine {
  const { json, openAnimation, idleAnimation } = style;
  const spine = new Spine(json);
  spine.setAnimation(0, openAnimation, false);
  if (idleAnimation) spine.setCompleteListenerOnce(() => spine.setAnimation(0, idleAnimation, true));
  return spine;
}

/** Answers a tap that hit nothing. */
export function createTapAnimation(touch: PointerTouch): Spine | undefined {
  const scene = getRunningScene();
  if (!scene || !vandrel.bundleLoader.isLoaded('tap_animation')) return undefined;
  const spine = new Spine(bundles.tap_animation!.jsons.tap_animation_json as VirtualJson);
  spine.setScale(vandrel.resolution.isHorizontal() ? 0.8 : 1);
  spine.setPosition(scene.convertToNodeSpace(touch.getLocation()));
  scene.addChild(spine, TAP_ZORDER);
  spine.setAnimation(0, PseudoRandom.GET('tap').choose(spine.listAnimations())!, false);
  spine.setCompleteListenerRemove();
  return spine;
}

/** The last picture that `createSceneScreenshot` has made. */
export let blurSprite: Sprite | undefined;

/** A still picture of the running scene, to be shown in its place. */
export function createSceneScreenshot(): Sprite {
  const { x, y, width, height } = vandrel.resolution.getBgRect();
  const target = new RenderTexture(width, height);
  target.begin();
  target.draw(getRunningScene()!);
  target.end();
  const { sprite } = target;
  // With a clean-up the picture would be freed.
  sprite.removeFromParent(false);
  // What was drawn into a texture stands on its head.
  sprite.setAnchorPoint(0, 1);
  sprite.setScale(1, -1);
  sprite.setPosition(x, y);
  blurSprite = sprite;
  return sprite;
}
