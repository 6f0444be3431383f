import {
  type Action,
  easeBackIn,
  easeBackOut,
  FadeIn,
  FadeOut,
  Hide,
  MoveTo,
  type Node,
  type Point,
  ScaleTo,
  Sequence,
  Show,
  Spawn,
} from '#engine';
import { ComponentMap } from '../../media/ComponentMap';
import type { ControlName } from '../../scenes/focus/HudControls';
import { vandrel } from '../../vandrel';
import { HORIZONTAL, type Scaled, VERTICAL } from '../layout/fitting';

export interface HidingOptions {
  /** `UI.VERTICAL`, `UI.HORIZONTAL` or one of `DIR`, or their name. */
  direction?: number | string;
  /** How far its motions overshoot. */
  easingRate?: number;
  /** The focus control that shows and hides it. */
  control?: ControlName;
  /** True, or the kinds of scene in which it is hidden. */
  hiddenByDefault?: boolean | string | readonly string[];
}

/** What the component reads from the node that it hides, and sets on it. */
export interface HidingTarget extends Node, Scaled {
  avoidNode?: string;
  onShow?(silent?: boolean): void;
  onHide?(silent?: boolean): void;
  /** These replace the component's own motion. */
  showAnimation?(silent?: boolean): void;
  hideAnimation?(silent?: boolean): void;
  onSizeChanged?: () => void;
  onPositionChanged?: () => void;
}

const DIR = { AUTO: 2, NONE: 3, INSTANT: 4 } as const;
const MOVE_IN_SECONDS = 0.4;
const AWAY_SECONDS = 0.15;
const SMALL = 0.6;

/**
 * Moves a control out over the nearest edge of the screen while the focus does not want it, and back. It sits on a
 * wrapper whose only child is the control.
 */
export class HidingComponent {
  static DIR = DIR;

  options: HidingOptions;
  context: object;
  node!: HidingTarget;
  target!: HidingTarget;
  direction!: number;
  easingRate?: number;
  control?: ControlName;
  hiddenByDefault?: HidingOptions['hiddenByDefault'];
  isShown = false;
  animating?: Action;

  constructor(options: HidingOptions = {}, context: object = {}) {
    this.options = options;
    this.context = context;
    this.onCreate();
  }

  static isNodeShown(node: Node): boolean {
    return ComponentMap.get(node, HidingComponent)?.isShown ?? true;
  }

  static resolveDirection(value?: number | string): number {
    if (value === undefined || value === null) return DIR.AUTO;
    if (typeof value === 'number') return value;
    if (value === 'VERTICAL') return VERTICAL;
    return value === 'HORIZONTAL' ? HORIZONTAL : DIR[value as keyof typeof DIR];
  }

  onCreate(): void {
    this.direction = HidingComponent.resolveDirection(this.resolve('direction'));
    this.easingRate = this.resolve('easingRate');
    this.control = this.resolve('control');
    this.hiddenByDefault = this.resolve('hiddenByDefault');
  }

  onAttach(): void {
    const { node } = this;
    const target = node.children[0] as HidingTarget;
    this.target = target;
    const { AlignmentComponent } = vandrel;
    const alignment = ComponentMap.detach(target, AlignmentComponent);
    if (alignment?.alignment && !ComponentMap.get(node, AlignmentComponent)) {
      node.setAlignment(alignment.alignment);
    }
    if (!node.getLocalZOrder()) node.setLocalZOrder(target.getLocalZOrder());
    node.setAnchorPoint(target.getAnchorPoint());
    if (target.avoidNode) {
      node.avoidNode = target.avoidNode;
      target.avoidNode = undefined;
    }
    target.setVisible(false);
    const onResize = node.createListener(() => this.onResize());
    target.onSizeChanged = onResize;
    target.onPositionChanged = onResize;
    this.onResize();
    if (!this.control) return;
    const toggle = node.createListener((visible: boolean, silent?: boolean) => this.toggle(visible, silent));
    vandrel.focusManager.registerControl(this.control, toggle, this.hiddenByDefault);
  }

  updateSize(): void {
    const { node, target } = this;
    node.setContentSize2(target.width * Math.abs(target.scaleX), target.height * Math.abs(target.scaleY));
  }

  onResize(): void {
    const { node, target } = this;
    this.updateSize();
    if (node.parent) node.doAlignment();
    target.setPosition(this.isShown ? this.getOriginalPosition() : this.calcHidePosition());
    target.setVisible(this.isShown);
    this.updateHiddenByDefault();
  }

  updateHiddenByDefault(): void {
    if (!this.control) return;
    const hiddenByDefault = this.resolve('hiddenByDefault');
    if (hiddenByDefault === this.hiddenByDefault) return;
    this.hiddenByDefault = hiddenByDefault;
    vandrel.focusManager.setHiddenByDefault(this.control, hiddenByDefault);
  }

  getOriginalPosition(): Point {
    return { x: this.node.width / 2, y: this.node.height / 2 };
  }

