/*
 * Plays the ad kits of several networks with one shared implementation, which serve binds to each
 * network's method and event names. A call only answers that it was accepted; what became of the
 * ad follows as events through phone.send. A video has to be loaded before it is shown, and
 * showing uses it up. The loads are tracked for each network apart, while the banner, the playing
 * flag and the choices on the panel are common to all of them.
 */
import { Choice, Journal } from '../../controls';
import { FAILED, type HostMethod, type HostPlugin, type LateAnswer, SUCCEEDED } from '../HostPlugin';
import type { PhoneHost } from '../PhoneHost';
import type { OpenSheet } from '../Sheets';

type Video = 'rewarded' | 'interstitial';
type Format = Video | 'sticky';

declare module '../HostPlugin' {
  interface HostEvents {
    [event: `${'AppLovinPlugin' | 'YandexAppAds' | 'AdMobAds'}.on${string}`]: {
      name: Format;
      [field: string]: unknown;
    };
  }
}

/** What one network calls things. */
interface Network {
  plugin: string;
  listener: 'AppLovinPlugin' | 'YandexAppAds' | 'AdMobAds';
  /**
   * Two outcomes may share one event name: AdMobAds reports both a failed show and a closed ad as
   * onAdClosed.
   */
  events: Record<'loadFailed' | 'showFailed' | 'rewarded' | 'paid' | 'closed', `on${string}`> & {
    displayed?: `on${string}`;
  };
  describeRevenue(usd: number): object;
  /** How the page learns of the banner's height. Absent without a banner. */
  bannerRoom?: 'event' | 'safe padding';
}

const NETWORKS: Network[] = [
  {
    plugin: 'AppLovinPlugin',
    listener: 'AppLovinPlugin',
    events: {
      loadFailed: 'onAdLoadFailed',
      displayed: 'onAdDisplayed',
      showFailed: 'onAdDisplayFailed',
      rewarded: 'onUserRewarded',
      paid: 'onAdRevenuePaid',
      closed: 'onAdHidden',
    },
    describeRevenue: (cost) => ({ cost }),
    bannerRoom: 'event',
  },
  {
    plugin: 'YandexAdsPlugin',
    listener: 'YandexAppAds',
    events: {
      loadFailed: 'onAdFailedToLoad',
      showFailed: 'onAdFailedToShow',
      rewarded: 'onRewarded',
      paid: 'onAdImpression',
      closed: 'onAdDismissed',
    },
    // The amount goes out as text here, so 0.012 becomes '0.012', while the other networks send a
    // number.
    describeRevenue: (usd) => ({ revenueUSD: String(usd) }),
    bannerRoom: 'safe padding',
  },
  {
    plugin: 'AdMobPlugin',
    listener: 'AdMobAds',
    events: {
      loadFailed: 'onAdFailedToLoad',
      showFailed: 'onAdClosed',
      rewarded: 'onReward',
      paid: 'onPaidEvent',
      closed: 'onAdClosed',
    },
    describeRevenue: (cost) => ({ cost }),
  },
];

export const BANNER_HEIGHT = 50;
export const VIDEO_MS = 4000;
/** Later than the page waits for a load, and sooner than it gives one up. */
export const LATE_LOAD_MS = 20_000;
/**
 * The amounts are per impression, and pay sends one of them each time a video starts or a banner
 * loads.
 */
const REVENUE_USD: Record<Format, number> = { rewarded: 0.012, interstitial: 0.008, sticky: 0.0002 };

