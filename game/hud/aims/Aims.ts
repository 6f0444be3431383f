import {
  type Action,
  AnimateDelta,
  type FrameHandle,
  type Node,
  type Sprite,
  type SpriteFrame,
} from '#engine';
import { throwAsync } from '../../core/errors';
import { toArray } from '../../core/lists';
import type { Timeout } from '../../core/Timeouts';
import type { Flight } from '../../player/rewards/collectAction';
import type { ControlNames } from '../../scenes/focus/HudControls';
import { isNodeOnScene } from '../../ui/layout/fitting';
import type { FontStyle } from '../../ui/styles/fonts';
import { vandrel } from '../../vandrel';
import { createDeltaText } from './deltaText';

export interface AimOptions {
  /** The highest one wins. */
  priority?: number;
  /** HUD controls that are shown while something lands. */
  controls?: ControlNames;
  /** Shows or hides the target itself, in place of `controls`. */
  toggle?: (visible: boolean, silent: boolean) => void;
  /** Milliseconds for which it stays shown after a landing. */
  duration?: number;
  /** While it says no, others are chosen. */
  filter?: () => boolean;
  canBeOffscreen?: boolean;
  treasureBag?: boolean;
  /** The flight brings the target into view. */
  scrollsToTarget?: () => boolean;
  /** Raised above everything while shown. */
  useGlobalZOrder?: boolean;
  /** A flight has landed. */
  animate?: (info: unknown) => void;

  // For the flights of rewards.
  withoutDelta?: boolean;
  noTargetDelta?: boolean;
  flyingAnimation?: number;
  /** The target's own flights, by the kind that they replace. */
  replaceAnimations?: Record<number, (flight: Flight) => Action>;
  flyingUnderShadow?: boolean;
}

export interface Aim extends AimOptions {
  types: string[];
  priority: number;
}

/** A counter, a button or a bag where rewards land. */
export interface TargetNode extends Node {
  aim?: Aim;
}

export interface DeltaOptions {
  /** Tells apart texts that rise from one node on their own. */
  type?: string;
  /** Shown after the text. */
  icon?: Sprite;
  font?: FontStyle;
  /** A picture behind it. */
  bg?: FrameHandle | SpriteFrame;
  x?: number;
  y?: number;
  /** How far it rises, in heights of the text. */
  moveRate?: number;
  /** The new number replaces the one that is still rising. */
  disableSummation?: boolean;
}

type Types = string | readonly string[];

const DEFAULT_TYPE = 'default';
const SHOW_DURATION = 1600;
const HIDE_ANIMATION_DURATION = 200;
const NEEDED_ON_SCENE = 0.3;

/** Knows where each kind of reward lands, and shows that place for as long as something lands there. */
export class Aims {
  /** By type, the best one last. */
  readonly targets: Record<string, TargetNode[]> = {};
  /** The coming end of each shown target, by the node's instance id. */
  readonly timeouts: Record<number, Timeout> = {};
  readonly runningDeltaActions: Record<string, { amount: string; action: Action; content: Node }> = {};
  onceAllHiddenCallback?: () => void;

  // Who is a target

  registerTarget(types: Types, node: TargetNode, options: AimOptions = {}): void {
    const list = [...(toArray(types as string | string[]) ?? [])];
    if (!list.length) throwAsync('no type specified for aim');
    else if (!node) throwAsync('no target specified for aim');
    else if (node.aim) throwAsync('target already registered as an aim');
    else {
      const priority = options.priority ?? 0;
      node.aim = { ...options, types: list, priority };
      for (const type of list) {
        this.targets[type] ??= [];
        const known = this.targets[type];
        let index = known.length;
        while (index > 0 && known[index - 1]!.aim!.priority > priority) index--;
        known.splice(index, 0, node);
      }
      node.addCleaner(() => this.removeTarget(node));
    }
  }

  removeTarget(node: TargetNode): void {
    const { aim } = node;
    if (!aim) return;
    for (const type of aim.types) {
      const index = this.targets[type]?.indexOf(node) ?? -1;
      if (index >= 0) this.targets[type]!.splice(index, 1);
    }
    delete node.aim;
    if (!this.cancelHide(node)) return;
    // Nobody else would hide its control again, nor tell who waits for that.
    if (aim.controls && !aim.toggle) vandrel.focusManager.hideControlsTemporary(aim.controls);
    this.checkAllHidden();
  }

