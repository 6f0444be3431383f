import { Node, type Rect, Sprite } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import type { Timeout } from '../../core/Timeouts';
import { calcIntersection } from '../../hud/persons/dialoguePlaces';
import { type DialoguePosition, MinimalDialogue } from '../../hud/persons/MinimalDialogue';
import { getRunningScene } from '../../media/runningScene';
import { PointerView } from '../../scenes/stage/PointerView';
import { TapToContinue } from '../../scenes/windows/TapToContinue';
import { WindowComponent } from '../../scenes/windows/WindowComponent';
import { applyHover, onClick } from '../../ui/input/pointers';
import { rectsIntersection } from '../../ui/layout/placement';
import { defineStyles } from '../../ui/styles/styles';
import { vandrel } from '../../vandrel';
import { FingerView } from '../finger/FingerView';
import {
  type ForceConfig,
  type ForceElement,
  type ForceFinger,
  type ForceOptions,
  NO_ELEMENT,
} from './ForceConfig';
import { TextHighlightValidation } from './TextHighlightValidation';

const STYLE = defineStyles('ForceView', {
  skipButton: { x: { align: 'right', dx: 0 }, y: { align: 'top', dy: -50 } },
  tapToContinue: { x: { align: 'center' }, y: { align: 'bottom', dy: 40 } },
} as const);

/** Just above the shadow. */
const ABOVE_WINDOWS = 9;
const WATCH_MS = 5000;
/** Before the speech box shows, an element that has moved further than its own pulse is looked for again. */
const LATE_SECONDS = 0.45;
const LATE_WAY = 60;
/** The first may come before the bar has begun to move. */
const LATE_LOOKS = 4;

/** A forced step: the scene darkens, and one thing stays bright and takes input while the hero explains it. */
export class ForceView extends Node {
  static readonly NO_ELEMENT = NO_ELEMENT;

  readonly focusState = vandrel.focusManager.getState();
  readonly focus = this.focusState.focus;
  readonly element?: Node;
  readonly actives: Node[];
  readonly highlights: Node[];
  readonly text: string;
  readonly saveInLocation?: boolean;
  id?: number;
  finger?: FingerView;
  pointer?: PointerView;
  dialogue?: MinimalDialogue;
  clickArea?: Node;
  tapToContinue?: TapToContinue;
  skipButton?: Node;
  watchElementInterval?: Timeout;
  /** Its own copy: `pointFingerAt` changes it. */
  forceConfig: ForceConfig;
  /** What it has lifted itself: a node that stood above the shadow before stays there. */
  private lifted: Node[] = [];
  /** Only the darkness is left of it. */
  private areHintsHidden = false;
  private isSilent = false;
  /** The layout has changed while another focus was on top. */
  private isLayoutStale = false;

  constructor(
    element: ForceElement,
    readonly force: ForceConfig,
    private readonly options: ForceOptions = {},
  ) {
    super();
    const { focusManager, eventBus, toolbar, config } = vandrel;
    this.forceConfig = force;
    this.id = force.id;
    this.saveInLocation = force.saveInLocation;
    this.element = element === NO_ELEMENT ? undefined : element;
    this.actives = [...(options.actives ?? []), ...(this.element ? [this.element] : [])];
    this.highlights = [...(options.highlights ?? []), ...this.listBrightActives()];
    this.setAnchorPoint(0.5, 0.5);
    this.onResize();
    getRunningScene()!.addChild(this, WindowComponent.WINDOWS_ZORDER + ABOVE_WINDOWS);
    if (force.controls) focusManager.showControlsWhileFocused(force.controls, true);

    this.text =
      typeof force.text === 'function' ? force.text(force, this.element) : Messages.get(force.text ?? '');
    if (this.text) console.log(`Force: ${this.text}`);
    TextHighlightValidation.check(this.text);
    if (options.onSkip && config.debugMode) this.createSkipButton(options.onSkip);
    focusManager.setEventNodes(this.actives);
    toolbar.freezeUpdates();
    this.addCleaner(() => {
      this.backNodesFromForce();
      toolbar.unfreezeUpdates();
    });
    this.createFinger();
    if (this.element && force.pointer) this.createPointer(this.element);
    this.armTimers();
    this.createDialogue();
    this.followLateElement();
    this.darken();
    // An earlier listener of the same change may have closed it.
    focusManager.on('changeFocus', this.createListener(this.onChangeFocus), this);
    eventBus.on('openWindow', () => this.onOpenWindow(), this);
  }

  private armTimers(): void {
    const { timeouts } = vandrel;
    const { element } = this;
    const { closeByTouchInShadow = !element, disableFallbackTimeout, timeout } = this.force;
    if (closeByTouchInShadow) {
      const delayMs = closeByTouchInShadow === true ? 0 : closeByTouchInShadow.delay;
      const arming = timeouts.setTimeout(() => this.addCloseByTouchInShadow(), delayMs);
      this.addCleaner(() => timeouts.clearTimeout(arming));
    }
    if (!element || disableFallbackTimeout) return;
    const watch = () => {
      // Under another focus a control is hidden as a matter of course.
      const isGone = !element.running || (this.hasFocus() && !element.isDisplayed());
      if (timeout || isGone) this.giveUp();
    };
    this.watchElementInterval = timeouts.setInterval(watch, timeout ?? WATCH_MS);
    this.addCleaner(() => timeouts.clearInterval(this.watchElementInterval));
  }

