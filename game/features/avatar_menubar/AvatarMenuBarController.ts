/*
 * Shows the player's picture in the menu bar and, where the item has a level, keeps the level text
 * and the progress bar up to date. The options must be resolved in onCreate before onAttach ties
 * the item's callbacks and the avatar setting to the node. From then on changes arrive through
 * those callbacks and through onResize. Sizes and amounts are not stored but worked out from the
 * settings and the item at each call, and children are looked up by name.
 */
import { type FrameHandle, type Node, type PerMode, type Point, type Size, Sprite } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { addEntries } from '../../core/addEntry';
import { formatAmount } from '../../core/texts';
import { ScaledProgressBar } from '../../hud/bars/ScaledProgressBar';
import type { ItemForce } from '../../hud/menubar/MenuBarItem';
import { ComponentMap } from '../../media/ComponentMap';
import { ComponentUtils } from '../../scenes/components/ComponentUtils';
import { Rebuildable } from '../../scenes/components/Rebuildable';
import { ScriptComponent } from '../../scenes/components/ScriptComponent';
import { resolveOptions } from '../../scenes/prefabs/references';
import { onClick } from '../../ui/input/pointers';
import { HORIZONTAL, VERTICAL } from '../../ui/layout/fitting';
import { forMode } from '../../ui/layout/forMode';
import { COLORS } from '../../ui/styles/colors';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { generateOnlyText } from '../../ui/text/texts';
import { Avatar } from '../../ui/widgets/Avatar';
import type { LabelTTF } from '../../ui/widgets/LabelTTF';
import { Layout } from '../../ui/widgets/Layout';
import { Tooltip } from '../../ui/widgets/Tooltip';
import { vandrel } from '../../vandrel';
import { AvatarMenuBarBehavior } from './AvatarMenuBarBehavior';
import type { AvatarMenuBarItemModel } from './AvatarMenuBarItem';

/**
 * These are types only; the values come from addEntries below, so a new font has to be named in
 * both places.
 */
declare module '../../ui/styles/fonts' {
  interface Fonts {
    MENUBAR_LEVEL_WITH_AVATAR_TEXT: FontStyle;
    MENUBAR_TOOLTIP_TEXT: FontStyle;
    MENUBAR_TOOLTIP_NUMBERS_TEXT: FontStyle;
  }
}

declare module '../../hud/skins/SkinManager' {
  interface SkinSlots {
    menubar_round_bg_png: FrameHandle;
  }
}

addEntries(FONTS, {
  MENUBAR_LEVEL_WITH_AVATAR_TEXT: { size: 26, color: COLORS.WHITE },
  MENUBAR_TOOLTIP_TEXT: { size: 30, color: COLORS.DARK_TEXT_COLOR },
  MENUBAR_TOOLTIP_NUMBERS_TEXT: { size: 36, color: COLORS.DARK_TEXT_COLOR },
});

/**
 * The options arrive under the same keys as unknown and have these types only once resolveOptions
 * has run.
 */
interface Settings {
  item: AvatarMenuBarItemModel;
  height: PerMode<number>;
  avatarSize: PerMode<number>;
  avatarMobileSize?: PerMode<number> | null;
  avatarPadding: number;
  levelTextWidth: number;
  progressWidth: PerMode<number>;
  progressMobileWidth?: PerMode<number> | null;
  tooltipMargin: number;
}

/** The player's picture in the menu bar. A tap on it opens the profile. */
export class AvatarMenuBarController extends ScriptComponent<Record<keyof Settings, unknown>> {
  /**
   * A declared field emits no code, so class set-up can't overwrite with undefined what onCreate
   * assigns.
   */
  declare settings: Settings;
  declare item: AvatarMenuBarItemModel;
  /** The layout for which the sizes were chosen. */
  mode?: number;
  /**
   * Set in onAttach, so updateProgress can't be called before that.
   */
  private behavior!: AvatarMenuBarBehavior;

  override onCreate(): void {
    this.settings = resolveOptions(this.options, this.context);
    this.item = this.settings.item;
  }

  override onAttach(): void {
    const { node, item } = this;
    node.avoidNode = 'MenuBarItem';
    // Kept so that onResize can tell a new layout from a mere change of size.
    this.mode = vandrel.resolution.mode;
    // The behavior has to be on this same node already: the result isn't checked, and decorate is
    // called on it below.
    this.behavior = ComponentMap.get(node, AvatarMenuBarBehavior)!;
    // This listener and the next get no value; the updates fetch the level and the amounts from
    // the item themselves.
    item.onChangeLevelNo = node.createListener(() => this.updateLevel());
    item.onChangeExpProgress = node.createListener(() => this.updateProgress());
    item.onShowForce = node.createListener((force) => this.showForce(force));
    vandrel.settings.on('changedAvatar', () => this.updateAvatar(), node);
    // The children 'level' and 'progress' are taken for granted in attachLevel, so it runs only
    // for an item that has a level.
    if (item.withLevel()) this.attachLevel();
    this.behavior.decorate(node);
  }

  override onResize(): void {
    const { mode } = vandrel.resolution;
    // Sizes are chosen by mode, so a resize within the same mode has nothing to change.
    if (mode === this.mode) return;
    this.mode = mode;
    this.node.setContentSize(this.getSize());
    this.find('container')!.setContentSize(this.getAvatarSize());
    // An avatar is given its size when it is created, so it is rebuilt instead of resized.
    this.updateAvatar();
    // An item without a level may have no bar, hence the optional call.
    this.find<ScaledProgressBar>('progress')?.setLength(this.getProgressWidth());
  }

