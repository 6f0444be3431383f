import { director, type Node } from '#engine';
import { attempt, attemptStep } from '../../core/callbacks';
import { throwAsync } from '../../core/errors';
import { toArray } from '../../core/lists';
import { ComponentMap } from '../../media/ComponentMap';
import { vandrel } from '../../vandrel';
import type { WindowNode } from '../components/WindowNode';
import { WindowComponent } from '../windows/WindowComponent';
import { type ControlNames, HudControls, listNames } from './HudControls';
import { windowStep } from './windowStep';

type Callback = () => void;
/** Calls `next` once when it is done: a step that never does keeps the screen for good. */
export type FocusStep = (next: Callback) => void;
export type FocusSteps = FocusStep | readonly FocusStep[];

export interface FocusState {
  /** False only while nobody holds the screen. */
  focus: string | false;
  /** Nobody may take the screen from it. */
  important?: boolean;
  /** The HUD controls that are shown meanwhile. */
  controls: string[];
  /** Only they, and what is in them, receive input. */
  eventNodes: Node[];
  window?: WindowNode;
  /** Goes on with the steps when the focuses above are gone. */
  action?: Callback;
  /** Runs once, when there is no window: the `next` of the `windowStep` that opened it. */
  onceNoWindowsListener?: Callback;
}

export interface FocusOptions {
  focus: string;
  action?: FocusSteps;
  actions?: FocusSteps;
  /** On top of the focus that is held now. */
  stack?: boolean;
  important?: boolean;
  filter?: () => unknown;
  /** The HUD controls to show. */
  control?: ControlNames;
  /** Those that are shown now stay. */
  keepControls?: boolean;
}

/** Nodes in a place from which their input would not come through. */
interface InputNode extends Node {
  alwaysOn?: boolean;
  /** Counts in place of the parent. */
  focusParent?: Node;
}

type WindowClass = abstract new (...args: never[]) => Node;

const HISTORY_LENGTH = 20;

const freeState = (): FocusState => ({ focus: false, controls: [], eventNodes: [] });

/**
 * Who holds the screen. Whatever opens a window, changes the scene or leads the player runs its steps under a named
 * focus, one at a time, so no touch ever falls between two of them.
 */
export class FocusManager extends HudControls {
  /** The lowest state is nobody's and stays. Start-up holds the screen from the beginning. */
  readonly stack: FocusState[] = [freeState(), { ...freeState(), focus: 'initialize' }];
  /** "+" and the name for each focus that began, "-" for each that ended: the last ones, for error reports. */
  readonly focusHistory: string[] = [];
  readonly pendingListeners: Callback[] = [];
  private releaseFocusTimeout?: ReturnType<typeof setTimeout>;

  get focus(): string | false {
    return this.getState().focus;
  }
  get controls(): string[] {
    return this.getState().controls;
  }
  set controls(names: string[]) {
    this.getState().controls = names;
  }
  get eventNodes(): Node[] {
    return this.getState().eventNodes;
  }
  set eventNodes(nodes: Node[]) {
    this.getState().eventNodes = nodes;
  }
  get onceNoWindowsListener(): Callback | undefined {
    return this.getState().onceNoWindowsListener;
  }
  set onceNoWindowsListener(listener: Callback | undefined) {
    this.getState().onceNoWindowsListener = listener;
  }

  getState(): FocusState {
    return this.stack[this.stack.length - 1]!;
  }
  getFocus(): string | false {
    return this.focus;
  }
  isFocused(): boolean {
    return this.focus !== false;
  }
  /** The lowest state of one of these names. */
  findFocus(names: string | readonly string[]): FocusState | undefined {
    const wanted = listNames(names);
    return this.stack.find(({ focus }) => focus !== false && wanted.includes(focus));
  }

  // Taking the screen

  /** Without `stack` this is only for a free screen: otherwise the steps never run. */
  display(options: FocusOptions): void {
    if (this.isFocused() && !options.stack) return;
    if (this.getState().important || (options.filter && !options.filter())) return;
    this.run(options);
  }

  /** A focus that lasts as long as its one window. Where `display` would refuse, no window is made. */
  showWindow(options: Omit<FocusOptions, 'action' | 'actions'>, open: () => Node): void {
    this.display({ ...options, action: windowStep(open) });
  }

  /** Takes the screen from whoever holds it: their windows close and their steps never go on. */
  distract(options: FocusOptions): void {
    const { focus, filter } = options;
    if (!this.isFocused()) this.debugMessage(`Distract without focus! ${focus}`);
    if (this.focus === focus) {
      this.debugMessage(`Distract same focus!${focus}`);
      return;
    }
    if ((filter && !filter()) || this.getState().important) return;
    // All at once, or each window that closes would show the one below it for a moment.
    for (const state of this.stack.splice(1).reverse()) this.endState(state);
    this.run(options);
  }

  whenFreeFocus(callback: Callback): void {
    if (this.isFocused()) this.pendingListeners.push(callback);
    else callback();
  }

  displayWhenFreeFocus(options: FocusOptions): void {
    this.whenFreeFocus(() => this.display(options));
  }

  private run(options: FocusOptions): void {
    const { focus, action, actions } = options;
    this.grabFocus(focus, options);
    this.compound(() => this.freeFocus(focus), actions ?? action);
  }

