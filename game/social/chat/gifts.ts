import { type Fields, isRecord } from '../../core/records';
import { LEVELS_PER_EPISODE } from '../../core/texts';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import { RewardTypes } from '../../player/rewards/RewardTypes';

/** What an operator has attached to a reply: one of these. `metha` and `harvested` are meant for other kinds of game. */
export interface Gift {
  presents?: RewardRecord & { expedition?: string };
  progress?: { episode: number; level: number };
  restoreProgressId?: string;
  /** The server's permission to import that progress. */
  grant?: string;
  metha?: Fields;
  harvested?: Fields;
}

const RENAMED_TYPES = new Map([
  ['coins', 'soft'],
  ['gold', 'hard'],
  ['lives2', 'lives'],
]);
const KEPT_TYPES = [
  ...['hard', 'unlimitedLives', 'stars', 'exp', 'lives', 'soft', 'wands', 'worker', 'unit', 'growthFund'],
  ...['noAds', 'orderStar', 'stickers', 'joker', 'mission'],
  ...['seasonPassPoints', 'seasonPassVip', 'seasonPassSuper'],
];
const KEPT_PREFIXES = ['booster', 'hl', 'stickers2'];

/** A text that cannot be read is a gift with nothing in it. */
export function readGift(text: string): Gift {
  const { presents, expedition, progress, restoreProgressId, grant, metha, harvested } = parseRecord(text);
  if (presents) return { presents: readPresents(presents, expedition) };
  if (isRecord(progress)) {
    const episode = readCount(progress.episode);
    const level = readCount(progress.level);
    if (episode >= 0 && level < LEVELS_PER_EPISODE) return { progress: { episode, level } };
  } else if (restoreProgressId) {
    return { restoreProgressId: String(restoreProgressId), grant: grant ? String(grant) : undefined };
  } else if (isRecord(metha)) return { metha };
  else if (isRecord(harvested)) return { harvested };
  return { presents: {} };
}

/** What the player gets of a gift, and the location that it is for. Undefined when the gift is no reward. */
export function findReward({
  presents,
  harvested,
}: Gift): { reward: RewardRecord; location?: string } | undefined {
  if (harvested) return { reward: { harvested }, location: 'main' };
  if (!presents) return undefined;
  const { expedition, ...reward } = presents;
  return { reward: JSON.parse(JSON.stringify(reward)), location: expedition };
}

function parseRecord(text: string): Fields {
  try {
    const value: unknown = JSON.parse(text);
    return isRecord(value) ? value : {};
  } catch {
    return {};
  }
}

/** NaN for what is no count. Operators' tools send numbers as texts too. */
function readCount(value: unknown): number {
  const count = Number.parseInt(String(value), 10);
  return count >= 0 ? count : Number.NaN;
}

function readPresents(elements: unknown, expedition: unknown): Gift['presents'] {
  const presents: RewardRecord = {};
  for (const element of Array.isArray(elements) ? elements : []) {
    if (isRecord(element)) addPresent(presents, element);
  }
  return expedition ? { ...presents, expedition: String(expedition) } : presents;
}

function addPresent(presents: RewardRecord, element: Fields): void {
  const type = RENAMED_TYPES.get(String(element.type)) ?? String(element.type);
  const amount = readCount(element.amount);
  const isKept = KEPT_TYPES.includes(type) || KEPT_PREFIXES.some((prefix) => type.startsWith(prefix));
  if (!isKept || Number.isNaN(amount)) return;

  if (type.startsWith('booster')) {
    presents.boosters = { ...presents.boosters, [type.slice('booster'.length)]: amount };
  } else if (type.startsWith('hl')) {
    presents.herolevels = [...((presents.herolevels as unknown[]) ?? []), [type.slice('hl'.length), amount]];
  } else if (type === 'unlimitedLives' || type === 'worker') presents[type] = `${amount} hour`;
  else if (type === 'unit') presents.unit = { code: element.code, stage: element.stage, amount: amount || 1 };
  else if (type === 'stars') presents.locationProgress = amount;
  else if (type === 'mission') presents.mission = { missionType: element.missionType, amount: amount || 1 };
  else if (isReward(type, amount)) presents[type] = amount;
}

function isReward(type: string, amount: number): boolean {
  const descriptor = RewardTypes[type];
  return !descriptor?.parse || [descriptor.parse(amount, {})].flat().some(Boolean);
}
