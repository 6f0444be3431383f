import type { Node } from '#engine';
import type { Next } from '../../core/ActionPlayer';
import { addEntry } from '../../core/addEntry';
import { EMPTY_FUNCTION } from '../../core/callbacks';
import { registerPlacement, TRIGGERS } from '../../core/placements';
import { vandrel } from '../../vandrel';
import type { ToolbarItem } from './ToolbarItem';

declare module '../../scenes/focus/HudControls' {
  interface Controls {
    toolbar: true;
  }
}

/** The order in which they are made. They stand in the order of their types. */
const ITEMS = [
  'FriendRequestsToolbarItem',
  'MiniGameToolbarItem',
  'LeaguesToolbarItem',
  'RewardedVideoToolbarItem',
  'StickersBookToolbarItem',
  'WeeklyGoalsToolbarItem',
] as const;

type CreateItem = () => ToolbarItem | undefined;

const factories: Record<string, CreateItem> = {};

/** By the item's owner, while its file loads. The features' hooks run before `create`, which may give nothing. */
export function registerToolbarItem(name: (typeof ITEMS)[number], create: CreateItem): void {
  addEntry(factories, name, create);
}

const FORCE_DELAY_MS = 500;

/** The row of buttons at the bottom of the map. */
export class Toolbar {
  readonly items: ToolbarItem[] = [];
  /** No button moves away under a force. */
  freezed = false;

  // Set by the view.
  onUpdateItemsListener: (silent?: boolean) => void = EMPTY_FUNCTION;
  onAddItemListener: (item: ToolbarItem, index: number) => void = EMPTY_FUNCTION;
  onGetView: () => Node | undefined = () => undefined;

  constructor() {
    for (const name of ITEMS) {
      const item = factories[name]?.();
      if (item) this.addItem(item);
    }
  }

  addItem(item: ToolbarItem): void {
    if (this.getItem(item.type)) return;
    const index = this.items.filter(({ type }) => type < item.type).length;
    this.items.splice(index, 0, item);
    this.onAddItemListener(item, index);
  }

  getItem(type: number): ToolbarItem | undefined {
    return this.items.find((item) => item.type === type);
  }

  getSceneItems(): ToolbarItem[] {
    return this.items.filter((item) => item.isAvailableOnScene());
  }

  resetItemsState(): void {
    for (const item of this.items) item.resetState?.();
  }

  updateItems(silent?: boolean): void {
    if (!this.freezed) this.onUpdateItemsListener(silent);
  }

  freezeUpdates(): void {
    this.freezed = true;
  }

  unfreezeUpdates(): void {
    this.freezed = false;
    this.updateItems();
  }

  anyItemWithForce(): ToolbarItem | undefined {
    return this.items.find((item) => {
      const force = item.getForce();
      return force && item.isVisible() && !vandrel.forces.isShown(force);
    });
  }

  showAnyForce(): void {
    const { focusManager, forces, timeouts } = vandrel;
    const item = this.anyItemWithForce();
    if (!item) return;
    const pause = (next: Next) => {
      this.updateItems();
      timeouts.setTimeout(next, FORCE_DELAY_MS);
    };
    const point = (next: Next) => {
      focusManager.showControlsWhileFocused('toolbar');
      // Nobody could press a button that has gone meanwhile.
      if (item.isVisible()) item.showForce();
      // Goes on at once when no view has made a force.
      forces.onceForceClosed = next;
    };
    focusManager.display({ focus: 'toolbarItemForce', control: 'toolbar', actions: [pause, point] });
  }
}

registerPlacement('toolbarForce', {
  type: TRIGGERS.FREE_FOCUS_MAIN,
  throttled: true,
  filter: () => vandrel.toolbar.onGetView() && vandrel.toolbar.anyItemWithForce(),
  action: () => vandrel.toolbar.showAnyForce(),
});
