/** What support sees of the framework's services. A feature registers its section in its own file. */
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { getRequestParameters } from '../../core/addresses';
import { EMPTY_FUNCTION } from '../../core/callbacks';
import { PseudoRandom } from '../../core/PseudoRandom';
import { type Fields, isRecord } from '../../core/records';
import { readAs, shape } from '../../core/shapes';
import { type CalendarItem, FeatureEvent } from '../../missions/calendar/FeatureEvent';
import { Settings } from '../../player/account/Settings';
import { parseBrowser } from '../../player/stats/DeviceFingerprint';
import { TYPES } from '../../player/store/storageKeys';
import { registerSnapshotSection as register } from '../../player/sync/SnapshotAdapters';
import { RewardedAdsManager } from '../../shop/ads';
import { levels, vandrel } from '../../vandrel';
import { WordGame } from '../../words/WordGame';

const { PREROL_SHOWING, PREROL_SHOWN } = RewardedAdsManager;
const SETTINGS = shape.record({ language: shape.text(''), music: shape.flag(), sound: shape.flag() });

const fieldsOf = (record: unknown): Fields => (isRecord(record) ? record : {});

/** For an owner that reads its own stored record. */
function restore(key: string, record: unknown, owner?: { load(): void }): void {
  vandrel.dataLoader.save(key, fieldsOf(record));
  owner?.load();
}

register('random', {
  getInfo: () => PseudoRandom.GET().state,
  updateInfo(record) {
    PseudoRandom.GET().state = readAs(shape.number(0), record);
  },
});

register('abtest', {
  getInfo: () => vandrel.abExperiments.groups,
  updateInfo: (record) => restore(TYPES.ABTEST, record),
});

register('playSession', {
  getInfo: () => vandrel.playSession.getInfo(),
  updateInfo: (record) => vandrel.playSession.updateInfo(record),
});

register('scene', {
  getInfo() {
    const level = WordGame.currentGame?.level;
    if (!level || vandrel.environment.isMainScene()) return undefined;
    const { episodeNo, levelNo, levelType } = level;
    return { location: vandrel.meta.selectedLocationId, episodeNo, levelNo, levelType };
  },
});

register('flags', {
  getInfo: () => Object.entries(vandrel.gameModes).flatMap(([mode, isOn]) => (isOn ? [mode] : [])),
  updateInfo(record) {
    const { gameModes } = vandrel;
    const on = readAs(shape.list(shape.text()), record);
    for (const mode of gameModes.listModes()) Reflect.set(gameModes, mode, on.includes(mode));
    gameModes.save();
  },
});

register('users', {
  getInfo() {
    const { user, info, country, paymentsHistory, userIdsHistory } = vandrel;
    return {
      ...user.getInfo(),
      forcedVisited: user.visited,
      ...info.data,
      country: country.country,
      payerLevel: paymentsHistory.classify(),
      userIdsHistory: userIdsHistory.ids.join(','),
      defaultLanguage: Settings.getDefaultLanguage(),
    };
  },
  updateInfo: (record) => vandrel.user.updateInfo({ forcedVisited: Date.now(), ...fieldsOf(record) }),
});

register('placements', {
  getInfo: () => ({ ...vandrel.placements.getInfo(), onceStarts: vandrel.placements.onceStarts }),
  updateInfo: (record) => restore(TYPES.PLACEMENTS, record, vandrel.placements),
});

register('games', {
  getInfo() {
    const game = WordGame.currentGame;
    if (!game) return undefined;
    const { keypad, scoreBar, level } = game;
    const place = { level: level.levelNo, episode: level.episodeNo };
    return { keypad: keypad.getInfo(), ...game.getInfo(), scoreBar: scoreBar?.getInfo(), ...place };
  },
});

