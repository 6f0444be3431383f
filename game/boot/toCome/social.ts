/** Other people. */

import type { Node } from '#engine';
import { EventEmitter, type NoEvents } from '../../core/EventEmitter';
import type { ShareModel } from '../../scenes/windows/companions';

export class Friends extends EventEmitter<NoEvents> {}

export class Requests extends EventEmitter<NoEvents> {}

export class FriendSorter {}

export class FriendRequests extends EventEmitter<NoEvents> {
  deleteFakeRequests(): void {}
}

export class AppTracking {}

export const PushHelper = {
  start(): void {},
};

export interface SocialToCome {
  SocialManager?: {
    login(callback: (success: boolean) => void, options: { source: string }): void;
    onFailedLogin(): void;
    inviteFriends(kind: string, callback: (success: boolean) => void): void;
  };
  FBLoginOrInvite?: () => Node;
  ShareCheckBoxModel?: { new (id: string, window: Node): ShareModel; isAvailable(): boolean };
  ShareCheckBox?: new (model: ShareModel) => Node & { updateState(): void };
  PUSHES?: Record<string, object>;
  PushHelper?: { sendPush(push: object, delayMs: number): void };
}