/** The kits of the three ad networks. The page uses one of them, by its country and configuration. */
export function ads(phone: PhoneHost) {
  const consent = new Choice('Consent', ['given', 'ask']);
  const loading = new Choice('Loading', ['at once', 'late', 'no fill', 'no answer']);
  const video = new Choice('Next video', ['ask', 'finish', 'close', 'fail', 'already running', 'no answer']);
  const hiding = new Choice('Hiding the banner', ['works', 'fails']);
  const impressions = new Journal<string>('Impressions');
  // The strip is shared, so a banner shown by one network is also the one that another network's
  // hideBanner closes.
  let banner: OpenSheet | undefined;
  let isPlaying = false;

  // The reply waits for a button unless consent is already given. Going back counts as a refusal.
  const askConsent: LateAnswer = (reply) => {
    if (consent.get() === 'given') {
      reply(SUCCEEDED);
      return;
    }
    const buttons = { accept: 'Accept', refuse: 'Refuse' };
    const sheet = { title: 'Personalised ads', text: 'May our partners choose ads for you?', buttons };
    phone.sheets.show({ look: 'dialog', ...sheet, back: 'refuse' }, (button) =>
      reply(button === 'accept' ? SUCCEEDED : FAILED),
    );
  };

  // Runs once for each network and returns its methods as pairs, with state of its own in the
  // closure.
  function serve({ plugin, listener, events, describeRevenue, bannerRoom }: Network): [string, HostMethod][] {
    const underWay = new Set<Format>();
    const loaded = new Set<Format>();
    let paddingWithoutBanner = phone.settings.safePadding;
    const send = (event: `on${string}`, name: Format, more?: object) =>
      phone.send(`${listener}.${event}`, { name, ...more });

    const pay = (name: Format) => {
      impressions.add(`${plugin}: ${name}`);
      send(events.paid, name, describeRevenue(REVENUE_USD[name]));
    };

    const load = (name: Format, onLoaded: () => void) => {
      // The callback runs only if the name was still under way. Removing it first lets the next
      // load of this format begin.
      const arrive = () => underWay.delete(name) && onLoaded();
      // The check for a load under way comes before the choice on the panel. 'no fill' and 'no
      // answer' never enter the set, so after them the page can ask again at once.
      if (underWay.has(name)) send('onAdAlreadyLoading', name);
      else if (loading.get() === 'no fill') send(events.loadFailed, name);
      else if (loading.get() !== 'no answer') {
        // Needed even for a load that arrives at once, because arrive does nothing for a name that
        // is not in the set. In that case the events go out before the method returns.
        underWay.add(name);
        if (loading.get() === 'late') setTimeout(arrive, LATE_LOAD_MS);
        else arrive();
      }
      return SUCCEEDED;
    };

    const cache = (name: Video) => () =>
      load(name, () => {
        loaded.add(name);
        send('onAdLoaded', name);
      });

    const play = (name: Video, outcome: 'ask' | 'finish' | 'close') => {
      // Stays set until the sheet is answered, and blocks the videos of every network meanwhile.
      isPlaying = true;
      if (events.displayed) send(events.displayed, name, { networkName: 'local' });
      // The impression is paid at the start, so a video that is closed early or breaks down has
      // paid too.
      pay(name);
      const title = name === 'rewarded' ? 'A rewarded video' : 'An interstitial';
      const buttons = { finish: 'Watch to the end', close: 'Close early', fail: 'Break down' };
      const timeout = { ms: VIDEO_MS, button: 'finish' } as const;
      phone.sheets.show(
        { look: 'video', title, text: plugin, buttons, back: 'close', timeout, outcome },
        (button) => {
          isPlaying = false;
          // The reward goes out before the closing event. A rewarded AppLovin video watched to the
          // end sends onAdDisplayed, onAdRevenuePaid, onUserRewarded and onAdHidden, in this
          // order; an interstitial skips the reward.
          if (button === 'finish' && name === 'rewarded') send(events.rewarded, name);
          send(button === 'fail' ? events.showFailed : events.closed, name);
        },
      );
    };

    const show = ({ name }: { name: Video }) => {
      const outcome = video.get();
      // A refusal because of a running video comes first, so it leaves the loaded one in place.
      // The next check removes the video from the set even when the outcome is 'fail' or 'no
      // answer', and the page then has to load another.
      if (isPlaying || outcome === 'already running') send('onAdAlreadyRunning', name);
      else if (!loaded.delete(name) || outcome === 'fail') send(events.showFailed, name);
      else if (outcome !== 'no answer') play(name, outcome);
      return SUCCEEDED;
    };

    const showBanner = () =>
      load('sticky', () => {
        // Only the first banner may record the padding. A second load would otherwise save the
        // banner's own height as the padding to return to.
        if (!banner && bannerRoom === 'safe padding') {
          paddingWithoutBanner = phone.settings.safePadding;
          // The height replaces the bottom padding and is not added to it: a bottom of 24 becomes
          // 50, and goes back to 24 when the banner hides.
          phone.setSafePadding({ ...paddingWithoutBanner, bottom: BANNER_HEIGHT });
        }
        // A repeated load keeps the strip that is there, but still sends onAdLoaded and pays
        // again.
        banner ??= phone.sheets.show({
          look: 'strip',
          title: 'A banner',
          text: plugin,
          height: BANNER_HEIGHT,
        });
        send('onAdLoaded', 'sticky', bannerRoom === 'event' ? { bannerHeight: BANNER_HEIGHT } : {});
        pay('sticky');
      });

    const hideBanner = () => {
      if (hiding.get() === 'fails') return FAILED;
      // The padding is restored while the banner is still set, since hiding without a banner must
      // not touch it.
      if (banner && bannerRoom === 'safe padding') phone.setSafePadding(paddingWithoutBanner);
      banner?.close();
      banner = undefined;
      return SUCCEEDED;
    };

    const methods: Record<string, HostMethod> = {
      init: () => SUCCEEDED,
      cacheRewarded: cache('rewarded'),
      cacheInterstitial: cache('interstitial'),
      show,
      ...(bannerRoom && { showBanner, hideBanner }),
    };
    // The short names get the plugin's name in front, as in 'AppLovinPlugin.show'. A network
    // without bannerRoom has no banner methods at all.
    return Object.entries(methods).map(([name, method]) => [`${plugin}.${name}`, method]);
  }

  return {
    title: 'Ads',
    controls: { consent, loading, video, hiding, impressions },
    methods: {
      ...Object.fromEntries(NETWORKS.flatMap(serve)),
      'AppLovinPlugin.askPermission': () => askConsent,
      'GDPRPlugin.askPermission': () => askConsent,
    },
  } satisfies HostPlugin;
}
