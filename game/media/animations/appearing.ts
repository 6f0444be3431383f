import {
  type Action,
  CallFunc,
  DelayTime,
  easeBackOut,
  FadeIn,
  FadeOut,
  Hide,
  MoveBy,
  MoveTo,
  type Node,
  type Point,
  ScaleTo,
  Sequence,
  Show,
  Spawn,
} from '#engine';
import { bundles } from '../../bundles/catalogue';
import { locateMiddle } from '../../core/geometry';
import { vandrel } from '../../vandrel';
import { STANDART_ANIMATIONS } from '../animationStyles';
import { Spine } from '../Spine';
import { restScale } from './moves';
import { getMovingLayer } from './movingLayer';
import { createOneShot } from './skeletons';

export interface ShowUpOptions {
  /** Where it comes from, seen from its place. */
  move?: Point;
  /** A flash behind it. */
  flash?: boolean;
  duration?: number;
  /** Rubbery, for small round things. */
  customSqueeze?: boolean;
}

/** Frames may be drawn between the start and the first step, and the node must not be seen in them. */
class Appearance extends Sequence {
  override startWithTarget(target: Node): void {
    super.startWithTarget(target);
    target.setVisible(false);
  }
}

export function showUp(node: Node, options: ShowUpOptions = {}): Action {
  const { move = STANDART_ANIMATIONS.showUp.fromBottom, flash, duration = 0.2, customSqueeze } = options;
  const { scaleX, scaleY } = node;
  const place = node.getPosition();
  const rise = customSqueeze
    ? bounceIn(move, duration)
    : popIn(move, duration, { x: scaleX, y: scaleY }, place);
  return new Appearance([
    new MoveBy(0, move),
    ...(flash ? [new CallFunc(() => flashBehind(node, move))] : []),
    ...rise,
  ]).setFinalize(() => {
    node.setScale(scaleX, scaleY);
    node.setPosition(place);
    node.setVisible(true);
    if (!customSqueeze) node.setOpacity(255);
  });
}

function popIn({ x, y }: Point, duration: number, scale: Point, place: Point): Action[] {
  return [
    new Hide(),
    new DelayTime(0.15),
    new FadeOut(0),
    new Show(),
    new Spawn(
      new ScaleTo(duration, scale.x / 1.03, scale.y * 1.03),
      new MoveBy(duration, { x: -1.1 * x, y: -1.1 * y }).easing(easeBackOut()),
      new FadeIn(duration / 2),
    ),
    new Spawn(new ScaleTo(duration / 2, scale.x, scale.y), new MoveTo(duration / 2, place)),
  ];
}

function bounceIn({ x, y }: Point, duration: number): Action[] {
  const bounce = new Sequence(
    new ScaleTo(0.5 * duration, 0.66, 0.83),
    new ScaleTo(0.5 * duration, 1.05, 1.07),
    new ScaleTo(0.65 * duration, 0.97),
    new ScaleTo(0.5 * duration, 0.95, 1.02),
    new ScaleTo(0.35 * duration, 1),
  );
  const rise = new MoveBy(0.23, { x: -x, y: -y }).easing(easeBackOut());
  return [new ScaleTo(0, 0), new Show(), new Spawn(rise, bounce)];
}

/** Where the node will stand, not where it comes from. */
function flashBehind(node: Node, move: Point): void {
  const { parent } = node;
  if (!parent) return;
  const flash = createOneShot(bundles.animations_library!.jsons.show_up_json!);
  const { x, y } = locateMiddle(node, parent);
  flash.setPosition(x - move.x, y - move.y);
  flash.setScale(Math.min(1, (2 * node.height) / flash.height));
  parent.addChild(flash, node.getLocalZOrder());
  flash.arrivalOrder = node.arrivalOrder - 0.1;
}

export interface DisappearOptions {
  /** A cloud of dust where it stood. */
  dust?: boolean;
  duration?: number;
  move?: Point;
  /** How far it is squashed before it goes. */
  scale?: number;
  keepVisible?: boolean;
}

