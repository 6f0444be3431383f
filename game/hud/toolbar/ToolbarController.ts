import {
  CallFunc,
  DelayTime,
  easeBackOut,
  MoveTo,
  type Node,
  ScaleTo,
  Sequence,
  type Size,
  Spawn,
} from '#engine';
import { bundles } from '../../bundles/catalogue';
import { ComponentMap } from '../../media/ComponentMap';
import { WideMode } from '../../media/WideMode';
import { ScriptComponent } from '../../scenes/components/ScriptComponent';
import { instantiate } from '../../scenes/prefabs/build';
import { resolveOptions } from '../../scenes/prefabs/references';
import type { HidingTarget } from '../../ui/widgets/HidingComponent';
import { vandrel } from '../../vandrel';
import { type SceneDecor, SceneDecors } from '../skins/SceneDecors';
import type { ToolbarItem } from './ToolbarItem';
import { ToolbarItemController } from './ToolbarItemController';

declare module '../skins/SkinManager' {
  interface SkinSlots {
    toolbarDecors: SceneDecor[];
  }
}

interface Settings {
  height: number;
  margin: number;
  padding: number;
  bgOffsetY: number;
  itemsOffsetY: number;
}

const LEAVE_SECONDS = 0.3;
const MOVE_SECONDS = 0.6;
const WIDE_MOBILE_SCALE = 1.2;

/** The toolbar's plate, which is as wide as the buttons that are seen. */
export class ToolbarController extends ScriptComponent<Record<keyof Settings, unknown>, HidingTarget> {
  declare settings: Settings;
  bg!: Node;
  itemsNode!: Node;
  /** Hidden ones too. */
  itemsViews: Node[] = [];
  decors?: Node[];

  override onCreate(): void {
    this.settings = resolveOptions(this.options, this.context);
    vandrel.toolbar.resetItemsState();
  }

  override onAttach(): void {
    const { node } = this;
    const { toolbar } = vandrel;
    this.bg = node.getChildByName('bg')!;
    this.itemsNode = node.getChildByName('items')!;
    this.itemsViews = [...this.itemsNode.children];
    toolbar.onAddItemListener = node.createListener((item, index) => this.addItem(item, index));
    toolbar.onUpdateItemsListener = node.createListener((silent) => this.updateItems(silent));
    toolbar.onGetView = node.createListener(() => node);
    this.updateItems(true);
  }

  override onResize(): void {
    this.updateBgSize();
    this.updateScale();
    this.notifySizeChanged();
  }

  listItems(): ToolbarItem[] {
    return vandrel.toolbar.getSceneItems();
  }
  getItemParams({ item }: { item: ToolbarItem }): { model: ToolbarItem } {
    return { model: item };
  }
  getSize(): Size {
    return { width: 0, height: this.settings.height };
  }
  getItemController(view: Node): ToolbarItemController {
    return ComponentMap.get(view, ToolbarItemController)!;
  }

  createItemView(model: ToolbarItem): Node {
    return instantiate(bundles.toolbar!.jsons.toolbar_item_prefab_json!, {
      model,
      theme: this.context.params?.theme,
    });
  }

  addItem(item: ToolbarItem, index: number): void {
    const view = this.createItemView(item);
    view.setVisible(false);
    this.itemsNode.addChild(view);
    this.itemsViews.splice(index, 0, view);
    this.updateItems();
  }

  updateItems(silent = false): void {
    const { node, itemsViews } = this;
    const { margin, padding, itemsOffsetY: y } = this.settings;
    const shownBefore = itemsViews.filter((view) => view.visible).length;
    const shown = itemsViews.filter((view) => this.getItemController(view).model.isVisible());
    const { width: oldWidth, scaleX: oldScale } = node;
    const width = shown.length
      ? shown.reduce((sum, view) => sum + view.width + margin, margin + 2 * padding)
      : 0;
    node.setContentSize(width, node.height);
    // The bar stays in the middle, so its origin moves away under all that it holds.
    for (const child of [this.bg, ...itemsViews]) child.x += (width - oldWidth) / 2;
    let left = margin + padding;
    for (const view of itemsViews) {
      if (shown.includes(view)) {
        place(view, left + view.width / 2, y, silent);
        left += view.width + margin;
      } else if (view.visible) dismiss(view, silent);
    }
    this.updateBg(shownBefore, shown.length, silent);
    this.updateScale();
    if (width !== oldWidth || node.scaleX !== oldScale) this.notifySizeChanged();
    if (node.parent) node.x = node.parent.width / 2;
  }

  updateBg(shownBefore: number, shownNow: number, silent: boolean): void {
    this.bg.stopAllActions();
    if (silent || shownNow > shownBefore) this.updateBgSize();
    else this.bg.runAction(new Sequence(new DelayTime(MOVE_SECONDS), new CallFunc(() => this.onResize())));
  }

  /** It reaches down to the edge of the screen. */
  updateBgSize(): void {
    const { node, bg } = this;
    bg.setVisible(node.width > 0);
    bg.setContentSize(node.width, node.height + vandrel.resolution.getSafePadding().bottom);
    bg.setPosition(node.width / 2, node.height + this.settings.bgOffsetY - bg.height / 2);
    for (const decor of this.decors ?? []) decor.removeFromParent();
    this.decors = node.width > 0 ? SceneDecors.add(bg, vandrel.skins.getSlot('toolbarDecors')) : undefined;
  }

  updateScale(): void {
    const { resolution } = vandrel;
    const fitting = resolution.getSceneSize().width / this.bg.width;
    const isEnlarged = connector.info.isMobile && resolution.mode === WideMode.HORIZONTAL;
    this.node.setScale(Math.min(fitting, isEnlarged ? WIDE_MOBILE_SCALE : 1));
  }

  notifySizeChanged(): void {
    this.node.onSizeChanged?.();
  }
}

function place(view: Node, x: number, y: number, silent: boolean): void {
  view.stopAllActions();
  view.baseScaleX = view.baseScaleY = 1;
  if (silent || !view.visible) {
    view.setScale(silent ? 1 : 0);
    view.setPosition(x, y);
  }
  view.setVisible(true);
  if (silent) return;
  view.runAction(
    new Spawn(new ScaleTo(MOVE_SECONDS, 1).easing(easeBackOut()), new MoveTo(MOVE_SECONDS, x, y)),
  );
}

function dismiss(view: Node, silent: boolean): void {
  const hide = () => {
    view.setVisible(false);
    view.setScale(1);
  };
  view.stopAllActions();
  if (silent) hide();
  else view.runAction(new Sequence(new ScaleTo(LEAVE_SECONDS, 0), new CallFunc(hide)));
}
