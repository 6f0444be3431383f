import type { Node } from '#engine';
import { EventEmitter } from '../../core/EventEmitter';
import { toArray } from '../../core/lists';
import { vandrel } from '../../vandrel';

/**
 * The buttons and counters around the scene, as keys. Whoever shows one names it here from its own file:
 * `declare module '../scenes/focus/HudControls' { interface Controls { cookieJar: true } }`.
 */
// biome-ignore lint/suspicious/noEmptyInterface: its members come from their owners
export interface Controls {}

export type ControlName = keyof Controls;
export type ControlNames = ControlName | readonly ControlName[];
type ControlListener = (visible: boolean, silent: boolean) => void;
/** True, or the scenes in which it is. */
type HiddenByDefault = boolean | string | readonly string[] | undefined;

/** A view that shows and hides itself. */
interface ToggledView extends Node {
  toggle: ControlListener;
}

/** The change of two focuses that follow each other closely is not worth a movement. */
const UPDATE_DELAY_MS = 100;

export const listNames = <Name extends string>(names: Name | readonly Name[] = []): Name[] =>
  toArray(names as Name | Name[]);

/** Which buttons and counters around the scene are shown: each focus names those that it wants. */
export abstract class HudControls extends EventEmitter<{ changeFocus: [] }> {
  onControlsListeners: Record<string, ControlListener> = {};
  lastControlsVisible: Record<string, boolean | undefined> = {};
  controlsOptions: Record<string, { hiddenByDefault: HiddenByDefault }> = {};
  /** Shown whatever the focus says. */
  readonly tempControls = new Set<string>();
  private updateTimeout?: ReturnType<typeof setTimeout>;

  /** Those of the focus on top. */
  abstract controls: string[];
  abstract isFocused(): boolean;

  registerControl(
    name: ControlName,
    listener: ControlListener | ToggledView,
    hidden?: HiddenByDefault,
  ): void {
    const isView = typeof listener !== 'function';
    this.onControlsListeners[name] = isView ? listener.createListener(listener.toggle) : listener;
    delete this.lastControlsVisible[name];
    this.setHiddenByDefault(name, hidden);
  }

  removeControl(name: ControlName): void {
    delete this.onControlsListeners[name];
    delete this.lastControlsVisible[name];
  }

  setHiddenByDefault(name: ControlName, hiddenByDefault: HiddenByDefault): void {
    this.controlsOptions[name] = { hiddenByDefault };
    const index = this.controls.indexOf(name);
    if (index < 0 && this.shouldBeVisible(name)) this.controls.push(name);
    else if (index >= 0 && this.isHiddenByDefault(name)) this.controls.splice(index, 1);
    this.updateControlVisibility(name, Boolean(vandrel.silentIntro));
  }

  showControlsWhileFocused(names: ControlNames, silent = false): void {
    for (const name of listNames(names)) {
      if (!this.controls.includes(name)) {
        this.controls.push(name);
        this.updateControlVisibility(name, silent);
      } else if (silent) this.onControlsListeners[name]?.(true, true);
    }
  }

  hideControlsWhileFocused(names: ControlNames): void {
    for (const name of listNames(names)) {
      const index = this.controls.indexOf(name);
      if (index < 0 || this.shouldBeVisible(name)) continue;
      this.controls.splice(index, 1);
      this.updateControlVisibility(name, false);
    }
  }

  hideAllControls(silent = false): void {
    this.controls.length = 0;
    this.updateControlsVisibility(silent);
  }

  showControlsTemporary(names: ControlNames): void {
    for (const name of listNames(names)) {
      this.tempControls.add(name);
      this.updateControlVisibility(name, false);
    }
  }

  hideControlsTemporary(names: ControlNames): void {
    for (const name of listNames(names)) {
      this.tempControls.delete(name);
      this.updateControlVisibility(name, false);
    }
  }

  /** The views of a scene that ends need not hear of it. */
  clearTempControls(): void {
    this.tempControls.clear();
  }

  /** At least one of them. */
  isControlEnabled(names: ControlNames): boolean {
    return listNames(names).some((name) => this.controls.includes(name));
  }

  updateControlsVisibility(silent = false): void {
    for (const name of Object.keys(this.onControlsListeners)) this.updateControlVisibility(name, silent);
  }

  clearUpdateTimeout(): void {
    clearTimeout(this.updateTimeout);
    this.updateTimeout = undefined;
  }

  /** After every change of the focus. */
  protected setControlsVisible(silent: boolean): void {
    this.clearUpdateTimeout();
    if (!this.isFocused() && !vandrel.gameModes.noControls) {
      const registered = Object.keys(this.onControlsListeners);
      this.controls = registered.filter((name) => this.shouldBeVisible(name));
    }
    const update = () => {
      this.updateTimeout = undefined;
      this.updateControlsVisibility(silent);
    };
    this.updateTimeout = setTimeout(update, silent ? 0 : UPDATE_DELAY_MS);
  }

  private updateControlVisibility(name: string, silent: boolean): void {
    const visible = this.controls.includes(name) || this.tempControls.has(name);
    if (this.lastControlsVisible[name] === visible) return;
    const listener = this.onControlsListeners[name];
    if (!listener) return;
    this.lastControlsVisible[name] = visible;
    listener(visible, silent);
  }

  private isHiddenByDefault(name: string): boolean {
    const hidden = this.controlsOptions[name]?.hiddenByDefault;
    if (typeof hidden === 'boolean' || !hidden) return hidden === true;
    return vandrel.environment.hasScene(listNames(hidden));
  }

  private shouldBeVisible(name: string): boolean {
    return !this.isFocused() && !this.isHiddenByDefault(name);
  }
}
