import { clamp } from '../../game/core/texts';
import { Listing } from '../controls';
import type { MakersServers } from './MakersServers';
import { checkId, type Profile, publish, showTo, withoutCrowds } from './profiles';
import { ACCEPTED, route, type Service, succeed } from './Service';

/** The rest of the world. More than one answer holds, so that a new race brings new faces. */
const NAMES =
  `Abigail Aiko Alberto Amara Anders Anna Antoine Arjun Astrid Beatriz Ben Bianca Bram Camille Carlos
  Chiara Chloé Daan Daria Dieter Diego Elena Elif Emeka Emma Erik Fatima Felix Femke Finn Francesca Gabriel Giulia Greta
  Hana Haruto Heidi Hugo Ines Ingrid Ivan Jack Javier Jonas Julia Kai Katya Kenji Lars Laura Leila Léo Lotte Lucía Luca
  Maja Marco Margaret Marta Mateo Mei Mila Nadia Nico Noah Noor Olga Omar Oscar Paolo Pia Priya Rafael Rosa Ruby Sam
  Sanne Sergio Sofie Stefan Tariq Tessa Theo Ursula Vera Victor Wendy Yara Yusuf Zoe Алексей Марина Наташа さくら ゆうと`.split(
    /\s+/,
  );

/** The page asks for 50. */
const MOST_PROFILES = 100;

/** The same number always gives the same one. */
export function makeUpPlayer(servers: MakersServers, number: number): Profile {
  // A stride that shares no factor with the list's length meets every name, and not by the alphabet.
  const index = (37 * number) % NAMES.length;
  const name = NAMES[index]!;
  return { id: `bot_${index}`, name, avatar: `${servers.url}/photos/${encodeURIComponent(name)}` };
}

/** Profiles for the made-up opponents of a player: those that signed-in players have posted come first. */
export function bots(servers: MakersServers) {
  const store = servers.openStore<Profile & { sender?: string }>('bots');
  const listProfiles = () => withoutCrowds(store.list().map(([, profile]) => profile));
  let next = 0;
  const makeUpProfile = (): Profile => makeUpPlayer(servers, ++next);
  return {
    title: 'Opponents',
    controls: { profiles: new Listing('Posted profiles', () => listProfiles().map(({ name }) => name)) },
    routes: [
      route('POST /bots', (_parts, { json, sender }) => {
        const { id, name, avatar } = json<Profile>();
        store.set(checkId(id), { ...publish(servers, { id, name, avatar }), sender });
        return ACCEPTED;
      }),
      route('GET /bots', (_parts, { query }) => {
        const amount = clamp(Number(query.get('amount')) || 0, 0, MOST_PROFILES);
        const posted = listProfiles().slice(0, amount);
        const length = Math.min(amount - posted.length, NAMES.length);
        const all = [...posted, ...Array.from({ length }, makeUpProfile)];
        return succeed(all.map(showTo(servers, query.get('user'))));
      }),
    ],
  } satisfies Service;
}
