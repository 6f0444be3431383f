import { ConnectorActionPlayer, type Step } from '../ConnectorActionPlayer';
import { ConnectorEventEmitter } from '../ConnectorEventEmitter';
import { CODE_FAILED, CODE_SUCCEED } from '../constants';
import { type LoadSdkOptions, loadSdk } from '../utils/page';

type Callback = (code: number) => void;

/** Loads the script library of a portal or an ad network, once in the page's life, for all plugins that need it. */
export class SdkManager extends ConnectorEventEmitter<{ sdkEvent: [name: string, ...args: unknown[]] }> {
  static readonly SDK_TEST = 'test';
  static readonly SDK_CRAZY = 'crazy';
  static readonly SDK_DRAUGIEM = 'draugiem';
  static readonly SDK_FOTOSTRANA = 'fotostrana';
  static readonly SDK_GDCOM = 'gdcom';
  static readonly SDK_INSTANT = 'instant';
  static readonly SDK_KONGREGATE = 'kongregate';
  static readonly SDK_MSSTART = 'msstart';
  static readonly SDK_MYMAILRU = 'mymailru';
  static readonly SDK_OK = 'ok';
  static readonly SDK_PLINGA = 'plinga';
  static readonly SDK_SAMSUNG = 'samsung';
  static readonly SDK_SPMOBAGE = 'spmobage';
  static readonly SDK_VK = 'vk';
  static readonly SDK_YANDEX = 'yandex';
  static readonly SDK_XSOLLA = 'xsolla';
  static readonly SDK_GOOGLE_ADS = 'google_ads';
  static readonly SDK_XIAOMI = 'xiaomi';
  static readonly SDK_YANDEX_WEB_ADS = 'yandex_web_ads';
  static readonly SDK_DISCORD = 'discord';
  static readonly SDK_TELEGRAM = 'telegram';
  static readonly SDK_REDDIT = 'reddit';
  static readonly SDK_TIKTOK = 'tiktok';
  static readonly SDK_ARKADIUM = 'arkadium';
  static readonly SDK_ADDICTINGGAMES = 'addicting';
  static readonly SDK_POGO = 'pogo';

  /** The steps of each library. Empty in the app's script: `portals/` fills it. */
  static readonly LOADERS: Record<string, readonly Step[]> = {};

  static crazyDisabledReported?: boolean;
  static sdkReady?: boolean;
  static onSdkReady?: () => void;

  readonly ready: Record<string, boolean> = {};
  /** Who waits for the running load. */
  readonly loading: Record<string, Callback[]> = {};

  /** Fails without an address. */
  static load(address: string | undefined, options?: Pick<LoadSdkOptions, 'crossorigin' | 'attrs'>): Step {
    return (onSuccess, onFailure) => {
      if (address) loadSdk(address, { ...options, onSuccess, onFailure });
      else onFailure();
    };
  }

  static timeout(ms: number, step: Step): Step {
    return (next, fail) => {
      const player = new ConnectorActionPlayer({ actions: step, actionTimeout: ms });
      player.onFailure(fail);
      player.play(next);
    };
  }

  /** Later runs pass straight on, also when the first has failed. */
  static once(step: Step): Step {
    let hasRun = false;
    return (next, fail) => {
      if (hasRun) return next();
      hasRun = true;
      step(next, fail);
    };
  }

  loadSdk(name: string, callback: Callback): void {
    const steps = SdkManager.LOADERS[name];
    const waiting = this.loading[name];
    if (!steps) callback(CODE_FAILED);
    else if (this.ready[name]) callback(CODE_SUCCEED);
    else if (waiting) waiting.push(callback);
    else {
      this.loading[name] = [callback];
      console.log(`SdkManager loading ${name} sdk started`);
      const player = new ConnectorActionPlayer(steps.map(failOnError));
      player.onFailure(() => this.finish(name, false));
      player.play(() => this.finish(name, true));
    }
  }

  private finish(name: string, isReady: boolean): void {
    if (isReady) this.ready[name] = true;
    console.log(`SdkManager initialize ${name} sdk ${isReady ? 'done' : 'failed'}`);
    const waiting = this.loading[name]!;
    delete this.loading[name];
    for (const callback of waiting) {
      try {
        callback(isReady ? CODE_SUCCEED : CODE_FAILED);
      } catch (error) {
        setTimeout(() => {
          throw error;
        }, 0);
      }
    }
  }
}

/** A script may load and define nothing: the load must end all the same, or every later request would wait for it. */
function failOnError(step: Step): Step {
  return (next, fail) => {
    try {
      step(next, fail);
    } catch (error) {
      console.log('SdkManager step error', error);
      fail();
    }
  };
}
