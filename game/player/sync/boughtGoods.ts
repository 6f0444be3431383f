import type { Snapshot } from '#connector';
import { compactTime, expandTime } from '../../core/intervals';
import { type Fields, isRecord } from '../../core/records';
import { readAs, shape, type ValueOf } from '../../core/shapes';
import { vandrel } from '../../vandrel';
import type { BoosterAmounts, RewardRecord } from '../rewards/RewardRecord';
import { RewardsConfig } from '../rewards/RewardsConfig';
import { RewardsList } from '../rewards/RewardsList';
import { addAmounts, addGains, type Gains } from './addGains';

/** Name of the notes in the synced storage. */
const NOTES = 'bought';
/** Name of the ids of all noted payments, and of those whose notes have made room. */
const IDS = 'boughtIds';
/** Payments in the history, and their notes. */
export const KEPT_PAYMENTS = 25;
/** A phone can sleep through more payments than the history keeps, and must know them again. */
const KEPT_IDS = 100;

const NOTE = shape.record({
  paymentId: shape.text(''),
  /** Product and time, as the history has them. */
  id: shape.text(''),
  time: shape.count(0),
  hard: shape.count(0),
  boosters: shape.table(shape.count()),
  /** Type of an offer that hands the goods over day by day. The stage in its record tells how far it has got. */
  parcelsOf: shape.count(),
});
const NOTE_LIST = shape.list(NOTE);
const ID_LIST = shape.list(shape.text());

const HISTORY = shape.record({
  ids: shape.list(shape.text()),
  time: shape.list(shape.amount()),
  price: shape.list(shape.amount()),
});

const HOLDINGS = shape.record({
  users: shape.record({ gold: shape.count(0) }),
  boosters: shape.table(shape.count()),
  noAds: shape.flag(false),
});

/** By platform. */
const SUBSCRIPTIONS = shape.table(
  shape.optional(
    shape.record({
      active: shape.flag(false),
      rewardTime: shape.amount(0),
      tokens: shape.table(shape.unknown()),
    }),
  ),
);

const BOOK = shape.record({ consumed: shape.list(shape.unknown()), logged: shape.list(shape.unknown()) });

/** The fields that tell of parcels; the others stay as they are. */
const OFFERS = shape.table(shape.optional(shape.record({ st: shape.count(0) })));

type Note = ValueOf<typeof NOTE>;
type Goods = Pick<Note, 'hard' | 'boosters'>;

interface BoughtOptions {
  /** Leaves out payments of which only the history tells. */
  onlyNoted?: boolean;
  /** Known otherwise, and more than the payments gave. */
  gains?: Partial<Gains>;
}

interface Payment {
  id: string;
  time: number;
  price: number;
  /** Absent if an older release has sold it. */
  note?: Note;
}

/** The tables in which a copy holds what was bought. */
export const BOUGHT_TABLES = [
  'users',
  'boosters',
  'paymentshistory',
  'payments',
  'syncedStorage',
  'noAds',
  'subscription',
  'offers',
] as const;

/**
 * Notes what a payment gave, right after it has entered the history, which knows only products and prices. The notes
 * travel with the progress, so that what was bought can be told from what was won when two copies meet.
 */
export function noteBought(
  paymentId: string | undefined,
  reward: RewardRecord = {},
  parcelsOf?: number,
): void {
  const { syncedStorage, paymentsHistory } = vandrel;
  const { ids, time } = paymentsHistory.getInfo();
  const note: Note = {
    id: ids[ids.length - 1]!,
    time: time[time.length - 1]!,
    paymentId: paymentId ?? String(Date.now()),
    ...readReward(reward),
    ...(parcelsOf !== undefined && { parcelsOf }),
  };
  const known = listKnownIds(syncedStorage.getInfo());
  syncedStorage.save(IDS, [...known, note.paymentId].slice(-KEPT_IDS));
  syncedStorage.save(NOTES, [...syncedStorage.read(NOTES, NOTE_LIST), note].slice(-KEPT_PAYMENTS));
}

/** Its goods are in the progress here, which may have come from the server. */
export const isNoted = (paymentId: string): boolean =>
  listKnownIds(vandrel.syncedStorage.getInfo()).includes(paymentId);

