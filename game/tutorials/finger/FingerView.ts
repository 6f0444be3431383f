import {
  type Action,
  CallFunc,
  type Color,
  DelayTime,
  easeCubicActionOut,
  Hide,
  MoveTo,
  Node,
  type Point,
  RemoveSelf,
  ScaleTo,
  Sequence,
} from '#engine';
import { bundles } from '../../bundles/catalogue';
import type { VirtualJson } from '../../bundles/VirtualJson';
import { toArray } from '../../core/lists';
import { Path } from '../../hud/Path';
import { getRunningScene } from '../../media/runningScene';
import { Spine } from '../../media/Spine';
import { WindowComponent } from '../../scenes/windows/WindowComponent';
import { forMode } from '../../ui/layout/forMode';
import { defineStyles } from '../../ui/styles/styles';
import { vandrel } from '../../vandrel';
import { chooseDragTurn } from './dragTurn';
import {
  besideWords,
  type FingerTarget,
  findInSpaceOf,
  standBack,
  type TargetRecord,
  toTargetRecord,
} from './fingerTargets';

/** A function makes its action anew for each cycle. */
export type FingerStep = Action | (() => Action);

/** Times are in seconds. */
export interface FingerOptions {
  /** Before the first cycle. */
  delay?: number;
  /** Between cycles. */
  repeatDelay?: number;
  runOnce?: boolean;
  /** After the cycle, which is then the only one. */
  callback?(): void;
  /** The hand stays after its only cycle. */
  keepShown?: boolean;
  /** In the place of the hint's own steps. */
  actions?: readonly FingerStep[];
  scale?: number | Partial<Point>;
  /** Another hand. */
  image?: VirtualJson;

  /** Below the target stands something else that the player needs. */
  fromSide?: boolean;
  /** From the middle of what is to be tapped to the fingertip, which otherwise lies on it. */
  gap?: number;
  double?: boolean;
  /** Asked before each cycle of taps: false leaves that one out. */
  loopFilter?(): unknown;
  onTapAnimationStart?(node: Node): void;

  pathColor?: Color;
  moveWithEasing?: boolean;
  /** From the last point of a drag until the hand lets go. */
  releaseDelay?: number;
  /** What the hand carries along. */
  getPayload?(): Node;
  payloadScale?: number;
}

interface MoveOptions {
  duration?: number;
  easing?: boolean;
  showSwipePath?: boolean;
}

const STYLE = defineStyles('FingerView', { speed: 350, scale: [0.7, 1, 1], mobileScale: [0.7, 1.1, 1.1] });

const ABOVE_WINDOWS = 10000;
/** After whatever moves the target. */
const UPDATE_PRIORITY = 2;
const REPEAT_SECONDS = 0.8;
const BEFORE_TAP_SECONDS = 0.2;
const BETWEEN_TAPS_SECONDS = 1.4;
const PAYLOAD_SECONDS = 0.2;
const PAYLOAD_SCALE = 1.3;
const LINE_REDRAW_SECONDS = 0.02;
const LINE_FADE_SECONDS = 0.4;
const TRAIL_DELAY_SECONDS = 0.05;
/** The hand leans where the screen ends at its right, comes from the side where it ends below, from above where both. */
const TURN_DEGREES = { atBottom: 115, inCorner: 190, atRight: 25 };

/**
 * The hand that shows what to do, again and again until it is removed. There is one at a time. The view follows its
 * target, and the hand moves inside the view.
 */
export class FingerView extends Node {
  static readonly PATH_BASE_ALPHA = 255;
  static readonly PATH_LINE_WIDTH = 15;
  static currentFinger?: FingerView;

  /** Its anchor is the fingertip. */
  readonly finger: Spine;
  readonly swipePath = new Spine(bundles.finger!.jsons.tutorial_path_spine!);
  pathNode?: Path;
  payload?: Node;
  target?: TargetRecord;
  targetOffset: Point = { x: 0, y: 0 };
  actions?: readonly FingerStep[];
  options?: FingerOptions;
  path: TargetRecord[] = [];
  stopped = false;
  pressed = false;
  skipLoop = false;
  private comesFromSide = false;
  private gap = 0;
  /** Of the hand in a drag, in degrees. */
  private dragTurn = 0;

