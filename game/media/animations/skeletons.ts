/*
 * Puts skeleton animations on nodes: loops, one-shots that remove themselves, and effects fitted
 * to a node's size. The functions that take a node mostly attach the spine themselves, while
 * createLoop and createOneShot leave that to the caller. Those returning an action make their
 * spine only when it runs, so every run gets a fresh one.
 */
import { CallFunc, type Node, type Point, Sequence } from '#engine';
import { bundles } from '../../bundles/catalogue';
import type { VirtualJson } from '../../bundles/VirtualJson';
import { Spine } from '../Spine';
import type { SkeletonSource } from '../skeletonFiles';
import { pulse } from './moves';
import { getMovingLayer } from './movingLayer';

/** Plays one animation for ever. */
export function createLoop(skeleton: SkeletonSource, animation = 'animation'): Spine {
  const spine = new Spine(skeleton);
  spine.setAnimation(0, animation, true);
  return spine;
}

/** Only adorns: where a maker's own art has none, nothing stands in its place. */
export function createOrnament(skeleton: VirtualJson | undefined): Spine | undefined {
  return skeleton && createLoop(skeleton);
}

/** Plays its one animation and is gone. */
export function createOneShot(skeleton: VirtualJson): Spine {
  const spine = new Spine(skeleton);
  spine.setAnimation(0, 'animation', false);
  spine.setCompleteListenerRemove();
  return spine;
}

/** In the middle of the node, and as high. */
export function coverNode(spine: Spine, node: Node, height = node.height): void {
  // Only the height is fitted and the width follows in proportion: a spine 400 high on a node of
  // 200 gets scale 0.5. The position is in the node's own coordinates, so the spine has to be its
  // child.
  spine.setScale(height / spine.height);
  spine.setPosition(node.width / 2, node.height / 2);
}

export interface CompleteOptions {
  stripe?: VirtualJson;
  pulse?: boolean;
}

/** A stripe of light, then a pulse: done! */
export function complete(node: Node, options: CompleteOptions = {}): CallFunc | Sequence {
  const { stripe = bundles.animations_library!.jsons.complete_json!, pulse: pulses = true } = options;
  const shine = new CallFunc(() => {
    const spine = createOneShot(stripe);
    coverNode(spine, node);
    node.addChild(spine);
  });
  // The call takes no time, so the light and the two pulses of 0.3 seconds start together.
  return pulses ? new Sequence(shine, pulse(node, { duration: 0.6, steps: 2, scaleRate: 1.07 })) : shine;
}

export function completeStars(node: Node, options: { position?: Point; mirrored?: boolean } = {}): CallFunc {
  return new CallFunc(() => {
    const stars = createOneShot(bundles.animations_library!.jsons.stars_particles_json!);
    stars.setPosition(options.position ?? { x: node.width / 2, y: node.height / 2 });
    if (options.mirrored) stars.scaleX = -1;
    node.addChild(stars);
    // Added to the node first, so that its position counts from there, and then moved to the
    // flying layer at the same spot. Keeping the scale also preserves the mirroring.
    stars.replaceParentSamePlace(getMovingLayer(), { keepScale: true });
  });
}

/** Rays behind a prize: they open and go on turning. */
export function rays(node: Node, options: { skin?: string; size?: number } = {}): Spine {
  const spine = new Spine(bundles.animations_library!.jsons.rays_json!);
  spine.setSkin(options.skin ?? 'yellow');
  // An absent size falls back on the node's height.
  coverNode(spine, node, options.size);
  node.addChild(spine, -1);
  spine.setAnimationAndIdleAfter('open', 'idle');
  return spine;
}

export function building_animation(node: Node): Spine {
  const spine = new Spine(bundles.animations_library!.jsons.building_json!);
  coverNode(spine, node);
  node.addChild(spine);
  // Loops until somebody removes it, so the caller needs the returned spine to end it.
  spine.setAnimation(0, 'animation', true);
  return spine;
}
