import { findDestination } from './destinations';
import { readAddress } from './Setup';
import { HOUR_MS } from './servers/Clock';
import type { MakersServers } from './servers/MakersServers';
import type { PhoneStart } from './setUpPhone';

const BUILD = 'configuration.debug';
/** What the developer had chosen, while an entry that needs a debug build is open. */
const replacedBuilds = new WeakMap<MakersServers, 'off' | 'on'>();

/** Does the servers' half of what the page's address asks for, and gives the phone's half. */
export function setUpServers(makers: MakersServers, query: URLSearchParams): PhoneStart {
  const { setup: asked, search } = readAddress(query);
  const destination = asked.goto === undefined ? undefined : findDestination(asked.goto);
  const { level, coins, registeredDaysAgo, weekday } = destination ?? {};
  const setup = { level, coins, registeredDaysAgo, weekday, ...asked, choices: {} as Record<string, string> };
  // Only a new player can have them.
  if (setup.coins !== undefined || setup.registeredDaysAgo !== undefined) setup.level ??= 1;

  // The kind of build is the developer's matter, not that of a player's situation.
  const { debug } = makers.services.configuration.controls;
  const build = (destination && replacedBuilds.get(makers)) ?? debug.get();
  if (setup.wipe) makers.wipe();
  if (destination) makers.controls.resetChoices();
  debug.set(build);
  if (destination?.choices?.[BUILD]) replacedBuilds.set(makers, build);
  else if (destination || asked.choices[BUILD]) replacedBuilds.delete(makers);

  for (const [id, value] of Object.entries<string>({ ...destination?.choices, ...asked.choices })) {
    if (makers.controls.has(id)) makers.controls.use(id, value);
    else setup.choices[id] = value;
  }
  if (setup.weekday) makers.clock.forwardTo(setup.weekday);
  if (setup.forwardHours) makers.clock.forward(setup.forwardHours * HOUR_MS);
  return { setup, search, clockAheadMs: makers.clock.aheadMs, wipedAt: makers.wipedAt };
}
