import { ConnectorRestClient } from '../../core/ConnectorRestClient';
import { connector } from '../../core/connector';
import { SOURCES } from '../../core/constants';
import { accumulate } from '../../core/utils/callbacks';
import { parseInterval } from '../../core/utils/values';
import { BaseSender, type Push } from '../../pushes/BaseSender';
import { BrowserSubscription } from './BrowserSubscription';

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
  [SOURCES.VANDREL]: ['vd', 30],
  [SOURCES.OMBRISK]: ['om', 30],
};

/** On a portal the notifications server sends the pushes, with texts of its own. */
export class SocialSender extends BaseSender {
  private readonly prefix: string;
  /** On the maker's own sites the server calls a browser, not an account. */
  private readonly browser?: BrowserSubscription;
  /** Delays in seconds by push id; 0 cancels. */
  private batch: Record<number, number> = {};
  private readonly postSoon = accumulate(parseInterval('10 seconds'), () => this.post());

  constructor() {
    super();
    [this.prefix, this.config.maxTimeout] = PORTALS[connector.platform.getName()!]!;
    if (connector.platform.oneOf(SOURCES.VANDREL, SOURCES.OMBRISK)) {
      this.browser = new BrowserSubscription(this.postSoon);
    }
  }

  static isApplicable(): boolean {
    return connector.platform.oneOf(Object.keys(PORTALS));
  }

  override askPermissions(...args: Parameters<BaseSender['askPermissions']>): void {
    this.browser?.request();
    super.askPermissions(...args);
  }

  send({ id }: Push, delayMs: number): boolean {
    if (!this.browser && connector.platform.withTmpID()) return false;
    this.batch[id] = Math.floor(delayMs / 1000);
    this.postSoon();
    return true;
  }

  override cancel(push: Push): void {
    this.send(push, 0);
  }

  private post(): void {
    const { config, info, platform } = connector;
    const subscription = this.browser?.subscription;
    // The batch waits: the start plans its reminders before the touch that asks for the subscription.
    if ((this.browser && !subscription) || !Object.keys(this.batch).length) return;
    const body = {
      userId: `${this.prefix}_${subscription?.endpoint ?? platform.getUserID()}`,
      keys: subscription?.keys,
      language: info.language,
      batch: this.batch,
    };
    this.batch = {};
    if (config.notificationsApiURL)
      ConnectorRestClient.post(`${config.notificationsApiURL}/${config.projectId}/sendBatch`, body);
  }
}
