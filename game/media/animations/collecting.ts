import {
  type Action,
  CallFunc,
  DelayTime,
  director,
  type Easing,
  type Node,
  RemoveSelf,
  ScaleTo,
  Sequence,
  Spawn,
} from '#engine';
import { bundles } from '../../bundles/catalogue';
import { locateMiddle } from '../../core/geometry';
import { vandrel } from '../../vandrel';
import { CollectAnimation, type FlightPath } from '../actions/CollectAnimation';
import { CollectEffect } from '../actions/CollectEffect';
import { JumpAnimation } from '../actions/paths';
import { ReplaceParent } from '../actions/ReplaceParent';
import { STANDART_ANIMATIONS } from '../animationStyles';
import { getMovingLayer } from './movingLayer';

/** The counter itself, or the types of reward by which it is known. */
export type FlightTarget = Node | string | readonly string[];

type EffectName = string | readonly string[];

/** What both flights to a counter can do. */
interface FlightOptions {
  /** Seconds; by the length of the way when absent. */
  duration?: number;
  /** Units a second. */
  speed?: number;
  spawnHaptic?: EffectName;
  collectHaptic?: EffectName;
  /** The counter swells when it is reached. */
  collectEffect?: boolean;
}

/** Without any counter, it at least goes somewhere, and the steps that wait for it go on. */
export function findTarget(target: FlightTarget): Node {
  return vandrel.aims.getTarget(target) ?? director.getRunningScene()!;
}

const showTarget = (target: Node) => new CallFunc(() => vandrel.aims.showTarget(target));

/** Nothing for an absent name, so that it can be spread into a list of steps. */
const fire = (name: EffectName | undefined) => (name ? [vandrel.effects.fireAction(name)] : []);

export interface CollectOptions extends FlightOptions, FlightPath {
  noReplaceParent?: boolean;
  /** Leaves a trail of sparks. */
  path?: boolean;
  /** Ends as large as the counter. */
  adjustToTarget?: boolean;
  /** At its end. */
  scale?: number;
  easing?: Easing;
  effect?: EffectName;
  removeOnFinish?: boolean;
}

/** Something collected flies to its counter, nearer to the eye on its way. */
export function animateCollect(node: Node, to: FlightTarget, options: CollectOptions = {}): Action {
  const { path, easing } = options;
  const target = findTarget(to);
  const layer = getMovingLayer(target);
  const duration =
    options.duration ?? CollectAnimation.calcDuration({ ...options, targetNode: node, to: target });
  const { x, y } = vandrel.BaseScale(node);
  const endScale = options.adjustToTarget
    ? Math.min(target.width / node.width, target.height / node.height, 1)
    : options.scale;

  const flight = new CollectAnimation(duration, target, options);
  if (easing) flight.easing(easing);
  const approach = new Sequence(
    new ScaleTo(0.4 * duration, 1.3 * x, 1.3 * y),
    new ScaleTo(0.6 * duration, endScale ?? x, endScale ?? y),
  );
  const trail = path && createTrail();
  return new Sequence([
    ...fire(options.spawnHaptic),
    ...(options.noReplaceParent ? [] : [new ReplaceParent(layer)]),
    ...(trail ? [new CallFunc(() => followWith(trail, node, layer))] : []),
    showTarget(target),
    new Spawn(flight, approach),
    ...fire(options.effect),
    ...(options.collectEffect ? [new CollectEffect(target)] : []),
    ...fire(options.collectHaptic),
    ...(trail ? [new CallFunc(() => trail.stop())] : []),
    ...(options.removeOnFinish ? [new RemoveSelf()] : []),
  ]);
}

type Trail = InstanceType<typeof vandrel.Particles>;

function createTrail(): Trail {
  const { jsons, frames } = bundles.particle!;
  return new vandrel.Particles(jsons.particles_collect_json!, frames.particle_texture!);
}

function followWith(trail: Trail, node: Node, layer: Node): void {
  layer.addChild(trail, -1);
  trail.setPosition(locateMiddle(node, layer));
  trail.followTarget(node);
}

export interface JumpCollectOptions extends FlightOptions {
  /** Stretches the flight. */
  timeScale?: number;
  jumpScale?: number;
  collectScale?: number;
  jumpSide?: 'both' | 'left' | 'right';
  /** From 0 to 1 across the area of the hop: several copies shall not land on each other. */
  jumpOffset?: number;
  collectMovingNode?: Node;
  landHaptic?: EffectName;
  jumpCollectEffect?: EffectName;
  collectSoundEffect?: EffectName;
}

const HOP_SECONDS = 0.4;

/** A reward hops out, lands, and then flies to its counter. */
export function jumpCollect(node: Node, to: FlightTarget, options: JumpCollectOptions = {}): Action {
  const { timeScale = 1, jumpSide = 'both', jumpOffset = 0 } = options;
  const target = findTarget(to);
  const way = { targetNode: node, to: target, jump: true, speed: options.speed };
  const duration = (options.duration ?? CollectAnimation.calcDuration(way)) * timeScale;
  node.replaceParentSamePlace(getMovingLayer(node), { keepScale: true });
  const { jumpScale = 1.2 * node.scaleX, collectScale = node.scaleX } = options;
  const { height, both, left, right } = STANDART_ANIMATIONS.jumpCollect.jump;
  const { x1, x2, y1, y2 } = { both, left, right }[jumpSide] ?? right;
  const hop = { x: x1 + (x2 - x1) * jumpOffset, y: y1 + Math.random() * (y2 - y1) };

  return new Sequence([
    showTarget(target),
    ...fire(options.spawnHaptic),
    new Spawn([
      new JumpAnimation(HOP_SECONDS, node.getPosition(), hop, height),
      new ScaleTo(HOP_SECONDS, jumpScale),
      ...(options.jumpCollectEffect
        ? [new Sequence([new DelayTime(HOP_SECONDS), ...fire(options.jumpCollectEffect)])]
        : []),
    ]),
    ...fire(options.landHaptic),
    new ReplaceParent(options.collectMovingNode ?? getMovingLayer(target)),
    new Spawn(new CollectAnimation(duration, target, { jump: true }), new ScaleTo(duration, collectScale)),
    ...fire(options.collectSoundEffect),
    ...(options.collectEffect ? [new CollectEffect(target)] : []),
    ...fire(options.collectHaptic),
  ]);
}
