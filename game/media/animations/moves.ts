/*
 * Builds motions for nodes: squashes, hops, shakes, pulses, hovering. Most functions only assemble
 * timed steps into an action and hand it back, so nothing moves until the caller runs it;
 * collectPulse runs its own, and hovering adds a child at once. Scales and places are mostly read
 * while the action is built, not when it starts, so a node that changes in between is animated
 * from outdated values.
 */
import {
  type Action,
  CallFunc,
  DelayTime,
  easeBackOut,
  easeCubicActionOut,
  easeInOut,
  easeOut,
  MoveBy,
  MoveTo,
  type Node,
  type Point,
  RepeatForever,
  RotateBy,
  RotateTo,
  renderState,
  ScaleTo,
  Sequence,
  Spawn,
} from '#engine';
import { bundles } from '../../bundles/catalogue';
import { vandrel } from '../../vandrel';
import { Flicker } from '../actions/Flicker';
import { STANDART_ANIMATIONS } from '../animationStyles';
import { Spine } from '../Spine';

/** The scale that the node's view gave it, or the one that it has. */
export function restScale({ baseScale, baseScaleX, baseScaleY, scaleX, scaleY }: Node): Point {
  // Each axis is settled by itself: baseScaleX 2 with baseScale 1 gives 2 by 1. Without base
  // scales, a node caught in mid-animation passes off its momentary scale as the one at rest.
  return { x: baseScaleX ?? baseScale ?? scaleX, y: baseScaleY ?? baseScale ?? scaleY };
}

/** Presses the node flat and lets go. */
export function squeeze(node: Node, { dScale = 0.1 }: { dScale?: number } = {}): Action {
  const { x: scaleX, y: scaleY } = restScale(node);
  const place = node.getPosition();
  // With the anchor in the middle, flattening lifts the lower edge by half of the lost height, and
  // moving down as far keeps it on the ground: 5 units for a height of 100 at scale 1.
  const sink = (dScale / 2) * node.height;
  return new Sequence(
    new Spawn(
      new ScaleTo(0.1, scaleX * (1 + dScale), scaleY * (1 - dScale)),
      new MoveBy(0.1, { x: 0, y: -sink }),
    ),
    new Spawn(new ScaleTo(0.1, scaleX, scaleY), new MoveBy(0.1, { x: 0, y: sink })),
  ).setFinalize(() => {
    node.setScale(scaleX, scaleY);
    node.setPosition(place);
  });
}

/** A hop on the spot; the node may take its time to bend its knees. */
export function jump(node: Node & { prepareDuration?: number }): Action {
  const { prepareDuration = 0 } = node;
  const { x, y } = restScale(node);
  // The hop lands at prepareDuration + 0.4 seconds, but the scaling lasts until + 0.6: the body
  // goes on flattening for 0.1 after landing and then settles.
  return new Spawn(
    new Sequence(
      new DelayTime(prepareDuration),
      new MoveBy(0.2, { x: 0, y: 20 }),
      new MoveBy(0.2, { x: 0, y: -20 }),
    ),
    new Sequence(
      new ScaleTo(prepareDuration, 1.1 * x, 0.9 * y).easing(easeCubicActionOut()),
      new ScaleTo(0.2, 0.85 * x, 1.15 * y),
      new ScaleTo(0.3, 1.05 * x, 0.95 * y),
      new ScaleTo(0.1, x, y),
    ),
  );
}

export interface SqueezeJumpOptions {
  jumpHeight?: number;
  baseScale?: number | Point;
}

/** Leaps off its feet and stays up there. */
export function squeezeJump(node: Node, options: SqueezeJumpOptions = {}): Action {
  // Unlike the other moves this one does not ask restScale: a node that rests at another scale
  // than 1 must have it passed in, or it ends at 1.
  const { jumpHeight = STANDART_ANIMATIONS.squeezeJump.jumpHeight, baseScale = 1 } = options;
  const { x, y } = typeof baseScale === 'number' ? { x: baseScale, y: baseScale } : baseScale;
  const { anchorY } = node;
  const standOn = (anchor: number) => {
    // Moves the anchor without moving the picture. The difference needs the old anchor, so it is
    // taken before the new one is set: from 0.5 to 0 at a height of 100 and scale 1, y drops by
    // 50. A second call with the same anchor adds 0, so the finalizer may repeat the last step.
    const rise = node.height * node.scaleY * (anchor - node.anchorY);
    node.setAnchorPoint(node.anchorX, anchor);
    node.y += rise;
  };
  const stretch = new Sequence(
    new ScaleTo(0.1, 0.5 * x, 1.3 * y),
    new ScaleTo(0.15, x, y).easing(easeOut(2)),
  );
  // Starts 0.08 seconds into the stretch, so the body is already lengthening when it leaves the
  // ground.
  const leap = new Sequence(
    new DelayTime(0.08),
    new MoveBy(0.5, { x: 0, y: jumpHeight }).easing(easeBackOut()),
  );
  return new Sequence(
    new CallFunc(() => standOn(0)),
    new ScaleTo(0.1, 1.25 * x, 0.8 * y),
    new Spawn(stretch, leap),
    new CallFunc(() => standOn(anchorY)),
  ).setFinalize(() => standOn(anchorY));
}

export interface ShakeOptions {
  power?: number;
  /** Seconds. */
  moveTime?: number;
  delayTimeAfterMove?: number;
  strength?: { dx: number; dy: number };
  /** Where it is thrown, in units, and by how many degrees it turns there. */
  points?: readonly ShakePoint[];
  /**
   * Pass the resting place when a shake may start during another one; otherwise the displaced
   * position of that moment becomes the centre.
   */
  base?: { x: number; y: number; rotation: number };
}

