import { connector } from '../connector';
import { SDK_NAME, SOURCES } from '../constants';

export { isIFrame, type LoadSdkOptions, loadSdk } from '../../../common/page';

/** Browsers refuse keep-alive requests with a longer body. */
const KEEP_ALIVE_BYTES = 65536;

/** The connector's own script element. */
export function getCurrentScript(): HTMLScriptElement | undefined {
  if (document.currentScript) return document.currentScript as HTMLScriptElement;
  return [...document.querySelectorAll('script')].find((script) => script.src.includes(SDK_NAME));
}

/** The picture as a data address, or nothing when it does not load. */
export function loadBase64(address: string, callback: (dataAddress?: string) => void): void {
  if (address.startsWith('data:image')) {
    callback(address);
    return;
  }
  const image = new Image();
  image.crossOrigin = 'anonymous';
  image.onload = () => {
    const canvas = document.createElement('canvas');
    canvas.width = image.naturalWidth;
    canvas.height = image.naturalHeight;
    canvas.getContext('2d')!.drawImage(image, 0, 0);
    callback(canvas.toDataURL('image/jpg'));
  };
  image.onerror = (error) => {
    console.error(`[connector] Error loading image:${address}`, error);
    callback();
  };
  image.src = address;
}

/**
 * Sends while the page is being hidden, when ordinary requests may be cut. Answers whether the browser took the data;
 * if so, and the page lives long enough, `onAnswer` hears whether the server did. A beacon has no answer and counts as
 * arrived.
 */
export function postOnPause(address: string, data: unknown, onAnswer?: (isTaken: boolean) => void): boolean {
  if (connector.info.source === SOURCES.REDDIT) return false;
  const text = JSON.stringify(data);
  if (isKeepAliveSupported() && new TextEncoder().encode(text).length <= KEEP_ALIVE_BYTES) {
    const headers = { 'Content-Type': 'text/plain' };
    fetch(address, { method: 'POST', keepalive: true, headers, body: text }).then(
      (answer) => onAnswer?.(answer.ok),
      () => onAnswer?.(false),
    );
    return true;
  }
  const isQueued = typeof navigator.sendBeacon === 'function' && navigator.sendBeacon(address, text);
  if (isQueued) onAnswer?.(true);
  return isQueued;
}

function isKeepAliveSupported(): boolean {
  return typeof fetch === 'function' && typeof Request === 'function' && 'keepalive' in Request.prototype;
}
