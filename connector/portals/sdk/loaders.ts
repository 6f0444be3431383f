/*
 * Lists, library by library, the steps to be taken before the game can use it. A typical row
 * fetches a script, waits under a time limit until the library says that it is ready, and then
 * keeps its instance or subscribes to its events. Steps hand on control through `next` and `fail`,
 * and share their results through `kits`, where the libraries' own globals are found too. Library
 * events are passed on as `sdkEvent` with the library's name first. The configuration is read
 * inside the steps, so the table can be made before it is known.
 */
import type { Step } from '../../core/ConnectorActionPlayer';
import { connector } from '../../core/connector';
import { SOCIAL_CLASSES } from '../../core/plugins/preferences';
import { SOCIALS } from '../../core/plugins/registry';
import { SdkManager } from '../../core/plugins/SdkManager';
import { addSearchParams, getRequestParameters } from '../../core/utils/addresses';
import { isIFrame } from '../../core/utils/page';
import { throwAsync } from '../../core/utils/throwAsync';
import { kits } from '../kits';
import {
  awaiting,
  findAddress,
  load,
  lookFor,
  simple,
  unless,
  WITHOUT_CROSS_ORIGIN,
  waitFor,
  within,
} from './steps';

/**
 * The first try is included: six refusals mean five pauses of 500 ms, so the step gives up after
 * about 2.5 seconds, far below its limit of 60.
 */
const OK_TRIES = 6;
const OK_RETRY_MS = 500;
/**
 * Counted from the arrival of the script, not from the start of the load.
 */
const MOBAGE_READY_MS = 10000;

/** What has to happen before each library can be used. The rows remember their `once` steps, so a page makes one table. */
export function createLoaders(): Record<string, Step[]> {
  const { once } = SdkManager;
  return {
    [SdkManager.SDK_TEST]: [(next) => void setTimeout(next, 2000)],
    [SdkManager.SDK_CRAZY]: [
      once(load('crazy')),
      (next, fail) => (kits.CrazyGames ? next() : fail()),
      awaiting(initCrazy),
    ],
    [SdkManager.SDK_DRAUGIEM]: [
      load('draugiem', WITHOUT_CROSS_ORIGIN),
      simple(() => {
        kits.draugiem_callback_url = `${connector.calcBaseUrl()}res/draugiem/callback.html`;
        kits.draugiem_domain = connector.config.draugiem?.host;
      }),
    ],
    [SdkManager.SDK_FOTOSTRANA]: [
      (next, fail) => SdkManager.load(findFotostranaScript(), WITHOUT_CROSS_ORIGIN)(next, fail),
      simple(() => {
        // The step before lets no address through unless a host is configured, so the
        // configuration is there by now.
        const { appId, privateKey } = connector.config.fotostrana!;
        kits.FSClient = new kits.fsapi(appId, privateKey);
        // Not waited for: the row is finished whatever `init` reports later.
        kits.FSClient.init(() => console.log('API Error!'));
      }),
    ],
    [SdkManager.SDK_GDCOM]: [
      once(simple(setGDOptions)),
      load('gdcom'),
      within(10, (next) => {
        // The ready event may come while the script is still loading or after it. The flag covers
        // the first case, the stored call-back the second.
        if (SdkManager.sdkReady) next();
        else SdkManager.onSdkReady = next;
      }),
    ],
    [SdkManager.SDK_REDDIT]: [
      within(10, (next) => {
        if (kits.redditsdk) next();
        else kits.onRedditSDKReady = next;
      }),
    ],
    [SdkManager.SDK_INSTANT]: [load('instant'), within(60, awaiting(initInstant))],
    [SdkManager.SDK_KONGREGATE]: [
      load('kongregate', WITHOUT_CROSS_ORIGIN),
      within(10, (next) => kits.kongregateAPI.loadAPI(next)),
      simple(() => {
        kits.kongregate = kits.kongregateAPI.getAPI();
      }),
    ],
    [SdkManager.SDK_MSSTART]: [load('msstart', WITHOUT_CROSS_ORIGIN)],
    [SdkManager.SDK_TELEGRAM]: [load('telegram')],
    [SdkManager.SDK_MYMAILRU]: [
      load('mymailru', WITHOUT_CROSS_ORIGIN),
      within(10, (next) => kits.mailru.loader.require('api', next)),
      simple(() => kits.mailru.app.init(connector.config.mm?.privateKey)),
    ],
    [SdkManager.SDK_OK]: [simple(listenToOK), load('ok', WITHOUT_CROSS_ORIGIN), within(60, initOK)],
    [SdkManager.SDK_PLINGA]: [
      load('plingaMessaging'),
      simple(() => kits.easyXDM.DomHelper.requiresJSON(findAddress('plingaJson'))),
      load('plinga'),
      within(10, (next) => kits.plingaRpc.init(next)),
    ],
    [SdkManager.SDK_SAMSUNG]: [
      within(
        10,
        awaiting(() => kits.GSInstant.initializeAsync()),
      ),
    ],
    [SdkManager.SDK_SPMOBAGE]: [loadMobage, simple(initMobage)],
    [SdkManager.SDK_VK]: [
      unless(() => kits.vkBridge, load('vk')),
      within(10, awaiting(initVK)),
      once(simple(listenToVK)),
    ],
    [SdkManager.SDK_YANDEX]: [
      unless(() => globalThis.Promise, load('promises')),
      load('yandex'),
      within(10, awaiting(initYandex)),
    ],
    [SdkManager.SDK_XSOLLA]: [load('xsolla')],
    [SdkManager.SDK_XIAOMI]: [loadXiaomi],
    [SdkManager.SDK_GOOGLE_ADS]: [
      loadGoogleAds,
      once(simple(configureGoogleAds)),
      within(10, (next) => {
        if (kits.googleadsReady) next();
        else kits.googleadsOnReady = next;
      }),
    ],
    [SdkManager.SDK_YANDEX_WEB_ADS]: [
      simple(() => {
        kits.yaContextCb ??= [];
      }),
      load('yandex_web_ads'),
    ],
    [SdkManager.SDK_DISCORD]: [within(10, awaiting(initDiscord))],
    [SdkManager.SDK_TIKTOK]: [
      within(
        10,
        waitFor(100, () => kits.TTMinis),
      ),
    ],
    [SdkManager.SDK_ADDICTINGGAMES]: [
      simple(() => {
        // Set up before the script is asked for. What the page has already put into `ramp` or its
        // queue is kept.
        kits.ramp ??= {};
        kits.ramp.que ??= [];
        kits.ramp.passiveMode = true;
      }),
      load('addicting', WITHOUT_CROSS_ORIGIN),
      within(15, announcePageToRamp),
    ],
    [SdkManager.SDK_ARKADIUM]: [load('arkadium'), within(10, waitFor(100, findArkadium))],
    [SdkManager.SDK_POGO]: [
      once(
        simple(() => {
          const { gameId, gameCode } = connector.config.pogo!;
          // Under `once`, so that a load repeated after a time-out waits for the same instance
          // instead of making a second one.
          kits.pogoSdk = new kits.PogoSDK({ gameId, gameCode });
        }),
      ),
      within(
        10,
        awaiting(() => kits.pogoSdk.ready()),
      ),
    ],
  };
}