  constructor(private readonly look: Pick<FingerOptions, 'image' | 'scale'> = {}) {
    super();
    this.finger = new Spine(look.image ?? bundles.finger!.jsons.tutorial_hand_spine!);
    this.finger.addChild(this.swipePath, -1);
    this.addChild(this.finger);
    this.updateScale();
    this.scheduleUpdate(UPDATE_PRIORITY);
  }

  static create(options?: FingerOptions): FingerView {
    FingerView.remove(FingerView.currentFinger);
    const view = new FingerView(options);
    FingerView.currentFinger = view;
    getRunningScene()!.addChild(view, WindowComponent.WINDOWS_ZORDER + ABOVE_WINDOWS);
    view._setGlobalZOrder(true);
    view.addCleaner(() => {
      if (FingerView.isRunning(view)) FingerView.currentFinger = undefined;
    });
    return view;
  }

  static hintTap(targets: FingerTarget | readonly FingerTarget[], options?: FingerOptions): FingerView {
    return FingerView.create(options).hintTap(targets, options);
  }

  static hintDrag(path: readonly FingerTarget[], options: FingerOptions = {}): FingerView {
    const view = FingerView.create();
    if (options.pathColor) view.enablePath(options.pathColor);
    return view.hintDrag(path, options);
  }

  static hintSwipe(from: FingerTarget, to: FingerTarget, options?: FingerOptions): FingerView {
    return FingerView.create().hintSwipe(from, to, options);
  }

  static isRunning(view?: FingerView): view is FingerView {
    return view !== undefined && view === FingerView.currentFinger;
  }

  static remove(view?: FingerView, atOnce?: boolean): void {
    if (!FingerView.isRunning(view)) return;
    FingerView.currentFinger = undefined;
    if (!view.running) return;
    view.stopPlaying();
    view.clear();
    view.stopAllActions();
    view.pathNode?.removeFromParent();
    if (atOnce) view.removeFromParent();
    else view.runAction(new RemoveSelf());
  }

  // Following the target

  override update(): void {
    const { target, targetOffset } = this;
    if (!target) return;
    const { node } = target;
    if (!node.running) {
      FingerView.remove(this);
      return;
    }
    if (!this.skipLoop) this.setVisible(vandrel.focusManager.checkEventNode(node) && node.isDisplayed());
    this.pathNode?.setVisible(this.visible);
    const { x, y } = findInSpaceOf(this.parent!, target);
    this.setPosition(x + targetOffset.x, y + targetOffset.y);
  }

  onResize(): void {
    this.updateScale();
    if (!this.stopped) this.reset();
  }

  private updateScale(): void {
    const base = forMode(connector.info.isMobile ? STYLE.mobileScale : STYLE.scale);
    const { scale = 1 } = this.look;
    const { x = 1, y = 1 } = typeof scale === 'number' ? { x: scale, y: scale } : scale;
    this.setScale(base * x, base * y);
  }

  prepareTarget(target: FingerTarget): TargetRecord {
    if (target instanceof FingerView) return { node: target, position: target.finger.getPosition() };
    return toTargetRecord(target);
  }

  /** The view stays where it is. */
  setTarget(target: TargetRecord): void {
    const { x, y } = findInSpaceOf(this.parent!, target);
    this.target = target;
    this.targetOffset = { x: this.x - x, y: this.y - y };
  }

  /** The view's own origin goes onto the target, so that no turn takes the fingertip off it. */
  initPosition(given: TargetRecord, mayTurn = false): void {
    const degrees = mayTurn ? this.chooseTurn(findInSpaceOf(this.parent!, given)) : this.dragTurn;
    const target = mayTurn ? standBack(besideWords(given, degrees), degrees, this.gap) : given;
    this.setPosition(findInSpaceOf(this.parent!, target));
    this.setTarget(target);
    this.setRotation(degrees);
    this.finger.setPosition(0, 0);
    this.payload?.setPosition(0, 0);
  }

  private chooseTurn({ x, y }: Point): number {
    const right = x + this.finger.width * this.scaleX - this.getAnchorX();
    const isAtRight = right >= this.parent!.width;
    if (y - this.getAnchorY() > 0 && !this.comesFromSide) return isAtRight ? TURN_DEGREES.atRight : 0;
    // From the other side where the screen ends at its left, too.
    if (x < this.getAnchorY()) return -TURN_DEGREES.atBottom;
    return isAtRight ? TURN_DEGREES.inCorner : TURN_DEGREES.atBottom;
  }