export interface ShakePoint extends Point {
  r: number;
}

/**
 * The closing zero point brings the node back to its base. A list passed in its place has to end
 * the same way, or the node stays displaced.
 */
const SHAKE_POINTS: readonly ShakePoint[] = [
  { x: 2, y: 1, r: 0 },
  { x: -1, y: -2, r: -1 },
  { x: -3, y: 0, r: 1 },
  { x: 0, y: 2, r: 0 },
  { x: 1, y: -1, r: 1 },
  { x: 0, y: 0, r: 0 },
];

export function shake(node: Node, options: ShakeOptions = {}): Action {
  const { power = 1, moveTime = 0, delayTimeAfterMove = 0.05, points = SHAKE_POINTS } = options;
  const { dx, dy } = options.strength ?? STANDART_ANIMATIONS.shake;
  const { x, y, rotation } = options.base ?? node;
  // Targets are absolute, counted from the base, so offsets do not pile up. By default each move
  // is instant and held for 0.05 seconds, 0.3 for the six points. Power stretches the distances
  // but not the angles.
  return new Sequence(
    points.flatMap((point) => [
      new Spawn(
        new MoveTo(moveTime, { x: x + point.x * dx * power, y: y + point.y * dy * power }),
        new RotateTo(moveTime, rotation + point.r),
      ),
      new DelayTime(delayTimeAfterMove),
    ]),
  );
}

export interface PulseOptions {
  scaleRate?: number;
  /** Seconds of all pulses together. */
  duration?: number;
  /** One a second when absent. */
  steps?: number;
}

export function pulse(node: Node, options: PulseOptions = {}): Action {
  // A duration of 2.5 gives 3 pulses, with about 0.42 seconds for each half. The minimum of 1
  // keeps a zero duration from dividing by zero.
  const { scaleRate = 1.3, duration = 0.5, steps = Math.max(1, Math.ceil(duration)) } = options;
  const { x, y } = restScale(node);
  const half = duration / steps / 2;
  return new Sequence(
    Array.from({ length: steps }, () => [
      new ScaleTo(half, x * scaleRate, y * scaleRate),
      new ScaleTo(half, x, y),
    ]).flat(),
  );
}

/** A counter shakes with joy at the amount that has come in. */
export function collectPulse(node: Node, amount: number): void {
  node.stopAllActions();
  // The turn below is relative, so one that was cut short would leave its tilt for the next to
  // build on.
  node.setRotation(0);
  // Not the scale that it has: that may be one of an earlier joy.
  const { x, y } = vandrel.BaseScale(node);
  node.setScale(x, y);
  // An amount of 4 gives 3 pulses, started 0.07 seconds apart. Each takes 0.23, so they overlap,
  // and the last one ends at the resting scale after 0.37.
  const pulses = Math.ceil(amount / 1.5);
  for (let i = 0; i < pulses; i++) {
    node.runAction(
      new Sequence(new DelayTime(0.07 * i), new ScaleTo(0.06, 1.15 * x, 1.15 * y), new ScaleTo(0.17, x, y)),
    );
  }
  const turn = 8 * pulses;
  node.runAction(new Sequence(new DelayTime(0.07), new RotateBy(0.13, turn), new RotateBy(0.1, -turn)));
}

export function shift(): Action {
  const rise = STANDART_ANIMATIONS.shift.shift;
  return new Sequence(new MoveBy(0.2, { x: 0, y: rise }), new MoveBy(0.2, { x: 0, y: -rise }));
}

export interface HoveringOptions {
  /** Seconds of one sway. */
  animationTime?: number;
  leftAngle?: number;
  rightAngle?: number;
  offsetY?: number;
}

/** Floats in the air, for ever, in a mist of its own. */
export function hovering(node: Node & { particles?: Node }, options: HoveringOptions = {}): Action {
  const style = STANDART_ANIMATIONS.hovering;
  const { animationTime: time = 7, leftAngle = 6, rightAngle = 3, offsetY = style.offsetY } = options;
  const mist = new Spine(bundles.animations_library!.jsons.hovering_json!);
  mist.setScale(node.height / mist.height);
  node.addChild(mist, -1);
  mist.setAlignment(style.particles);
  node.particles = mist;

  // The angles add up to zero (6 - 9 + 3) and the shares of time to one, as long as the bob below,
  // so both repeat in step without drifting.
  const sway = new Sequence(
    new RotateBy(0.3 * time, leftAngle).easing(easeInOut(2)),
    new RotateBy(0.4 * time, -leftAngle - rightAngle).easing(easeInOut(2)),
    new RotateBy(0.3 * time, rightAngle),
  );
  const bob = new Sequence(
    new MoveBy(time / 2, { x: 0, y: -offsetY }).easing(easeInOut(2)),
    new MoveBy(time / 2, { x: 0, y: offsetY }).easing(easeInOut(2)),
  );
  // The endless part runs on the node as an action of its own. The returned sequence is therefore
  // over at once, and stopping it later does not end the hovering.
  return new Sequence(
    new CallFunc(() => mist.setAnimation(0, 'animation', true)),
    new CallFunc(() => node.runAction(new RepeatForever(new Spawn(sway, bob)))),
  );
}

export interface BlinkOptions {
  duration?: number;
  /** From 0 to 1. */
  brightness?: number;
}

/** Undefined without WebGL. */
export function blink(_node: Node, options: BlinkOptions = {}): Action | undefined {
  const { duration = 2, brightness = 0.15 } = options;
  if (renderState.type !== 'webgl') return undefined;
  const color = [brightness, brightness, brightness];
  return new Sequence(
    new Flicker(duration / 2, color).easing(easeInOut(2)),
    new Flicker(duration / 2, color, true).easing(easeInOut(2)),
  );
}
