import type { MetricParameters } from '#connector';
import { bundles } from '../../bundles/catalogue';
import { attempt, wait } from '../../core/callbacks';
import { PseudoRandom } from '../../core/PseudoRandom';
import { type Fields, isRecord } from '../../core/records';
import { readAs, shape, type ValueOf } from '../../core/shapes';
import type { AvailabilityRule } from '../../levels/model/availability';
import { type ConfigTable, RemoteConfig } from '../../network/RemoteConfig';
import { vandrel } from '../../vandrel';
import { TYPES } from '../store/storageKeys';

const LETTERS = 'ABCD';
/** A smaller share is a way of writing "nobody". */
const LEAST_WEIGHT = 0.01;

const GROUP = shape.where((group): group is string | number => ['string', 'number'].includes(typeof group));
const DEFINITION = shape.record({
  status: shape.oneOf(['draft', 'live', 'adopted', 'reverted']),
  groups: shape.list(GROUP),
  /** The share of "A" where there are two groups. */
  AWeight: shape.number(),
  projectAWeight: shape.table(shape.number()),
  /** The group that everybody is in once the test is adopted. */
  choice: GROUP,
  available: shape.where<Fields>(isRecord, {}),
  /** A date. Who has registered before it takes no part. */
  start: shape.text(),
  /** By "project:source:user id". */
  userGroups: shape.table(GROUP),
  /** The only locations whose events count. */
  expeditions: shape.optional(shape.list(GROUP)),
  eventsGroup: shape.list(shape.text()),
});

type Definition = ValueOf<typeof DEFINITION>;

export interface ABTest extends Definition {
  id: string;
  status: NonNullable<Definition['status']>;
  groups: string[];
  AWeight: number;
  /** Without the conditions that a player may still come to meet. */
  futureAvailable: Fields;
  getGroup(): string | undefined;
}

/** The player's group in each A/B test. It follows from the ids of player and test, so all devices agree on it. */
export class ABExperiments {
  static readonly STATUS_DRAFT = 'draft';
  static readonly STATUS_LIVE = 'live';
  static readonly STATUS_ADOPTED = 'adopted';
  static readonly STATUS_REVERTED = 'reverted';
  static readonly DEFAULT_A_WEIGHT = 0;

  groups: Record<string, string> = {};
  /** In tests that the player may qualify for later. */
  futureGroups: Record<string, string> = {};
  readonly updateCallbacks: (() => void)[] = [];
  readonly remoteConfig = new RemoteConfig(bundles.abtest!.jsons.abtest_json!.getJson() as ConfigTable);
  private tests?: Map<string, ABTest>;

  static getAB(id: string): ABTest | undefined {
    return vandrel.abExperiments?.getAB(id);
  }

  /** Reads a test file, which may have come from the server. */
  static initializeTests(file: ConfigTable): Map<string, ABTest> {
    const tests = new Map<string, ABTest>();
    for (const [id, entry] of Object.entries(file)) {
      if (!isRecord(entry)) continue;
      const definition = readAs(DEFINITION, entry);
      const { status, groups, AWeight, available } = definition;
      if (status === ABExperiments.STATUS_DRAFT && !vandrel.config.debugMode) continue;
      const { forPayer, actualLevel, level, ...futureAvailable } = available;
      tests.set(id, {
        ...definition,
        id,
        status: status ?? (available.debugMode ? ABExperiments.STATUS_DRAFT : ABExperiments.STATUS_LIVE),
        groups: groups.length ? groups.map(ABExperiments.parseGroup) : ['A', 'B'],
        AWeight: AWeight ?? ABExperiments.DEFAULT_A_WEIGHT,
        futureAvailable,
        getGroup: () => vandrel.abExperiments.groups[id],
      });
    }
    return tests;
  }

  static parseGroup(group: string | number): string {
    return typeof group === 'number' ? LETTERS.charAt(group) : group;
  }

  static getAWeight(test: ABTest): number {
    const weight = test.projectAWeight[vandrel.config.name] ?? test.AWeight;
    return weight > LEAST_WEIGHT ? weight : 0;
  }

