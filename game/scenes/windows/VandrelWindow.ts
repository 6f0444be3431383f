/*
 * Carries a class-based window from construction to closing. The constructor asks the subclass
 * what to load and attaches a WindowComponent, through which the window later closes. Once the
 * content is handed over, the window is built; showing it then starts its title, persons and
 * effects, and brings in the controls after a delay. Each showing first resets those controls, the
 * pending action and the listener for touches beside the frame, so that nothing from an earlier
 * showing remains. The styles decide how the window moves in and out.
 */
import {
  type Action,
  CallFunc,
  DelayTime,
  easeOut,
  FadeIn,
  FadeOut,
  Hide,
  type Node,
  type Rect,
  rectContains,
  Sequence,
  Show,
} from '#engine';
import { bundles } from '../../bundles/catalogue';
import type { VirtualResource } from '../../bundles/VirtualResource';
import { type PaddingLike, padding, rectSubPadding } from '../../core/geometry';
import { unique } from '../../core/lists';
import { ComponentMap } from '../../media/ComponentMap';
import type { PointerTouch } from '../../ui/input/PointerTouch';
import { onClick } from '../../ui/input/pointers';
import { vandrel } from '../../vandrel';
import type { FocusState } from '../focus/FocusManager';
import { BuiltWindow } from './BuiltWindow';
import { CloseRoundButton } from './closeButtons';
import { TapToContinue } from './TapToContinue';
import { type LoadTask, WindowComponent, type WindowOptions } from './WindowComponent';
import { bySide, type Persons } from './WindowPersons';
import { finishMovement, WINDOW_ANIMATIONS, type WindowAnimation } from './windowAnimations';
import type { WindowParams } from './windowParams';
import { WINDOW_STYLE } from './windowStyles';

const APPEAR_SECONDS = 0.4;
const APPEAR_EASING = 1.2;
const VANISH_SECONDS = 0.3;
/** Footer after close control. */
const FOOTER_DELAY_SECONDS = 0.5;
const SECOND_TAP_MS = 350;

/**
 * The base of the windows that are written as classes. A subclass says what it needs (`listBundles`, `getPerson` …) and
 * in `onWindowLoaded` hands over its content. The type parameter lists what the window is opened with.
 */
export class VandrelWindow<Args extends unknown[] = unknown[]> extends BuiltWindow {
  _windowArgs: Args;
  _listedBundles!: readonly string[];
  notLoaded?: boolean;
  closed?: boolean;
  focusState?: FocusState;
  /** Set by subclasses: shown and hidden together with the close control. */
  homeButton?: Node;
  private touchesInShadow?: { remove(): void };
  private pendingControl?: Action;

  constructor(...args: Args) {
    super();
    this._windowArgs = args;
    // The first opening argument doubles as the component's options, so a subclass whose first
    // argument is something else must mind the names of its fields.
    const component = new WindowComponent(
      this._composeBundles(...args),
      this.getLoadingTasks(...args),
      args[0] as WindowOptions | undefined,
      this.listLazyUrls(...args),
    );
    ComponentMap.attach(this as Node, component);
  }

  // What a subclass may say: asked while it is constructed, so before it has any members

  listBundles(..._args: Args): readonly string[] {
    return [];
  }
  listLazyUrls(..._args: Args): readonly VirtualResource[] {
    return [];
  }
  getLoadingTasks(..._args: Args): readonly LoadTask[] {
    return [];
  }

  _composeBundles(...args: Args): string[] {
    // Kept apart from the full list, because only the bundles the subclass names itself are
    // searched for injected persons.
    this._listedBundles = this.listBundles(...args);
    const ofSkins = vandrel.skins.getBundles() ?? [];
    const all = [...this._listedBundles, ...ofSkins, 'windows', ...this.getPersonBundles()];
    // Duplicates are dropped, and so are names the catalogue does not know.
    return unique(all).filter((name) => name in bundles);
  }

