import type { Size } from '#engine';
import { getRunningScene } from '../../media/runningScene';
import { ComponentUtils } from '../../scenes/components/ComponentUtils';
import { ScriptComponent } from '../../scenes/components/ScriptComponent';
import type { ControlName } from '../../scenes/focus/HudControls';
import { WindowComponent } from '../../scenes/windows/WindowComponent';
import { vandrel } from '../../vandrel';
import type { SideBarSlot } from './SideBar';
import type { SideBarSlotController } from './SideBarSlotController';

/** Side bar of the running scene. */
export function findSideBar(): SideBarController | undefined {
  const scene = getRunningScene();
  return scene ? ComponentUtils.findComponent(scene, SideBarController) : undefined;
}

/** The slots at both sides of a scene. Once built, it follows the side bar's reports and reads nothing by itself. */
export class SideBarController extends ScriptComponent {
  declare slots: SideBarSlotController[];
  zOrder = 0;
  /** Further scenes on which the icons stay hidden. */
  hiddenByDefault?: readonly string[];

  override onCreate(): void {
    this.slots = [];
    vandrel.sideBar.refreshAllIcons();
  }

  override onAttach(): void {
    const { node } = this;
    const { sideBar } = vandrel;
    this.zOrder = node.getLocalZOrder();
    sideBar.onAddIcon = node.createListener((index) => this.insert(index));
    sideBar.onMoveIcon = node.createListener((to, from) => this.move(to, from));
    sideBar.onRemoveIcon = node.createListener((index) => this.eject(index));
    sideBar.onForceIcon = node.createListener((index) => this.onForce(index));
    this.updateZOrder();
    for (const slot of this.slots) slot.attachDeclaredIcon();
  }

  override onResize(): void {
    this.node.setContentSize(this.getSceneSize());
    this.node.doAlignment();
  }

  getSceneSize(): Size {
    return vandrel.resolution.getSceneSize();
  }
  listSlots(): SideBarSlot[] {
    return vandrel.sideBar.getSlots();
  }
  getSlotParams({ item, index }: { item: SideBarSlot; index: number }): object {
    return { sideBar: this, index, ...item };
  }

  addSlot(slot: SideBarSlotController): void {
    this.slots.push(slot);
  }

  insert(index: number): void {
    const slot = this.slots[index];
    slot?.insert(slot.createIconView());
  }

  eject(index: number): void {
    this.slots[index]?.eject();
  }

  move(to: number, from: number): void {
    const target = this.slots[to];
    if (target) target.insert(this.slots[from]?.release() ?? target.createIconView());
    else this.eject(from);
  }

  onForce(index: number): void {
    this.slots[index]?.showForce();
  }

  /** An icon that a focus asks for stands above its windows. */
  updateZOrder(): void {
    const { focusManager } = vandrel;
    const isRaised = focusManager.isFocused() && focusManager.getFocus() !== 'ChangeOutcome';
    this.node.setLocalZOrder(isRaised ? WindowComponent.WINDOWS_ZORDER + 1 : this.zOrder);
  }

  getControls(): ControlName[] {
    return this.slots.map((slot) => slot.getIconControlName());
  }

  setHiddenByDefault(scenes: readonly string[]): void {
    this.hiddenByDefault = scenes;
    for (const slot of this.slots) {
      vandrel.focusManager.setHiddenByDefault(slot.getIconControlName(), slot.listHiddenByDefault());
    }
  }
}