  showForce(force: ItemForce): void {
    vandrel.forces.create(this.node, force, { importantNodes: [this.node] });
  }

  private find<T extends Node>(name: string): T | undefined {
    // The type is the caller's claim and isn't checked. A child that is missing reads as
    // undefined.
    return (ComponentUtils.findChildByName(this.node, name) ?? undefined) as T | undefined;
  }

  // The picture

  getSize(): Size {
    // The width is that of the picture, while the height has a setting of its own.
    return { width: this.getAvatarSize().width, height: forMode(this.settings.height) };
  }

  getAvatarSize(): Size {
    const side = forDevice(this.settings.avatarSize, this.settings.avatarMobileSize);
    return { width: side, height: side };
  }

  getAvatarPosition(): Point {
    // This is the middle of the square: a side of 80 gives 40, 40.
    const { width, height } = this.getAvatarSize();
    return { x: width / 2, y: height / 2 };
  }

  createAvatar(): Avatar {
    // Image and size are read anew at each call, so an avatar made after a change shows the new
    // picture in the size of the current layout.
    const image = vandrel.settings.getAvatar();
    const avatar = new Avatar(
      { id: connector.player.id, avatar: image },
      {
        size: this.getAvatarSize(),
        padding: this.settings.avatarPadding,
        useBigImage: true,
        useFrame: false,
        rounded: true,
        foreground: Avatar.IsExternal(image)
          ? bundles.menubar!.frames.menubar_avatar_foreground_png
          : undefined,
      },
    );
    // The handler belongs to this avatar object, so each new avatar needs its own. Where no
    // picture can be chosen, none is attached.
    if (vandrel.ProfileWindow.IsSelectionAvailable()) {
      onClick(avatar, () => this.openProfile(), { interactiveScale: false, effect: 'ui.button.haptic' });
    }
    return avatar;
  }

  updateAvatar(): void {
    // Only the child named 'avatar' is rebuilt, so level and progress are left alone. The node
    // must also carry a Rebuildable.
    ComponentMap.get(this.node, Rebuildable)!.rebuildChild('avatar');
  }

  openProfile(): void {
    // The window is handed over as a function, so it is created when the focus manager calls that,
    // not here.
    vandrel.focusManager.showWindow({ focus: 'ProfileWindow' }, () => new vandrel.ProfileWindow());
  }

  // Rank and experience

  private attachLevel(): void {
    const { item } = this;
    const level = this.find('level')!;
    // An item that has a level must also give target types, since the result is asserted and not
    // checked.
    vandrel.aims.registerTarget(item.getTargetTypes()!, level, { controls: item.getControlName() });
    if (vandrel.config.debugMode) onClick(level, () => item.debugAction());
    vandrel.tooltipManager.create(this.find('progress')!, {
      location: Tooltip.LOCATION_BELOW,
      interactiveScale: false,
      // A function, so that the tooltip shows the amounts of the moment when its content is made,
      // not those at attachment.
      createContent: () => this.createTooltipContent(),
    });
  }

  withLevel(): boolean {
    return this.item.withLevel();
  }
  getLevelBg(): FrameHandle {
    // The skin's own background goes first; the menubar bundle has to be loaded only when the skin
    // gives none.
    return vandrel.skins.getSlot('menubar_round_bg_png') ?? bundles.menubar!.frames.menubar_round_bg_png!;
  }
  getLevelString(): string {
    return String(this.item.getCurrentValue().level);
  }
  getLevelTextSize(): Partial<Size> {
    return { width: this.settings.levelTextWidth };
  }
  getProgressBar(): FrameHandle | undefined {
    return ScaledProgressBar.Types.blue_menu_bar_level!.progress;
  }
  getProgressWidth(): number {
    // If progressWidth gives 120 and progressMobileWidth 90, a mobile device gets 90 and others
    // 120; with null for the second, both get 120.
    return forDevice(this.settings.progressWidth, this.settings.progressMobileWidth);
  }
  getGoal(): number {
    // An item that states no total has a goal of 0, for the bar and the tooltip alike.
    return this.item.getCurrentValue().total ?? 0;
  }
  getAmount(): number {
    return this.item.getCurrentValue().amount;
  }

  updateLevel(): void {
    const text = this.find<LabelTTF>('levelText')!;
    text.setString(this.getLevelString());
    // Fitted after the text is set, because a step from 9 to 10 makes it wider.
    text.fitTo(this.settings.levelTextWidth);
  }

  updateProgress(): void {
    // The bar must exist here, unlike in onResize, so this is only for items that have one.
    this.behavior.animateProgress(this.find('progress')!, this.getAmount(), this.getGoal());
  }

  createTooltipContent(): Node {
    const lines = [
      generateOnlyText(Messages.get('AvatarMenuBarView.tooltipText'), FONTS.MENUBAR_TOOLTIP_TEXT),
      generateOnlyText(
        `${formatAmount(this.getAmount())} / ${formatAmount(this.getGoal())}`,
        FONTS.MENUBAR_TOOLTIP_NUMBERS_TEXT,
      ),
    ];
    // The level background stands beside a column of two lines: the caption, and below it the
    // amount and the goal.
    const parts = [new Sprite(this.getLevelBg()), new Layout(lines, { direction: VERTICAL })];
    return new Layout(parts, { direction: HORIZONTAL, margin: this.settings.tooltipMargin });
  }
}

/** A theme says with null that phones have the usual size. */
const forDevice = (usual: PerMode<number>, mobile?: PerMode<number> | null): number =>
  forMode((connector.info.isMobile && mobile) || usual);
