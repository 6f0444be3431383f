const MINUTE_MS = 60_000;
const HOUR_MS = 60 * MINUTE_MS;

export const PLAYERS = [
  'guest',
  /** The app has one login in place of a choice. */
  'guest without Facebook',
  'phone account',
  'phone account without Facebook',
  'Facebook account',
  /** The account's progress is on the server, and the app was never opened here. */
  'new phone',
  'new phone without Facebook',
  /** A phone account that has won something on the tablet meanwhile. */
  'tablet',
] as const;

interface Phone {
  failures?: number;
  fails?: true;
  answerMs?: number;
  /** Then it is well. */
  untilMs?: number;
  /** Only the player can help, and is asked to after so long at the latest. */
  askedWithinMs?: number;
}

/** What the phone does when it is asked who is signed in. After a sign-in in the game it tells at once. */
export const PHONES = {
  'tells at once': {},
  'tells after 8 s': { answerMs: 8000 },
  'tells after 12 s': { answerMs: 12_000 },
  'fails once': { failures: 1 },
  /** As while the platform updates itself. */
  'fails for 2 min': { fails: true, untilMs: 2 * MINUTE_MS },
  /** The platform has a question of its own. */
  'always fails': { fails: true, askedWithinMs: 5 * MINUTE_MS },
  'always fails after 12 s': { fails: true, answerMs: 12_000, askedWithinMs: 5 * MINUTE_MS },
  'never answers': { answerMs: HOUR_MS, askedWithinMs: 5 * MINUTE_MS },
  'says nobody': { askedWithinMs: 2 * MINUTE_MS },
  /** In the settings of the phone, not in the game. */
  'says nobody until they sign in there': { untilMs: 2 * MINUTE_MS },
  'has another account': {},
  'has an ended token': { askedWithinMs: 2 * MINUTE_MS },
} satisfies Record<string, Phone>;

interface Network {
  kind?: 'fails' | 'no answer' | 'offline';
  untilMs?: number;
  answerMs?: number;
  /** Of `config.json` alone. */
  configurationMs?: number;
}

export const NETWORKS = {
  'is fine': {},
  'fails for 0.7 s': { kind: 'fails', untilMs: 700 },
  'fails for 1.5 s': { kind: 'fails', untilMs: 1500 },
  'fails for 3 s': { kind: 'fails', untilMs: 3000 },
  'is silent for 80 s': { kind: 'no answer', untilMs: 80_000 },
  'is off for 80 s': { kind: 'offline', untilMs: 80_000 },
  'takes 2 s': { answerMs: 2000 },
  'takes 6 s': { answerMs: 6000 },
  'takes 7 s for the configuration': { configurationMs: 7000 },
  /** Longer than the page waits for any answer, so it must end some day. */
  'takes 12 s for 80 s': { answerMs: 12_000, untilMs: 80_000 },
} satisfies Record<string, Network>;

interface Server {
  /** To a token that has ended or is missing. */
  refusal: number;
  /** To everybody. */
  failure?: number;
  untilMs?: number;
}

export const SERVERS = {
  'refuses with 403': { refusal: 403 },
  'refuses with 401': { refusal: 401 },
  'refuses everybody for 3 min': { refusal: 403, failure: 403, untilMs: 3 * MINUTE_MS },
  'is down for 3 min': { refusal: 403, failure: 503, untilMs: 3 * MINUTE_MS },
} satisfies Record<string, Server>;

/** How long the app was put away, or had been killed before the start. */
export const MOMENTS = {
  start: 3 * HOUR_MS,
  'back after 3 h': 3 * HOUR_MS,
  'back after 20 min': 20 * MINUTE_MS,
};

export type Player = (typeof PLAYERS)[number];

/** One choice out of each list: all that can come together when it matters who is signed in. */
export interface Row {
  player: Player;
  phone: keyof typeof PHONES;
  network: keyof typeof NETWORKS;
  server: keyof typeof SERVERS;
  moment: keyof typeof MOMENTS;
}

export const isGuest = ({ player }: Row) => player.startsWith('guest');
export const isNewPhone = ({ player }: Row) => player.startsWith('new phone');
export const phoneOf = (row: Row): Phone => PHONES[row.phone];
export const networkOf = (row: Row): Network => NETWORKS[row.network];
export const serverOf = (row: Row): Server => SERVERS[row.server];

export const nameOf = ({ player, phone, network, server, moment }: Row) =>
  `${player}, phone ${phone}, network ${network}, server ${server}, ${moment}`;

function exists(row: Row): boolean {
  const { player, phone, server, moment } = row;
  const isOnFacebook = player === 'Facebook account';
  // The phone renews the tokens of its own accounts.
  if (phone === 'has an ended token') return isOnFacebook;
  // To a guest it always says so.
  if (phone === 'says nobody' && isGuest(row)) return false;
  // Facebook's kit hears of a sign-in only from the game.
  if (phone === 'says nobody until they sign in there' && isOnFacebook) return false;
  if (phone === 'has another account' && !player.startsWith('phone account') && player !== 'tablet')
    return false;
  // A guest has no token.
  if (server === 'refuses with 401' && isGuest(row)) return false;
  return moment === 'start' || !isNewPhone(row);
}

const keysOf = <T extends object>(table: T) => Object.keys(table) as (keyof T)[];

export function listRows(player: Player): Row[] {
  const rows = keysOf(PHONES).flatMap((phone) =>
    keysOf(NETWORKS).flatMap((network) =>
      keysOf(SERVERS).flatMap((server) =>
        keysOf(MOMENTS).map((moment) => ({ player, phone, network, server, moment })),
      ),
    ),
  );
  return rows.filter(exists);
}
