import type { Node } from '#engine';
import type { FocusState } from '../focus/FocusManager';

/** What others read and set on the node of a window. The hooks are the window's own; components have them too. */
export interface WindowNode extends Node {
  /** The scene is dimmed while the window is shown. */
  withShadow?: boolean;
  /** Wall-clock time at which it was attached. */
  openTime?: number;
  /** Its content is still on its way. */
  notLoaded?: boolean;
  /** While its content is built anew. The player has seen the window open already, so no sound tells of it. */
  isRebuilt?: boolean;
  /** True from the first moment of closing on. */
  closed?: boolean;
  /** The focus under which it was opened, and its name. */
  focusState?: FocusState;
  focus?: string | false;
  /** With what the window was opened. */
  _windowArgs?: readonly unknown[];

  close?(): void;
  /** For the back button of the device. */
  closeByHardwareBackButton?(): void;
  /** Builds the content, once everything is loaded. */
  onWindowLoaded?(...args: unknown[]): void;
  onShow?(): void;
  onHide?(): void;
  onClose?(): void;
  popUpAnimation?(): void;
  /** Starts what fades away while the window closes. */
  hideComponents?(): void;
  beforeCloseAnimation?(done: () => void): void;
  closeAnimation?(done: () => void): void;
}