export function disappear(node: Node, options: DisappearOptions = {}): Action {
  const {
    duration = 0.15,
    move = STANDART_ANIMATIONS.showUp.fromBottom,
    scale = 1.06,
    keepVisible,
  } = options;
  const place = node.getPosition();
  const rest = restScale(node);
  // A short hop the other way first.
  const hop = {
    x: 0.3 * (move.x + node.width * Math.sign(move.x)),
    y: 0.3 * (move.y + node.height * Math.sign(move.y)),
  };
  const leave = new Sequence([
    new Spawn(
      new ScaleTo(0.3 * duration, rest.x * scale, rest.y / scale),
      new MoveBy(0.3 * duration, { x: -hop.x, y: -hop.y }),
    ),
    new Spawn(
      new ScaleTo(0.7 * duration, rest.x, rest.y),
      new MoveBy(0.7 * duration, { x: move.x + hop.x, y: move.y + hop.y }),
      new FadeOut(duration / 2),
    ),
    ...(keepVisible ? [] : [new Hide()]),
  ]);
  return (options.dust ? new Spawn(leave, raiseDust(node)) : leave).setFinalize(() => {
    if (!keepVisible) node.setVisible(false);
    node.setPosition(place);
  });
}

function raiseDust(node: Node): Action {
  const dust = new Spine(bundles.animations_library!.jsons.clean_json!);
  const rise = new CallFunc(() => {
    dust.setScale(node.width / dust.width);
    dust.setPosition(node.width / 2, dust.scaleY * dust.height * dust.anchorY);
    node.addChild(dust);
    dust.replaceParentSamePlace(getMovingLayer(node), { keepScale: true });
    dust._setGlobalZOrder(true);
    dust.setAnimation(0, 'animation', false);
    dust.setCompleteListenerRemove();
  });
  return new Sequence(rise, new DelayTime(dust.getAnimationDuration('animation') ?? 0));
}

export interface UpgradeOptions {
  cloud?: boolean;
  flash?: boolean;
  /** The old one is out of sight. */
  onHidden?: () => void;
  onShowStart?: () => void;
}

const RENEW_SECONDS = 0.34;

/** One node goes and another comes in its place; or the same one comes back as new. Runs on the old one. */
export function upgrade(
  old: Node,
  next?: (Node & { sprite?: Node }) | null,
  options: UpgradeOptions = {},
): Action {
  const isSame = old === next;
  const steps: Action[] = [];
  if (options.cloud) steps.push(new DelayTime(hideInCloud(old, next ?? old)));
  // The cloud of one that comes back as new is dust enough.
  steps.push(disappear(old, { dust: !(isSame && options.cloud) }));
  if (next) steps.push(comeIn(next, isSame, options));
  const remove = new CallFunc(() => {
    if (!isSame) old.removeFromParent();
  });
  return new Sequence(new Spawn(steps), remove);
}

/** Gives the seconds that the cloud takes. */
function hideInCloud(old: Node, next: Node): number {
  const cloud = createOneShot(bundles.animations_library!.jsons.change_stage_cloud_json!);
  cloud.setPosition(old.width / 2, old.height / 2);
  old.addChild(cloud);
  cloud.replaceParentSamePlace(getMovingLayer(old), { keepScale: true });
  vandrel.UI.fitToBox(cloud, {
    width: 1.05 * Math.max(old.width, next.width),
    height: 1.05 * Math.max(old.height, next.height),
    minScale: 1,
    maxScale: 1.6,
  });
  return cloud.getAnimationDuration('animation') ?? 0;
}

function comeIn(next: Node & { sprite?: Node }, isSame: boolean, options: UpgradeOptions): Action {
  const view = next.sprite ?? next;
  view.stopAllActions();
  const { scaleX, scaleY } = view;
  const place = next.getPosition();
  const hide = new CallFunc(() => {
    view.setVisible(false);
    options.onHidden?.();
    if (isSame) next.setPosition(place);
  });
  const show = new CallFunc(() => {
    options.onShowStart?.();
    view.setScale(scaleX, scaleY);
    view.runAction(showUp(view, { flash: options.flash }));
  });
  return new Sequence(
    new DelayTime(isSame ? RENEW_SECONDS : 0),
    hide,
    new DelayTime(isSame ? 0 : RENEW_SECONDS),
    show,
  );
}
