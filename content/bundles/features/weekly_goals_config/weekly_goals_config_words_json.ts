import type { GoalType } from '../../../../game/features/weekly_goals/goalTypes';

const POINTS = [10, 10, 15, 15, 20, 20, 25];
const COINS = [5, 5, 5, 10, 10, 10, 15];
const reward = POINTS.map((points, day) => ({ weekly_goals_points: points, hard: COINS[day] }));

/** The events end when Friday begins: a goal of theirs that opened later could not be reached any more. */
const EVENT_DAYS = [0, 1, 2, 3];

/** Up to a quarter more than the least. */
const about = (least: number[], step: number) =>
  least.map((target) => ({ random: [target, Math.floor(1.25 * target)] as const, step }));

/**
 * Targets count from Monday on. From one day to the next each grows by what a quarter of an hour brings: four or five
 * levels of seven words.
 */
export default [
  {
    id: 1,
    name: 'LOGIN_DAYS',
    constant: true,
    days: [0, 2, 4, 6],
    generate: [1, 1, 2, 2, 3, 4, 5],
    reward,
    icon: 'wg_login_png',
  },
  {
    id: 2,
    name: 'MAKE_PURCHASE',
    once: true,
    generate: 1,
    reward: { weekly_goals_points: 40, hard: 50 },
    icon: 'wg_purchase_png',
  },
  {
    id: 3,
    name: 'PASS_LEVELS',
    event: 'pass_level',
    constant: true,
    generate: [3, 6, 9, 13, 17, 21, 26],
    reward,
    icon: 'wg_levels_png',
  },
  {
    id: 4,
    name: 'FIND_WORDS',
    event: 'discover_word',
    generate: about([20, 40, 60, 85, 110, 135, 160], 5),
    reward,
    icon: 'wg_words_png',
  },
  {
    id: 5,
    name: 'WORDS_WITH_LETTER',
    event: 'discover_word',
    param: 'letters',
    rawParam: true,
    // Frequent letters. One list serves all Latin languages: a letter in two lists would stand for two others.
    localizedValues: { default: [...'earts'], ru: [...'аорки'], ja: [...'んいう'] },
    generate: [5, 10, 15, 20, 26, 32, 40],
    reward,
    icon: 'wg_letter_png',
  },
  {
    id: 6,
    name: 'EXTRA_WORDS',
    event: 'discover_word',
    match: { extra: true },
    generate: [2, 4, 6, 9, 12, 15, 18],
    reward,
    icon: 'wg_extra_png',
  },
  {
    id: 7,
    name: 'USE_HINTS',
    event: 'use_booster',
    match: { id: 3 },
    generate: [1, 1, 2, 2, 3, 3, 4],
    reward,
    icon: 'wg_hint_png',
  },
  {
    id: 8,
    name: 'SPEND_COINS',
    event: 'spend_hard',
    generate: [50, 100, 150, 200, 250, 300, 350],
    reward,
    icon: 'wg_coins_png',
  },
  {
    id: 9,
    name: 'PASS_HARD_LEVELS',
    event: 'pass_hardlevel',
    days: [4, 5, 6],
    generate: 1,
    reward,
    icon: 'wg_hard_png',
  },
  {
    id: 10,
    name: 'CATCH_BUTTERFLIES',
    event: 'collectKingsCupMark',
    require: 'kingscup',
    available: 'KINGS_CUP_MISSION',
    days: EVENT_DAYS,
    generate: [3, 6, 9, 12],
    reward,
    icon: 'wg_butterfly_png',
  },
  {
    id: 11,
    name: 'CATCH_STARS',
    event: 'collectMark',
    require: 'lighting_rush',
    available: 'LIGHTNING_RUSH_MISSION',
    days: EVENT_DAYS,
    generate: [3, 5, 7, 9],
    reward,
    icon: 'wg_lightning_png',
  },
  {
    id: 12,
    name: 'USE_SHOVELS',
    event: 'use_shovels',
    require: 'treasure_search',
    available: 'TREASURE_SEARCH_MISSION',
    days: EVENT_DAYS,
    generate: [5, 9, 13, 18],
    reward,
    icon: 'wg_float_png',
  },
  {
    id: 13,
    name: 'PASS_CUP_LEVELS',
    event: 'pass_dailycup_level',
    require: 'daily_cup',
    available: 'DAILY_CUP',
    generate: [2, 2, 3, 4, 5, 6, 7],
    reward,
    icon: 'wg_cup_png',
  },
] satisfies GoalType[];
