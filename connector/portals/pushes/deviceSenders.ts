/*
 * Two senders that hand each push over at once, one to the native host and one to the plugin of
 * the portal. Neither keeps a list of its own, so a later cancel can rely only on the push's id. A
 * push that cannot be shown is refused or answered with false and goes no further.
 */
import { connector } from '../../core/connector';
import { SOURCES } from '../../core/constants';
import { parseInterval } from '../../core/utils/values';
import { BaseSender, type Push } from '../../pushes/BaseSender';

/** The toasts of the desktop stores' host. */
export class MicrosoftSender extends BaseSender {
  static isApplicable(): boolean {
    return connector.platform.oneOf(SOURCES.MICROSOFT, SOURCES.PCSTORE, SOURCES.MSIX);
  }

  send({ id, title, message, code }: Push, timeout: number): boolean {
    if (!message) return this.refuse(`empty microsoft push - ${code}`);
    // The delay is passed on in milliseconds, and the id as text; cancel() has to write the id in
    // the same way to name the same push.
    connector.platform.callNative('localPushes.send', { title, message, timeout, id: String(id) });
    return true;
  }

  override cancel({ id }: Push): void {
    connector.platform.callNative('localPushes.cancel', { id: String(id) });
  }
}

/** A portal whose own kit shows the pushes. It cannot take one back. */
export class MSStartSender extends BaseSender {
  static readonly ID_LIMIT = 15;
  static readonly LONGEST_DELAY = '7 days';

  static isApplicable(): boolean {
    return connector.platform.oneOf(SOURCES.MSSTART);
  }

  /** The portal knows only sixteen ids. */
  override accepts({ id, msstartId }: Push): boolean {
    // An id of 22 passes only if the push brings its own msstartId.
    return id <= MSStartSender.ID_LIMIT || msstartId !== undefined;
  }

  send({ id, msstartId = id, title, message, code }: Push, delayMs: number): boolean {
    // Also catches an msstartId that is itself above the limit, which accepts() lets through.
    if (msstartId > MSStartSender.ID_LIMIT) return this.refuse('Push ID is limited to 0-15 range');
    const platform = connector._platformManager.getPlugin();
    if (!platform?.scheduleNotification) return false;
    // Longer delays are shortened, not refused: nine days become seven, or 604800 seconds.
    const seconds = Math.floor(Math.min(delayMs, parseInterval(MSStartSender.LONGEST_DELAY)) / 1000);
    platform.scheduleNotification({ id: msstartId, title, message, seconds, payload: { push_code: code } });
    return true;
  }
}
