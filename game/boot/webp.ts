import { once, waitNoMore } from '../core/callbacks';
import { vandrel } from '../vandrel';

const PROBES = {
  lossy: 'UklGRiIAAABXRUJQVlA4IBYAAAAwAQCdASoBAAEADsD+JaQAA3AAAAAA',
  lossless: 'UklGRhoAAABXRUJQVlA4TA0AAAAvAAAAEAcQERGIiP4HAA==',
  alpha:
    'UklGRkoAAABXRUJQVlA4WAoAAAAQAAAAAAAAAAAAQUxQSAwAAAARBxAR/Q9ERP8DAABWUDggGAAAABQBAJ0BKgEAAQAAAP4AAA3AAP7mtQAAAA==',
};
const TIMEOUT_MS = 5000;

/** Sets `webpSupport` of the configuration, unless the page already says it. */
export function checkWebpSupport(callback: () => void): void {
  const { config } = vandrel;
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
