import type { UserRecord } from '../game/levels/model/User';
import { type ChoiceValues, readNumber } from './controls';
import type { PhoneHost } from './host/PhoneHost';
import type { Plugins } from './host/plugins';
import type { Services } from './servers/services';

/** In the order of `Date.getDay`. */
export const WEEKDAYS = [
  'sunday',
  'monday',
  'tuesday',
  'wednesday',
  'thursday',
  'friday',
  'saturday',
] as const;
export type Weekday = (typeof WEEKDAYS)[number];

/** Who plays, when and where. What is absent stays as it is. */
export interface Situation {
  /** As the player counts. Makes the phone and its player anew, as `coins` and `registeredDaysAgo` do at level 1. */
  level?: number;
  coins?: number;
  registeredDaysAgo?: number;
  /** The clock goes forward to the next such day, unless it is one. */
  weekday?: Weekday;
  /** Values of the phone's and the servers' choices. */
  choices?: ChoiceValues<Plugins> & ChoiceValues<Services>;
}

/** A "go to" entry of the panel: a fresh player, with all choices at their defaults but its own. */
export interface Destination extends Situation {
  title: string;
  /** What is left to do there: "Win a level". */
  hint?: string;
  level: number;
  /** No player is described: the game makes its own, as after an install. */
  isFirstStart?: boolean;
  /** What else the player's record holds. */
  user?: UserRecord;
  /** Further records of the game's store, by their whole keys. Called by the page's clock. */
  stored?(): Record<string, unknown>;
  /** Runs in the page before the game: plant a purchase, set the attribution. */
  prepare?(phone: PhoneHost): void;
  /**
   * Runs between the game's scripts and its start: what one of the maker's other games sets of features, styles and
   * pictures. Their own code needs the choice `'configuration.scripts': 'portal'`.
   */
  adapt?(): void;
  /** Runs in the page when the game has started, and still holds the screen: windows wait for `whenFreeFocus`. */
  arrive?(phone: PhoneHost): void;
}

/** What an address asks for. */
export interface Setup extends Omit<Situation, 'choices'> {
  phone?: string;
  /** The name of a destination. */
  goto?: string;
  forwardHours?: number;
  /** Everything first: all phones, the servers and the clock. */
  wipe?: boolean;
  /** The app first: what belongs to the phone and its account stays. */
  reinstall?: boolean;
  choices: Record<string, string>;
}

const NUMBERS = {
  level: 'level',
  coins: 'coins',
  registered: 'registeredDaysAgo',
  forward: 'forwardHours',
} as const;
const SHORT_CHOICES = new Map([
  ['country', 'country.code'],
  ['debug', 'configuration.debug'],
]);

/** Also gives what is left of the query for a reload: the phone's name, and what is meant for the game. */
export function readAddress(query: URLSearchParams): { setup: Setup; search: string } {
  const setup: Setup = { choices: {} };
  const left = new URLSearchParams();
  for (const [name, text] of query) {
    const isOption = readOption(setup, name, text);
    if (!isOption || name === 'phone') left.append(name, text);
  }
  if (setup.level !== undefined && !(Number.isInteger(setup.level) && setup.level >= 1)) {
    throw new Error('"level" is a whole number from 1 on.');
  }
  return { setup, search: String(left) && `?${left}` };
}

function readOption(setup: Setup, name: string, text: string): boolean {
  if (Object.hasOwn(NUMBERS, name)) setup[NUMBERS[name as keyof typeof NUMBERS]] = readNumber(name, text);
  else if (name === 'phone') setup.phone = readPhoneName(text);
  else if (name === 'goto') setup.goto = text;
  else if (name === 'weekday') setup.weekday = readWeekday(text);
  else if (name === 'wipe' || name === 'reinstall') setup[name] = true;
  // A bare "debug" switches it on.
  else if (name.includes('.') || SHORT_CHOICES.has(name))
    setup.choices[SHORT_CHOICES.get(name) ?? name] = text || 'on';
  else return false;
  return true;
}

function readPhoneName(text: string): string {
  if (!/^[\w-]*$/.test(text)) throw new Error('The name of a phone has only letters, digits and "-".');
  return text.toLowerCase();
}

function readWeekday(text: string): Weekday {
  const weekday = WEEKDAYS.find((day) => day === text.toLowerCase());
  if (!weekday) throw new Error(`No weekday "${text}". Known: ${WEEKDAYS.join(', ')}.`);
  return weekday;
}
