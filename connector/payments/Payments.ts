import { BasePlugin, type PluginOptions } from '../core/plugins/BasePlugin';

/** A way to sell the game's products. */
export class Payments extends BasePlugin {
  constructor(pluginName: string, options?: PluginOptions) {
    super('payments', pluginName, options);
  }

  notifyActive(): void {}
}
