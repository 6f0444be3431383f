import type { FrameHandle, Node } from '#engine';
import { bundles } from '../../bundles/catalogue';
import type { VirtualJson } from '../../bundles/VirtualJson';
import { EMPTY_FUNCTION } from '../../core/callbacks';
import type { ControlName } from '../../scenes/focus/HudControls';
import type { ForceConfig } from '../../tutorials';
import type { PointerTouch } from '../../ui/input/PointerTouch';
import { vandrel } from '../../vandrel';
import type { CountDown } from '../timers/CountDown';

declare module '../skins/SkinManager' {
  interface SkinSlots {
    toolbar_units_library_icon_png: FrameHandle;
  }
}

type Icon = FrameHandle | VirtualJson | undefined;

export interface ToolbarItemType {
  /** Its place in the row. */
  type: number;
  icon: Icon | (() => Icon);
  /** Shown once, when the button is first seen. */
  force?: ForceConfig;
  /** Rewards of these types fly to it. */
  targets?: string | readonly string[];
  grayscaleDisabled?: boolean;
  /** The controls that stay while it is dragged. */
  dragControls?: readonly ControlName[];
  keepControls?: boolean;
}

const frame = (name: string) => () => bundles.toolbar?.frames[name];
const skeleton = (name: string) => () => bundles.toolbar?.jsons[name];
const describe = (type: ToolbarItemType) => type;

/** One button of the toolbar. A subclass passes one of the types below, and says when it is seen and what it does. */
export class ToolbarItem implements ToolbarItemType {
  static readonly FRIEND_REQUESTS = describe({ type: 0, icon: frame('toolbar_mail_icon_png') });
  static readonly MINIGAME_BONUS = describe({
    type: 2,
    icon: frame('toolbar_dailybonus_icon_png'),
    grayscaleDisabled: true,
    get force() {
      return vandrel.Forces.MINIGAME_FORCE;
    },
  });
  static readonly LEADER_BOARD = describe({ type: 3, icon: frame('toolbar_leader_board_icon_png') });
  static readonly WEEKLY_GOALS = describe({ type: 5, icon: frame('toolbar_weekly_goals_png') });
  static readonly REWARDED_VIDEO = describe({ type: 6, icon: frame('toolbar_rewarded_video_icon_png') });
  static readonly STICKERS_BOOK = describe({
    type: 14,
    icon: frame('toolbar_stickers_book_png'),
    targets: ['stickersBook', 'stickers', 'joker'],
    get force() {
      return vandrel.Forces.STICKERS_BOOK_FORCE;
    },
  });

  // Of other kinds of game, which bring the pictures.
  static readonly ORDERS = describe({
    type: 7,
    icon: frame('toolbar_orders_icon_png'),
    targets: 'harvested',
  });
  static readonly UNITS_LIBRARY = describe({
    type: 8,
    icon: () =>
      vandrel.skins.getSlot('toolbar_units_library_icon_png') ?? frame('toolbar_units_library_icon_png')(),
    targets: 'unitsLibrary',
  });
  static readonly UNIT_SHOP = describe({ type: 9, icon: frame('toolbar_unit_shop_icon_png') });
  static readonly TRAVEL_BOOK = describe({
    type: 10,
    icon: frame('toolbar_travel_book_icon_png'),
    force: { id: 40 },
  });
  static readonly CLANS = describe({ type: 11, icon: frame('toolbar_clans_icon_png'), force: { id: 42 } });
  static readonly ARMY_LIBRARY = describe({
    type: 12,
    icon: frame('toolbar_units_library_icon_png'),
    targets: 'armyLibrary',
  });
  static readonly MAGNET = describe({
    type: 13,
    icon: skeleton('unitmagnet_json'),
    dragControls: ['toolbar', 'MenuBarCoinsItem'],
  });
  static readonly LOCATIONS = describe({ type: 15, icon: frame('toolbar_locations_icon_png') });
  static readonly DYNAMITE = describe({ type: 16, icon: skeleton('dynamite_json'), keepControls: true });
  static readonly STICKERS_BOOK2 = describe({
    type: 17,
    icon: frame('toolbar_stickers_book2_png'),
    force: { id: 52 },
    targets: ['stickersBook2', 'stickers2'],
  });
  static readonly FRIENDS_LIST_REQUESTS = describe({ type: 18, icon: frame('toolbar_friend_balloon_png') });
  static readonly ACHIEVEMENTS = describe({ type: 19, icon: frame('toolbar_achievements_icon_png') });

