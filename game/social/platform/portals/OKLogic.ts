import { getRequestParameters } from '../../../core/addresses';
import { vandrel } from '../../../vandrel';
import { PlatformLogic } from '../PlatformLogic';
import { findPushCode } from './findPushCode';
import { kits } from './kits';

/** The portal's page keeps changing while it loads. */
const PAGE_INFO_SECONDS = [0, 5, 10, 20, 60];
const WINDOW = { width: 760, minHeight: 600, portalHeader: 75, defaultPageHeight: 800 };

export class OKLogic extends PlatformLogic {
  constructor() {
    super();
    if (!connector.info.isMobile) connector.platform.whenConnected(followPortalPage);
  }

  reportStatus(event: string, status: string): void {
    if (!connector.platform.isConnected()) return;
    kits.FAPI.Client.call({ method: 'sdk.setStatus', event, status }, (answer, _data, error) => {
      this.logEvent(answer === 'ok' ? 'set_status_ok' : 'set_status_error');
      if (answer === 'ok' || !(error?.message || error?.code)) return;
      this.throwError(`sdk.setStatus event: '${event}' status: '${status}' error: ${JSON.stringify(error)}`);
    });
  }

  getPushCode(): string | undefined {
    const text = kits.FAPI.Util.getRequestParameters().custom_args;
    return text && (getRequestParameters(`?${text}`).push_code || findPushCode(text));
  }

  override logPushes(): void {
    const code = this.getPushCode();
    if (code) this.logClickEvent(code);
  }
}

function followPortalPage(): void {
  connector.sdk.on('sdkEvent', (name, method, _result, data) => {
    if (name !== connector.OK || method !== 'getPageInfo') return;
    const { resolution } = vandrel;
    const height = Math.max(WINDOW.minHeight, readPageHeight(data) - WINDOW.portalHeader);
    kits.FAPI.UI.setWindowSize(WINDOW.width, height);
    resolution.setupDesignResolution({ width: resolution.getFrameSize().width, height });
  });
  for (const seconds of PAGE_INFO_SECONDS) setTimeout(() => kits.FAPI.UI.getPageInfo(), seconds * 1000);
}

function readPageHeight(answer: unknown): number {
  let height: number | undefined;
  try {
    height = Number(JSON.parse(String(answer)).innerHeight);
  } catch (error) {
    console.log('getPageInfo parse error', error);
  }
  return height || window.innerHeight || document.body.clientHeight || WINDOW.defaultPageHeight;
}
