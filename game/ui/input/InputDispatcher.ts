import { hooks } from '#engine';
import { addCleaner } from '../../core/cleaners';
import { EventEmitter, type Subscription } from '../../core/EventEmitter';
import { throwAsync } from '../../core/errors';
import { vandrel } from '../../vandrel';
import { sortHandlers } from './handlerOrder';
import { GetKeyCode, KEY } from './keys';
import type { PointerHandler } from './PointerHandler';
import { type PointerSample, PointerTouch, WheelScroll } from './PointerTouch';
import { getViewportConfig, toSceneLocation } from './pointerCoordinates';

/** The hosts of these desktop stores, where a lost capture does not end a touch. */
const WITHOUT_LOST_CAPTURE = ['msix', 'microsoft', 'pcstore'];

interface KeyCombo {
  combo: readonly number[];
  callback: () => void;
}

const LINE_HEIGHT = 40;
const NONE: readonly PointerHandler[] = [];

interface InputEvents {
  pointerdown: [touch: PointerTouch];
  pointermove: [touch: PointerTouch];
  mousemove: [touch: PointerTouch];
  mousescroll: [scroll: WheelScroll];
  keypressed: [code: number];
  keyreleased: [code: number];
}

/**
 * Takes the pointer, wheel and key events of the page to the pointer handlers of the running scene, the topmost node
 * first. All of it happens inside the event, so the very next frame shows the answer.
 *
 * Who has no node can listen to its events.
 */
export class InputDispatcher extends EventEmitter<InputEvents> {
  static readonly KEY = KEY;
  static readonly GetKeyCode = GetKeyCode;
  static readonly DELTA_MODE_LINE = 1;
  static readonly DELTA_MODE_PAGE = 2;
  /** What the confirming key of the on-screen keyboard says. */
  static readonly KEYBOARD_RETURNTYPE_DEFAULT = 0;
  static readonly KEYBOARD_RETURNTYPE_DONE = 1;
  static readonly KEYBOARD_RETURNTYPE_SEND = 2;
  static readonly KEYBOARD_RETURNTYPE_SEARCH = 3;
  static readonly KEYBOARD_RETURNTYPE_GO = 4;

  activeTouches = new Map<number, PointerTouch>();
  initialized = false;
  element?: HTMLCanvasElement;
  keyPressed = new Set<number>();
  combos: KeyCombo[] = [];
  /** Hears of each touch that ended without anybody having claimed it. */
  onUnhandledTouchListener?: (touch: PointerTouch) => void;
  /** Empty when something changed the order. */
  _sortedHandlers = NONE;
  /** Fingers do not hover. */
  private finePointer?: MediaQueryList;
  /** Asked for once a press, not for each of its moves: the browser lays out the page to tell it. */
  private elementRect?: DOMRect;

  constructor() {
    super();
    const cancel = () => this.endActiveTouches();
    vandrel.gameManager.on('pause', cancel);
    document.addEventListener('visibilitychange', () => {
      if (document.hidden) cancel();
    });
    document.addEventListener('freeze', cancel);
    window.addEventListener('blur', cancel);
    window.addEventListener('resize', cancel);
    this.followOrder();
  }

  /** A new child or another z-order may lie over what was on top. */
  private followOrder(): void {
    const { childAdded, orderChanged } = hooks;
    hooks.childAdded = (parent, child) => {
      this.markHandlersDirty();
      childAdded(parent, child);
    };
    hooks.orderChanged = (node) => {
      this.markHandlersDirty();
      orderChanged(node);
    };
  }

  initialize(canvas: HTMLCanvasElement): void {
    if (this.initialized) return;
    this.initialized = true;
    this.element = canvas;
    this.finePointer = window.matchMedia('(pointer: fine)');
    canvas.style.touchAction = 'none';
    const active = { passive: false };
    canvas.addEventListener('pointerdown', (event) => this.onPointerDown(event), active);
    canvas.addEventListener('pointermove', (event) => this.onPointerMove(event), active);
    canvas.addEventListener('pointerup', (event) => this.onPointerUp(event), active);
    canvas.addEventListener('pointercancel', (event) => this.onPointerCancel(event), active);
    if (!WITHOUT_LOST_CAPTURE.includes(connector.info.source)) {
      canvas.addEventListener('lostpointercapture', (event) => this.onPointerLostCapture(event), active);
    }
    canvas.addEventListener('wheel', (event) => this.onMouseWheel(event), active);
    // A text field keeps its typing to itself by stopping its key-downs on their way up; releases must always arrive.
    document.addEventListener('keydown', (event) => this.dispatchKeyPressed(GetKeyCode(event)));
    document.addEventListener('keyup', (event) => this.dispatchKeyReleased(GetKeyCode(event)), true);
    window.addEventListener('blur', () => this.clearPressed());
  }

  getElementRect(): DOMRect {
    return this.element!.getBoundingClientRect();
  }

  convertPointerEvent({ clientX, clientY, pointerId, timeStamp, button }: PointerEvent): PointerSample {
    if (!this.activeTouches.size) this.elementRect = this.getElementRect();
    const location = toSceneLocation(clientX, clientY, this.elementRect!, getViewportConfig());
    return { pointerId, location, clientX, clientY, timestamp: timeStamp || Date.now(), button };
  }