async function initCrazy(): Promise<void> {
  const started = Date.now();
  await kits.CrazyGames.SDK.init();
  // `init` also resolves where the library is switched off, so its success alone does not mean
  // ready.
  if (kits.CrazyGames.SDK.environment !== 'disabled') return;
  if (!SdkManager.crazyDisabledReported) {
    // Kept on the class, so further loads on this page still fail but send no second report.
    SdkManager.crazyDisabledReported = true;
    const origins = location.ancestorOrigins;
    const ancestors = origins ? Array.from(origins).join(' < ') || 'none' : 'unknown';
    const place = `framed: ${isIFrame()} ancestors: ${ancestors} referrer: ${document.referrer}`;
    throwAsync({ group: 'crazy_disabled', message: `init: ${Date.now() - started}ms ${place}` });
  }
  throw new Error('disabled');
}

/** Anyone can write a link to the page, so the address in it counts only when it leads to the portal itself. */
function findFotostranaScript(): string | undefined {
  // A missing or relative address makes `new URL` throw, and that fails the load as well.
  const { protocol, host, href } = new URL(getRequestParameters().fsapi ?? '');
  // `host` includes a port, so `portal.test:8443` does not match `portal.test`. The parsed `href`
  // is returned, so that what was checked is also what gets loaded.
  return protocol === 'https:' && host === connector.config.fotostrana?.host ? href : undefined;
}

function setGDOptions(): void {
  const { config, info } = connector;
  kits.GD_OPTIONS = {
    gameId: (info.hybrid ? config.gdcomhybrid : config.gdcom)?.appId,
    onEvent(event) {
      console.log(event);
      connector.sdk.trigger('sdkEvent', SdkManager.SDK_GDCOM, event);
      if (event.name !== 'SDK_READY') return;
      const waiting = SdkManager.onSdkReady;
      SdkManager.sdkReady = true;
      // The state is settled before the waiting step goes on, so whatever that step sets off
      // already finds the library ready.
      SdkManager.onSdkReady = undefined;
      waiting?.();
    },
  };
}

/** The player's id may come later than the library says that it is ready, or never. */
async function initInstant(): Promise<void> {
  await kits.FBInstant.initializeAsync();
  // The result is ignored on purpose of the limit: 300 looks of 100 ms end after about 30 seconds,
  // within the 60 of the row, and the library then counts as ready without an id.
  await lookFor(300, () => kits.FBInstant.player.getID());
}

function listenToOK(): void {
  // Assigned rather than subscribed, so a repeated load replaces the handler and events are not
  // doubled. It is in place before the script that calls it.
  kits.API_callback = (method, result, data) => {
    console.log('sdk', method, result, data);
    connector.sdk.trigger('sdkEvent', SdkManager.SDK_OK, method, result, data);
  };
}

