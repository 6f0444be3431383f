import { ConnectorEventEmitter } from '../core/ConnectorEventEmitter';
import type { StreamEvents } from '../core/plugins/events';

export interface Push {
  id: string;
  title?: string;
  message?: string;
  code?: string;
  [key: string]: unknown;
}

export interface NotificationsEvents extends Pick<StreamEvents, 'stream:logs' | 'stream:error'> {
  pushClicked: [code: string];
  pushSent: [push: Push];
}

/** Stands in for the messages that will call the player back: none is sent, and the player is never asked. */
export class Notifications extends ConnectorEventEmitter<NotificationsEvents> {
  initialize(): void {}

  askPermission(callback: () => void): void {
    callback();
  }

  isPermitted(): boolean {
    return false;
  }

  setPermitted(_isPermitted: boolean): void {}

  send(_push: Push, _delayMs: number): void {}

  cancel(_id: string): void {}

  cancelAll(): void {}

  isClientSender(): boolean {
    return false;
  }
}
