import { FORCE_IDS } from '../game/core/forceIds';
import { MISSION_TYPES } from '../game/core/missionTypes';
import { hashCode } from '../game/core/texts';
import { calcWeek } from '../game/features/weekly_goals/calendar';
import type { UserRecord } from '../game/levels/model/User';

const LEVELS_PER_EPISODE = 15;
/** After it the player has been asked for a rating. */
const RATING_LEVEL = 18;
/** A race counts as removed at the end of its week's four days. */
const CUP_MS = 4 * 24 * 60 * 60 * 1000;
/** Types of offers. */
export const OFFERS = { chain: 21, supplies: 22, promotion: 23, pack: 28 } as const;
/** Mission types of the piggy banks. */
export const BANKS = { old: 65, new: 106 } as const;
/** The level in which each is usually met. */
const LESSONS = [
  [FORCE_IDS.KEYPAD, 1],
  [FORCE_IDS.FREE_HINT_FORCE, 2],
  [FORCE_IDS.FREE_OPEN_LETTER_FORCE, 3],
  [FORCE_IDS.COOKIEJAR, 3],
  [FORCE_IDS.MINIGAME_FORCE, 7],
  // On the map, on the way to level 20.
  [FORCE_IDS.STICKERS_BOOK_FORCE, 19],
  [FORCE_IDS.TREASURE_SEARCH, 39],
  [FORCE_IDS.DAILY_CUP, 75],
] as const;

/**
 * The texts of the device's store for a player at a level, with the checksum that the game expects beside them.
 * @param stored Further records, by their whole keys.
 */
export function describePlayer(
  number: number,
  user?: UserRecord,
  stored: Record<string, unknown> = {},
): Record<string, string> {
  const episode = Math.floor((number - 1) / LEVELS_PER_EPISODE);
  const level = (number - 1) % LEVELS_PER_EPISODE;
  const records = {
    quillery: { registered: Date.now(), version: '1.517.3', episode, level, ...user },
    quillery_data_version: { appversion: '1.517.3', dataversion: 2 },
    quillery_location_stage: episode,
    quillery_location_progress: level,
    // Has just been asked to sign in and to subscribe, so the game opens on a free screen.
    quillery_placements: { lastStarts: { checkConnection: Date.now(), subscriptionOffer: Date.now() } },
    quillery_forces: LESSONS.filter(([, metAt]) => metAt < number).map(([id]) => id),
    ...(number > RATING_LEVEL ? { quillery_rated: true } : {}),
    quillery_offers_data: describeOffers(),
    quillery_noads_nudge_time: Date.now(),
    // Has seen this week begin. Its goals are drawn without their window.
    quillery_weekly_goals: { week: calcWeek(new Date()) },
    quillery_missions: describeEndedMissions(),
    ...stored,
  };
  const texts = Object.entries(records).map(([key, record]) => [key, JSON.stringify(record)]);
  const checksum = texts.reduce((sum, [, text]) => sum ^ hashCode(text), 0);
  return { ...Object.fromEntries(texts), quillery_checksum: String(checksum) };
}

/** The starter packs are bought and the sales have just ended, so no offer opens its window, but for those given. */
export function describeOffers(records: Record<number, object> = {}): Record<number, object> {
  const { chain, supplies, promotion, pack } = OFFERS;
  const ended = { finished: Date.now() };
  return { [chain]: ended, [supplies]: ended, [promotion]: ended, [pack]: { stage: 3 }, ...records };
}

/** The stored missions of a player whose piggy bank holds so much. */
export function describeBank(type: number, amount: number, started = Date.now()): object[] {
  const others = describeEndedMissions().filter((ended) => ended.type !== type);
  return [...others, { type, started, result: amount, details: { level: 0, amount } }];
}

/** These have just ended, so none starts and opens its window. */
export function describeEndedMissions(): { type: number; lastRemoved: number }[] {
  return [
    { type: MISSION_TYPES.TYPE_KINGSCUP, lastRemoved: Date.now() + CUP_MS },
    { type: MISSION_TYPES.TYPE_LIGHTNING_RUSH, lastRemoved: Date.now() + CUP_MS },
    { type: MISSION_TYPES.TYPE_TREASURE_SEARCH, lastRemoved: Date.now() + CUP_MS },
    { type: BANKS.old, lastRemoved: Date.now() },
  ];
}
