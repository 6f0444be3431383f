import type { ECPMTable } from '../../ads/ecpm';

/** Until the remote table has come. A network without a figure here counts with the usual fall-back. */
export const PORTAL_ECPM: ECPMTable = {
  msstart: { interstitial: 2, rewarded: 2, sticky: 5 },
  ok: { interstitial: '50 RUB', rewarded: '50 RUB', sticky: '20 RUB' },
  instant: {
    interstitial: { US: 12.32, GB: 4.29, DE: 5.87, IN: 0.04, default: 0.1 },
    rewarded: { US: 10.49, GB: 6.81, IN: 0.05, default: 0.1 },
    sticky: { default: 0.1 },
  },
};
