import { parseInterval, withoutFuture } from '../../core/intervals';
import { toArray } from '../../core/lists';
import { PseudoRandom } from '../../core/PseudoRandom';
import { vandrel } from '../../vandrel';
import { type AlgorithmOptions, BotAlgorithm, drawFrom } from './BotAlgorithm';
import type { Competition } from './Competition';
import type { AlgorithmData, Participant } from './participants';

const OFFLINE_STEP_MS = parseInterval('10 minutes');
const SHORTEST_RACE_WITH_SLEEP_MS = parseInterval('1 hour');
/** By force. */
const FORCE_FACTORS = [0, 0.03, 0.08, 0.15, 0.25, 0.35, 0.5, 0.7, 1, 1.5, 2];
const DEFAULTS = {
  averageProcessTimeout: parseInterval('3 minutes'),
  offlineCoef: 0.3,
  botAheadPlayerCoef: 0.3,
  botAheadPlayerBigDifferenceCoef: 0.1,
  playerAheadBotCoef: 1,
  playerAheadBotBigDifferenceCoef: 2,
  bigDistanceLength: 5,
};

/** Bots that score by chance: eagerly behind the player, lazily ahead. */
export class CompetitionAlgorithm extends BotAlgorithm {
  static readonly BOT_MAX_FORCE = 10;

  lastProcessed: number;
  private readonly span: { start: number; finish: number };
  private readonly tuning = { ...DEFAULTS, ...this.options };
  private readonly meanStep = mean(this.options.step ?? 1);

  constructor(competition: Competition, options: AlgorithmOptions) {
    super(competition, options);
    if (options.start === undefined) {
      options.start = Date.now();
      options.finish = options.start + (options.duration ?? 0);
    }
    this.span = { start: options.start, finish: options.finish ?? options.start };
    this.lastProcessed = withoutFuture(options.lastProcessed ?? options.start);
  }

  getData(): AlgorithmData {
    return { lastProcessed: this.lastProcessed };
  }

  override start(): void {
    const bots = this.competition.listBots();
    if (bots[0]?.force === undefined) {
      for (const bot of bots) this.prepare(bot);
      this.competition.save();
    }
    super.start();
  }

  /** A long absence is replayed in coarse steps, its last stretch tick by tick. */
  process(): void {
    const target = Math.min(Date.now(), this.span.finish);
    if (this.lastProcessed > target) return;
    const tickMs = this.intervalTimeout();
    while (this.options.offlineProcess !== false && target - this.lastProcessed > 2 * OFFLINE_STEP_MS) {
      this.lastProcessed += OFFLINE_STEP_MS;
      this.move(true);
    }
    while (target - this.lastProcessed > tickMs / 2) {
      this.lastProcessed += tickMs;
      this.move(false);
    }
    this.lastProcessed = target;
    this.competition.save();
  }

  calcMoveChance(bot: Participant, isOffline: boolean): number {
    const { sleep, amount, force = 0 } = bot;
    if (sleep && sleep.s <= this.lastProcessed && this.lastProcessed <= sleep.f) return 0;
    const {
      offlineCoef,
      averageProcessTimeout,
      noPlayerEpisodeCoef,
      useRealForce,
      forceCoef = 1,
    } = this.tuning;
    return (
      ((isOffline ? offlineCoef * OFFLINE_STEP_MS : this.intervalTimeout()) / averageProcessTimeout) *
      this.calcLeadFactor(amount - this.competition.player.amount) *
      this.calcFinishFactor(amount) *
      (noPlayerEpisodeCoef ? 1 : calcEpisodeFactor()) *
      (useRealForce ? force : (FORCE_FACTORS[force] ?? 2) * mean(forceCoef))
    );
  }

  private calcLeadFactor(lead: number): number {
    const { tuning } = this;
    const isBig = Math.abs(lead) > tuning.bigDistanceLength * this.meanStep;
    if (lead >= 0) return tuning.botAheadPlayerCoef * (isBig ? tuning.botAheadPlayerBigDifferenceCoef : 1);
    return tuning.playerAheadBotCoef * (isBig ? tuning.playerAheadBotBigDifferenceCoef : 1);
  }

  /** From 2 at the start down to 0.5 one point before the end. */
  private calcFinishFactor(points: number): number {
    const { maxResult, botFinishCoef } = this.options;
    if (!maxResult) return 1;
    const half = (maxResult - 1) / 2;
    const slope = maxResult >= 2 ? 1.25 - (0.75 * (points - half)) / half : 1;
    return botFinishCoef && points + this.meanStep >= maxResult ? slope * botFinishCoef : slope;
  }

  private prepare(bot: Participant): void {
    const force = Math.floor(PseudoRandom.mathRandom() * (CompetitionAlgorithm.BOT_MAX_FORCE + 1));
    bot.amount = 0;
    bot.force = Math.max(force, this.options.minBotForce ?? 0);
    const { start, finish } = this.span;
    const duration = finish - start;
    if (duration < SHORTEST_RACE_WITH_SLEEP_MS) return;
    const length = Math.floor((duration / 4) * (1 + PseudoRandom.mathRandom()));
    const s = start + Math.floor(PseudoRandom.mathRandom() * (duration - length));
    bot.sleep = { s, f: s + length };
  }

  private move(isOffline: boolean): void {
    const { competition } = this;
    const { step = 1, maxResult = Number.POSITIVE_INFINITY } = this.options;
    const moving = competition
      .listBots()
      .filter(
        (bot) => PseudoRandom.mathRandom() < this.calcMoveChance(bot, isOffline) && bot.amount < maxResult,
      );
    for (const { id, amount } of moving) {
      competition.updatePlayerResult(id, amount + drawFrom(step, PseudoRandom.GET('competition')));
    }
    if (moving.length) competition.save();
  }
}

function mean(range: number | readonly number[]): number {
  const values = toArray(range as number | number[]);
  return values.reduce((sum, value) => sum + value, 0) / values.length;
}

function calcEpisodeFactor(): number {
  const { episode } = vandrel.user.currentPhysicalLevel;
  if (episode < 5) return 0.1;
  return episode < 10 ? 0.13 : 0.15;
}
