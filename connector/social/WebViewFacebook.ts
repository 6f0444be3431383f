import { connector } from '../core/connector';
import { CODE_CANCELLED, CODE_FAILED, PLUGIN_IDS, SOURCES, STATUS_CONNECTED } from '../core/constants';
import { describeSafely } from '../core/platform/secrets';
import type { StatusCallback } from '../core/plugins/BasePlugin';
import { waitNoMore } from '../core/utils/callbacks';
import { BaseFbSocial, type GraphCallback } from './BaseFbSocial';
import type { SignInAnswer } from './Social';

const API_TIMEOUT_MS = 15_000;

interface AuthDetails {
  accessToken?: string;
  userID?: string;
  graphDomain?: string;
  instantUserID?: string;
}

interface ApiJob {
  apiMethod: string;
  httpMethod: string;
  params: object;
  callback?: GraphCallback;
}

/** The social network's kit inside the host app. */
export class WebViewFacebook extends BaseFbSocial {
  accessToken?: string;
  userID?: string;
  graphDomain?: string;
  instantUserID?: string;
  /** The bridge answers only the newest open call of a method, so graph calls go one at a time. */
  readonly apiJobs: ApiJob[] = [];
  apiProcessing = false;

  constructor() {
    super(PLUGIN_IDS.FACEBOOK);
  }

  static isAvailable(): boolean {
    const { ANDROID, AMAZON, IOS } = SOURCES;
    return Boolean(connector.config.facebookLogin) && connector.platform.oneOf(ANDROID, AMAZON, IOS);
  }

  override _connect(callback: StatusCallback): void {
    this.deleteAllRequests();
    this.refresh(() => callback(STATUS_CONNECTED));
  }

  /** Only a sign-in by the player brings another token than the one that is here. */
  override refresh(done: (answer: SignInAnswer) => void): void {
    const { accessToken } = this;
    this.askPhone('FacebookPlugin.init', (answer) =>
      done(answer === 'in' && this.accessToken === accessToken ? 'out' : answer),
    );
  }

  override _login(callback: () => void): void {
    const options = { permissions: BaseFbSocial.PERMISSIONS };
    const onAnswer = this.onAskedPlayer(() => {
      console.log('WebViewFacebook.login', this.isLoggedIn());
      callback();
    });
    connector.platform.callNative('FacebookPlugin.login', options, onAnswer);
  }

  override onAuthDetails(answer: AuthDetails): void {
    console.log(`WebViewFacebook.onAuthDetails - ${describeSafely(answer)}`);
    const { accessToken, userID, graphDomain, instantUserID } = answer;
    Object.assign(this, { accessToken, userID, graphDomain, instantUserID });
    const { platform } = connector;
    const portalID = instantUserID || (platform.withTmpID() ? undefined : platform.getUserID());
    // Without an id of the portal it is the usual account, at the first sign-in and ever after.
    if (graphDomain !== 'gaming' || !portalID || portalID === userID) return;

    // A gaming login is the player of the network's own game portal, who has another id there.
    this.userID = portalID;
    this.instantUserID = portalID;
    this.accessToken = userID && accessToken ? `instant_${userID}|${accessToken}` : 'instant';
  }

  override isLoggedIn(): boolean {
    return Boolean(this.accessToken && this.userID);
  }

  override _getUserID(): string | undefined {
    return this.userID;
  }

  override getAccessToken(): string | undefined {
    return this.accessToken;
  }

  /** Method and parameters may be left out before the call-back. */
  api(
    apiMethod: string,
    ...rest: [GraphCallback?] | [string, GraphCallback?] | [string, object, GraphCallback?]
  ): void {
    const callback = rest.find((value) => typeof value === 'function') as GraphCallback | undefined;
    if (!this.isLoggedIn()) {
      console.log('Not logged in!');
      callback?.(CODE_CANCELLED);
      return;
    }
    const [method, params] = rest;
    this.apiJobs.push({
      apiMethod,
      httpMethod: typeof method === 'string' ? method : 'GET',
      params: typeof params === 'object' ? params : {},
      callback,
    });
    this.processApi();
  }

  processApi(): void {
    const job = this.apiProcessing ? undefined : this.apiJobs.shift();
    if (!job) return;
    this.apiProcessing = true;
    const { callback, ...options } = job;
    const onAnswer: GraphCallback = (code = CODE_FAILED, answer) => {
      this.apiProcessing = false;
      this.processApi();
      callback?.(code, answer);
    };
    // One lost answer would hold up all later calls.
    connector.platform.callNative('FacebookPlugin.api', options, waitNoMore(API_TIMEOUT_MS, onAnswer));
  }
}
