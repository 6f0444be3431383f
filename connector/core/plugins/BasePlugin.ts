import { ConnectorEventEmitter, type EventMap } from '../ConnectorEventEmitter';
import type { ConnectorTimer } from '../ConnectorTimeouts';
import { STATUS_CONNECTED, type Status } from '../constants';
import type { PluginEvents } from './events';

export type PluginType = 'platform' | 'social' | 'payments' | 'ads';

/** How a connecting step ended: a status and, on failure, an error code. */
export type StatusCallback = (status?: Status, detail?: unknown) => void;

export interface PluginOptions {
  /** The partner's kit that must be in the page before the plugin connects. */
  sdk?: string;
}

/** One way to serve a service on one platform. */
export class BasePlugin<
  Events extends PluginEvents & EventMap<Events> = PluginEvents,
> extends ConnectorEventEmitter<Events> {
  readonly pluginType: PluginType;
  readonly pluginName: string;
  readonly sdk?: string;
  /** None until a first attempt has ended. */
  status?: Status;
  /** The number of the running attempt. */
  connectAttempt?: number;
  retryStep = 0;
  retryTimeout?: ConnectorTimer;

  constructor(pluginType: PluginType, pluginName: string, options: PluginOptions = {}) {
    super();
    this.pluginType = pluginType;
    this.pluginName = pluginName;
    this.sdk = options.sdk;
  }

  onCreated(): void {}

  onRemoved(): void {}

  isConnecting(): boolean {
    return this.connectAttempt !== undefined;
  }

  _connect(callback: StatusCallback): void {
    callback(STATUS_CONNECTED);
  }

  setStatus(status: Status): void {
    this.status = status;
  }

  isConnected(): boolean {
    return this.status === STATUS_CONNECTED;
  }

  onStatusChanged(_status: Status): void {}

  onSdkEvent(..._args: unknown[]): void {}

  oneOf(...names: string[] | [readonly string[]]): boolean {
    const list = names.flat() as unknown[];
    // A wrong constant is undefined, and would quietly answer "no" for ever.
    if (list.some((name) => typeof name !== 'string' || !name)) throw new Error('Invalid plugin name');
    return list.includes(this.pluginName);
  }
}
