import { ConnectorEventEmitter } from '../core/ConnectorEventEmitter';

export interface Push {
  id: string;
  title?: string;
  message?: string;
  code?: string;
  [key: string]: unknown;
}

/** Stands in for the messages that will call the player back: none is sent, and the player is never asked. */
export class Notifications extends ConnectorEventEmitter {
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