register('ads', {
  getInfo() {
    const { prerollStatus } = vandrel.rewardedAdsManager;
    return {
      enabled: connector.ads.isRewardedSupported,
      running: connector.ads.isInterstitialPlaying && prerollStatus !== PREROL_SHOWING,
      prerollStatus: prerollStatus === PREROL_SHOWN ? PREROL_SHOWN : undefined,
    };
  },
  updateInfo(record) {
    const { enabled, prerollStatus } = fieldsOf(record);
    if (!record || enabled === false) {
      connector.config.disableReconnect = true;
      for (const plugin of connector._adsManager.plugins) plugin.setStatus(connector.STATUS_DISABLED);
    }
    vandrel.rewardedAdsManager.prerollStatus = readAs(shape.oneOf([PREROL_SHOWN]), prerollStatus);
  },
});

register('isLoggedIn', { getInfo: () => connector.social.isLoggedIn() });

register('device', {
  getInfo() {
    const { width, height } = vandrel.resolution.getFrameSize();
    const { userAgent, maxTouchPoints } = navigator;
    const { browser, version } = parseBrowser(userAgent);
    const osVersion = /(?:Android|OS X|OS|Windows NT) (\d[\d._]*)/.exec(userAgent)?.[1] ?? '';
    return {
      width: Math.round(width),
      height: Math.round(height),
      dpr: globalThis.devicePixelRatio || 1,
      input: globalThis.matchMedia?.('(pointer: coarse)').matches ? 'touch' : 'mouse',
      touchPoints: maxTouchPoints || 0,
      os: `${connector.info.os} ${osVersion.replace(/_/g, '.')}`.trim(),
      browser: `${browser} ${version}`.trim(),
    };
  },
});

register('events', {
  getInfo: () => vandrel.eventManager.events.map((event) => event.getInfo()),
  updateInfo(record) {
    const { eventManager, config } = vandrel;
    const schedule = bundles.main?.jsons.friday_schedule?.getJson<CalendarItem[] | undefined>() ?? [];
    const known = new Set([...config.features, ...schedule.flatMap(({ features = [] }) => features)]);
    const events = new Map(
      readAs(shape.list(shape.where(isRecord)), record).map((item) => [keyOf(item), item as CalendarItem]),
    );
    for (const item of schedule) {
      if (events.has(keyOf(item)) || !item.debug || config.debugMode) events.set(keyOf(item), item);
    }
    eventManager.events = [...events.values()]
      .filter(({ features = [] }) => features.every((feature) => known.has(feature)))
      .map((item) => new FeatureEvent(item));
    eventManager.setCurrentFeatures();
  },
});

/** By the times, not their texts: the calendar and a snapshot write the same one differently. */
function keyOf({ features, start = Number.NaN, finish = Number.NaN }: CalendarItem): string {
  return JSON.stringify([features, new Date(start), new Date(finish)]);
}

register('adsLimits', {
  getInfo: () => vandrel.adsLimits.getInfo(),
  updateInfo: (record) => restore(TYPES.ADS_LIMITS_DATA, record, vandrel.adsLimits),
});

register('tutorial', { getInfo: () => vandrel.tutorial.getInfo() });

register('friendRequests', {
  getInfo() {
    const { notProcessed, processedIds } = levels.friendRequests;
    return { notProcessed: notProcessed.map((request) => request.getData()), processedIds };
  },
  updateInfo(record) {
    const { notProcessed, processedIds } = fieldsOf(record);
    restore(TYPES.FRIEND_REQUESTS, { notProcessed, processedIds });
  },
});

register('personalBest', {
  getInfo: () => vandrel.personalBest.getData(),
  updateInfo: (record) => restore(TYPES.PERSONAL_BEST, record, vandrel.personalBest),
});

register('settings', {
  updateInfo(record) {
    const { settings, config } = vandrel;
    const { language: recorded, ...switches } = readAs(SETTINGS, record);
    const language = getRequestParameters(location.hash).lang ?? recorded;
    if (config.languages.includes(language)) {
      settings.setLanguage(language);
      settings.updateDependents();
      Messages.loadLanguage(language, EMPTY_FUNCTION);
    }
    Object.assign(settings, switches);
  },
});
