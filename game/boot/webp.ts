import { once, waitNoMore } from '../core/callbacks';
import { vandrel } from '../vandrel';

const PROBES = {
  lossy: 'UklGRiIAAABXRUJQVlA4IBYAAAAwAQCdASoBAAEADsD+JaQAA3AAAAAA',
  lossless: 'UklGRhoAAABXRUJQVlA4TA0AAAAvAAAAEAcQERGIiP4HAA==',
  alpha:
    'UklGRkoAAABXRUJQVlA4WAoAAAAQAAAAAAAAAAAAQUxQSAwAAAARBxAR/Q9ERP8DAABWUDggGAAAABQBAJ0BKgEAAQAAAP4AAA3AAP7mtQAAAA==',
};
const TIMEOUT_MS = 5000;
/** From this version on, that platform's pages show WebP. */
const WECHAT_WEBP_ANDROID = 11;

/** Sets `webpSupport` of the configuration, unless the page already says it. */
export function checkWebpSupport(callback: () => void): void {
  const { config } = vandrel;
  const { info, WECHAT } = connector;
  if (info.source === WECHAT && info.os === connector.OS_ANDROID) {
    if (Number.parseInt(info.androidVersion ?? '', 10) >= WECHAT_WEBP_ANDROID) config.webpSupport = true;
    config.webpSupport ??= canEncodeWebp();
  }
  if (config.webpSupport !== undefined) {
    callback();
    return;
  }
  const finish = waitNoMore(
    TIMEOUT_MS,
    (isSupported: boolean) => {
      config.webpSupport = isSupported;
      callback();
    },
    false,
  );
  let left = Object.keys(PROBES).length;
  for (const [kind, data] of Object.entries(PROBES)) {
    const picture = new Image();
    const answer = once((isFine: boolean) => {
      if (!isFine) {
        console.log(`webp ${kind} not supported`);
        finish(false);
      } else if (--left === 0) finish(true);
    });
    picture.onload = () => answer(picture.width > 0 && picture.height > 0);
    picture.onerror = () => answer(false);
    picture.src = `data:image/webp;base64,${data}`;
  }
}

/** A canvas that does not know the format answers with a PNG. */
function canEncodeWebp(): boolean {
  const canvas = Object.assign(document.createElement('canvas'), { width: 1, height: 1 });
  return canvas.toDataURL('image/webp').startsWith('data:image/webp');
}
