import { hasPassed } from '../../core/intervals';
import { shape } from '../../core/shapes';
import { vandrelEvents } from '../../core/vandrelEvents';
import { TYPES } from '../../player/store/storageKeys';
import { vandrel } from '../../vandrel';
import { SocialManager } from '../login/SocialManager';

declare module '../../core/config' {
  interface Availables {
    SHARED_CHECKBOX: Availability;
  }
}

const LAST_SHARE = shape.record({ date: shape.amount(0) });

/** A window's offer to tell others of a success when it closes. */
export class ShareCheckBoxModel {
  /** By window name, for the rest of the run. */
  static readonly UNCHECKED: Record<string, true> = {};

  /** The pause after a share. */
  static get INTERVAL(): string {
    return vandrel.config.debugMode ? '3 minute' : '3 days';
  }

  static isAvailable(): boolean {
    const { platform, social } = connector;
    if (!platform.isShareCheckBoxAvailable()) return false;
    const channels = platform.listShareChannels();
    const canShare = channels.includes('shareNative') || (channels.length > 0 && social.isLoggedIn());
    const { user, config } = vandrel;
    return canShare && ShareCheckBoxModel.isReady() && user.checkAvailable(config.availables.SHARED_CHECKBOX);
  }

  static isReady(): boolean {
    const { date } = vandrel.dataLoader.read(TYPES.LAST_SUCCESSFUL_SHARE, LAST_SHARE);
    return hasPassed(ShareCheckBoxModel.INTERVAL, date);
  }

  constructor(
    readonly shareId: string,
    readonly window: { name: string; withBg?: boolean },
  ) {
    vandrel.metrics.logEvent(vandrelEvents.SHARE_PROPOSED + shareId);
  }

  onChange(isSelected: boolean): void {
    if (isSelected) delete ShareCheckBoxModel.UNCHECKED[this.window.name];
    else ShareCheckBoxModel.UNCHECKED[this.window.name] = true;
  }

  isSelected(): boolean {
    return !ShareCheckBoxModel.UNCHECKED[this.window.name];
  }

  onWindowClose(done: () => void): void {
    if (this.isSelected()) this.show(done);
    else done();
  }

  show(done: () => void): void {
    SocialManager.share(undefined, this.shareId, (isShared) => {
      if (isShared) {
        vandrel.metrics.logEvent(vandrelEvents.SHARE + this.shareId);
        this.save();
      }
      done();
    });
  }

  save(): void {
    vandrel.dataLoader.save(TYPES.LAST_SUCCESSFUL_SHARE, { date: Date.now() });
  }
}
