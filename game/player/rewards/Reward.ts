import { type Action, type FrameHandle, Node, Sprite } from '#engine';
import { throwAsync } from '../../core/errors';
import { toArray } from '../../core/lists';
import { isObject } from '../../core/records';
import type { TargetNode } from '../../hud/aims/Aims';
import { CollectEffect } from '../../media/actions/CollectEffect';
import { getRunningScene } from '../../media/runningScene';
import { Spine } from '../../media/Spine';
import type { ControlName } from '../../scenes/focus/HudControls';
import { fitToBox } from '../../ui/layout/fitting';
import { vandrel } from '../../vandrel';
import { collectAction, type FlightSource } from './collectAction';
import { FLIGHTS, isCustomFlight } from './flightKinds';
import { jumpCollectIcons } from './iconFlights';
import { type Amount, isEmptyAmount, type RewardType, type ViewUpdate } from './RewardType';
import { RewardTypes, registerReward } from './RewardTypes';
import { TimeValue } from './TimeValue';

/** About the receipt of a reward. */
export interface RewardOptions {
  /** Where it comes from, for the statistics. */
  event?: string;
  /** In place of a type's usual icon. */
  icons?: Record<string, FrameHandle>;
  /** A fly target that wins while it exists. */
  target?: string;
  /** Called when it has landed. */
  onFinish?: () => void;
  /** No amount rises from the target. */
  withoutDelta?: boolean;
  fromRewardWindow?: boolean;
  withoutSidebar?: boolean;
  /** It belongs to the main location, wherever the player is. */
  toMainWorld?: boolean;
  /** Where there is a stack of bubbles, it waits there until the player takes it. */
  toBubbleStack?: boolean;
}

type EffectName = string | readonly string[];

/** About the way of a reward's icons to their counter. */
export interface CollectRewardOptions {
  /** Milliseconds before they start. */
  delay?: number;
  effect?: EffectName;
  /** One of the kinds of `Reward`, in place of the usual one. */
  flyingAnimation?: number;
  /** At the very end, and also if nothing flies. */
  callback?: () => void;
  /** The amount rises from here at the start. */
  deltaSource?: Node;
  /** Whether the source stays on the screen. */
  keepSource?: boolean;
  /** False: large icons fly. */
  small?: boolean;
  beginScale?: number;
  flyingScale?: number;
  finalScale?: number;
  timeScale?: number;
  jumpSide?: 'left' | 'right';
  showSparks?: boolean;
  /** Leaves a trail. */
  path?: boolean;
  spawnHaptic?: EffectName;
  landHaptic?: EffectName;
  collectHaptic?: EffectName;
  withoutDelta?: boolean;
}

const SMALL_ICON_HEIGHT = 70;
const DELTA_ICON_SCALE = 0.8;

/** One thing that the player gets. First it is received, then its icons fly and the counters follow. */
export class Reward {
  static readonly NO_ANIMATION = FLIGHTS.NONE;
  static readonly COLLECT_ANIMATION = FLIGHTS.COLLECT;
  static readonly SPAWN_UNITS_ANIMATION = FLIGHTS.SPAWN_UNITS;
  static readonly SPAWN_CARDS_ANIMATION = FLIGHTS.SPAWN_CARDS;
  static readonly JUMP_COLLECT_ANIMATION = FLIGHTS.JUMP_COLLECT;
  static readonly JUMP_COLLECT_ANIMATION2 = FLIGHTS.BURST;
  static readonly CUSTOM_COLLECT = FLIGHTS.CUSTOM;

  static readonly isCustom = isCustomFlight;
  static readonly register = registerReward;
  static readonly TimeValue = TimeValue;

  readonly descriptor: RewardType;
  readonly value: unknown;
  viewUpdate?: ViewUpdate;

  constructor(
    readonly type: string,
    value: unknown,
    readonly options: RewardOptions = {},
  ) {
    const descriptor = RewardTypes[type];
    if (!descriptor) throw new Error(`Unknown reward type: ${type}`);
    this.descriptor = descriptor;
    this.value = descriptor.parseValue(value);
  }

  getValue<T = unknown>(): T {
    return this.value as T;
  }

  getAmount(): Amount {
    return this.descriptor.getAmount(this.value);
  }

  getFlyingAmount(): number {
    return this.descriptor.getFlyingAmount(Number(this.getAmount()) || 0, this.value);
  }

  getText(prefix?: string): string {
    return this.descriptor.getText(this.value, prefix);
  }

  calcPrice(): number {
    return this.descriptor.getPrice(this.value);
  }

  isCurrency(): boolean {
    return Boolean(this.descriptor.currency);
  }

  alwaysPrefixed(): boolean {
    return Boolean(this.descriptor.alwaysPrefixed);
  }

