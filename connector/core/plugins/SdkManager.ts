import { ConnectorEventEmitter } from '../ConnectorEventEmitter';
import { CODE_FAILED } from '../constants';

/** Loads the kits of partner portals. No plugin of this build needs one, so it knows none and says so at once. */
export class SdkManager extends ConnectorEventEmitter<{ sdkEvent: [name: string, ...args: unknown[]] }> {
  loadSdk(_name: string, callback: (code: number) => void): void {
    callback(CODE_FAILED);
  }
}
