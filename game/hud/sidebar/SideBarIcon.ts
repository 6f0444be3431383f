import type { FrameHandle, Node } from '#engine';
import { Messages } from '../../bundles/Messages';
import type { VirtualJson } from '../../bundles/VirtualJson';
import { EMPTY_FUNCTION } from '../../core/callbacks';
import { humanReadableNumber } from '../../core/texts';
import { Spine } from '../../media/Spine';
import type { ControlName } from '../../scenes/focus/HudControls';
import type { ForceConfig } from '../../tutorials';
import type { TooltipOptions } from '../../ui/widgets/Tooltip';

/** Among temporary icons the higher one stands first. */
export const PRIORITY_NORMAL = 1;
export const PRIORITY_REDUNDANT = 0;
export const PRIORITY_EXPENDABLE = -1;

export interface IconProgress {
  amount: number;
  target: number;
  /** In place of the usual bar. */
  prefab?: VirtualJson;
  bar?: FrameHandle;
  bg?: FrameHandle;
  /** The type of reward that flies into the bar. */
  income?: string;
  incomeEffect?: string;
}

export interface IconPicture {
  json: VirtualJson;
  animation: string;
  /** Played once before the animation. */
  transition?: string;
  skin?: string;
}

export interface IconLock {
  level?: number;
  lockedEvent?: unknown;
}

type Computed<T> = T | ((icon: SideBarIcon) => T | undefined);

export type SideBarIconOptions = Partial<
  Pick<
    SideBarIcon,
    | 'available'
    | 'priority'
    | 'animation'
    | 'animationName'
    | 'skin'
    | 'extraBarIcon'
    | 'locked'
    | 'disabled'
    | 'attention'
    | 'title'
    | 'titleIcon'
    | 'place'
    | 'progress'
    | 'targets'
    | 'control'
    | 'noTargetDelta'
    | 'canBeOffscreen'
    | 'resetOnFreeFocus'
  >
>;

const PLAIN_HOOKS = [
  'onShowIconListener',
  'onUnlockListener',
  'onEnableListener',
  'onDisableListener',
  'onAttentionOnListener',
  'onAttentionOffListener',
  'onUpdateAttentionCounter',
  'onFingerOnListener',
  'onFingerOffListener',
  'onChangeTitleListener',
  'onChangePlaceListener',
  'onChangeProgressListener',
  'onStartTimerListener',
  'onRemoveTimerListener',
  'onShowForce',
] as const;

export type IconHook = (typeof PLAIN_HOOKS)[number];

/** What one icon at the side of the map shows. A subclass says so in `resetState`, and acts in `onPressed`. */
export class SideBarIcon {
  /** Whether it wants a place now. The bar looks at it in `resetIcon`, and with every new scene. */
  available = false;
  priority = PRIORITY_NORMAL;
  /** Written by the bar. */
  availableIndex?: number;
  animation?: Computed<VirtualJson>;
  animationName?: string;
  transition?: string;
  skin?: string;
  extraBarIcon?: Computed<object>;
  locked: boolean | IconLock = false;
  disabled = false;
  attention = false;
  finger?: boolean;
  title?: string;
  titleIcon?: FrameHandle;
  /** Milliseconds, when it was last set. */
  leftTime?: number;
  /** By the clock on the wall, for a view that is built later. */
  deadline = 0;
  place?: number | string;
  progress?: IconProgress;
  /** Rewards of these types fly to it. */
  targets?: string | readonly string[];
  /** In place of its slot's, which changes when the icon moves. */
  control?: ControlName;
  noTargetDelta?: boolean;
  canBeOffscreen?: boolean;
  resetOnFreeFocus?: boolean;

  // Set by the view.
  declare onShowIconListener: () => void;
  declare onUnlockListener: () => void;
  declare onEnableListener: () => void;
  declare onDisableListener: () => void;
  declare onAttentionOnListener: () => void;
  declare onAttentionOffListener: () => void;
  declare onUpdateAttentionCounter: () => void;
  declare onFingerOnListener: () => void;
  declare onFingerOffListener: () => void;
  declare onChangeTitleListener: () => void;
  declare onChangePlaceListener: () => void;
  declare onChangeProgressListener: () => void;
  declare onStartTimerListener: () => void;
  declare onRemoveTimerListener: () => void;
  declare onShowForce: () => void;
  /** True when the view will call `done`. */
  declare onReceiveIncomeListener: (amount: number, done: () => void) => boolean | undefined;
  onGetView: () => Node | undefined = () => undefined;

  constructor(options?: SideBarIconOptions) {
    Object.assign(this, options);
    this.clearListeners();
  }

  clearListeners(): void {
    for (const hook of PLAIN_HOOKS) this[hook] = EMPTY_FUNCTION;
    this.onReceiveIncomeListener = () => false;
  }