  listControls(): ControlName[] {
    return [...toArray((this.descriptor.controls ?? []) as ControlName | ControlName[])];
  }

  listBundles(): string[] {
    const { bundle = [] } = this.descriptor;
    const names = typeof bundle === 'function' ? bundle(this) : bundle;
    return [...toArray(names as string | string[])];
  }

  hasHelp(): boolean {
    return Boolean(this.descriptor.hasHelp?.(this.value));
  }

  showHelp(): void {
    this.descriptor.showHelp?.(this.value);
  }

  isEqual(record: Record<string, unknown>): boolean {
    const [type, value] = Object.entries(record)[0] ?? [];
    if (type !== this.type) return false;
    return !isObject(value) || this.descriptor.matches(this.value, Object.keys(value)[0]);
  }

  // Receiving

  receiveReward(): void {
    if (isEmptyAmount(this.getAmount())) return;
    this.viewUpdate = this.descriptor.receive?.(this.value, this.options);
  }

  /** The counters take notice; only the first call does something. */
  updateViewAmount(): void {
    const { viewUpdate } = this;
    this.viewUpdate = undefined;
    viewUpdate?.();
  }

  // Icons

  getIcon(ignoreOptions?: boolean): Node {
    const { descriptor, value, options, type } = this;
    const icon = (!ignoreOptions && options.icons?.[type]) || descriptor.getIcon?.(value, options);
    if (icon) return icon instanceof Node ? icon : new Sprite(icon);
    const animation = descriptor.getAnimation?.(value);
    if (animation) {
      const spine = new Spine(animation.json);
      if (animation.skin) spine.setSkin(animation.skin);
      spine.setScale(animation.scale ?? 1);
      spine.setAnimation(0, animation.animation, true);
      return spine;
    }
    const details = isObject(value) ? ` ${JSON.stringify(value)}` : '';
    const message = `Reward icon is undefined - ${type}${details}`;
    if (vandrel.config.debugMode) throw new Error(message);
    throwAsync(message);
    return new Node();
  }

  getSmallIcon(ignoreOptions?: boolean): Node {
    const { descriptor, value, options, type } = this;
    const frame = (!ignoreOptions && options.icons?.[type]) || descriptor.getSmallIcon?.(value);
    const icon = frame ? new Sprite(frame) : this.getIcon(ignoreOptions);
    fitToBox(icon, { height: SMALL_ICON_HEIGHT });
    return icon;
  }

  // The way to the counter

  getFlyingTarget(source?: Node): string | undefined {
    const { target } = this.options;
    if (target && vandrel.aims.getTarget(target, { noDefault: true })) return target;
    return this.descriptor.getTarget(this.value, this.options, source);
  }

  findTarget(source?: Node): TargetNode | undefined {
    return vandrel.aims.getTarget(this.getFlyingTarget(source) ?? []);
  }

  isFlyingUnderShadow(): boolean {
    return Boolean(this.findTarget()?.aim?.flyingUnderShadow);
  }

  collectRewardsAction(source?: FlightSource, options: CollectRewardOptions = {}): Action {
    return collectAction(this, source, options);
  }

  /** Only the icons' way, to a target of the caller's choice: no counter is told. */
  jumpCollectAnimation(source: Node, target: TargetNode, options: CollectRewardOptions = {}): Action {
    return jumpCollectIcons({ reward: this, source, target, options });
  }

  collectRewardsAnimation(source?: FlightSource, options?: CollectRewardOptions): void {
    // A flight that a resize or a new scene cuts short must not leave the counters behind.
    const action = this.collectRewardsAction(source, options).setFinalize(() => this.updateViewAmount());
    getRunningScene()!.runAction(action);
  }

  onAnimationFinished(): void {
    this.updateViewAmount();
    this.options.onFinish?.();
    if (isEmptyAmount(this.getAmount())) return;
    const target = this.findTarget();
    const aim = target?.aim;
    const isOnMenuBar = toArray((aim?.controls ?? []) as string | string[])[0]?.startsWith('MenuBar');
    if (!aim || aim.noTargetDelta || isOnMenuBar) return;
    if (!aim.withoutDelta && !this.options.withoutDelta) this.showDelta(target);
    target.runAction(new CollectEffect(target));
  }

  private showDelta(target: TargetNode): void {
    const icon = this.getSmallIcon();
    icon.setScale(icon.scaleX * DELTA_ICON_SCALE, icon.scaleY * DELTA_ICON_SCALE);
    const place = { x: target.width / 2, y: target.height * 1.2 };
    const amount = this.getAmount() as number | string;
    vandrel.aims.showDelta(amount, target, { ...place, icon: icon as Sprite, type: this.type });
  }
}
