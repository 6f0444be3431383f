/*
 * Builds a strip of buttons from a record of items and switches between the contents they stand
 * for. A tap and a call from code meet in `activateTab`, which turns the other buttons off and the
 * chosen one on, creates its content if there is none yet, and then tells `onTabChanged`. The
 * selection is remembered in `activeId`, by which the button to lift is found as well. The
 * registration at the end builds the same strip from a prefab description.
 */
import { DelayTime, MoveBy, MoveTo, Node, ScaleTo, Sequence, Show, Spawn } from '#engine';
import { MemberReader } from '../../scenes/prefabs/MemberReader';
import { registerPrimitive } from '../../scenes/prefabs/registry';
import { VERTICAL } from '../../ui/layout/fitting';
import { Layout } from '../../ui/widgets/Layout';
import { vandrel } from '../../vandrel';
import { TabButton } from './TabButton';
import { TABS_ANIMATIONS } from './tabAnimations';
import {
  getTabMargin,
  TAB_TYPES,
  TABS_STYLE,
  type TabContent,
  type TabItem,
  type TabsOptions,
} from './tabStyles';

type TabId = string | number;

const FIRST_ARRIVAL_SECONDS = 0.13;
const NEXT_ARRIVAL_SECONDS = 0.05;
const RUSH_SECONDS = 0.15;
const SETTLE_SECONDS = 0.1;
const OVERSHOOT = 1.05;

/** A strip of tabs, of which one at most is selected. Whoever shows one loads the bundle `tabs`. */
export class Tabs extends Layout {
  static readonly TAB_STATE = { OFF: 'off', ON: 'on' };
  static readonly Types = TAB_TYPES;
  static readonly TABS_ANIMATIONS = TABS_ANIMATIONS;

  readonly buttons = new Map<string, TabButton>();
  onTabChanged: (selectedId: string) => void = () => {};
  private activeId?: string;
  private moveUpParent?: Node;
  private readonly isUpright: boolean;

  constructor(
    items: Record<TabId, TabItem>,
    private readonly tabsOptions: TabsOptions = {},
  ) {
    const { direction = TABS_STYLE.direction } = tabsOptions;
    super(null, {
      direction,
      margin: getTabMargin(tabsOptions, vandrel.resolution.mode) ?? TABS_STYLE.margin,
    });
    this.isUpright = direction === VERTICAL;
    const frames = tabsOptions.type ?? TAB_TYPES[this.isUpright ? 'tabs_vertical' : 'tabs_horizontal']!;
    const entries = Object.entries(items);
    for (const [index, [id, item]] of entries.entries()) {
      // Three tabs get `_first`, nothing and `_last`; a lone tab counts as first. Where a set has
      // no frame for an end, its plain `on_png` or `off_png` is used, as in the default horizontal
      // set.
      const end = index === 0 ? '_first' : index === entries.length - 1 ? '_last' : '';
      const choose = (state: string) => (frames[`${state}_png${end}`] ?? frames[`${state}_png`])!;
      const look = { on: choose(Tabs.TAB_STATE.ON), off: choose(Tabs.TAB_STATE.OFF) };
      this.buttons.set(id, new TabButton(item, tabsOptions, look, -(index + 1), () => this.press(id)));
    }
    this.setItems([...this.buttons.values()]);
    this.setCascadeOpacityEnabledRecursively();
  }

  getActive(): string | undefined {
    return this.activeId;
  }

  activeTab(): TabContent | undefined {
    return this.findActiveButton()?.item.content;
  }

  /**
   * Ids are compared as strings, so 0 and '0' are the same tab. For a tab that is selected already
   * the hooks, the argument and `onTabChanged` are all skipped.
   */
  activateTab(tabId: TabId, argument?: unknown): TabContent | undefined {
    const id = String(tabId);
    if (id === this.activeId) return this.activeTab();
    // The walk follows the strip, so from tab 1 to tab 0 the new content gets `onSelectTab` before
    // the old one gets `onUnSelectTab`; from 0 to 1 it is the other way round.
    for (const [otherId, button] of this.buttons) {
      if (otherId === id) this.select(id, button, argument);
      else unselect(button);
    }
    this.onTabChanged(id);
    return this.activeTab();
  }

  setAttention(id: TabId, on: boolean): void {
    this.buttons.get(String(id))?.setAttention(on);
  }

  /**
   * Takes effect at the next selection or `adjustTabs`; a tab that is selected now is not lifted
   * here.
   */
  setMoveUpParent(parent: Node): void {
    this.moveUpParent = parent;
  }

