/*
 * Holds one icon at the left or right edge of the scene and slides it in and out. Attaching a view
 * registers a control with the focus manager, whose calls reach `toggle` and from there `show` or
 * `hide`. Both end in `go`, which either runs a movement or puts the node straight to its resting
 * place. `isShown` holds the state aimed at, not the arrival. The positions come from `onResize`,
 * so it must have run before the slot moves. Detaching undoes the registration and hands the view
 * back, so that another slot can take it.
 */
import {
  type AlignmentRule,
  DelayTime,
  easeBackIn,
  easeElasticOut,
  Hide,
  MoveTo,
  type Node,
  type Point,
  Sequence,
  Show,
} from '#engine';
import { bundles } from '../../bundles/catalogue';
import { ComponentMap } from '../../media/ComponentMap';
import { ScriptComponent } from '../../scenes/components/ScriptComponent';
import type { ControlName } from '../../scenes/focus/HudControls';
import { instantiate } from '../../scenes/prefabs/build';
import { resolveOptions } from '../../scenes/prefabs/references';
import { Environment } from '../../ui/Environment';
import type { PerMode } from '../../ui/layout/forMode';
import { forMode } from '../../ui/layout/forMode';
import { vandrel } from '../../vandrel';
import { SideBar, type SideBarSlot } from './SideBar';
import type { SideBarController } from './SideBarController';
import type { SideBarIcon } from './SideBarIcon';
import { SideBarIconController } from './SideBarIconController';

declare module '../../scenes/focus/HudControls' {
  interface Controls {
    /**
     * Row 2 in column 1 gives `sideBarSlot_2_1`, the name used for an icon that brings no control
     * of its own.
     */
    [slot: `sideBarSlot_${number}_${number}`]: true;
  }
}

interface Settings extends SideBarSlot {
  sideBar: SideBarController;
  index: number;
  margin: number;
  scale: readonly number[];
  mobileScale: readonly number[];
  padding: PerMode<{ top: number }>;
  /** What stays free between the columns: the map's page at its smallest. */
  middleWidth: number;
  iconPosition: AlignmentRule;
  /** Place of an icon that takes several slots. */
  iconsGroupPosition: AlignmentRule;
}

/** One place at the edge of the scene. It moves in and out with the control of the icon that it holds. */
export class SideBarSlotController extends ScriptComponent<Record<keyof Settings, unknown>> {
  declare settings: Settings;
  iconView?: Node;
  iconModel?: SideBarIcon;
  isShown = false;
  showPosition!: Point;
  hidePosition!: Point;
  private onToggle!: (visible: boolean, silent: boolean) => void;

  override onCreate(): void {
    this.settings = resolveOptions(this.options, this.context);
  }

  override onAttach(): void {
    const { sideBar, row, col } = this.settings;
    Object.assign(this.node, { debugId: `SideBarSlot${row}${col}` });
    // Made once and used again for whichever icon the slot holds later.
    this.onToggle = this.node.createListener((visible, silent) => this.toggle(visible, silent));
    sideBar.addSlot(this);
    this.onResize();
  }

  override onResize(): void {
    const { node } = this;
    const { row, margin, padding, scale, mobileScale, middleWidth } = this.settings;
    const scene = vandrel.resolution.getSceneSize();
    // Running movements head for positions that are about to change; `rest` below sets the node in
    // its new place.
    node.stopAllActions();
    // The two columns share what the middle leaves over. A scene 1000 wide with a middle of 700
    // and a node of 200 gives 300 / 400 = 0.75, and a wanted scale of 1 is cut down to that.
    const fitting = (scene.width - middleWidth) / (2 * node.width);
    node.setScale(Math.min(fitting, forMode(connector.info.isMobile ? mobileScale : scale)));
    const width = node.width * node.scaleX;
    const height = node.height * node.scaleY;
    // Counted down from the top to the centre of the slot. With a scene height of 1000, top
    // padding 100, margin 10 and slot height 150, row 1 lies at 1000 - 100 - 160 - 75 = 665.
    const y = scene.height - forMode(padding).top - row * (margin + height) - height / 2;
    const x = this.isLeft() ? width / 2 : scene.width - width / 2;
    this.showPosition = { x, y };
    // One full width further out, so the slot just clears the edge: on the left a width of 150
    // goes from x 75 to -75.
    this.hidePosition = { x: this.isLeft() ? x - width : x + width, y };
    // A control that the focus manager has no visibility for counts as hidden.
    this.isShown = vandrel.focusManager.lastControlsVisible[this.getIconControlName()] === true;
    this.rest();
  }

