import { EMPTY_FUNCTION } from '../../core/callbacks';
import { runCleaners } from '../../core/cleaners';
import { EventEmitter } from '../../core/EventEmitter';
import { unique } from '../../core/lists';
import { PseudoRandom } from '../../core/PseudoRandom';
import { ScrollTable } from '../../hud/tables';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import { TYPES } from '../../player/store/storageKeys';
import { COMPETITION_PLAYER_ID as PLAYER_ID } from '../../ui/widgets/Avatar';
import { vandrel } from '../../vandrel';
import { type AlgorithmOptions, type BotAlgorithm, drawFrom } from './BotAlgorithm';
import type { BotId } from './Bots';
import { CompetitionAlgorithm } from './CompetitionAlgorithm';
import { CompetitionDataSource } from './CompetitionDataSource';
import { type Participant, STORED_RACE } from './participants';

/** What a mission says about its race. */
export interface RaceRules {
  /** Number of bots. A range is drawn from once, when the race begins. */
  amount?: number | readonly [least: number, most: number];
  /** The first to reach `maxResult` decides the outcome. */
  oneWinner?: boolean;
  withScrollTable?: boolean;
  /** Its pictures "prize_<place>" mark the places that win; "table" when absent. */
  prizeIconsBundle?: string;
}

export interface CompetitionOptions extends RaceRules {
  /** Names the stored record. */
  type?: string | number;
  store?: boolean;
  /** In place of bots from the pool. */
  players?: Participant[];
  playerResult?: number;
  algo?: AlgorithmOptions;
  /** False: "lose" is never raised. */
  lose?: boolean;
  /** The first place is 0. */
  getPrizeByPlace?(place: number): RewardRecord | undefined;
  level?: { getHumanReadableNumber(): number };
}

export type Outcome = typeof Competition.OUTCOME_LOST | typeof Competition.OUTCOME_VICTORY;

const getKey = (type?: string | number) => `${TYPES.COMPETITION}_${type}`;
const byPoints = (one: Participant, other: Participant) => other.amount - one.amount;
const playerFirst = (one: Participant, other: Participant) =>
  Number(other.id === PLAYER_ID) - Number(one.id === PLAYER_ID);
const byName = ({ name: one = '' }: Participant, { name: other = '' }: Participant) =>
  one.localeCompare(other, undefined, { numeric: true, sensitivity: 'accent' });