  static calcGroup(test: ABTest, userId = connector.platform.getUserID()): string {
    const { status, groups, choice } = test;
    if (status === ABExperiments.STATUS_REVERTED) return groups[groups.length - 1]!;
    if (status === ABExperiments.STATUS_ADOPTED) return ABExperiments.parseGroup(choice ?? 'A');
    const random = PseudoRandom.GET('abexperiments');
    random.seed(`${userId}${test.id}`);
    const draw = random.nextDouble();
    // Not `draw * length`: at the borders that rounds otherwise, and would move players between groups.
    if (groups.length > 2) return groups[Math.floor(draw / (1 / groups.length))]!;
    return draw > ABExperiments.getAWeight(test) ? 'B' : 'A';
  }

  initialize(callback: () => void): void {
    const countDown = wait(2, callback)!;
    this.remoteConfig.initialize(countDown);
    this.remoteConfig.fetch(countDown);
  }

  isInitialized(): boolean {
    return Boolean(this.tests);
  }

  getAB(id: string): ABTest | undefined {
    return this.tests?.get(id);
  }

  getGroup(test?: ABTest): string | undefined {
    return test && this.groups[test.id];
  }

  updateGroups(): void {
    this.tests = ABExperiments.initializeTests(this.remoteConfig.getJson());
    this.groups = {};
    this.futureGroups = {};
    // Only an imported snapshot writes this record.
    const stored = vandrel.dataLoader.read(TYPES.ABTEST, shape.table(shape.text()));
    for (const test of this.tests.values()) {
      // A rule from the server that cannot be judged costs its own test, and not the start.
      attempt(() => this.assign(test, stored[test.id]));
      const group = this.getGroup(test);
      if (group && !isOver(test)) console.log('abtest', test.id, group, test.status);
    }
    for (const callback of [...this.updateCallbacks]) callback();
  }

  /** After every update, and at once if there has been one. */
  whenGroupsUpdated(callback: () => void): void {
    this.updateCallbacks.push(callback);
    if (this.isInitialized()) callback();
  }

  allLogEvent(name: string, parameters: MetricParameters = {}): void {
    const groups = parameters.withFutureGroups ? { ...this.groups, ...this.futureGroups } : this.groups;
    for (const [id, group] of Object.entries(groups))
      this.logTestEvent(this.getAB(id), name, parameters, group);
  }

  logTestEvent(
    test: ABTest | undefined,
    name: string,
    parameters: MetricParameters = {},
    group = this.getGroup(test),
  ): void {
    if (!test || !group || isOver(test)) return;
    const { expedition = findSideLocation(), eventsGroup } = parameters;
    if (test.expeditions && !test.expeditions.some((id) => id === expedition)) return;
    if (eventsGroup && !test.eventsGroup.some((each) => each === eventsGroup)) return;
    vandrel.metrics.logEvent(`ab_${name}`, { ...parameters, abTest: test.id, abGroup: group.toLowerCase() });
  }

  private assign(test: ABTest, stored?: string): void {
    if (test.start && Math.min(Date.now(), vandrel.user.registered) < Date.parse(test.start)) return;
    const isAvailable = passes(test.available);
    if (!isAvailable && !passes(test.futureAvailable)) return;
    const given = (isAvailable && findFixedGroup(test)) || (!isOver(test) && stored);
    const table = given || isAvailable ? this.groups : this.futureGroups;
    table[test.id] = given || ABExperiments.calcGroup(test);
  }
}

function isOver({ status }: ABTest): boolean {
  return status === ABExperiments.STATUS_ADOPTED || status === ABExperiments.STATUS_REVERTED;
}

function passes(rule: Fields): boolean {
  return (
    vandrel.user.checkAvailable(rule as AvailabilityRule) && vandrel.paymentsHistory.checkAvailable(rule)
  );
}

function findFixedGroup({ status, userGroups, groups }: ABTest): string | undefined {
  const fixed =
    userGroups[[vandrel.config.name, connector.info.source, connector.platform.getUserID()].join(':')];
  if (status !== ABExperiments.STATUS_LIVE || fixed === undefined) return undefined;
  return groups.find((group) => group === ABExperiments.parseGroup(fixed));
}

function findSideLocation(): unknown {
  const { meta } = vandrel;
  return meta.selectedLocationId === meta.getMainLocationId() ? undefined : meta.selectedLocationId;
}
