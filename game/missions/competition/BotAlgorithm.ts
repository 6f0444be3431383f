import type { PseudoRandom } from '../../core/PseudoRandom';
import type { Timeout } from '../../core/Timeouts';
import { vandrel } from '../../vandrel';
import type { Competition } from './Competition';
import type { AlgorithmData } from './participants';

/** A number; two for any whole one between them, both included; or more to choose from. */
export type Range = number | readonly number[];

export function drawFrom(range: Range, random: PseudoRandom): number {
  if (typeof range === 'number') return range;
  return range.length === 2 ? random.random(range[0]!, range[1]!) : random.choose(range)!;
}

/** Times are by the clock on the wall. */
export interface AlgorithmOptions {
  /** `CompetitionAlgorithm` when absent. */
  algo?: new (
    competition: Competition,
    options: AlgorithmOptions,
  ) => BotAlgorithm;
  start?: number;
  finish?: number;
  /** Milliseconds, for a race without `start`. */
  duration?: number;
  /** Whoever has so many points has finished. */
  maxResult?: number;
  /** Points of one move. */
  step?: Range;
  /** A factor on the bots' force; for `PersonalBestBotAlgorithm` on their speed, in hundredths. */
  forceCoef?: Range;

  // Of `PersonalBestBotAlgorithm`

  /** Name of the metric of `personalBest` that sets the pace. */
  avgSpeed?: string;
  speedType?: 'per_day' | 'per_minute';
  speed?: number;
  /** Every bot's points are a multiple of it. */
  stepMultiple?: number;

  // Of `CompetitionAlgorithm`. Each `…Coef` is a factor on a bot's chance to move.

  /** The bots have moved up to this time. */
  lastProcessed?: number;
  /** Milliseconds between two moves of a bot of full force. */
  averageProcessTimeout?: number;
  /** False replays an absence tick by tick. */
  offlineProcess?: boolean;
  offlineCoef?: number;
  botAheadPlayerCoef?: number;
  botAheadPlayerBigDifferenceCoef?: number;
  playerAheadBotCoef?: number;
  playerAheadBotBigDifferenceCoef?: number;
  /** A difference of more mean steps than this is a big one. */
  bigDistanceLength?: number;
  /** For a bot within one mean step of `maxResult`. */
  botFinishCoef?: number;
  minBotForce?: number;
  /** The force itself is the factor. */
  useRealForce?: boolean;
  noPlayerEpisodeCoef?: boolean;
}

const TICK_MS = 5000;

/** Moves the bots of one race on as time passes, also the time in which the app was closed. */
export abstract class BotAlgorithm {
  private interval?: Timeout;

  constructor(
    protected readonly competition: Competition,
    readonly options: AlgorithmOptions,
  ) {}

  /** Brings the bots' points up to now. */
  abstract process(): void;
  abstract getData(): AlgorithmData;

  intervalTimeout(): number {
    return TICK_MS;
  }

  start(): void {
    this.stop();
    const tick = () => (this.competition.running ? this.process() : this.stop());
    this.interval = vandrel.timeouts.setInterval(tick, this.intervalTimeout());
    tick();
  }

  stop(): void {
    vandrel.timeouts.clearInterval(this.interval);
    this.interval = undefined;
  }
}
