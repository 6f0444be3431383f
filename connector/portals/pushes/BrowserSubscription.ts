import { connector } from '../../core/connector';
import { isRecord, isText } from '../../core/utils/values';

const FIRST_INPUTS = ['click', 'touchend'];

/**
 * The browser's push subscription. Only the site around the game's frame can get one, and only after a touch: it is
 * sent `{ initServiceWorker: true }`, and answers `{ subscription: { endpoint, keys } }` once the player has agreed.
 */
export class BrowserSubscription {
  static readonly POST_MESSAGE = 'postMessage';

  subscription?: { endpoint: string; keys: unknown };
  private isWanted = false;

  constructor(private readonly onSubscribed: () => void) {}

  /** Asks the site at the player's next touch, once a run. */
  request(): void {
    if (this.isWanted) return;
    this.isWanted = true;
    const ask = () => {
      for (const input of FIRST_INPUTS) window.removeEventListener(input, ask, true);
      report('prm_show');
      window.parent[BrowserSubscription.POST_MESSAGE]({ initServiceWorker: true }, '*');
    };
    for (const input of FIRST_INPUTS) window.addEventListener(input, ask, true);
    window.addEventListener('message', (message) => this.onMessage(message));
    report('prm_want');
  }

  private onMessage({ source, data }: MessageEvent): void {
    // Any window can post to this one, and an ad's frame must not take the player's pushes.
    if (source !== window.parent || !isRecord(data) || !isRecord(data.subscription)) return;
    const { endpoint, keys } = data.subscription;
    if (!isText(endpoint) || !endpoint) return;
    this.subscription = { endpoint, keys };
    report('prm_got');
    this.onSubscribed();
  }
}

function report(step: string): void {
  connector.notifications.trigger('stream:logs', step);
}