  /** A node is its own answer. Without any target of the types it is the treasure bag. */
  getTarget(types: Types | Node, options: { noDefault?: boolean } = {}): TargetNode | undefined {
    if (typeof types === 'object' && !Array.isArray(types)) return types as Node;
    const names = [...toArray(types as string | string[]), ...(options.noDefault ? [] : [DEFAULT_TYPE])];
    for (const name of names) {
      const found = this.chooseTarget(this.targets[name] ?? []);
      if (found) return found;
    }
    return undefined;
  }

  chooseTarget(list: readonly TargetNode[]): TargetNode | undefined {
    for (let i = list.length - 1; i >= 0; i--) {
      const { aim } = list[i]!;
      if (aim && aim.filter?.() !== false && isUsable(list[i]!, aim)) return list[i];
    }
    return undefined;
  }

  // Showing the place

  showTarget(node: TargetNode): void {
    const { aim } = node;
    if (!aim) return;
    if (aim.useGlobalZOrder) node._setGlobalZOrder(true);
    if (aim.toggle) aim.toggle(true, false);
    else if (aim.controls) vandrel.focusManager.showControlsTemporary(aim.controls);
    const wasShown = this.cancelHide(node);
    if (!aim.toggle && !aim.controls && !wasShown) return;
    const hide = () => this.hideTarget(node);
    this.timeouts[node.instanceId] = vandrel.timeouts.setTimeout(hide, aim.duration ?? SHOW_DURATION);
  }

  hideTarget(node: TargetNode): void {
    const { aim } = node;
    delete this.timeouts[node.instanceId];
    this.checkAllHidden();
    if (!aim) return;
    if (aim.useGlobalZOrder) node._setGlobalZOrder(false);
    if (aim.toggle) aim.toggle(false, false);
    else if (aim.controls) vandrel.focusManager.hideControlsTemporary(aim.controls);
  }

  /** Whether it was shown. */
  private cancelHide({ instanceId }: Node): boolean {
    const timeout = this.timeouts[instanceId];
    vandrel.timeouts.clearTimeout(timeout);
    delete this.timeouts[instanceId];
    return timeout !== undefined;
  }

  animateTarget(node: TargetNode, info: unknown): void {
    node.aim?.animate?.(info);
  }

  hasShownTargets(): boolean {
    return Object.keys(this.timeouts).length > 0;
  }
  whenAllHidden(callback: () => void): void {
    this.onceAllHiddenCallback = callback;
    this.checkAllHidden();
  }
  private checkAllHidden(): void {
    const callback = this.onceAllHiddenCallback;
    if (!callback || this.hasShownTargets()) return;
    this.onceAllHiddenCallback = undefined;
    vandrel.timeouts.setTimeout(callback, HIDE_ANIMATION_DURATION);
  }

  /** The scene and all its targets are about to go. */
  clear(): void {
    for (const list of Object.values(this.targets)) {
      for (const node of list) this.cancelHide(node);
      list.length = 0;
    }
    this.onceAllHiddenCallback = undefined;
  }

  // What has come in, as a text that rises

  showDelta(delta: number | string, node: Node | undefined, options: DeltaOptions = {}): void {
    if (!node?.isDisplayed() || node.isCropped()) return;
    const key = `${options.type ?? ''}${node.instanceId}`;
    const running = this.runningDeltaActions[key];
    let shown = delta;
    if (running) {
      running.content.stopAction(running.action);
      if (!options.disableSummation && /^-?\d+$/.test(String(delta))) {
        shown = Number(delta) + (Number.parseInt(running.amount, 10) || 0);
      }
    }
    const amount = typeof shown === 'number' && shown > 0 ? `+${shown}` : String(shown);
    const content = createDeltaText(amount, node, options);
    const rise = content.height * (options.moveRate ?? 0.3);
    const action = new AnimateDelta(0.7, 0.2, 0.2, rise).setFinalize(() => {
      delete this.runningDeltaActions[key];
      content.removeFromParent();
    });
    this.runningDeltaActions[key] = { amount, action, content };
    content.runAction(action);
  }
}

/** In view, or with a way to come into view. */
function isUsable(node: Node, aim: Aim): boolean {
  return Boolean(
    aim.treasureBag ||
      aim.toggle ||
      aim.controls ||
      aim.canBeOffscreen ||
      aim.scrollsToTarget?.() ||
      isNodeOnScene(node, NEEDED_ON_SCENE, NEEDED_ON_SCENE),
  );
}
