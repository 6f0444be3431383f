import { ConnectorEventEmitter } from '../core/ConnectorEventEmitter';

/** Stands in for the signed-in player's profile: it stays empty and never gets ready. */
export class PlayerManager {
  readonly bus = new ConnectorEventEmitter<{ ready: []; changed: [] }>();
  name = '';
  firstName = '';
  lastName = '';
  avatar = '';
  id = '';
  isReady = false;

  whenReady(callback: () => void): void {
    if (this.isReady) callback();
    else this.bus.once('ready', callback);
  }

  refresh(): void {}
}