  /** Its mirror image behind the edge over which it leaves. */
  calcHidePosition(): Point {
    const { node, direction } = this;
    if (direction === DIR.NONE || direction === DIR.INSTANT || !node.parent)
      return this.getOriginalPosition();
    const width = node.width * node.scaleX;
    const height = node.height * node.scaleY;
    const anchor = node.convertToWorldSpace({ x: node.width * node.anchorX, y: node.height * node.anchorY });
    const screen = vandrel.resolution.getBgSize();
    const toCentre = { x: width * (0.5 - node.anchorX), y: height * (0.5 - node.anchorY) };
    const centre = { x: anchor.x + toCentre.x, y: anchor.y + toCentre.y };
    if (this.hidesVertically()) {
      centre.y = (anchor.y > screen.height / 2 ? 2 * screen.height : 0) - centre.y;
    } else {
      centre.x = (anchor.x > screen.width / 2 ? 2 * screen.width : 0) - centre.x;
    }
    return node.convertToNodeSpace({ x: centre.x - toCentre.x, y: centre.y - toCentre.y });
  }

  toggle(visible: boolean, silent?: boolean): void {
    if (visible) this.show(silent);
    else this.hide(silent);
  }

  show(silent?: boolean): void {
    if (this.isShown) return;
    this.isShown = true;
    const { target } = this;
    target.onShow?.(silent);
    vandrel.scenes.onAvoidNodeVisibilityChanged();
    if (target.showAnimation) {
      target.showAnimation(silent);
      return;
    }
    this.stopAnimation();
    if (this.direction === DIR.INSTANT) target.setVisible(true);
    else if (this.direction === DIR.NONE) this.animationShow(silent);
    else this.moveIn(silent);
  }

  hide(silent?: boolean): void {
    if (!this.isShown) return;
    this.isShown = false;
    const { target } = this;
    target.onHide?.(silent);
    vandrel.scenes.onAvoidNodeVisibilityChanged();
    if (target.hideAnimation) {
      target.hideAnimation(silent);
      return;
    }
    this.stopAnimation();
    if (this.direction === DIR.INSTANT) target.setVisible(false);
    else if (this.direction === DIR.NONE) this.animationHide(silent);
    else this.moveOut(silent);
  }

  animationShow(silent?: boolean): void {
    const { target } = this;
    const scale = target.baseScale || 1;
    const end = () => this.rest(true);
    if (silent) {
      end();
      return;
    }
    target.setScale(SMALL * scale);
    target.setOpacity(0);
    const grow = new ScaleTo(AWAY_SECONDS, scale).easing(easeBackOut(this.easingRate));
    const pop = new Sequence(new Show(), new Spawn(grow, new FadeIn(AWAY_SECONDS)));
    this.animating = target.runAction(pop.setFinalize(end));
  }

  animationHide(silent?: boolean): void {
    const end = () => this.rest(false);
    if (silent) {
      end();
      return;
    }
    const shrink = new ScaleTo(AWAY_SECONDS, SMALL).easing(easeBackIn(this.easingRate));
    this.animating = this.target.runAction(new Spawn(shrink, new FadeOut(AWAY_SECONDS)).setFinalize(end));
  }

  private moveIn(silent?: boolean): void {
    const { target } = this;
    const end = () => {
      target.setVisible(true);
      target.setPosition(this.getOriginalPosition());
    };
    if (silent) {
      end();
      return;
    }
    target.setPosition(this.calcHidePosition());
    const move = new MoveTo(MOVE_IN_SECONDS, this.getOriginalPosition()).easing(easeBackOut(this.easingRate));
    this.animating = target.runAction(new Sequence(new Show(), move).setFinalize(end));
  }

  private moveOut(silent?: boolean): void {
    const { target } = this;
    const place = this.calcHidePosition();
    if (silent) {
      target.setPosition(place);
      target.setVisible(false);
      return;
    }
    const move = new MoveTo(AWAY_SECONDS, place).easing(easeBackIn(this.easingRate));
    this.animating = target.runAction(new Sequence(move, new Hide()));
  }

  /** Full size and opacity also while hidden: whoever measures the control then sees it as it will be. */
  private rest(visible: boolean): void {
    const { target } = this;
    target.setVisible(visible);
    target.setOpacity(255);
    target.setScale(target.baseScale || 1);
  }

  private stopAnimation(): void {
    const { animating } = this;
    this.animating = undefined;
    if (animating && !animating.isDone()) this.target.stopAction(animating);
  }

  private hidesVertically(): boolean {
    if (this.direction !== DIR.AUTO) return this.direction === VERTICAL;
    const { x, y, width, height } = this.node.getBoundingBox();
    const screen = vandrel.resolution.getBgSize();
    const aside = Math.max(0, Math.min(x, screen.width - x - width));
    const above = Math.max(0, Math.min(y, screen.height - y - height));
    return aside > above;
  }

  private resolve<K extends keyof HidingOptions>(option: K): HidingOptions[K] {
    return vandrel.PrefabBuilder.resolveProperty(this.options[option], this.context) as HidingOptions[K];
  }
}
