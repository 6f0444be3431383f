/** Other people. */

import type { Node } from '#engine';
import { EventEmitter } from '../../core/EventEmitter';
import type { ShareModel } from '../../scenes/windows/companions';

export class Friends extends EventEmitter {}

export class Requests extends EventEmitter {}

export class FriendSorter {}

export class FriendRequests extends EventEmitter {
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
