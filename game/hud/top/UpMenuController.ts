import { type AlignmentRule, MoveTo, type Node, ScaleTo, Spawn } from '#engine';
import type { PaddingLike } from '../../core/geometry';
import { padding } from '../../core/geometry';
import { ComponentUtils } from '../../scenes/components/ComponentUtils';
import { ScriptComponent } from '../../scenes/components/ScriptComponent';
import { resolveOptions } from '../../scenes/prefabs/references';
import { WindowComponent } from '../../scenes/windows/WindowComponent';
import { forMode } from '../../ui/layout/forMode';
import { vandrel } from '../../vandrel';
import { ControlButtonsComponent } from './ControlButtonsComponent';

declare module '../../scenes/focus/HudControls' {
  interface Controls {
    ControlButtonsView: true;
  }
}

/** Lists hold one value for each layout mode. */
interface UpMenuStyles {
  scale: readonly number[];
  mobileScale?: readonly number[];
  /** Between the menu bar and the buttons. */
  margin: number;
  padding: readonly PaddingLike[];
  menuBar: AlignmentRule;
  controlButtons: AlignmentRule & {
    scale: readonly number[];
    /** Where they stand in the upright game scene of games whose menu bar takes the whole width there. */
    outsideMenu?: AlignmentRule & { scale: number };
  };
}

const GLIDE_SECONDS = 0.15;

/** Lays out the top of a scene: menu bar on the left, round buttons on the right, smaller when both don't fit. */
export class UpMenuController extends ScriptComponent<Record<keyof UpMenuStyles, unknown>> {
  declare styles: UpMenuStyles;
  menuBar?: Node | null;
  controlButtons!: Node;
  /** Where `mobileScale` enlarges the area, windows need its room more. */
  private isBesideWindow = false;
  /** At the last resize the scene has left room for the small area only. */
  private wasResizedBesideWindow = false;

  override onCreate(): void {
    this.styles = resolveOptions(this.options, this.context);
  }

  override onAttach(): void {
    const { node } = this;
    // What a focus keeps of it stays bright over that focus's windows; the rest moves out.
    node.setLocalZOrder(WindowComponent.WINDOWS_ZORDER + 1);
    this.menuBar = node.getChildByName('menuBar');
    this.controlButtons = node.getChildByName('controlButtons')!;
    const { eventBus, focusManager } = vandrel;
    eventBus.on('mapEvent', () => this.refreshControls(), node);
    eventBus.on('openWindow', () => this.followWindows(), node);
    // Not as soon as the window has gone: the buttons return after this, and what the window gave has landed.
    focusManager.on('changeFocus', () => this.followWindows(), node);
  }

  hasMenuBar(): boolean {
    const { environment } = vandrel;
    return !environment.isAtlasAnalyzerScene() && !environment.isComicsScene();
  }

  /** What others keep clear of. */
  listNodes(): Node[] {
    return this.menuBar ? [this.menuBar, this.controlButtons] : [this.controlButtons];
  }

  getMenuBar(): Node | undefined {
    return this.menuBar ?? undefined;
  }

  getControlButtonsComponent(): ControlButtonsComponent | undefined {
    return ComponentUtils.findComponent(this.controlButtons, ControlButtonsComponent);
  }

  getControlButtons(): readonly Node[] {
    return this.getControlButtonsComponent()?.getButtons() ?? [];
  }

  refreshControls(): void {
    this.getControlButtonsComponent()?.refresh();
  }

  override onParented(): void {
    this.onResize();
  }

  override onResize(): void {
    this.wasResizedBesideWindow = this.isBesideWindow;
    this.layOut();
  }

  private followWindows(): void {
    const isBesideWindow = vandrel.focusManager.currentWindow() !== undefined;
    if (isBesideWindow === this.isBesideWindow) return;
    this.isBesideWindow = isBesideWindow;
    if (this.wasResizedBesideWindow) vandrel.resolution.resizeScene();
    else this.glide(() => this.layOut());
  }

  /** What the player sees follows slowly, while windows measure the area as it will be. */
  private glide(change: () => void): void {
    const { node, menuBar, controlButtons } = this;
    const { scale } = node;
    const counters = menuBar?.children ?? [];
    for (const counter of counters) counter.stopAllActions();
    const origins = counters.map((counter) => menuBar!.convertToWorldSpace(counter.getPosition()));
    change();
    const ratio = scale / node.scale;
    if (ratio === 1) return;
    for (const [index, counter] of counters.entries()) {
      const place = counter.getPosition();
      counter.setPosition(menuBar!.convertToNodeSpace(origins[index]!));
      counter.setScale(ratio);
      const glide = new Spawn(new MoveTo(GLIDE_SECONDS, place), new ScaleTo(GLIDE_SECONDS, 1));
      const land = () => {
        counter.setPosition(place);
        counter.setScale(1);
      };
      counter.runAction(glide.setFinalize(land));
    }
    // They come and go with the focus, and already move.
    for (const buttons of controlButtons.children) {
      buttons.setScale(ratio);
      buttons.runAction(new ScaleTo(GLIDE_SECONDS, 1));
    }
  }

  private layOut(): void {
    const { node, styles, menuBar } = this;
    if (vandrel.gameModes.noUpMenu) {
      node.setVisible(false);
      return;
    }
    const { left, right, top } = padding(forMode(styles.padding));
    const width = vandrel.resolution.getSceneSize().width - left - right;
    const scale = this.calcScale(width);
    node.setScale(scale);
    node.setContentSize(width / scale, this.calcHeight());
    node.setAlignment({ x: { align: 'left', dx: left }, y: { align: 'top', dy: -top } });
    menuBar?.setAlignment(styles.menuBar);
    this.updateControlButtons();
  }

  calcScale(width: number): number {
    const { menuBar, controlButtons, styles } = this;
    const isEnlarged = connector.info.isMobile && !this.isBesideWindow;
    const scales = (isEnlarged && styles.mobileScale) || styles.scale;
    const scale = forMode(scales);
    if (!menuBar) return scale;
    const buttons = this.findOutsidePlace() ? 0 : controlButtons.width + styles.margin / scale;
    const needed = menuBar.width * menuBar.scale + buttons;
    return Math.min(scale, width / needed);
  }

  calcHeight(): number {
    const { menuBar, controlButtons } = this;
    return Math.max(controlButtons.height, menuBar ? menuBar.height * menuBar.scale : 0);
  }

  private findOutsidePlace(): UpMenuStyles['controlButtons']['outsideMenu'] {
    const isUprightGame = vandrel.environment.isGameScene() && vandrel.resolution.isVertical();
    return isUprightGame ? this.styles.controlButtons.outsideMenu : undefined;
  }

  updateControlButtons(): void {
    const { node, controlButtons, styles } = this;
    const outside = this.findOutsidePlace();
    const parent = outside ? node.parent! : node;
    if (controlButtons.parent !== parent) {
      controlButtons.replaceParent(parent);
      controlButtons.setLocalZOrder(outside ? node.zIndex : 0);
    }
    controlButtons.setScale(outside?.scale ?? forMode(styles.controlButtons.scale));
    controlButtons.setAlignment(outside ?? styles.controlButtons);
  }
}
