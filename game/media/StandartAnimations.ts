import { Action, CallFunc, type Node } from '#engine';
import { vandrel } from '../vandrel';
import { disappear, showUp, upgrade } from './animations/appearing';
import { coinCloud } from './animations/coinCloud';
import { animateCollect, jumpCollect } from './animations/collecting';
import { countTo } from './animations/countTo';
import {
  blink,
  collectPulse,
  hovering,
  jump,
  pulse,
  shake,
  shift,
  squeeze,
  squeezeJump,
} from './animations/moves';
import { building_animation, complete, completeStars, rays } from './animations/skeletons';

type OutlineOptions = Parameters<typeof vandrel.OutlineSprite.createOn>[1];

/**
 * The movements of the whole game by name, so that all of it moves alike. Most members give an action for the node to
 * run; a few add a skeleton and give that.
 */
export const StandartAnimations = {
  /** Runs the action of that name on the node. */
  run(name: string, node: Node, options?: object): void {
    const members = StandartAnimations as unknown as Record<
      string,
      (node: Node, options?: object) => unknown
    >;
    const made = members[name]?.(node, options);
    if (made instanceof Action) node.runAction(made);
  },
  outline: (node: Node, options?: OutlineOptions): CallFunc =>
    new CallFunc(() => vandrel.OutlineSprite.createOn(node, options)),
  animateCollect,
  blink,
  building_animation,
  coinCloud,
  collectPulse,
  complete,
  completeStars,
  countTo,
  disappear,
  hovering,
  jump,
  jumpCollect,
  pulse,
  rays,
  shake,
  shift,
  showUp,
  squeeze,
  squeezeJump,
  upgrade,
};
