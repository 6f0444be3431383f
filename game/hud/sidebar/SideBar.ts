import type { Next } from '../../core/ActionPlayer';
import { addEntry } from '../../core/addEntry';
import { EMPTY_FUNCTION } from '../../core/callbacks';
import { registerPlacement, TRIGGERS } from '../../core/placements';
import { defineStyles } from '../../ui/styles/styles';
import { vandrel } from '../../vandrel';
import { ExpeditionIcon } from './ExpeditionIcon';
import { InviteIcon } from './InviteIcon';
import { OfferIcon } from './OfferIcon';
import { findSideBar } from './SideBarController';
import {
  FakeSideBarIcon,
  PRIORITY_EXPENDABLE,
  PRIORITY_NORMAL,
  PRIORITY_REDUNDANT,
  type SideBarIcon,
} from './SideBarIcon';
import { TeaserIcon } from './TeaserIcon';

export interface SideBarSlot {
  /** From the top. */
  row: number;
  col: number;
}

export type IconBar = Pick<
  SideBar,
  'findMissionIcon' | 'findOfferIcon' | 'addTemporaryIcon' | 'removeTemporaryIcon' | 'resetIcon'
>;

declare module '../../vandrel' {
  interface Optionals {
    /** A second bar of icons, in the maker's other games. */
    extraBar?: IconBar;
    /** Stands in the first place on the right of a merge map. */
    questsGroupIcon?: { isAvailable(): boolean };
  }
}

const STYLE = defineStyles('SideBar', { hiddenSlots: [] as SideBarSlot[] });

const FIXED_ICONS = ['DailyCupIcon', 'InviteIcon'] as const;

type CreateIcon = () => SideBarIcon | undefined;

const factories: Record<string, CreateIcon> = { InviteIcon: () => new InviteIcon() };

/** For an icon that is there from the start. The features' hooks run before `create`, which may give nothing. */
export function registerSideBarIcon(name: (typeof FIXED_ICONS)[number], create: CreateIcon): void {
  addEntry(factories, name, create);
}

type IconClass<Icon> = abstract new (...args: never[]) => Icon;
type IconOfMission = SideBarIcon & { mission?: { type: string | number } };

const LEFT = 0;
const RIGHT = 1;
const FORCE_DELAY_MS = 1100;

/** The icons of events and offers at both sides of the map: which of them have a place, and in which order. */
export class SideBar {
  static readonly PRIORITY_NORMAL = PRIORITY_NORMAL;
  static readonly PRIORITY_REDUNDANT = PRIORITY_REDUNDANT;
  static readonly PRIORITY_EXPENDABLE = PRIORITY_EXPENDABLE;
  static readonly LEFT_COLUMN = LEFT;
  static readonly RIGHT_COLUMN = RIGHT;
  /** In the order in which they fill. */
  static readonly SLOTS: readonly SideBarSlot[] = [
    ...[LEFT, RIGHT].flatMap((col) => [0, 1, 2].map((row) => ({ row, col }))),
    ...[3, 4].flatMap((row) => [LEFT, RIGHT].map((col) => ({ row, col }))),
  ];

  /** All that may come to be shown, in their order. */
  readonly availableIcons = this.loadAvailable();
  /** Those that are placed, one for each slot. What is beyond the last slot has no view. */
  readonly icons: SideBarIcon[] = [];

  // Set by the view.
  onAddIcon: (index: number) => void = EMPTY_FUNCTION;
  onMoveIcon: (to: number, from: number) => void = EMPTY_FUNCTION;
  onRemoveIcon: (index: number) => void = EMPTY_FUNCTION;
  onForceIcon: (index: number) => void = EMPTY_FUNCTION;

  constructor() {
    this.savePositions();
  }

  loadAvailable(): SideBarIcon[] {
    return FIXED_ICONS.flatMap((name) => factories[name]?.() ?? []);
  }

  savePositions(): void {
    for (const [index, icon] of this.availableIcons.entries()) icon.availableIndex = index;
  }

  clearListeners(): void {
    this.onAddIcon = this.onMoveIcon = this.onRemoveIcon = this.onForceIcon = EMPTY_FUNCTION;
    for (const icon of this.icons) icon.clearListeners();
  }

  getSlots(): SideBarSlot[] {
    const { config, meta, questsGroupIcon } = vandrel;
    const hidden = [...STYLE.hiddenSlots];
    // A merge map needs the first places for itself.
    if (config.type === 'merge' || meta.isMergeMap()) {
      hidden.push({ row: 0, col: LEFT });
      if (questsGroupIcon && !questsGroupIcon.isAvailable()) hidden.push({ row: 0, col: RIGHT });
    }
    return SideBar.SLOTS.filter(
      (slot) => !hidden.some(({ row, col }) => row === slot.row && col === slot.col),
    );
  }

  // Icons that come and go

  addTemporaryIcon(icon: SideBarIcon): void {
    const { availableIcons } = this;
    let index = availableIcons.length;
    while (index > 0 && icon.priority > availableIcons[index - 1]!.priority) index--;
    availableIcons.splice(index, 0, icon);
    this.savePositions();
    if (icon.available) this.addIcon(icon);
  }

  removeTemporaryIcon(icon?: SideBarIcon): void {
    if (!icon) return;
    const index = this.availableIcons.indexOf(icon);
    if (index >= 0) this.availableIcons.splice(index, 1);
    this.savePositions();
    this.removeIcon(icon);
  }