/** A race of the player against bots. */
export class Competition extends EventEmitter<{
  outcome: [outcome: Outcome];
  /** All bots have finished. */
  lose: [];
}> {
  static readonly PLAYER_ID = PLAYER_ID;
  static readonly OUTCOME_NONE = undefined;
  static readonly OUTCOME_LOST = 0;
  static readonly OUTCOME_VICTORY = 1;

  readonly type?: string | number;
  results: Participant[];
  readonly player: Participant;
  outcome?: Outcome;
  running = true;
  onChangeResultsListeners: Record<string, (id: BotId) => void> = {};
  onChangePlaceListener: () => void = EMPTY_FUNCTION;
  lastShownPlace: number;
  readonly algorithm: BotAlgorithm;
  readonly table?: ScrollTable;

  static CLEAN_SAVED(type: string | number): void {
    vandrel.dataLoader.remove(getKey(type));
  }

  constructor(readonly options: CompetitionOptions) {
    super();
    this.type = options.type;
    const stored = options.store ? this.load() : undefined;
    // A stored race keeps its own number of bots: none may vanish on the way.
    this.results = stored?.results ?? this.createField();
    this.player = this.enterPlayer();
    this.lastShownPlace = this.calcPlace();
    const algo = { ...options.algo, ...stored?.algorithm };
    this.algorithm = new (algo.algo ?? CompetitionAlgorithm)(this, algo);
    vandrel.bots.on('updateBotInfo', (profile) => this.onEditProfile(profile), this);
    this.checkOutcome();
    if (options.withScrollTable) this.table = new ScrollTable(new CompetitionDataSource(this));
  }

  start(): void {
    this.algorithm.start();
  }

  /** Without waiting for the next tick. In another time zone the race may end earlier than it was told to. */
  catchUp(finish = this.algorithm.options.finish): void {
    this.algorithm.options.finish = finish;
    if (this.running) this.algorithm.process();
  }

  stop(): void {
    this.running = false;
    this.onChangeResultsListeners = {};
    this.onChangePlaceListener = EMPTY_FUNCTION;
    runCleaners(this);
    this.algorithm.stop();
    this.table?.destructor();
  }

  // The field

  private load() {
    const { dataLoader } = vandrel;
    // Older releases had one race at a time.
    dataLoader.remove(TYPES.COMPETITION);
    const { results, algorithm } = dataLoader.read(getKey(this.type), STORED_RACE);
    const named = results.filter((one): one is typeof one & Participant => one.id !== undefined);
    return named.length ? { results: unique(named, ({ id }) => id), algorithm } : undefined;
  }

  save(): void {
    const { store, level } = this.options;
    if (!store) return;
    vandrel.dataLoader.save(getKey(this.type), {
      results: this.results.map((one) => ({
        ...one,
        avatar: typeof one.avatar === 'string' ? one.avatar : undefined,
      })),
      algorithm: this.algorithm.getData(),
      level: level?.getHumanReadableNumber(),
    });
  }

  private createField(): Participant[] {
    const { players, amount = players?.length ?? 0 } = this.options;
    let places = drawFrom(amount, PseudoRandom.GET('competition'));
    if (!players) return vandrel.bots.listBots(places).map((bot) => ({ ...bot, amount: 0 }));
    return players.filter(({ id }) => isPlayerId(id) || places-- > 0);
  }

  private enterPlayer(): Participant {
    const { name, avatar } = vandrel.user.getPlayerInfo();
    const found = this.getPlayerById(PLAYER_ID) ?? this.results.find(({ id }) => isPlayerId(id));
    const player = found ?? { id: PLAYER_ID, name, amount: 0 };
    this.results = this.results.filter((one) => one === player || !isPlayerId(one.id));
    if (!found) this.results.push(player);
    const amount = this.options.playerResult ?? player.amount;
    return Object.assign(player, { id: PLAYER_ID, player: true, avatar, amount });
  }

  listBots(): Participant[] {
    return this.results.filter((one) => one !== this.player);
  }

  getPlayerById(id: BotId): Participant | undefined {
    return this.results.find((one) => one.id === id);
  }

  onEditProfile({ id, name, avatar }: Pick<Participant, 'id' | 'name' | 'avatar'>): void {
    const participant = isPlayerId(id) ? this.player : this.getPlayerById(id);
    if (participant) Object.assign(participant, { name, avatar, fake: undefined });
    this.save();
    this.table?.updateAll();
  }

  // Points and places

  /** For any participant. */
  updatePlayerResult(id: BotId, points = 0): void {
    if (this.options.oneWinner && this.outcome !== Competition.OUTCOME_NONE) return;
    const amount = Math.min(points, this.algorithm.options.maxResult ?? points);
    const participant = this.getPlayerById(id);
    if (participant && participant.amount !== amount) {
      Object.assign(participant, { amount, event: Date.now() });
      for (const listener of Object.values(this.onChangeResultsListeners)) listener(id);
    }
    if (this.hasPlaceChanged()) this.onChangePlaceListener();
    this.checkOutcome();
  }

  /** The first place is 0. The player wins a tie, except in a tournament, where the earlier one does. */
  calcPlace(): number {
    const byTime = ({ event: one }: Participant, { event: other }: Participant) =>
      this.type === 'tournament' && one && other ? one - other : 0;
    this.results.sort((one, other) => byPoints(one, other) || byTime(one, other) || playerFirst(one, other));
    return this.results.indexOf(this.player);
  }

  /** Copies, as a table shows them: the first place is 1. */
  getResults(): (Participant & { place: number })[] {
    return [...this.results]
      .sort((one, other) => byPoints(one, other) || playerFirst(one, other) || byName(one, other))
      .map((one, index) => ({ ...one, place: index + 1 }));
  }

  hasPlaceChanged(): boolean {
    return this.calcPlace() !== this.lastShownPlace;
  }

  updateShownPlace(): void {
    this.lastShownPlace = this.calcPlace();
  }

  // The outcome

  getOutcome(): Outcome | undefined {
    return this.outcome;
  }

  getFinishedOpponents(): Participant[] {
    return this.listBots().filter(({ amount }) => amount === this.algorithm.options.maxResult);
  }

  checkOutcome(): void {
    const { maxResult } = this.algorithm.options;
    if (maxResult === undefined) return;
    const { oneWinner, lose } = this.options;
    const finished = this.getFinishedOpponents().length;
    if (!oneWinner) {
      if (lose !== false && finished === this.listBots().length) this.trigger('lose');
    } else if (this.player.amount >= maxResult) this.setOutcome(Competition.OUTCOME_VICTORY);
    else if (finished) this.setOutcome(Competition.OUTCOME_LOST);
  }

  private setOutcome(outcome: Outcome): void {
    if (outcome === this.outcome) return;
    this.outcome = outcome;
    this.trigger('outcome', outcome);
  }
}

function isPlayerId(id: BotId): boolean {
  return id === PLAYER_ID || id === connector.platform.getUserID();
}
