/*
 * Shows, refreshes and closes the banner through the first plugin that supports one. `enabled`
 * holds what the game wants and `playingPlugin` what is on screen; the two can differ while a
 * request is under way or after a failed close. `enable` and `disable` set the wish first and then
 * ask the plugin, whose answer is checked against the wish as it stands by then. A timer and
 * plugin status changes lead to `refreshInner`, which shows, closes or reloads the banner as
 * availability demands.
 */
import { ConnectorEventEmitter } from '../core/ConnectorEventEmitter';
import type { ConnectorTimer } from '../core/ConnectorTimeouts';
import { connector } from '../core/connector';
import { CODE_FAILED, CODE_SUCCEED } from '../core/constants';
import { ERRORS } from '../core/errors';
import { parseInterval } from '../core/utils/values';
import type { AdsManager } from './AdsManager';
import type { AdCode, AdsPlugin, CodeCallback, StickySize } from './AdsPlugin';

export interface StickyEvents {
  'sticky:start': [size?: StickySize];
  'sticky:refresh': [];
  'sticky:close': [];
  'error:showSticky': [code: AdCode];
  'error:refreshSticky': [code: AdCode];
  'error:closeSticky': [code: AdCode];
}

const ignore = () => {};

/** The banner at the bottom edge: whether the game wants it, and whether a network shows it. */
export class StickyManager extends ConnectorEventEmitter<StickyEvents> {
  static readonly REFRESH_INTERVAL = '60 seconds';

  /** Whose banner is shown. */
  playingPlugin?: AdsPlugin;
  /** The game wants the banner. */
  enabled = false;
  /**
   * True from the start of `refreshInner` until its `end`; a refresh asked for in between gets
   * `CODE_FAILED` and does nothing.
   */
  refreshing = false;
  refreshInterval?: ConnectorTimer;
  // A host answers only the last of several requests for sure, so its first answer serves all who wait.
  private readonly awaitingShow: CodeCallback[] = [];
  private readonly awaitingClose: CodeCallback[] = [];

  constructor(readonly adsManager: AdsManager) {
    super();
  }

  /**
   * Without a banner network it falls back to the first plugin, so that `getStatus` still has one
   * to judge; undefined only when the list is empty.
   */
  getPlugin(): AdsPlugin | undefined {
    const { plugins } = this.adsManager;
    return plugins.find((plugin) => plugin.isStickySupported()) ?? plugins[0];
  }

  isSupported(): boolean {
    return Boolean(this.getPlugin()?.isStickySupported());
  }

  getSize(): StickySize | undefined {
    return this.isSupported() ? this.getPlugin()!.getStickySize() : undefined;
  }

  /**
   * The first obstacle wins: an unconnected plugin gives `NOT_CONNECTED` even if it has no banner
   * at all.
   */
  getStatus(): AdCode {
    const plugin = this.getPlugin();
    if (!plugin?.isConnected()) return ERRORS.NOT_CONNECTED;
    if (!plugin.isStickySupported()) return ERRORS.SHOW_STICKY.NOT_SUPPORTED;
    if (!plugin.isStickyConfigured()) return ERRORS.SHOW_STICKY.NOT_CONFIGURED;
    return plugin.isStickyAvailable() ? CODE_SUCCEED : ERRORS.SHOW_STICKY.NO_STICKY;
  }

  isAvailable(): boolean {
    return this.getStatus() === CODE_SUCCEED;
  }

  isPlaying(): boolean {
    return this.playingPlugin !== undefined;
  }

  enable(options?: object, callback: () => void = ignore): void {
    if (this.enabled) {
      callback();
      return;
    }
    // Must be set before `show`, because a plugin may answer at once and a banner that arrives
    // while this is false is closed again.
    this.enabled = true;
    this.updateRefreshInterval();
    this.show(() => callback(), options);
  }

  /** Also tries again to close a banner that would not go: its player may have paid for that. */
  disable(callback: () => void = ignore): void {
    this.enabled = false;
    this.updateRefreshInterval();
    this.close(() => callback());
  }

  refresh(callback: () => void = ignore): void {
    this.refreshInner(() => callback());
  }