const initOK: Step = (next, fail) => {
  const { api_server, apiconnection } = kits.FAPI.Util.getRequestParameters();
  const attempt = (left: number) =>
    kits.FAPI.init(api_server, apiconnection, next, () => {
      // `left` counts the present try, so the call with 1 is the last.
      if (left > 1) setTimeout(() => attempt(left - 1), OK_RETRY_MS);
      else fail();
    });
  attempt(OK_TRIES);
};

const loadMobage: Step = (next, fail) => {
  // Listens before the script is requested, or an event sent as soon as the script runs would be
  // missed.
  document.addEventListener('mobageReady', () => next(), { once: true });
  const script = connector.config.debugMode ? 'spmobageSandbox' : 'spmobage';
  // The timer is not cleared by the event, so `fail` may follow a `next`. The row relies on the
  // first answer of a step being the one that counts.
  load(script, WITHOUT_CROSS_ORIGIN)(() => setTimeout(fail, MOBAGE_READY_MS), fail);
};

/** Fails in a build without that portal's social plugin. */
function initMobage(): void {
  const Social = SOCIALS[SOCIAL_CLASSES[connector.SP_MOBAGE]!] as unknown as {
    getClientId(): string;
    getRedirectUrl(): string;
  };
  kits.mobage.init({ clientId: Social.getClientId(), redirectUri: Social.getRedirectUrl() });
}

async function initVK(): Promise<void> {
  try {
    await kits.vkBridge.send('VKWebAppInit', {});
  } catch (error) {
    if (kits.vkBridge.isWebView()) kits.vkBridge.donate(101);
    // Thrown again so that `awaiting` calls `fail`; swallowed, it would make the library count as
    // ready.
    throw error;
  }
}

function listenToVK(): void {
  // Each call adds another listener, which is why the row wraps this in `once`; a second one would
  // double the events.
  kits.vkBridge.subscribe(({ detail }) => {
    const { type, data } = detail ?? {};
    // Without the data, which may hold an access token.
    console.log('vkBridge response', type);
    connector.sdk.trigger('sdkEvent', SdkManager.SDK_VK, type, data);
  });
}

async function initYandex(): Promise<void> {
  // The script may have come without defining its global; this gives that case a clear message.
  if (!kits.YaGames?.init) throw new Error('YaGames is missing');
  kits.ysdk = await kits.YaGames.init();
}

/** The portal's loader writes the real script into the document, which would wipe a page that has finished loading. */
const loadXiaomi: Step = (next, fail) => {
  document.writeln = (html = '') => {
    // Deleting the page's own property brings back the method of the prototype, so just one call
    // is caught.
    Reflect.deleteProperty(document, 'writeln');
    const template = document.createElement('template');
    template.innerHTML = html;
    const script = document.createElement('script');
    // A script parsed through `innerHTML` does not run, so its attributes are copied to a newly
    // created element.
    for (const { name, value } of Array.from(template.content.firstElementChild?.attributes ?? [])) {
      script.setAttribute(name, value);
    }
    script.onload = () => next();
    script.onerror = () => fail();
    document.head.appendChild(script);
  };
  // The arrival of the loader finishes nothing; `next` comes from the script that it writes.
  load('xiaomi', WITHOUT_CROSS_ORIGIN)(() => {}, fail);
};

const loadGoogleAds: Step = (next, fail) => {
  const { adsense, debugMode } = connector.config;
  const { client } = adsense as { client: string };
  const address = findAddress('google_ads');
  const attrs: Record<string, string> = { 'data-ad-client': client, 'data-ad-frequency-hint': '5s' };
  if (debugMode) attrs['data-adbreak-test'] = 'on';
  // A missing address is handed on as it is, so that the load fails in the usual way.
  SdkManager.load(address && addSearchParams(address, { client }), { attrs })(next, fail);
};

function configureGoogleAds(): void {
  kits.adsbygoogle ??= [];
  kits.adsbygoogle.push({
    preloadAdBreaks: 'on',
    sound: 'on',
    onReady() {
      const waiting = kits.googleadsOnReady;
      kits.googleadsReady = true;
      // Removed before it is called, so one waiting step is not called twice. There may be none,
      // if the library was ready before the step began.
      delete kits.googleadsOnReady;
      waiting?.();
      connector.sdk.trigger('sdkEvent', SdkManager.SDK_GOOGLE_ADS, 'ready');
    },
  });
}

function initDiscord(): Promise<unknown> {
  kits.discordSdk = new kits.DiscordSDK(connector.config.discord?.appId);
  return kits.discordSdk.ready();
}

const announcePageToRamp: Step = (next, fail) => {
  const announce = () => {
    kits.ramp!.spaNewPage!(location.pathname);
    next();
  };
  // The announcement goes through the library's queue, so `next` comes when the library works it
  // off and not when it is pushed. The 150 looks take about the 15 seconds that the row allows.
  waitFor(150, () => kits.ramp?.que)(() => kits.ramp!.que!.push(announce), fail);
};

async function findArkadium(): Promise<boolean> {
  // A missing global and a refused instance both mean not yet, so `waitFor` looks again instead of
  // failing.
  const instance = await kits.ArkadiumGameSDK?.getInstance().catch(() => undefined);
  if (instance) kits.ArkadiumSDK = instance;
  return Boolean(instance);
}
