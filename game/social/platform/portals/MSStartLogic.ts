import { getRequestParameters } from '../../../core/addresses';
import { vandrelEvents } from '../../../core/vandrelEvents';
import { type Answer, PlatformLogic } from '../PlatformLogic';
import { kits } from './kits';
import { classify, onPortalError } from './portalErrors';

interface Details {
  code?: string;
  extra?: { adBlockerDetected?: boolean };
}

const { MSSTART } = vandrelEvents.STATS;

const numbered = (name: string, ...numbers: number[]) => numbers.map((number) => name + number);

const ANY_AD = [
  ...numbered('FAILURE', 0, 100, 101, 303, 403, 900, 903),
  'AD_REQUIRES_ACTIVE_TAB',
  'ACTIVE_TAB_REQUIRED',
  'REQUEST_THROTTLED',
  'SHOWING_ADS_THROTTLED',
];
const AD_LOAD = [
  ...ANY_AD,
  'FAILURE10000',
  'API_ACCESS_DENIED',
  'NO_AD_LOADER_FOUND',
  'AD_ALREADY_LOADED',
  'AD_IS_BEING_LOADED',
];
const AD_PLAY = [
  ...ANY_AD,
  ...numbered('COMPLETED_FAILURE', 0, 402, 900, 901, 903),
  'COMPLETED_FAILURE',
  'FAILURE',
  'FAILURE301',
  'NO_LOADED_ADS_WITH_ID',
  'AD_ID_NOT_FOUND',
  'FAILED_BY_TIMEOUT',
  'USER_CANCELED',
  'EMPTY_VAST',
  'NO_AD_NODE',
];

export class MSStartLogic extends PlatformLogic {
  constructor() {
    super();
    this.watchAds('cache', MSSTART.ADS_LOAD, AD_LOAD);
    this.watchAds('play', MSSTART.ADS_PLAY, AD_PLAY);
  }

  override logPushes(): void {
    const { notificationPayload } = getRequestParameters();
    try {
      const code = JSON.parse(notificationPayload || 'null')?.push_code;
      if (code) this.logClickEvent(String(code));
    } catch (error) {
      console.log('notificationPayload parse error', error);
    }
  }

  override reportScore(score: number, done: Answer<never>): void {
    const { social, CODE_SUCCEED, CODE_FAILED } = connector;
    if (!social.isLoggedIn()) {
      done(CODE_FAILED);
      return;
    }
    kits.$msstart.submitGameResultsAsync(score).then(
      (isTaken) => done(isTaken ? CODE_SUCCEED : CODE_FAILED),
      () => done(CODE_FAILED),
    );
  }

  private watchAds(operation: string, prefix: string, expected: readonly string[]): void {
    onPortalError('ads', `msstart:${operation}`, (code: string, details?: Details) => {
      if (details?.extra?.adBlockerDetected) this.logEvent(MSSTART.ADS_ADBLOCK);
      else classify(prefix, expected, code, `${details?.code} message: ${JSON.stringify(details)}`);
    });
  }
}