export function forgetNotes(): void {
  vandrel.syncedStorage.remove(NOTES);
}

/** The winner of two copies, with what only the other one had bought and still holds. `gains` stand for more of it. */
export function addBought(
  winner: Snapshot,
  loser: Snapshot,
  { onlyNoted, gains }: BoughtOptions = {},
): Snapshot {
  const missing = listMissing(winner, loser).filter(({ note }) => note || !onlyNoted);
  const hasNoAds = readAs(HOLDINGS, loser).noAds && !readAs(HOLDINGS, winner).noAds;
  const copy = joinSubscriptions(hasNoAds ? { ...winner, noAds: 1 } : winner, loser);
  if (!missing.length && !gains?.coins && !gains?.position) return copy;
  return enter(addGains(copy, { ...sumHeld(missing, loser), ...gains }), missing, loser);
}

/** A copy for somebody else: what was bought stays with who has paid for it. */
export function leaveBought(copy: Snapshot): Snapshot {
  const payments = listPayments(copy) ?? [];
  const { coins, boosters } = sumHeld(payments, copy);
  const running = payments.flatMap(({ note }) =>
    findParcels(note, copy)?.st ? String(note!.parcelsOf) : [],
  );
  const taken = Object.fromEntries(Object.entries(boosters).map(([id, amount]) => [id, -amount]));
  return {
    ...addGains(copy, { coins: -coins, boosters: taken }),
    paymentshistory: { ids: [], time: [], price: [] },
    syncedStorage: omit(copy.syncedStorage, [NOTES, IDS]),
    noAds: 0,
    offers: omit(copy.offers, running),
  };
}

function omit(table: unknown, names: string[]): Fields {
  const entries = isRecord(table) ? Object.entries(table) : [];
  return Object.fromEntries(entries.filter(([name]) => !names.includes(name)));
}

/** The tokens lead the payments server to the subscription, whoever of the two copies had it. */
function joinSubscriptions(winner: Snapshot, loser: Snapshot): Snapshot {
  const own = readAs(SUBSCRIPTIONS, winner.subscription);
  const missing = Object.entries(readAs(SUBSCRIPTIONS, loser.subscription)).filter(([source, { tokens }]) =>
    Object.keys(tokens).some((name) => !own[source]?.tokens[name]),
  );
  if (!missing.length) return winner;
  const joined = missing.map(([source, state]) => [
    source,
    {
      ...state,
      ...own[source],
      active: state.active || own[source]?.active,
      tokens: { ...state.tokens, ...own[source]?.tokens },
    },
  ]);
  return { ...winner, subscription: { ...own, ...Object.fromEntries(joined) } };
}

/** Payments that the first copy does not know. */
function listMissing(winner: Snapshot, loser: Snapshot): Payment[] {
  const known = listPayments(winner);
  const payments = listPayments(loser);
  // Of a damaged history nobody can tell what is missing.
  if (!known || !payments) return [];
  const ids = new Set(listKnownIds(winner.syncedStorage));
  // Older releases have noted no id. What a full history has dropped was older than all that it holds.
  const isFull = known.length >= KEPT_PAYMENTS;
  const others = known.filter(({ note }) => !note);
  return payments.filter((payment) => {
    if (payment.note) return !ids.has(payment.note.paymentId);
    const index = others.findIndex(({ id, time }) => id === payment.id && time === payment.time);
    if (index >= 0) others.splice(index, 1);
    return index < 0 && (!isFull || payment.time > known[0]!.time);
  });
}

/** The notes alone tell of what was sold before there was a list. */
function listKnownIds(storage: unknown): string[] {
  const { [IDS]: ids, [NOTES]: notes } = isRecord(storage) ? storage : ({} as Fields);
  return [
    ...new Set([...readAs(ID_LIST, ids), ...readAs(NOTE_LIST, notes).map(({ paymentId }) => paymentId)]),
  ];
}