  /** Runs the steps under the focus that is on top now. A focus that comes above it makes them wait. */
  compound(onFinish?: Callback | null, steps: FocusSteps = []): void {
    const owner = this.getState();
    const list = toArray(steps as FocusStep | FocusStep[]);
    let index = 0;
    const goOn = () => {
      const top = this.getState();
      if (top !== owner) {
        if (!this.stack.includes(owner)) return;
        const isTaken = owner.action !== undefined;
        owner.action = goOn;
        if (isTaken) this.debugMessage(`state already had assigned action ${owner.focus} ${top.focus}`);
        return;
      }
      const step = list[index++];
      if (!step) {
        onFinish?.();
        return;
      }
      owner.eventNodes = [];
      attemptStep(step, goOn);
    };
    goOn();
  }

  grabFocus(name: string, { control, keepControls, important }: Partial<FocusOptions> = {}): void {
    clearTimeout(this.releaseFocusTimeout);
    this.releaseFocusTimeout = undefined;
    console.log(`Grab focus: ${name}`);
    const wanted = keepControls ? this.controls : listNames(control);
    this.remember(`+${name}`);
    this.pushState({ focus: name, important, controls: [...wanted], eventNodes: [] });
    this.setControlsVisible(Boolean(vandrel.silentIntro));
    this.trigger('changeFocus');
  }

  freeFocus(name: string): void {
    if (this.focus !== name) {
      console.log(`Wrong focus clearing: ${this.focus} > ${name}`);
      return;
    }
    console.log(`Focus freed: ${name}`);
    this.remember(`-${name}`);
    this.popState();
    this.setControlsVisible(Boolean(vandrel.silentIntro));
    this.trigger('changeFocus');
    const state = this.getState();
    const { action } = state;
    state.action = undefined;
    action?.();
    if (this.isFocused()) return;
    vandrel.bundleLoader.clearUnusedResources();
    clearTimeout(this.releaseFocusTimeout);
    this.releaseFocusTimeout = setTimeout(() => this.runFreeFocusListeners(), 0);
  }

  /**
   * A touch may overtake the timer: browsers hand input over before timers, and on a slow phone a whole frame lies
   * between. Whoever waits for the free screen decides now, and the touch finds the answer.
   */
  settleFreeFocus(): void {
    if (this.releaseFocusTimeout !== undefined) this.runFreeFocusListeners();
  }

  private runFreeFocusListeners(): void {
    clearTimeout(this.releaseFocusTimeout);
    this.releaseFocusTimeout = undefined;
    while (!this.isFocused() && this.pendingListeners.length) attempt(this.pendingListeners.shift()!);
    if (!this.isFocused()) vandrel.placements.onFocusLostListenerPlacements();
  }

  private remember(change: string): void {
    this.focusHistory.push(change);
    if (this.focusHistory.length > HISTORY_LENGTH) this.focusHistory.shift();
  }

  pushState(state: FocusState): void {
    this.stack.push(state);
  }

  popState(): void {
    if (this.stack.length === 1) {
      this.debugMessage('Attempt to free default state');
      return;
    }
    this.endState(this.stack.pop()!);
    const state = this.getState();
    setTimeout(() => this.notifyPopWindow(state), 0);
  }

  private endState(state: FocusState): void {
    state.controls = [];
    state.eventNodes = [];
    state.action = undefined;
    if (state.window) this.closeWindow(state.window);
  }

  // Input

  setEventNodes(nodes: Node | readonly Node[]): void {
    this.eventNodes = toArray(nodes as Node | Node[]);
  }

  /** Whether the node may receive input now. */
  checkEventNode(node: InputNode): boolean {
    if (node.alwaysOn) return true;
    if (this.releaseFocusTimeout !== undefined) return false;
    if (!this.isFocused()) return true;
    const { eventNodes } = this;
    if (!eventNodes.length) return false;
    if (eventNodes[0] === director.getRunningScene()) return true;
    for (let owner: InputNode | null = node; owner; owner = owner.focusParent ?? owner.parent) {
      if (eventNodes.includes(owner)) return true;
    }
    return false;
  }

  // Windows

  addWindow(window: WindowNode): void {
    const state = this.getState();
    const isTaken = state.window !== undefined;
    state.window = window;
    window.focusState = state;
    window.focus = state.focus;
    if (isTaken) this.debugMessage(`Focus ${state.focus} already has window!`);
  }

  deleteWindow(window: WindowNode): void {
    if (window.focusState?.window === window) window.focusState.window = undefined;
  }

  currentWindow(): WindowNode | undefined {
    for (let index = this.stack.length - 1; index >= 0; index--) {
      const { window } = this.stack[index]!;
      if (window) return window;
    }
    return undefined;
  }

  /** The lowest first. */
  listWindows(): WindowNode[] {
    return this.stack.flatMap(({ window }) => window ?? []);
  }

  findWindow(classes: WindowClass | readonly WindowClass[]): WindowNode | undefined {
    const wanted = toArray(classes as WindowClass | WindowClass[]);
    return this.listWindows().find((window) => wanted.some((type) => window instanceof type));
  }

  closeWindow(window: WindowNode): void {
    if (window.closed) return;
    if (window.close) window.close();
    else ComponentMap.get(window, WindowComponent)?.closeWindow();
  }

  closeAllWindows(): void {
    for (let window = this.currentWindow(); window; window = this.currentWindow()) {
      this.closeWindow(window);
      this.deleteWindow(window);
    }
    WindowComponent.hideLoading();
  }

  /** For windows that went with their scene. */
  resetWindows(): void {
    for (const state of this.stack) state.window = undefined;
  }

  notifyPopWindow(state?: FocusState): void {
    if (!state || state.window) return;
    const { onceNoWindowsListener } = state;
    state.onceNoWindowsListener = undefined;
    onceNoWindowsListener?.();
  }

  /** A misuse stops the developer, not the player. */
  debugMessage(text: string): void {
    if (vandrel.config.debugMode && !connector.info.isNative) throw new Error(text);
    throwAsync(text);
  }
}
