import type { Status } from '../constants';
import type { BasePlugin } from './BasePlugin';

/** The channels on which a service tells the game what to log or report. */
export interface StreamEvents {
  'stream:logs': [name: string, parameters?: Record<string, unknown>];
  'stream:error': [message: unknown, error?: unknown];
  'stream:debug': [text: string];
  'stream:console': [channel: string, ...values: unknown[]];
}

/** What any plugin may ask of its manager. */
export interface PluginEvents extends StreamEvents {
  connectRequested: [];
  'error:details': [code: unknown, ...details: unknown[]];
}

/** What any manager raises. */
export interface ManagerEvents extends StreamEvents {
  changeStatus: [status: Status, detail?: unknown];
  pluginChanged: [plugin: BasePlugin];
  pluginRemoved: [plugin: BasePlugin];
  pluginChangeStatus: [plugin: BasePlugin, status: Status, detail?: unknown];
  /** Followed by the plugin's name and the code. */
  [event: `error:details:${string}`]: unknown[];
}