/** Oldest first; undefined if the history is damaged. */
function listPayments(copy: Snapshot): Payment[] | undefined {
  let isDamaged = false;
  const { ids, time, price } = readAs(HISTORY, copy.paymentshistory, () => (isDamaged = true));
  const notes = readAs(NOTE_LIST, isRecord(copy.syncedStorage) ? copy.syncedStorage[NOTES] : undefined);
  if (isDamaged || copy.paymentshistory === null) return undefined;
  return ids.map((id, index) => {
    // The lists end together.
    const read = (list: number[]) => list[list.length - ids.length + index] ?? 0;
    const payment = { id, time: compactTime(expandTime(read(time))), price: read(price) };
    const noted = notes.findIndex((note) => note.id === id && note.time === payment.time);
    return noted < 0 ? payment : { ...payment, note: notes.splice(noted, 1)[0] };
  });
}

/** What the payments gave, as far as the copy still holds it. */
function sumHeld(payments: Payment[], copy: Snapshot): Gains {
  const { users, boosters: amounts } = readAs(HOLDINGS, copy);
  let coins = 0;
  let boosters: BoosterAmounts = {};
  for (const payment of payments) {
    const given = readParcels(payment, copy) ?? payment.note ?? readCatalogue(payment);
    coins += given.hard;
    boosters = addAmounts(boosters, given.boosters);
  }
  const held = Object.entries(boosters).map(([id, amount]) => [id, Math.min(amount, amounts[id] ?? 0)]);
  return { coins: Math.min(coins, users.gold), boosters: Object.fromEntries(held) };
}

function readCatalogue({ id }: Payment): Goods {
  const itemId = connector.payments.getProduct(id)?.itemId ?? id;
  const product = vandrel.Product.CreateById(itemId);
  return readReward(product?.reward ?? product?.restoreReward);
}

/** The parcels that have come so far. The others follow on the copy that takes over the offer. */
function readParcels({ note }: Payment, copy: Snapshot): Goods | undefined {
  const { st: stage } = findParcels(note, copy) ?? {};
  if (!stage) return undefined;
  const parcels: RewardRecord[] = RewardsConfig.Supplies.rewards;
  return readReward(parcels.slice(0, stage).reduce(RewardsList.sumRewards, {}));
}

function findParcels(note: Note | undefined, { offers }: Snapshot) {
  return note?.parcelsOf === undefined ? undefined : readAs(OFFERS, offers)[note.parcelsOf];
}

function readReward({ hard, boosters = {} }: RewardRecord = {}): Goods {
  return { hard: Number(hard) || 0, boosters: vandrel.boosters.resolveRewardBoosters(boosters) };
}

/** An offer that is under way goes on, unless the copy has one of its own. */
function takeParcels(copy: Snapshot, missing: Payment[], loser: Snapshot): Snapshot {
  const running = missing.flatMap(({ note }) =>
    findParcels(note, loser)?.st && !findParcels(note, copy)?.st ? String(note!.parcelsOf) : [],
  );
  if (!running.length) return {};
  const records = running.map((type) => [type, (loser.offers as Fields)[type]]);
  return { offers: { ...(copy.offers as Fields), ...Object.fromEntries(records) } };
}

/** From now on the copy knows the payments, and no later meeting adds them again. */
function enter(copy: Snapshot, missing: Payment[], loser: Snapshot): Snapshot {
  if (!missing.length) return copy;
  const payments = [...listPayments(copy)!, ...missing].sort((a, b) => a.time - b.time).slice(-KEPT_PAYMENTS);
  const [book, otherBook] = [copy, loser].map((one) => readAs(BOOK, one.payments));
  const join = (name: 'consumed' | 'logged') => [...new Set([...otherBook![name], ...book![name]])];
  const storage = isRecord(copy.syncedStorage) && {
    syncedStorage: {
      ...copy.syncedStorage,
      [NOTES]: payments.flatMap(({ note }) => note ?? []),
      [IDS]: [...new Set([loser, copy].flatMap((one) => listKnownIds(one.syncedStorage)))].slice(-KEPT_IDS),
    },
  };
  return {
    ...copy,
    ...takeParcels(copy, missing, loser),
    paymentshistory: {
      ids: payments.map(({ id }) => id),
      time: payments.map(({ time }) => time),
      price: payments.map(({ price }) => price),
    },
    payments: { ...(copy.payments as object), consumed: join('consumed'), logged: join('logged') },
    ...storage,
  };
}