  getPersonBundles(): string[] {
    const { left, right } = bySide(this.getPerson());
    return [left, right].flatMap((person) => {
      const role = typeof person === 'string' ? person : person?.role;
      // A side without a person, an unknown role or a role without a bundle adds nothing to the
      // list.
      return (role && vandrel.persons.getRole(role)?.bundle) || [];
    });
  }

  /** A bundle may bring its own characters. */
  _findInjectedPersons(): Persons | undefined {
    // The first listed bundle that brings at least one person decides. Its other side may stay
    // empty and is not filled from a later bundle.
    for (const name of this._listedBundles) {
      const { personLeft, personRight } = bundles[name]?.jsons ?? {};
      if (!personLeft && !personRight) continue;
      return {
        left: personLeft && { json: personLeft },
        right: personRight && { json: personRight },
      };
    }
    return undefined;
  }

  protected override findPersons(): Persons | undefined {
    // Injected persons replace those of getPerson as a whole; the two are not mixed by side.
    return this._findInjectedPersons() ?? this.getPerson();
  }

  // Life

  /** Subclasses get what the window was opened with, and hand the base what it is to be built of. */
  onWindowLoaded(...args: Args | [params: WindowParams]): void {
    // The base takes the first argument for the window's parameters. A subclass opened with
    // anything else must therefore override this method and call it with real parameters.
    this.buildWindow(args[0] as WindowParams);
    ComponentMap.get(this as Node, WindowComponent)!.attachSoundEffects();
    vandrel.effects.fire('ui.window.open', this);
  }

  override close(): void {
    ComponentMap.get(this as Node, WindowComponent)!.closeWindow();
  }

  onClose(): void {}

  onShow(): void {
    const { params, windowTitle } = this;
    if (!params.customTitle) windowTitle?.show();
    this.shareCheckBox?.updateState();
    this.fireworks?.start();
    this.persons?.showUp();
    this.windowOffer?.show();
    this.hideBeforeDelayedShowUp();
    // The flag holds for one showing: this time the controls stay hidden until delayedShowUp is
    // called from elsewhere, and the next showing brings them by itself.
    if (params.closeButtonManual) params.closeButtonManual = false;
    else this.delayedShowUp();
    if (params.showSound) vandrel.effects.fire('ui.window.show', this);
  }

  onHide(): void {
    this.fireworks?.stop();
    this.windowOffer?.hide(true);
  }

  setTitle(text: string): void {
    this.windowTitle?.setTitle(text);
  }

  // What comes a little later than the window

  hideBeforeDelayedShowUp(): void {
    for (const node of [this.homeButton, this.windowFooter]) {
      if (!node) continue;
      node.stopAllActions();
      node.setVisible(false);
      node.setOpacity(0);
      // Lets the later fade reach the children as well, not just the node itself.
      node.setCascadeOpacityEnabledRecursively();
    }
    // An action left from an earlier showing would bring the close control too soon.
    if (this.pendingControl) this.stopAction(this.pendingControl);
    this.closeButton?.hide(true);
    this.touchesInShadow?.remove();
    this.touchesInShadow = undefined;
  }

  /**
   * Expects hideBeforeDelayedShowUp to have run. With a delay of 1 second the home button and the
   * close control come after 1 second and the footer after 1.5. Without a close control, touches
   * beside the window are not listened for either.
   */
  delayedShowUp(): void {
    const { closeButton, params } = this;
    const delay = params.closeButtonDelay as number;
    appear(this.homeButton, delay);
    appear(this.windowFooter, delay + FOOTER_DELAY_SECONDS);
    if (!closeButton) return;
    const showControl = () => {
      closeButton.show();
      if (!params.notCloseByTouchInShadow) this.enableTouchInShadow();
    };
    // Without a delay the control shows within this very call, not a frame later.
    if (!delay) showControl();
    else this.pendingControl = this.runAction(new Sequence(new DelayTime(delay), new CallFunc(showControl)));
  }

