import { ConnectorRestClient } from '../core/ConnectorRestClient';
import { connector } from '../core/connector';
import { SOURCES } from '../core/constants';
import { accumulate } from '../core/utils/callbacks';
import { parseInterval } from '../core/utils/values';
import { BaseSender, type Push } from './BaseSender';

/** The toasts of the desktop stores' host. */
export class MicrosoftSender extends BaseSender {
  static isApplicable(): boolean {
    return connector.platform.oneOf(SOURCES.MICROSOFT, SOURCES.PCSTORE, SOURCES.MSIX);
  }

  send({ id, title, message, code }: Push, timeout: number): boolean {
    if (!message) return this.refuse(`empty microsoft push - ${code}`);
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
    return id <= MSStartSender.ID_LIMIT || msstartId !== undefined;
  }

  send({ id, msstartId = id, title, message, code }: Push, delayMs: number): boolean {
    if (msstartId > MSStartSender.ID_LIMIT) return this.refuse('Push ID is limited to 0-15 range');
    const platform = connector._platformManager.getPlugin();
    if (!platform?.scheduleNotification) return false;
    const seconds = Math.floor(Math.min(delayMs, parseInterval(MSStartSender.LONGEST_DELAY)) / 1000);
    platform.scheduleNotification({ id: msstartId, title, message, seconds, payload: { push_code: code } });
    return true;
  }
}

/** How the notifications server knows each portal's players, and how many days it plans ahead there. */
const PORTALS: Record<string, [prefix: string, days: number]> = {
  [SOURCES.MM]: ['mw', 30],
  [SOURCES.OK]: ['ok', 14],
  [SOURCES.OKBRIDGE]: ['ok', 14],
  [SOURCES.VK]: ['vk', 30],
  [SOURCES.INSTANT]: ['in', 10],
  [SOURCES.MOBAGE]: ['mb', 30],
  [SOURCES.SP_MOBAGE]: ['mb', 30],
  [SOURCES.KONGREGATE]: ['kg', 30],
  [SOURCES.DISCORD]: ['dc', 30],
};

/** On a portal the notifications server sends the pushes, with texts of its own. */
export class SocialSender extends BaseSender {
  private readonly prefix: string;
  /** Delays in seconds by push id; 0 cancels. */
  private batch: Record<number, number> = {};
  private readonly postSoon = accumulate(parseInterval('10 seconds'), () => this.post());

  constructor() {
    super();
    [this.prefix, this.config.maxTimeout] = PORTALS[connector.platform.getName()!]!;
  }

  static isApplicable(): boolean {
    return connector.platform.oneOf(Object.keys(PORTALS));
  }

  send({ id }: Push, delayMs: number): boolean {
    if (connector.platform.withTmpID()) return false;
    this.batch[id] = Math.floor(delayMs / 1000);
    this.postSoon();
    return true;
  }

  override cancel(push: Push): void {
    this.send(push, 0);
  }

  private post(): void {
    const { config, info, platform } = connector;
    const body = {
      userId: `${this.prefix}_${platform.getUserID()}`,
      language: info.language,
      batch: this.batch,
    };
    this.batch = {};
    if (config.notificationsApiURL)
      ConnectorRestClient.post(`${config.notificationsApiURL}/${config.projectId}/sendBatch`, body);
  }
}

/** Lets a debug build plan where nothing can be sent. */
export class FakeSender extends BaseSender {
  static isApplicable(): boolean {
    return Boolean(connector.config.debugMode);
  }

  send({ id, title, message }: Push): boolean {
    return Boolean(title && message) || this.refuse(`empty fake push - ${id}`);
  }
}