  getAnchorX(): number {
    return this.finger.width * this.finger.anchorX * this.scaleX;
  }
  getAnchorY(): number {
    return this.finger.height * this.finger.anchorY * this.scaleY;
  }
  /** What a speech box keeps clear of. */
  getOverlapNode(): Node {
    return this.finger;
  }

  // Hints

  hintTap(targets: FingerTarget | readonly FingerTarget[], options: FingerOptions = {}): this {
    const records = toArray(targets as FingerTarget | FingerTarget[]).map((one) => this.prepareTarget(one));
    const animation = options.double && this.finger.hasAnimation('double_tap') ? 'double_tap' : 'tap';
    const filter = () => {
      this.skipLoop = Boolean(options.loopFilter && !options.loopFilter());
      if (this.skipLoop) this.setVisible(false);
    };
    const begin = (record: TargetRecord) => {
      this.initPosition(record, true);
      if (this.skipLoop) return;
      options.onTapAnimationStart?.(record.node);
      if (this.visible) vandrel.effects.fire(animation === 'tap' ? 'ui.finger.tap' : 'ui.finger.double_tap');
    };
    const taps = records.map(
      (record, index) => () =>
        new Sequence(
          new DelayTime(index ? BETWEEN_TAPS_SECONDS + BEFORE_TAP_SECONDS : BEFORE_TAP_SECONDS),
          new CallFunc(() => begin(record)),
          this.finger.createAction(animation),
        ),
    );
    this.comesFromSide = Boolean(options.fromSide);
    this.gap = options.gap ?? 0;
    this.initPosition(records[0]!, true);
    return this.begin([call(filter), ...taps], options);
  }

  hintDrag(path: readonly FingerTarget[], options: FingerOptions = {}): this {
    const records = path.map((target) => this.prepareTarget(target));
    const first = records[0]!;
    this.path = records;
    this.dragTurn = chooseDragTurn(
      records.map((record) => findInSpaceOf(this.parent!, record)),
      this.scaleX,
    );
    // Under the things that it joins, or it would strike them out.
    if (this.pathNode) this.pathNode.replaceParent(first.node.parent ?? this);
    const moves = records
      .slice(1)
      .flatMap((record, index) => [
        () => this.moveTo(records[index]!, record, { easing: options.moveWithEasing }),
        call(() => record.select?.()),
      ]);
    const steps = [
      call(() => this.initPosition(first)),
      () => this.swipePress(),
      call(() => first.select?.()),
      ...(options.getPayload ? [() => this.showPayload(options)] : []),
      ...moves,
      () => new DelayTime(options.releaseDelay ?? 0),
      call(() => this.letGo()),
      () => this.swipeRelease(),
    ];
    this.initPosition(first);
    return this.begin(steps, options);
  }

  hintSwipe(from: FingerTarget, to: FingerTarget, options: FingerOptions = {}): this {
    const start = this.prepareTarget(from);
    const end = this.prepareTarget(to);
    this.initPosition(start);
    this.actions = [
      call(() => this.initPosition(start)),
      () => this.swipePress(),
      () => this.moveTo(start, end, { showSwipePath: true }),
      () => this.swipeRelease(),
    ];
    this.play(options);
    return this;
  }

  private begin(steps: readonly FingerStep[], options: FingerOptions): this {
    this.actions = steps;
    this.options = options;
    this.play(options);
    return this;
  }

  // Playing

  play(options: FingerOptions = {}): void {
    const { actions = this.actions, delay = 0, repeatDelay = REPEAT_SECONDS, runOnce, callback } = options;
    if (!actions) return;
    const end = () => {
      if (!runOnce && !callback) this.play({ ...options, delay: repeatDelay });
      else if (!options.keepShown) FingerView.remove(this);
      callback?.();
    };
    // Made after the wait: a move's time depends on where its points are by then.
    const cycle = () => {
      const steps = actions.map((step) => (typeof step === 'function' ? step() : step));
      this.finger.runAction(new Sequence(...steps, new CallFunc(end)));
    };
    this.stopped = false;
    this.finger.stopAllActions();
    this.finger.runAction(new Sequence(new DelayTime(delay), new CallFunc(cycle)));
  }

  stopPlaying(): void {
    if (this.stopped) return;
    this.stopped = true;
    this.pressed = false;
    for (const part of [this.finger, this.swipePath]) {
      part.stopAllActions();
      part.setVisible(false);
    }
    this.pathNode?.reset();
    this.letGo();
  }