  hideComponents(): void {
    this.window.stopAllActions();
    // Another kind of close control is not hidden by this line.
    if (this.closeButton instanceof CloseRoundButton) this.closeButton.hide();
    for (const node of [this.tapToContinue, this.homeButton, this.windowFooter]) {
      node?.stopAllActions();
      node?.runAction(new Sequence(new FadeOut(VANISH_SECONDS), new Hide()));
    }
    if (!this.withBg) this.windowTitle?.hide();
    this.decors?.hideAll();
    for (const child of this.content.children) (child as Node & { hide?(): void }).hide?.();
  }

  // Closing by a touch beside the window

  enableTouchInShadow(): void {
    const { timeouts } = vandrel;
    // The second of two quick taps on whatever has opened the window would close it again.
    const from = timeouts.getTime() + SECOND_TAP_MS;
    // The waiting time counts from when the close control appears, not from the opening: enabled
    // at 10000, it lets touches through from 10350 on.
    this.touchesInShadow = onClick(this as Node, () => this.onTouchInShadow(), {
      interactiveScale: false,
      filter: (touch) => timeouts.getTime() >= from && !this.isTouchInside(touch),
    });
  }

  private isTouchInside(touch: PointerTouch): boolean {
    // Without a frame, or with a text to tap as the close control, no place counts as inside, so a
    // tap on the content closes too.
    if (!this.withBg || this.closeButton instanceof TapToContinue) return false;
    const frame = this.window.getGlobalBoundingBox();
    // Start and end are both tested, so a finger that slides out of the frame, or into it, does
    // not close the window.
    return [touch.getStartLocation(), touch.getLocation()].some((point) => rectContains(frame, point));
  }

  onTouchInShadow(): void {
    vandrel.effects.fire('ui.button.haptic', this);
    this.close();
  }

  /** What a speech bubble beside the window may not cover. */
  getMinimalDialogueRects(): Rect[] {
    // The title has a padding of its own; what remains of the entry is the padding of the frame.
    // The title's box is added only if there is a title.
    const { Title, ...frame } = this.styles.BoundingBoxPadding;
    const shrink = (node: Node, by: PaddingLike) => rectSubPadding(node.getSceneBoundingBox()!, padding(by));
    const rects = [shrink(this.window, frame)];
    if (this.windowTitle) rects.push(shrink(this.windowTitle, Title));
    return rects;
  }

  // Movement

  chooseAnimation(): WindowAnimation | undefined {
    // The styles may not be set yet, hence the common ones as a fallback.
    const { windowShowUpAnimation: choice } = this.styles ?? WINDOW_STYLE;
    if (!choice || !this.window) return undefined;
    // A window without a background moves in the default way, unless its style forces the named
    // one.
    return WINDOW_ANIMATIONS[this.bg || choice.force ? choice.name : 'default'];
  }

  popUpAnimation(): void {
    const finish = () => this.onPopUpAnimationFinished();
    const animation = this.chooseAnimation();
    // A window that does not move still reports its end, so subclasses can rely on
    // onPopUpAnimationFinished in both cases.
    if (!animation) {
      finish();
      return;
    }
    // An earlier movement of the frame is brought to its end before the new one begins.
    finishMovement(this.window);
    animation.open.call(this, finish);
  }

  onPopUpAnimationFinished(): void {}

  /** Over another window it vanishes at once. */
  closeAnimation(done: () => void): void {
    vandrel.effects.fire('ui.window.close', this);
    const animation = this.chooseAnimation();
    const isForced = this.styles?.windowShowUpAnimation?.force;
    const isLast = vandrel.focusManager.listWindows().length <= 1;
    // With two windows listed, an unforced one calls done at once; the last one plays its movement
    // and passes done on to it. The sound above is fired either way.
    if (animation && (isLast || isForced)) animation.close.call(this, done);
    else done();
  }
}

/**
 * The node should already be hidden with opacity 0. Show comes right before the fade, since a
 * hidden node would fade in unseen. A missing node is skipped.
 */
function appear(node: Node | undefined, delaySeconds: number): void {
  const fade = new FadeIn(APPEAR_SECONDS).easing(easeOut(APPEAR_EASING));
  node?.runAction(new Sequence(new DelayTime(delaySeconds), new Show(), fade));
}