  private giveUp(): void {
    if (vandrel.forces.getRunningForce() === this) vandrel.forces.closeRunningForce();
    else {
      this.id = undefined;
      this.close();
    }
  }

  /** Alone, it leaves the force to be shown again: `forces.closeRunningForce` also remembers it. */
  close(): void {
    const { shadow, focusManager } = vandrel;
    if (this.force.shadow !== false) {
      shadow.moveDown();
      if (!focusManager.currentWindow()) shadow.hide(true);
    }
    this.removeMarks();
    this.removeFromParent();
  }

  /** The darkness and what is bright in it stay, for a tutorial whose next step follows. */
  hideForceHints(): void {
    this.areHintsHidden = true;
    this.dialogue?.remove();
    this.dialogue = undefined;
    this.tapToContinue?.removeFromParent();
    this.tapToContinue = undefined;
    this.removeMarks();
  }

  private removeMarks(): void {
    if (this.pointer) PointerView.remove(this.pointer);
    FingerView.remove(this.finger);
    this.pointer = undefined;
    this.finger = undefined;
    this.focusState.eventNodes = [];
  }

  // Darkness

  private darken(): void {
    const { shadow } = this.force;
    if (shadow === false) return;
    this.upNodesForForce();
    vandrel.shadow.show(shadow ? shadow.delay : true);
    vandrel.shadow.moveUp();
  }

  upNodesForForce(): void {
    for (const node of this.highlights) {
      if (node._globalZOrder) continue;
      node._setGlobalZOrder(true);
      this.lifted.push(node);
    }
  }

  backNodesFromForce(): void {
    for (const node of this.lifted.splice(0)) node._setGlobalZOrder(false);
  }

  // Focus and input

  private hasFocus(): boolean {
    return vandrel.focusManager.getState() === this.focusState;
  }

  onChangeFocus(): void {
    const { focusManager, tutorial } = vandrel;
    // Somebody has taken the screen from it. A tutorial sees to its own forces.
    if (!focusManager.stack.includes(this.focusState) && !tutorial.isActive()) {
      this.close();
      return;
    }
    if (this.force.persistent && focusManager.focus === 'dragging') return;
    const hasFocus = this.hasFocus();
    this.clickArea?.setVisible(hasFocus);
    if (!hasFocus) {
      this.dialogue?.hide();
      this.stopFinger();
      return;
    }
    this.darken();
    if (this.areHintsHidden) return;
    focusManager.setEventNodes(this.actives);
    if (this.isLayoutStale) this.rebuildHints();
    this.setSilent(this.isSilent);
  }

  /** A window that comes in between must lie neither in the dark nor under what is lifted. */
  private onOpenWindow(): void {
    if (this.hasFocus() || this.force.shadow === false) return;
    this.backNodesFromForce();
    vandrel.shadow.moveDown();
  }

  addActive(node: Node): void {
    this.actives.push(node);
    if (this.hasFocus()) vandrel.focusManager.setEventNodes(this.actives);
  }

  addCloseByTouchInShadow(): void {
    const area = Object.assign(new Node(), { alwaysOn: true, name: 'ForceShadow' });
    this.clickArea = area;
    area.setContentSize(this.getContentSize());
    area.setVisible(this.hasFocus());
    this.addChild(area, -1);
    onClick(area, () => this.touchInShadow(), { interactiveScale: false, effect: 'ui.dialogue.next' });
    const { okButton, tapToContinue } = this.force;
    if (!this.element && !okButton && tapToContinue !== false) this.createTapToContinue();
  }

  touchInShadow(): void {
    vandrel.forces.closeRunningForce();
    vandrel.tutorial.trigger('touchInShadow');
  }

  createSkipButton(onSkip: () => void): void {
    const button = new Sprite(bundles.dialogues!.frames.skip_button_png);
    this.skipButton = button;
    this.addChild(button, 2);
    button.setAlignment(STYLE.skipButton);
    applyHover(button);
    onClick(button, onSkip);
    this.actives.push(button);
  }

  // Layout

  onResize(): void {
    this.setContentSize(vandrel.resolution.getSceneSize());
    this.setPosition(this.width / 2, this.height / 2);
    this.clickArea?.setContentSize(this.getContentSize());
  }

  /** In the next frame: the scene's own components place their views after its children have heard of the change. */
  onAfterResize(): void {
    this.isLayoutStale = true;
    this.dialogue?.hide(undefined, true);
    this.scheduleOnce(() => {
      if (this.isLayoutStale && this.hasFocus() && !this.areHintsHidden) this.rebuildHints();
    });
  }

  private rebuildHints(): void {
    this.isLayoutStale = false;
    this.createFinger();
    this.createDialogue();
    this.setSilent(this.isSilent);
    this.updateTapToContinue();
  }