  addIcon(icon: SideBarIcon): void {
    const { icons } = this;
    const isBefore = ({ availableIndex = Number.POSITIVE_INFINITY }: SideBarIcon) =>
      availableIndex < (icon.availableIndex ?? -1);
    // From the end, so that each icon moves into a slot that is empty already.
    let index = icons.length;
    for (; index > 0 && !isBefore(icons[index - 1]!); index--) {
      icons[index] = icons[index - 1]!;
      this.onMoveIcon(index, index - 1);
    }
    icons[index] = icon;
    this.onAddIcon(index);
  }

  removeIcon(icon: SideBarIcon): void {
    const { icons } = this;
    let index = icons.indexOf(icon);
    if (index < 0) return;
    this.onRemoveIcon(index);
    for (; index < icons.length - 1; index++) {
      icons[index] = icons[index + 1]!;
      this.onMoveIcon(index, index + 1);
    }
    icons.pop();
    const fakes = icons.filter((other) => other instanceof FakeSideBarIcon && other.parentIcon === icon);
    for (const fake of fakes) this.removeIcon(fake);
  }

  resetIcon(icon: SideBarIcon): void {
    icon.resetState();
    if (!icon.available) this.removeIcon(icon);
    else if (!this.icons.includes(icon)) this.addIcon(icon);
  }

  resetByClassName(iconClass: IconClass<SideBarIcon>): void {
    const icon = this.findIconByClassName(iconClass);
    if (icon) this.resetIcon(icon);
  }

  resetOnFreeFocus(): void {
    for (const icon of this.availableIcons.filter((one) => one.resetOnFreeFocus)) this.resetIcon(icon);
  }

  refreshAllIcons(): void {
    const { adminMode, editorMode } = vandrel.config;
    for (const icon of [...this.availableIcons]) {
      if (adminMode || editorMode) icon.available = false;
      else icon.resetState();
    }
    for (const icon of this.icons.filter(({ available }) => !available)) this.removeIcon(icon);
    for (const icon of this.availableIcons) {
      if (!icon.available || this.icons.includes(icon)) continue;
      this.addIcon(icon);
      for (let slot = 1; slot < icon.countOfSlots(); slot++) this.addIcon(new FakeSideBarIcon(icon));
    }
  }

  // Finding one

  findIconByClassName<Icon extends SideBarIcon>(iconClass: IconClass<Icon>): Icon | undefined {
    return listOf(this.availableIcons, iconClass)[0];
  }
  getDefaultIconByClassName<Icon extends SideBarIcon>(iconClass: IconClass<Icon>): Icon | undefined {
    return this.findIconByClassName(iconClass);
  }
  /** Only among those that are placed. */
  getIconByClassName<Icon extends SideBarIcon>(iconClass: IconClass<Icon>): Icon | undefined {
    return listOf(this.icons, iconClass)[0];
  }
  /** The icon whose `mission` has that type. */
  findMissionIcon(type: string | number): SideBarIcon | undefined {
    return this.availableIcons.find(({ mission }: IconOfMission) => mission?.type === type);
  }
  findOfferIcon(type: number): OfferIcon | undefined {
    return listOf(this.availableIcons, OfferIcon).find(({ offer }) => offer.type === type);
  }
  findTeaserIcon(): TeaserIcon | undefined {
    return this.findIconByClassName(TeaserIcon);
  }
  findExpeditionIcon(pageId: string): ExpeditionIcon | undefined {
    return listOf(this.availableIcons, ExpeditionIcon).find((icon) => icon.pageId === pageId);
  }

  // Pointing at a new one

  anyIconWithForceIndex(): number | undefined {
    const index = this.icons.slice(0, this.getSlots().length).findIndex((icon) => {
      const force = !icon.locked && icon.getForce();
      return force && !vandrel.forces.isShown(force);
    });
    return index < 0 ? undefined : index;
  }

  showAnyForce(): void {
    const { focusManager, forces, timeouts, gameModes } = vandrel;
    if (gameModes.noSidebar || this.anyIconWithForceIndex() === undefined) return;
    const pause = (next: Next) => void timeouts.setTimeout(next, FORCE_DELAY_MS);
    const point = (next: Next) => {
      const index = this.anyIconWithForceIndex();
      if (index === undefined) return next();
      this.onForceIcon(index);
      // Goes on at once when no view has made a force.
      forces.onceForceClosed = next;
    };
    focusManager.display({ focus: 'sidebarIconForce', actions: [pause, point] });
  }
}

function listOf<Icon extends SideBarIcon>(icons: readonly SideBarIcon[], iconClass: IconClass<Icon>): Icon[] {
  return icons.filter((icon): icon is Icon => icon instanceof iconClass);
}

registerPlacement('sideBarIcons', {
  type: TRIGGERS.FREE_FOCUS,
  action: () => vandrel.sideBar.resetOnFreeFocus(),
});

/** Without a bar on the scene this and `toolbarForce` would take the focus again and again, for nothing. */
registerPlacement('sideBarForce', {
  type: TRIGGERS.FREE_FOCUS,
  priority: 7,
  throttled: true,
  filter: () =>
    !vandrel.environment.isGameScene() &&
    vandrel.sideBar.anyIconWithForceIndex() !== undefined &&
    findSideBar(),
  action: () => vandrel.sideBar.showAnyForce(),
});
