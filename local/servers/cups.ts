import { randomUUID } from 'node:crypto';
import { Action, Listing } from '../controls';
import { makeUpPlayer } from './bots';
import { HOUR_MS } from './Clock';
import type { MakersServers } from './MakersServers';
import { checkId, isCrowd, type Profile, publish, showTo } from './profiles';
import { ACCEPTED, route, type Service, succeed } from './Service';

const LENGTH_MS = 3 * HOUR_MS;
const DEBUG_LENGTH_MS = 3 * 60_000;
const PLACES = 25;
/** So many of them are there from the start. */
const EARLY_RIVALS = 8;
const BEST_RIVAL_SCORE = 300;
const MADE_UP_LEADERS = 20;
/** A point is a word, and nobody joins more than one a second for long. */
const POINTS_A_SECOND = 1;
/** What is won in bursts, as with boosters. */
const SPARE_POINTS = 300;

type Participant = Profile & { score: number; sender?: string };
type Joining = Omit<Profile, 'id'> & { userId: string };

interface Cup {
  name: string;
  start: number;
  end: number;
  players: Participant[];
}

/** Local players share a cup while it has places. Made-up rivals join it one by one, and score. */
export function cups(servers: MakersServers) {
  const store = servers.openStore<Cup>('cups');
  const now = () => servers.clock.now();
  const isOpen = (cup: Cup) => cup.end > now();
  const hasPlaceFor = ({ players }: Cup, sender?: string) =>
    players.length < PLACES && !isCrowd(players, sender);
  const isDebug = (): boolean => servers.services.configuration.controls.debug.get() === 'on';

  function listStandings({ start, end, players }: Cup): Participant[] {
    const share = Math.min(1, (now() - start) / (end - start));
    const length = Math.min(PLACES, EARLY_RIVALS + Math.floor(2 * share * PLACES));
    const rivals = Array.from({ length }, (_, index) => ({
      ...makeUpPlayer(servers, (start % 100) + index),
      score: Math.floor(BEST_RIVAL_SCORE * 0.87 ** index * share ** (0.6 + 0.2 * (index % 4))),
    }));
    return [...players, ...rivals].sort((one, other) => other.score - one.score);
  }

  /** More would make everybody's score meaningless: twice 1e308 is no number any more. */
  function addPoints({ start }: Cup, score: number, delta: number): number {
    const most = SPARE_POINTS + (POINTS_A_SECOND * (now() - start)) / 1000;
    const isEarned = Number.isInteger(delta) && delta > 0 && score + delta <= most;
    if (!isEarned) throw new Error('Nobody can have earned that.');
    return score + delta;
  }

  function changePlayer(
    id: string,
    userId: string,
    change: (player: Participant, cup: Cup) => Partial<Participant>,
  ) {
    const cup = store.get(id);
    if (!cup || !isOpen(cup)) return ACCEPTED;
    const players = cup.players.map((one) => (one.id === userId ? { ...one, ...change(one, cup) } : one));
    store.set(id, { ...cup, players });
    return ACCEPTED;
  }

  function listMedallists(name: string) {
    const ended = store.list().flatMap(([, cup]) => (cup.name === name && !isOpen(cup) ? [cup] : []));
    const players = new Map(
      ended.flatMap((cup) => cup.players).map((one) => [one.id, { ...one, medals: [0, 0, 0] }]),
    );
    for (const cup of ended) {
      const podium = listStandings(cup).filter(({ score }) => score > 0);
      for (const [place, { id }] of podium.slice(0, 3).entries()) {
        const medals = players.get(id)?.medals;
        if (medals) medals[place]!++;
      }
    }
    const madeUp = Array.from({ length: MADE_UP_LEADERS }, (_, index) => ({
      ...makeUpPlayer(servers, index),
      medals: [MADE_UP_LEADERS - index, (7 * index + 9) % 13, (5 * index + 4) % 11],
    }));
    return [...players.values(), ...madeUp]
      .map(({ id, name: text, avatar, medals: [firstPlace = 0, secondPlace = 0, thirdPlace = 0] }) => ({
        id,
        text,
        avatar,
        firstPlace,
        secondPlace,
        thirdPlace,
      }))
      .sort(
        (a, b) => b.firstPlace - a.firstPlace || b.secondPlace - a.secondPlace || b.thirdPlace - a.thirdPlace,
      );
  }

  return {
    title: 'Cups',
    controls: {
      end: new Action('End the open cup', {}, () => {
        for (const [id, cup] of store.list()) {
          if (isOpen(cup)) store.set(id, { ...cup, start: Math.min(cup.start, now() - 1), end: now() });
        }
      }),
      forget: new Action('Forget all cups', {}, () => {
        for (const [id] of store.list()) store.delete(id);
      }),
      players: new Listing('Local players', () => store.list().flatMap(([, { players }]) => players)),
    },
    routes: [
      route('POST /cup/join/:name/:country', ({ name }, { json, sender }) => {
        const { userId, name: nickname, avatar } = json<Joining>();
        const id = checkId(userId);
        const open = store.list().filter(([, cup]) => cup.name === name && isOpen(cup));
        const joined = open.find(([, { players }]) => players.some((one) => one.id === id));
        if (joined) return succeed({ cupId: joined[0], start: joined[1].start });
        const end = now() + (isDebug() ? DEBUG_LENGTH_MS : LENGTH_MS);
        const fresh: [string, Cup] = [randomUUID(), { name, start: now(), end, players: [] }];
        const [cupId, cup] = open.find(([, one]) => hasPlaceFor(one, sender)) ?? fresh;
        const player = publish(servers, { id, name: nickname, avatar, score: 0, sender });
        store.set(cupId, { ...cup, players: [...cup.players, player] });
        return succeed({ cupId, start: cup.start });
      }),
      route('GET /cup/:id/:user', ({ id, user }) => {
        const cup = store.get(id);
        if (!cup) return ACCEPTED;
        const score = cup.players.find((one) => one.id === user)?.score ?? 0;
        return succeed({
          time: Math.max(0, cup.end - now()),
          score,
          participants: listStandings(cup).slice(0, PLACES).map(showTo(servers, user)),
        });
      }),
      route('POST /cup/:id', ({ id }, { json }) => {
        const { userId, delta } = json<{ userId: string; delta: number }>();
        return changePlayer(id, userId, ({ score }, cup) => ({ score: addPoints(cup, score, delta) }));
      }),
      route('POST /cup/updateprofile/:id', ({ id }, { json }) => {
        const { userId, name, avatar } = json<Joining>();
        return changePlayer(id, userId, () => publish(servers, { name, avatar }));
      }),
      route('GET /cup/leaders/:name/:user', ({ name, user }) => {
        const all = listMedallists(name);
        const { firstPlace = 0, secondPlace = 0, thirdPlace = 0 } = all.find(({ id }) => id === user) ?? {};
        const leaders = all
          .filter((one) => one.firstPlace + one.secondPlace + one.thirdPlace > 0)
          .slice(0, PLACES)
          .map(showTo(servers, user));
        return succeed({ leaders, playerResult: { firstPlace, secondPlace, thirdPlace } });
      }),
    ],
  } satisfies Service;
}
