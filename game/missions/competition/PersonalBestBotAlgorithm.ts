import { withoutFuture } from '../../core/intervals';
import { PseudoRandom } from '../../core/PseudoRandom';
import { vandrel } from '../../vandrel';
import { BotAlgorithm, drawFrom } from './BotAlgorithm';
import type { AlgorithmData, Participant } from './participants';

const SECONDS = { per_day: 86_400, per_minute: 60 };
const FULL_FORCE = 100;

/** Bots that score steadily, at about the player's own usual pace. */
export class PersonalBestBotAlgorithm extends BotAlgorithm {
  static readonly SpeedType = { PerDay: 'per_day', PerMinute: 'per_minute' } as const;

  readonly speedType = this.options.speedType ?? 'per_day';
  readonly started = withoutFuture(this.options.start ?? Date.now());
  /** Points a day or a minute. It only rises, so no bot ever loses points. */
  speed = this.options.speed;
  step = typeof this.options.step === 'number' ? this.options.step : undefined;
  private readonly metric = this.options.avgSpeed ?? '';

  getData(): AlgorithmData {
    return { start: this.started, speed: this.speed, step: this.step };
  }

  isFinished(): boolean {
    const { finish = 0 } = this.options;
    return finish > 0 && Date.now() >= finish;
  }

  process(): void {
    const { competition } = this;
    const end = this.isFinished() ? this.options.finish! : Date.now();
    const seconds = Math.max(0, Math.floor((end - this.started) / 1000));
    const points = (seconds * this.updateSpeed()) / SECONDS[this.speedType];
    for (const bot of competition.listBots()) {
      const step = this.getStep(bot);
      competition.updatePlayerResult(bot.id, Math.floor((points * this.getCoef(bot)) / step) * step);
    }
    competition.save();
  }

  private updateSpeed(): number {
    const { personalBest } = vandrel;
    const { metric } = this;
    const usual =
      this.speedType === 'per_day'
        ? Math.max(personalBest.getPerDaySpeed(metric), personalBest.getDefaultPerDaySpeed(metric) ?? 0)
        : Math.max(
            personalBest.getPerMinutesSpeed(metric),
            personalBest.getDefaultPerMinuteSpeed(metric) ?? 0,
          );
    if (this.speed === undefined || (this.speed < usual && !this.isFinished())) this.speed = usual;
    return this.speed;
  }

  private getCoef(bot: Participant): number {
    bot.coef ??= Math.floor(drawFrom(this.options.forceCoef ?? FULL_FORCE, PseudoRandom.GET())) / FULL_FORCE;
    return bot.coef;
  }

  /** The same for a bot in every race. */
  private getStep({ id }: Participant): number {
    const { personalBest } = vandrel;
    const { stepMultiple = 1 } = this.options;
    this.step ??= Math.max(
      personalBest.getAvgStep(this.metric) || 1,
      personalBest.getDefaultAvgStep(this.metric) ?? 1,
    );
    const random = PseudoRandom.GET('PersonalBestBotAlgorithm');
    random.seed(id);
    const own = this.step * (0.8 + 0.4 * random.nextDouble());
    return Math.max(1, Math.round(own / stepMultiple)) * stepMultiple;
  }
}