  // For subclasses

  resetState(): void {}
  onPressed(): void {}
  /** Bundles of the window that a press opens. Their files come near while the map rests. */
  listWindowBundles(): readonly string[] {
    return [];
  }
  /** Its slot moves in, or out. */
  onShow(): void {}
  onHide(): void {}
  /** The level that unlocks it. */
  getLockedTipData(): number | undefined {
    return undefined;
  }
  getForce(): ForceConfig | undefined {
    return undefined;
  }
  /** Icon of what it collects. */
  getIncomeIcon(): FrameHandle | undefined {
    return undefined;
  }
  /** In place of the usual view. */
  getView(): (new (icon: SideBarIcon) => Node) | undefined {
    return undefined;
  }
  countOfSlots(): number {
    return 1;
  }
  getAttentionCounter?(): number | undefined;
  getAttentionCounterFrame?(): FrameHandle | undefined;

  // What it shows

  getTargetTypes(): string | readonly string[] | undefined {
    return this.targets;
  }
  getAttention(): boolean {
    return this.attention;
  }
  getLeftTime(): number | undefined {
    return this.leftTime;
  }
  getExtraBarIcon(): object | undefined {
    return typeof this.extraBarIcon === 'function' ? this.extraBarIcon(this) : this.extraBarIcon;
  }

  getSideBarIcon(): IconPicture | undefined {
    const { animation, animationName, transition, skin } = this;
    const json = typeof animation === 'function' ? animation(this) : animation;
    if (!json) return undefined;
    const ifPresent = (name?: string) => (name && Spine.hasAnimation(name, json) ? name : undefined);
    return {
      json,
      animation: ifPresent(animationName) ?? 'animation',
      transition: ifPresent(transition),
      skin: skin && Spine.hasSkin(skin, json) ? skin : undefined,
    };
  }

  getTitle(): string | undefined {
    const { locked } = this;
    if (!locked) return this.title;
    const { level, lockedEvent }: IconLock = locked === true ? {} : locked;
    if (lockedEvent) return Messages.get('Soon');
    return Messages.get('IconLocked.TextDefault', { levelNo: humanReadableNumber({ floatLevel: level }) });
  }

  /** Shown in place of a press. */
  getToolTip(): TooltipOptions | undefined {
    if (!this.locked) return undefined;
    return { text: Messages.get('IconLocked.TipDefault', { level: this.getLockedTipData() }) };
  }

  // Changes

  setAnimation(name?: string, transition?: string): void {
    if (name === this.animationName) return;
    this.transition = this.animationName ? transition : undefined;
    this.animationName = name;
    this.onShowIconListener();
    this.transition = undefined;
  }

  setSkin(skin?: string): void {
    if (this.change('skin', skin)) this.onShowIconListener();
  }

  setDisabled(on: unknown): void {
    if (this.change('disabled', Boolean(on))) this[on ? 'onDisableListener' : 'onEnableListener']();
  }

  setAttention(on: unknown): void {
    if (this.change('attention', Boolean(on)))
      this[on ? 'onAttentionOnListener' : 'onAttentionOffListener']();
  }

  setFinger(on: unknown): void {
    if (this.change('finger', Boolean(on))) this[on ? 'onFingerOnListener' : 'onFingerOffListener']();
  }

  setLocked(on: unknown): void {
    if (this.change('locked', Boolean(on)) && !on) this.onUnlockListener();
  }

  setTitle(title?: string): void {
    if (this.change('title', title)) this.onChangeTitleListener();
  }

  setPlace(place?: number | string): void {
    if (this.change('place', place)) this.onChangePlaceListener();
  }

  setProgress(progress?: IconProgress): void {
    if (progress?.amount === this.progress?.amount && progress?.target === this.progress?.target) return;
    this.progress = progress;
    this.onChangeProgressListener();
  }

  setLeftTime(ms = 0): void {
    this.leftTime = ms;
    this.deadline = Date.now() + ms;
    if (ms > 0) this.onStartTimerListener();
    else this.onRemoveTimerListener();
  }

  receiveIncome(amount: number, done: () => void): void {
    if (!this.onReceiveIncomeListener(amount, done)) done();
  }

  /** Whether the value is new. */
  private change<Key extends keyof SideBarIcon>(
    this: SideBarIcon,
    key: Key,
    value: SideBarIcon[Key],
  ): boolean {
    if (this[key] === value) return false;
    this[key] = value;
    return true;
  }
}

/** Keeps a slot free for an icon that takes several. */
export class FakeSideBarIcon extends SideBarIcon {
  readonly isFake = true;

  constructor(readonly parentIcon: SideBarIcon) {
    super({ available: true });
  }

  override resetState(): void {
    this.available = this.parentIcon.available;
  }
}