  declare readonly type: number;
  declare readonly icon: ToolbarItemType['icon'];
  declare readonly force?: ForceConfig;
  declare readonly targets?: string | readonly string[];
  declare readonly grayscaleDisabled?: boolean;
  declare readonly dragControls?: readonly ControlName[];
  declare readonly keepControls?: boolean;

  enabled = false;
  marked = false;
  finger?: boolean;
  fingerTimeout?: ReturnType<typeof setTimeout>;
  /** Shown while it has time left. It must be `permanent`, or it ends with the first view. */
  countdown?: CountDown;
  /** Key of a text. */
  title?: string;

  // Set by the view.
  onChangeStateListener: () => void = EMPTY_FUNCTION;
  onShowForce: () => void = EMPTY_FUNCTION;
  onFingerOnListener: () => void = EMPTY_FUNCTION;
  onFingerOffListener: () => void = EMPTY_FUNCTION;
  onGetView: () => Node | undefined = () => undefined;
  /** An item that has this hook is dragged, not pressed. */
  onUpdateDragState?: (state: { animation: string }) => void;

  constructor(type: ToolbarItemType) {
    Object.assign(this, type);
  }

  // For subclasses

  /** With every new view. */
  resetState?(): void;
  onDragStart?(): void;
  /** Whether it was used where it was dropped. */
  dragAction?(pointer: PointerTouch): boolean;
  onFollowPointer(_pointer: PointerTouch): void {}

  /** What a press earns. */
  getText(): string | undefined {
    return undefined;
  }
  getPrice(): string | undefined {
    return undefined;
  }
  /** The bar asks again at `updateItems`. */
  isVisible(): boolean {
    return this.enabled;
  }
  isAvailableOnScene(): boolean {
    return true;
  }
  /** Bundles of the window that a click opens. Their files come near while the map rests. */
  listWindowBundles(): readonly string[] {
    return [];
  }
  /** As the map opens: for an item that players tap as soon as they see it. */
  bringWindowNear(): void {}
  onClick(_closedForce?: ForceConfig): void {
    this.unmark();
  }

  getForce(): ForceConfig | undefined {
    return this.force;
  }
  getTargetTypes(): string | readonly string[] | undefined {
    return this.targets;
  }
  getIcon(): Icon {
    return typeof this.icon === 'function' ? this.icon() : this.icon;
  }

  showForce(): void {
    this.onShowForce();
  }

  // Changes

  enable(): void {
    if (!this.enabled) this.setEnabled(true);
  }

  disable(): void {
    if (!this.enabled) return;
    this.unmark();
    this.setEnabled(false);
  }

  private setEnabled(enabled: boolean): void {
    this.enabled = enabled;
    this.onChangeStateListener();
    // There is none yet while it makes its items.
    vandrel.toolbar?.updateItems();
  }

  mark(): void {
    this.setMarked(true);
  }

  unmark(): void {
    this.setMarked(false);
  }

  private setMarked(marked: boolean): void {
    if (marked === this.marked) return;
    this.marked = marked;
    this.onChangeStateListener();
  }

  setFinger(on: unknown, autoOffMs?: number): void {
    if (Boolean(on) === this.finger) return;
    this.finger = Boolean(on);
    clearTimeout(this.fingerTimeout);
    if (on) this.onFingerOnListener();
    else this.onFingerOffListener();
    if (on && autoOffMs) this.fingerTimeout = setTimeout(() => this.setFinger(false), autoOffMs);
  }
}