  isLeft(): boolean {
    return this.settings.col === SideBar.LEFT_COLUMN;
  }
  getModel(): SideBarIcon | undefined {
    // Read afresh from the bar's list, so after a reorder it can differ from `iconModel`, which
    // stays the one that was attached.
    return vandrel.sideBar.icons[this.settings.index];
  }
  hasIcon(): boolean {
    return this.getModel() !== undefined;
  }
  isOccupied(): boolean {
    return this.iconView !== undefined;
  }
  getIconParams(): Record<string, unknown> {
    return { model: this.getModel(), theme: this.context.params?.theme };
  }
  getIconPosition(): AlignmentRule {
    return this.getModel()!.countOfSlots() > 1
      ? this.settings.iconsGroupPosition
      : this.settings.iconPosition;
  }
  getControlName(): ControlName {
    return `sideBarSlot_${this.settings.row}_${this.settings.col}`;
  }
  getIconControlName(): ControlName {
    // The name depends on `iconModel`, so registering and removing must both happen while that
    // model is set, or they would use different names.
    return this.iconModel?.control ?? this.getControlName();
  }

  listHiddenByDefault(): string[] {
    // The icon starts hidden in the scenes other than the main one, and wherever the side bar adds
    // to the list.
    const others = Object.entries(Environment).filter(
      ([key]) => key.startsWith('SCENE_') && key !== 'SCENE_MAIN',
    );
    return [...others.map(([, scene]) => scene as string), ...(this.settings.sideBar.hiddenByDefault ?? [])];
  }

  // Its icon

  createIconView(): Node {
    const model = this.getModel()!;
    const View = model.getView();
    // A model may bring its own view class; otherwise the common prefab is built with the model
    // and the theme.
    return View
      ? new View(model)
      : instantiate(bundles.sidebar!.jsons.sidebar_icon_prefab_json!, this.getIconParams());
  }

  attachDeclaredIcon(): void {
    // The prefab of the slot may have built an icon already. It is a child by then, so it is
    // attached without being added.
    const view = this.node.getChildByName('sideBarIcon');
    if (view) this.attach(view);
  }

  insert(view: Node): void {
    this.node.addChild(view);
    this.attach(view);
  }

  attach(view: Node): void {
    view.setAlignment(this.getIconPosition());
    this.iconView = view;
    // Set before the registration below, which takes the control's name from it.
    this.iconModel = this.getModel();
    vandrel.focusManager.registerControl(
      this.getIconControlName(),
      this.onToggle,
      this.listHiddenByDefault(),
    );
  }

  detach(): Node | undefined {
    const { iconView } = this;
    if (iconView) this.withdrawForce(iconView);
    // Has to come before the model is cleared, since the name of the control is read from it.
    vandrel.focusManager.removeControl(this.getIconControlName());
    this.iconView = undefined;
    this.iconModel = undefined;
    return iconView;
  }

  eject(): void {
    this.detach()?.removeFromParent();
  }

  /** The view keeps its hooks and timers for the slot that takes it. */
  release(): Node | undefined {
    const view = this.detach();
    view?.removeTemporarily(false);
    return view;
  }

  private findIconController(): SideBarIconController | undefined {
    // Undefined for an empty slot, and a view class of a model's own may lack this controller too,
    // so callers use optional calls.
    return this.iconView && ComponentMap.get(this.iconView, SideBarIconController);
  }

  showForce(): void {
    // The icon is made visible first, so that the hint has something to point at.
    vandrel.focusManager.showControlsWhileFocused(this.getIconControlName(), true);
    this.findIconController()?.showForce();
  }

  /** A hint at an icon that has left its slot points at nothing. It comes again, at the icon's new place. */
  private withdrawForce(view: Node): void {
    const force = vandrel.forces.getRunningForce();
    // In the next frame: its end frees the focus, and the bar is still moving its icons.
    if (force?.element === view) force.scheduleOnce(() => force.close());
  }

  // In and out

  toggle(visible: boolean, silent?: boolean): void {
    if (visible) this.show(silent);
    else this.hide(silent);
  }

  show(silent?: boolean): void {
    const { sideBar, row } = this.settings;
    sideBar.updateZOrder();
    this.findIconController()?.showAttentionAnimation();
    const move = new MoveTo(1, this.showPosition).easing(easeElasticOut(0.6));
    // The rows come in one after another: row 0 waits 0.3 seconds, row 3 waits 0.6. A silent call
    // passes false and skips the movement.
    this.go(true, !silent && new Sequence(new DelayTime(0.3 + 0.1 * row), new Show(), move));
    this.iconModel?.onShow();
    vandrel.scenes.onAvoidNodeVisibilityChanged();
  }

  hide(silent?: boolean): void {
    const move = new MoveTo(0.15, this.hidePosition).easing(easeBackIn());
    // Hidden after the move, or the way out would not be seen.
    this.go(false, !silent && new Sequence(move, new Hide()));
    this.iconModel?.onHide();
    vandrel.scenes.onAvoidNodeVisibilityChanged();
  }

  private go(isShown: boolean, movement: Sequence | false): void {
    this.isShown = isShown;
    // Stops a movement in the other direction, which would otherwise go on pulling at the node and
    // could hide it at its end.
    this.node.stopAllActions();
    // An empty slot has nothing to show on the way and goes straight to its place.
    if (movement && this.iconView) this.node.runAction(movement);
    else this.rest();
  }

  private rest(): void {
    this.node.setVisible(this.isShown);
    this.node.setPosition(this.isShown ? this.showPosition : this.hidePosition);
  }
}
