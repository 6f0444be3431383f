/*
 * Passes pushes, cancellations and the question for permission to the host app through native
 * calls to `LocalPushesPlugin`. It keeps no state: `Notifications` decides when to call it and
 * remembers what was planned.
 */
import { connector } from '../core/connector';
import { SOURCES } from '../core/constants';
import { BaseSender, type PermissionOptions, type Push } from './BaseSender';

/** The host app's local notifications. */
export class WebViewSender extends BaseSender {
  static isApplicable(): boolean {
    const { AMAZON, ANDROID, DIGITAL, RUSTORE, IOS, MACOS } = SOURCES;
    return connector.platform.oneOf(AMAZON, ANDROID, DIGITAL, RUSTORE, IOS, MACOS);
  }

  send(push: Push, timeout: number): boolean {
    const { id, title, message, code } = push;
    if (!title || !message) {
      // The reports' reader expects a count of texts; the game keeps its texts by bundle, and has no such table.
      const record = JSON.stringify(push);
      // The false it returns keeps `Notifications` from recording a plan.
      return this.refuse(`empty push - ${id}\ninfo: ${record}\ndata: ${record}\nMessages length: 0`);
    }
    connector.platform.callNative('LocalPushesPlugin.sendPush', { id, title, message, timeout, code });
    // Says only that the call was made; no answer from the host is awaited.
    return true;
  }

  override cancel({ id, code }: Push): void {
    connector.platform.callNative('LocalPushesPlugin.cancelPush', { id, code });
  }

  override askPermissions(
    options: PermissionOptions,
    callback: (code: number, isPermitted: boolean) => void,
  ): void {
    connector.platform.callNative('LocalPushesPlugin.askPermissions', options, (code, answer) =>
      callback(code, Boolean(answer.permitted)),
    );
  }
}
