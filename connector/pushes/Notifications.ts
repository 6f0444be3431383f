import { ConnectorEventEmitter } from '../core/ConnectorEventEmitter';

export interface Push {
  id: string;
  title?: string;
  message?: string;
  code?: string;
  [key: string]: unknown;
}

/** Messages that call the player back. This build sends none, and the player is never asked. */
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
