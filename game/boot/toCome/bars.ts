/** What hangs over the scene. */

import type { FrameHandle, Node, Size } from '#engine';
import { EventEmitter, type NoEvents } from '../../core/EventEmitter';
import type { RewardsList } from '../../player/rewards/RewardsList';
import type { ControlName } from '../../scenes/focus/HudControls';

export interface NotificationOptions {
  image?: unknown;
  defer?: boolean;
  noSound?: boolean;
  debugInfo?: string;
  progress?: { amount: number; total: number; newAmount?: number };
}

export class Notification {
  create(_message: string, _options?: NotificationOptions): void {}
  processQueue(): void {}
  clear(): void {}
}

export class Exclamation {
  show(_message: string): void {}
  getCongratulations(): string[] {
    return ['congratulations'];
  }
  remove(): void {}
}

export class TooltipManager {
  active?: { text: { getString(): string; setString(text: string): void } };
  create(_node: object, _options?: object): void {}
  onClick(_node: object, _options?: object): void {}
  remove(_node: object): void {}
  clear(): void {}
  hide(): void {}
}

export class SideBar extends EventEmitter<NoEvents> {
  resetOnFreeFocus(): void {}
  clearListeners(): void {}
}

export class Toolbar extends EventEmitter<NoEvents> {}

/** Hands a live node from one view to the next. */
export class Persist {
  sendNode(_node: unknown, _name: string): void {}
  acceptNode(_name: string, _parent?: unknown): undefined {}
}

export interface BarsToCome {
  ExclamationView?: new () => Node;
  Fireworks?: new () => Node & { start(): void; stop(): void };
  Tooltip?: new (target: Node, options: { text: string; size: Size; location: unknown }) => Node;
  /** Of the running scene. */
  findSideBar?: () => { getControls(): ControlName[] } | undefined;
  RewardWindow?: new (rewards: RewardsList) => Node;
  CURRENCY_ICONS?: Record<string, FrameHandle>;
}
