import { CODE_SUCCEED } from '../core/constants';
import { ERRORS } from '../core/errors';
import type { AdsManager } from './AdsManager';
import type { AdCode, AdsPlugin, AdType } from './AdsPlugin';
import type { PlayInfo } from './playWithRetry';

export type WaterfallCallback = (code: AdCode, plugin?: AdsPlugin, info?: PlayInfo) => void;

const { SHOW_REWARDED, SHOW_INTERSTITIAL } = ERRORS;

/** After these results the next network has its turn. */
export const FALLBACK_ERRORS: readonly AdCode[] = [
  ERRORS.NOT_CONNECTED,
  SHOW_REWARDED.AD_EXPIRED,
  ...[SHOW_REWARDED, SHOW_INTERSTITIAL].flatMap((errors) => [
    errors.NOT_SUPPORTED,
    errors.NO_ADS,
    errors.NOT_CONFIGURED,
    errors.THROTTLED,
  ]),
];

/** One request for a video, on its way through the networks. */
export class Waterfall {
  /** Ends the ad that plays. Absent while none does. */
  forceEnd?: () => void;
  private hasBegun = false;

  constructor(
    private readonly manager: AdsManager,
    readonly name: AdType,
  ) {}

  /** Networks with a loaded ad come first; the others get their turn only when none of those has played. */
  run(callback: WaterfallCallback): void {
    const { manager, name } = this;
    const playable = manager.listPlayable(name);
    const ready = manager.sortReadyPlugins(playable, name);
    const queue = [...ready, ...playable.filter((plugin) => !ready.includes(plugin))];

    const end: WaterfallCallback = (code, plugin, info) => {
      if (this.hasBegun) manager.trigger(`${name}:end`, code === CODE_SUCCEED, plugin!.pluginName);
      callback(code, plugin, info);
    };
    const tryPlugin = (plugin: AdsPlugin) =>
      manager.playPlugin(
        plugin,
        name,
        () => this.begin(plugin),
        (code, info) => {
          const next = FALLBACK_ERRORS.includes(code) && queue.shift();
          if (next) tryPlugin(next);
          else end(code, plugin, info);
        },
      );
    tryPlugin(queue.shift()!);
  }

  private begin(plugin: AdsPlugin): void {
    if (this.hasBegun) return;
    this.hasBegun = true;
    this.manager.trigger(`${this.name}:begin`, plugin.pluginName);
  }
}
