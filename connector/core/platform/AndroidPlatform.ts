import { SOURCES } from '../constants';
import { AndroidBase } from './AndroidBase';
import type { CodeCallback } from './Platform';

/** The app of the common Android store. */
export class AndroidPlatform extends AndroidBase {
  constructor() {
    super(SOURCES.ANDROID);
  }

  override canReview(): boolean {
    return true;
  }

  override _requestReview(callback: CodeCallback): void {
    this.callNative('ReviewPlugin.requestReview', (code) => callback(code));
  }

  override isShareSupported(): boolean {
    return true;
  }

  override isShareCheckBoxAvailable(): boolean {
    return false;
  }

  override isLatestVersionCheckSupported(): boolean {
    return true;
  }

  override canSwitchGame(): boolean {
    return true;
  }
}