  /** After a resize: a lifted button does not follow the strip by itself. */
  adjustTabs(): void {
    const button = this.findActiveButton();
    // Lifting needs a selected tab, a parent from `setMoveUpParent` and the option
    // `moveUpSelected`. `select` comes through here too, so strips without these simply keep the
    // button where it is.
    if (!button || !this.moveUpParent || !this.tabsOptions.moveUpSelected) return;
    button.putBack();
    button.face.replaceParentSamePlace(this.moveUpParent, { keepScale: true });
  }

  showUp(): void {
    const zOrder = this.getLocalZOrder();
    this.setLocalZOrder(0);
    // Starts one step early because the loop adds before it uses: three tabs set out at 0.13, 0.18
    // and 0.23 seconds, and the old z-order returns at 0.38.
    let delay = FIRST_ARRIVAL_SECONDS - NEXT_ARRIVAL_SECONDS;
    for (const { face } of this.buttons.values()) {
      delay += NEXT_ARRIVAL_SECONDS;
      arrive(face, this.isUpright ? { x: face.width, y: 0 } : { x: 0, y: -face.height }, delay);
    }
    this.runAction(new DelayTime(delay + RUSH_SECONDS).setFinalize(() => this.setLocalZOrder(zOrder)));
  }

  private findActiveButton(): TabButton | undefined {
    return this.buttons.get(this.activeId ?? '');
  }

  private press(id: string): void {
    vandrel.effects.fire('ui.button.click', this);
    this.activateTab(id);
  }

  private select(id: string, button: TabButton, argument: unknown): void {
    const { item } = button;
    button.setSelected(true);
    item.updateTitle?.();
    // Kept on the item, so that later selections find it and do not call the generator again. An
    // item with neither content nor generator gets an empty node, and the lines below need no
    // check.
    item.content ??= item.generator?.() ?? new Node();
    item.content.setVisible(true);
    item.content.onSelectTab?.(argument);
    // Set after `onSelectTab`, during which `getActive` still gives the previous tab, and before
    // `adjustTabs`, which finds the button to lift by it.
    this.activeId = id;
    this.adjustTabs();
    button.animateSelection();
  }
}

/**
 * Runs for each other tab at every change, not just for the one that is left. A tab without a
 * content yet only has its button turned off.
 */
function unselect(button: TabButton): void {
  const { content } = button.item;
  button.setSelected(false);
  content?.setVisible(false);
  content?.stopAllActions();
  content?.onUnSelectTab?.();
}

/**
 * A face 100 high in a horizontal strip waits hidden at y - 100, rushes 105 to y + 5 and settles
 * back at y. The stretch takes the same 0.25 seconds and ends at scale 1, whatever the scale was
 * before.
 */
function arrive(face: Node, offset: { x: number; y: number }, delaySeconds: number): void {
  const { x, y } = face;
  face.setPosition(x + offset.x, y + offset.y);
  face.setVisible(false);
  const rush = new MoveBy(RUSH_SECONDS, -OVERSHOOT * offset.x, -OVERSHOOT * offset.y);
  const move = new Sequence(rush, new MoveTo(SETTLE_SECONDS, { x, y }));
  const stretch = new Sequence(
    new ScaleTo(0, 0.8, 1.2),
    new DelayTime(RUSH_SECONDS),
    new ScaleTo(SETTLE_SECONDS, 1),
  );
  face.runAction(new Sequence(new DelayTime(delaySeconds), new Show(), new Spawn(move, stretch)));
}

registerPrimitive('tabs', {}, (description, context) => {
  const read = new MemberReader(description, context);
  const items = Object.entries(read.value<Record<TabId, TabItem>>('items') ?? {}).map(([id, item]) => {
    return [id, { ...item, text: new MemberReader({ text: item.text }, context).text('text') }];
  });
  const options = read.literal<Record<string, unknown>>('options') ?? {};
  // The frame set is read under the name `frames`, with `type` blanked, and is handed on as `type`
  // again below.
  const readOption = new MemberReader({ ...options, type: undefined, frames: options.type }, context);
  // The order counts: a `direction` among the options beats the one read from the description,
  // while the frames and fonts must follow the spread to replace their raw descriptions.
  const tabs = new Tabs(Object.fromEntries(items), {
    direction: read.direction('direction'),
    ...options,
    type: readOption.icons('frames') as TabsOptions['type'],
    enabledTabFont: readOption.font('enabledTabFont'),
    disabledTabFont: readOption.font('disabledTabFont'),
  });
  tabs.onTabChanged = read.handler<(id: string) => void>('onTabChanged') ?? tabs.onTabChanged;
  return tabs;
});