  private listBrightActives(): Node[] {
    return this.options.highlightActives === false ? [] : this.actives;
  }

  /** On a slow phone a bar may still be on its way in, and would end under the speech box. */
  private followLateElement(before = this.element?.getSceneBoundingBox(), looks = LATE_LOOKS): void {
    if (!before || !looks) return;
    this.scheduleOnce(() => {
      const now = this.element!.getSceneBoundingBox();
      const way = now ? Math.abs(now.x - before.x) + Math.abs(now.y - before.y) : 0;
      const isElsewhere = way > LATE_WAY && this.hasFocus() && !this.areHintsHidden;
      if (isElsewhere) this.rebuildHints();
      this.followLateElement(isElsewhere ? now : before, looks - 1);
    }, LATE_SECONDS);
  }

  /** What the speech box must not cover. */
  listRects(importantNodes = this.options.importantNodes ?? []): Rect[] {
    const { finger, pointer } = this;
    const hand = FingerView.isRunning(finger) ? finger.getOverlapNode() : undefined;
    return listBoxes([...importantNodes, pointer, hand, ...this.listBrightActives()]);
  }

  // Hints

  /** Whatever the layout, it leaves free what the hero speaks of. */
  createDialogue(): void {
    if (!this.text) return;
    const { position } = this.force;
    const { importantNodes = [] } = this.options;
    const rects = this.listRects();
    const own = typeof position === 'function' ? position() : position;
    const important = listBoxes([...importantNodes, this.element]);
    if (own && !calcIntersection(this.addDialogue(rects, own).getSceneBoundingBox()!, important)) return;
    if (!this.addDialogue(rects).temporaryPosition) return;
    // No room between them all: it may cover what is dark.
    const bright = importantNodes.filter((node) => this.highlights.includes(node));
    if (bright.length < importantNodes.length) this.addDialogue(this.listRects(bright));
  }

  private addDialogue(rects: Rect[], position?: DialoguePosition): MinimalDialogue {
    const { person, gravitate, minimal, persistent, okButton } = this.force;
    this.dialogue?.removeFromParent();
    this.dialogue = new MinimalDialogue({
      text: this.text,
      person,
      targetRect: this.element?.getSceneBoundingBox(),
      rects,
      position,
      gravitate,
      delay: minimal?.delay,
      persistent,
      onOk: okButton ? () => this.touchInShadow() : undefined,
    });
    this.addChild(this.dialogue);
    this.dialogue.display();
    return this.dialogue;
  }

  /** Hand and speech box step aside for as long as the player needs their place, whatever focus or layout comes. */
  setSilent(isSilent: boolean): void {
    this.isSilent = isSilent;
    if (isSilent) {
      this.dialogue?.hide();
      this.stopFinger();
    } else if (this.hasFocus()) {
      this.dialogue?.showUp();
      this.resumeFinger();
    }
  }

  createPointer(target: Node): void {
    this.pointer = PointerView.create({ target, direction: this.options.pointerDirection });
    this.highlights.push(this.pointer);
  }

  createTapToContinue(): void {
    this.tapToContinue = new TapToContinue({ text: Messages.get('Window.TapToContinue') });
    this.addChild(this.tapToContinue);
    this.tapToContinue.setAlignment(STYLE.tapToContinue);
    this.updateTapToContinue();
  }

  updateTapToContinue(): void {
    const line = this.tapToContinue;
    if (!line) return;
    const others = [...this.listRects(), ...listBoxes([...this.highlights, this.dialogue])];
    if (rectsIntersection(line.getSceneBoundingBox()!, others)) line.hide(true);
    else if (!line.visible) line.show();
  }

  createFinger(): void {
    if (!this.element || this.forceConfig.finger === false) return;
    const options = this.getFingerOptions();
    const { path, swipe, tap = this.element } = options;
    if (path) this.finger = FingerView.hintDrag(path, options);
    else if (swipe) this.finger = FingerView.hintSwipe(...swipe, options);
    else this.finger = FingerView.hintTap(tap, { repeatDelay: options.delay, ...options });
  }

  private getFingerOptions(): ForceFinger {
    const { finger } = this.forceConfig;
    const options = typeof finger === 'function' ? finger() : finger;
    if (typeof options !== 'object') return {};
    return (vandrel.resolution.isVertical() && options.mobile) || options;
  }

  pointFingerAt(tap: NonNullable<ForceFinger['tap']>): void {
    if (!this.finger) return;
    const options = this.getFingerOptions();
    this.forceConfig = { ...this.forceConfig, finger: { ...options, tap } };
    this.finger.hintTap(tap, this.finger.options ?? { delay: options.delay, repeatDelay: options.delay });
  }

  stopFinger(): void {
    if (FingerView.isRunning(this.finger)) this.finger.stopPlaying();
  }

  resumeFinger(): void {
    if (FingerView.isRunning(this.finger)) this.finger.resumePlaying();
  }
}

function listBoxes(nodes: readonly (Node | undefined)[]): Rect[] {
  return nodes.flatMap((node) => (node?.running && node.getSceneBoundingBox()) || []);
}