  onPointerDown(event: PointerEvent): void {
    event.preventDefault();
    const canvas = this.element!;
    canvas.focus({ preventScroll: true });
    const lost = this.activeTouches.get(event.pointerId);
    if (lost) {
      // Its release never came. The new press is dropped: two touches of one finger would confuse every gesture.
      this.activeTouches.delete(event.pointerId);
      this.dispatchTouchCancelled(lost);
      return;
    }
    canvas.setPointerCapture(event.pointerId);
    vandrel.focusManager.settleFreeFocus();
    const touch = new PointerTouch(this.convertPointerEvent(event));
    this.activeTouches.set(event.pointerId, touch);
    for (const listener of (this.bindings.pointerdown ?? []).slice()) {
      (listener as (touch: PointerTouch) => void)(touch);
      if (touch._stopped) return;
    }
    this.dispatchTouchBegan(touch);
  }

  onPointerMove(event: PointerEvent): void {
    event.preventDefault();
    const sample = this.convertPointerEvent(event);
    const touch = this.activeTouches.get(event.pointerId);
    if (touch) {
      touch.update(sample);
      this.dispatchTouchMoved(touch);
    }
    if (this.finePointer?.matches) this.dispatchMouseMove(new PointerTouch(sample));
  }

  onPointerUp(event: PointerEvent): void {
    event.preventDefault();
    const touch = this.activeTouches.get(event.pointerId);
    if (!touch) return;
    touch.update(this.convertPointerEvent(event));
    this.activeTouches.delete(event.pointerId);
    this.dispatchTouchEnded(touch);
  }

  /** Browsers report a cancelled touch at the corner of the page, so it keeps the place where it was last seen. */
  onPointerCancel(event: PointerEvent): void {
    this.onPointerLostCapture(event);
  }

  /** Follows every release too, but then the touch is gone already. */
  onPointerLostCapture({ pointerId }: PointerEvent): void {
    const touch = this.activeTouches.get(pointerId);
    if (!touch) return;
    this.activeTouches.delete(pointerId);
    this.dispatchTouchCancelled(touch);
  }

  onMouseWheel(event: WheelEvent): void {
    event.preventDefault();
    const config = getViewportConfig();
    const location = toSceneLocation(event.clientX, event.clientY, this.getElementRect(), config);
    let unit = 1;
    if (event.deltaMode === InputDispatcher.DELTA_MODE_LINE) unit = LINE_HEIGHT;
    else if (event.deltaMode === InputDispatcher.DELTA_MODE_PAGE) unit = config.viewportHeight;
    const scrollY = (-event.deltaY * unit) / config.scaleY;
    const scrollX = (event.deltaX * unit) / config.scaleX;
    this.dispatchMouseScroll(new WheelScroll(location, scrollY, scrollX));
  }

  dispatchTouchBegan(touch: PointerTouch): void {
    this.iterateHandlers((handler) => handler.handleTouchBegan(touch) && Boolean(handler.swallowEvents));
  }

  dispatchTouchMoved(touch: PointerTouch): void {
    this.trigger('pointermove', touch);
    this.iterateHandlers((handler) => handler.handleTouchMoved(touch));
  }

  dispatchTouchEnded(touch: PointerTouch): void {
    this.iterateHandlers((handler) => handler.handleTouchEnded(touch));
    if (!touch.handler) this.onUnhandledTouchListener?.(touch);
  }

  dispatchTouchCancelled(touch: PointerTouch): void {
    this.iterateHandlers((handler) => handler.handleTouchCancelled(touch));
  }

  dispatchMouseMove(touch: PointerTouch): void {
    this.trigger('mousemove', touch);
    this.iterateHandlers((handler) => handler.processMouseMove(touch));
  }

  dispatchMouseScroll(scroll: WheelScroll): void {
    if (!scroll.getScrollY() && !scroll.getScrollX()) return;
    this.trigger('mousescroll', scroll);
    this.iterateHandlers((handler) => handler.handleMouseScroll(scroll));
  }

  /** Runs one combination at most, the longest: Ctrl+S is not also S. */
  dispatchKeyPressed(code: number): void {
    this.keyPressed.add(code);
    this.combos
      .slice()
      .sort((a, b) => b.combo.length - a.combo.length)
      .find(({ combo }) => combo.every((key) => this.keyPressed.has(key)))
      ?.callback();
    this.trigger('keypressed', code);
  }

  dispatchKeyReleased(code: number): void {
    if (this.keyPressed.delete(code)) this.trigger('keyreleased', code);
  }

  isPressed(code: number): boolean {
    return this.keyPressed.has(code);
  }

  onKeyCombo(combo: readonly number[], callback: () => void, owner?: object): Subscription {
    const entry = { combo, callback };
    this.combos.push(entry);
    const clear = () => {
      this.combos = this.combos.filter((other) => other !== entry);
    };
    addCleaner(owner, clear);
    return { clear };
  }

  /** The release of a key goes to whoever has the focus then, perhaps another page. */
  clearPressed(): void {
    for (const code of this.keyPressed) this.trigger('keyreleased', code);
    this.keyPressed.clear();
  }

  /** Ends all touches without a click. */
  endActiveTouches(): void {
    for (const [pointerId, touch] of this.activeTouches) {
      this.activeTouches.delete(pointerId);
      this.dispatchTouchCancelled(touch);
    }
  }

  markHandlersDirty(): void {
    this._sortedHandlers = NONE;
  }

  getHandlersSortedByZOrder(): readonly PointerHandler[] {
    if (!this._sortedHandlers.length) this._sortedHandlers = sortHandlers(vandrel.pointerManager.handlers);
    return this._sortedHandlers;
  }

  /** Until a visitor gives true. Handlers may come and go meanwhile: new ones take part from the next event on. */
  iterateHandlers(visit: (handler: PointerHandler) => unknown): void {
    for (const handler of this.getHandlersSortedByZOrder()) {
      if (handler.destructed) continue;
      try {
        if (visit(handler) === true) return;
      } catch (error) {
        // One broken view must not keep the end of a touch from all others.
        throwAsync(error, error);
      }
    }
  }
}