  resumePlaying(): void {
    if (this.stopped) this.play(this.options);
  }

  reset(): void {
    this.stopPlaying();
    this.resumePlaying();
  }

  clear(): void {
    this.actions = undefined;
    this.options = undefined;
  }

  // Steps

  /** Grows with the distance, and never reaches a second. */
  getMoveDuration(from: Point, to: Point, speed = STYLE.speed): number {
    const growth = 2 ** ((3 * Math.hypot(to.x - from.x, to.y - from.y)) / speed);
    return 1 - 2 / (growth + 1);
  }

  moveTo(from: TargetRecord, to: TargetRecord, options: MoveOptions = {}): Action {
    const { duration = this.getMoveDuration(findInSpaceOf(this, from), findInSpaceOf(this, to)) } = options;
    const start = () => {
      this.setTarget(to);
      const point = findInSpaceOf(this, to);
      if (options.showSwipePath) this.showSwipePath(point, duration);
      for (const node of [this.finger, this.payload]) {
        const move = new MoveTo(duration, point);
        node?.runAction(options.easing ? move.easing(easeCubicActionOut()) : move);
      }
      this.finger.setAnimation(0, 'swipeIdle', true);
    };
    const arrive = () => {
      const { pathNode } = this;
      if (this.pressed) pathNode?.push(findInSpaceOf(pathNode, to));
    };
    return new Sequence(new CallFunc(start), new DelayTime(duration), new CallFunc(arrive));
  }

  swipePress(): Action {
    const sound = () => {
      if (this.visible) vandrel.effects.fire('ui.finger.swipe');
    };
    const press = () => {
      this.pressed = true;
      this.pathNode?.reset();
      this.pathNode?.push(this.findTipOn(this.pathNode));
    };
    return new Sequence(new CallFunc(sound), this.finger.createAction('swipePress'), new CallFunc(press));
  }

  swipeRelease(): Action {
    const release = () => {
      this.pressed = false;
      this.pathNode?.animateFadeOut(LINE_FADE_SECONDS);
    };
    return new Sequence(this.finger.createAction('swipeRelease'), new CallFunc(release));
  }

  showSwipePath(point: Point, seconds: number): void {
    const { swipePath: trail, finger } = this;
    const degrees = (Math.atan2(point.y - finger.y, finger.x - point.x) * 180) / Math.PI;
    trail.setPosition(finger.width * finger.anchorX, finger.height * finger.anchorY);
    trail.setRotation((degrees + 360) % 360);
    trail.stopAllActions();
    trail.runAction(
      new Sequence(
        new DelayTime(TRAIL_DELAY_SECONDS),
        trail.createAction('showup'),
        new CallFunc(() => trail.setAnimation(0, 'idle', true)),
        new DelayTime(Math.max(0, seconds - trail.getAnimationDuration('showup')!)),
        trail.createAction('hide'),
        new Hide(),
      ),
    );
  }

  showPayload({ getPayload, payloadScale = PAYLOAD_SCALE }: FingerOptions): Action {
    const take = () => {
      this.payload?.removeFromParent();
      const payload = getPayload!();
      this.payload = payload;
      payload.replaceParentSamePlace(this, { keepScale: true });
      payload.setLocalZOrder(-1);
      payload.setVisible(true);
      payload.runAction(new ScaleTo(PAYLOAD_SECONDS, payload.scale * payloadScale));
    };
    return new Sequence(new CallFunc(take), new DelayTime(PAYLOAD_SECONDS));
  }

  private letGo(): void {
    this.payload?.removeFromParent();
    this.payload = undefined;
    for (const record of this.path) record.unselect?.();
  }

  enablePath(color: Color): void {
    const width = FingerView.PATH_LINE_WIDTH * vandrel.resolutionScale;
    const line = new Path({ ...color, a: FingerView.PATH_BASE_ALPHA }, width);
    this.pathNode = line;
    this.addChild(line, -2);
    this.schedule(() => {
      if (this.pressed) line.draw(this.findTipOn(line));
    }, LINE_REDRAW_SECONDS);
  }

  private findTipOn(space: Node): Point {
    return findInSpaceOf(space, { node: this, position: this.finger.getPosition() });
  }
}

function call(action: () => void): FingerStep {
  return () => new CallFunc(action);
}
