import { hasPassed } from '../../core/intervals';
import { toArray } from '../../core/lists';
import { vandrel } from '../../vandrel';

/** When a feature is open. All that is named must hold; of the progress only the first member that is named counts. */
export interface AvailabilityRule {
  disabled?: boolean;
  debugMode?: boolean;
  /** Dates such as "2026-05-01". */
  registeredDate?: string;
  registeredBefore?: string;
  /** So long after the first start. */
  registered?: string;
  projectName?: string | readonly string[];
  types?: readonly string[];
  feature?: string;
  source?: string | readonly string[];
  language?: string;
  paymentsCountry?: string;
  /** Judged by the map that the player is on. */
  location?: unknown;
  /** Levels as the player counts them. */
  actualLevel?: number;
  actualLevelEqual?: number;
  /** In halves of an episode, as old rules count. */
  level?: number;
  /** Replaces the whole rule on that source, or in the product of that name. */
  [productOrSource: string]: unknown;
}

/** What a rule is held against. */
export interface PlayerProgress {
  registered: number;
  getHumanReadableNumber(): number;
  getLevel(): number;
  getExp(): number;
  getExpThreshold(): number;
}

/** Levels of their own, in the maker's other games. */
const OTHER_GAMES = ['gameLevel', 'knockoutLevel'];
const ALMOST_ONE = 0.99999999;
const ROUNDING = 0.00000001;

const isNamed = (value: unknown) => value !== undefined && value !== null;

/** The rule that counts here: products and platforms may have one of their own. */
export function chooseRule(rule: AvailabilityRule): AvailabilityRule {
  const { name, subtype } = vandrel.config;
  const { source } = connector.info;
  for (const key of [`${name}-${source}`, name, subtype, source]) {
    const own = key && rule[key];
    if (own) return chooseRule(own as AvailabilityRule);
  }
  return rule;
}

/** Everything but the player's progress. */
export function isOpenHere(rule: AvailabilityRule, { registered }: PlayerProgress): boolean {
  const { config, settings, country } = vandrel;
  const { source } = connector.info;
  const { registeredDate, registeredBefore, projectName, types, feature, language, paymentsCountry } = rule;
  const mayBe = (allowed: string | readonly string[] | undefined, value: string) =>
    !isNamed(allowed) || (toArray(allowed as string | string[]) as string[]).includes(value);

  if (registeredDate && registered < Date.parse(registeredDate)) return false;
  if (registeredBefore && registered >= Date.parse(registeredBefore)) return false;
  if (rule.registered && !hasPassed(rule.registered, registered)) return false;
  if (rule.disabled || (rule.debugMode && !config.debugMode)) return false;
  if (!mayBe(projectName, config.name) || !mayBe(types, config.type) || !mayBe(rule.source, source))
    return false;
  if (feature && !config.features.includes(feature)) return false;
  if (language && language !== settings.language) return false;
  return !paymentsCountry || paymentsCountry === country.getCountry();
}

export function isReached(rule: AvailabilityRule, player: PlayerProgress): boolean {
  const { location, actualLevel, actualLevelEqual, level = 0 } = rule;
  if (isNamed(location)) return Boolean(vandrel.meta.getSelectedLocation()?.checkAvailable?.(location));
  if (OTHER_GAMES.some((key) => isNamed(rule[key]))) return false;
  if (isNamed(actualLevel)) return player.getHumanReadableNumber() >= actualLevel!;
  if (isNamed(actualLevelEqual)) return player.getHumanReadableNumber() === actualLevelEqual;
  // The last level before a step must not be rounded up into it.
  const part = Math.min(ALMOST_ONE, player.getExp() / player.getExpThreshold() + ROUNDING);
  return player.getLevel() + part >= level;
}
