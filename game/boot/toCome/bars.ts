/** What hangs over the scene. */

import type { FrameHandle } from '#engine';
import { EventEmitter, type NoEvents } from '../../core/EventEmitter';
import type { ControlName } from '../../scenes/focus/HudControls';

export class SideBar extends EventEmitter<NoEvents> {
  resetOnFreeFocus(): void {}
  clearListeners(): void {}
}

export class Toolbar extends EventEmitter<NoEvents> {
  updateItems(): void {}
  freezeUpdates(): void {}
  unfreezeUpdates(): void {}
}

export interface BarsToCome {
  /** Of the running scene. */
  findSideBar?: () => { getControls(): ControlName[] } | undefined;
}