  show(callback: CodeCallback, options?: object): void {
    const status = this.getStatus();
    if (status !== CODE_SUCCEED) {
      this.trigger('error:showSticky', status);
      callback(status);
      return;
    }
    const plugin = this.getPlugin()!;
    this.awaitingShow.push(callback);
    plugin.showSticky!((code, size) => {
      const answer = takeAll(this.awaitingShow);
      // After enable, disable, enable in quick succession two requests are open: the first answer
      // serves both callers, and the second finds the list empty and stops here.
      if (!answer) return;
      if (code !== CODE_SUCCEED) {
        this.trigger('error:showSticky', code);
        answer(code);
      } else if (this.enabled) {
        this.playingPlugin = plugin;
        this.trigger('sticky:start', size);
        answer(code);
      } else {
        // The game disabled the banner while it was loading. `playingPlugin` was not yet set then,
        // so `close` had nothing to act on and the banner has to go here.
        plugin.closeSticky!((closeCode) => {
          // Counted as shown, so that the next `disable` tries again.
          if (closeCode !== CODE_SUCCEED) this.playingPlugin = plugin;
          answer(closeCode);
        });
      }
    }, options);
  }

  close(callback: CodeCallback = ignore): void {
    if (!this.playingPlugin) {
      callback(CODE_SUCCEED);
      return;
    }
    this.awaitingClose.push(callback);
    this.playingPlugin.closeSticky!((code) => {
      const answer = takeAll(this.awaitingClose);
      if (!answer) return;
      if (code === CODE_SUCCEED) {
        // Cleared only on success: after a failed close the banner still counts as playing, and a
        // later `close` asks the plugin again.
        this.playingPlugin = undefined;
        this.trigger('sticky:close');
      } else this.trigger('error:closeSticky', code);
      answer(code);
    });
  }

  refreshInner(callback: CodeCallback = ignore): void {
    if (this.refreshing) {
      callback(CODE_FAILED);
      return;
    }
    this.refreshing = true;
    const end = (code: AdCode) => {
      this.refreshing = false;
      // `disable` may have come during the refresh, so whatever the refresh has put up is closed
      // and no refresh event is sent.
      if (!this.enabled) {
        callback(code);
        this.close();
        return;
      }
      if (code !== CODE_SUCCEED) this.trigger('error:refreshSticky', code);
      this.trigger('sticky:refresh');
      callback(code);
    };

    const plugin = this.getPlugin();
    if (this.isPlaying() && !this.isAvailable()) this.close(end);
    else if (!this.isPlaying() && this.isAvailable()) this.show(end);
    else if (plugin?.refreshSticky) {
      plugin.refreshSticky((code) => {
        // A banner that failed to reload is taken down, so the next refresh finds none playing and
        // goes through `show` if one is available.
        if (code !== CODE_SUCCEED) this.close();
        end(CODE_SUCCEED);
      });
    } else end(CODE_SUCCEED);
  }

  updateRefreshInterval(): void {
    if (this.enabled) {
      const ms = this.getPlugin()?.stickyRefreshInterval ?? parseInterval(StickyManager.REFRESH_INTERVAL);
      // A running timer is kept with its old interval; a new interval counts only after `disable`
      // has cleared the timer.
      this.refreshInterval ??= connector.timeouts.setInterval(() => this.refreshInner(), ms);
    } else if (this.refreshInterval) {
      connector.timeouts.clearInterval(this.refreshInterval);
      this.refreshInterval = undefined;
    }
  }

  onPluginChangeStatus(plugin: AdsPlugin): void {
    if (this.enabled && plugin === this.getPlugin()) this.refreshInner();
  }

  onPluginRemoved(plugin: AdsPlugin): void {
    if (plugin !== this.playingPlugin) return;
    // `playingPlugin` is already cleared, so a new network can show its banner without waiting for
    // this answer.
    this.playingPlugin = undefined;
    // The host would show it for good: nobody could close it later, not even for a player who has paid for that.
    plugin.closeSticky!(ignore);
  }
}

/** Empties the list into one call-back; none for an empty list. */
function takeAll(callbacks: CodeCallback[]): CodeCallback | undefined {
  // Emptied in place before anyone is answered, so a request made from within a call-back joins
  // the next round.
  const taken = callbacks.splice(0);
  if (!taken.length) return undefined;
  return (code) => {
    for (const callback of taken) callback(code);
  };
}
