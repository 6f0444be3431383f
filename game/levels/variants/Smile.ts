import { parseInterval } from '../../core/intervals';
import { PseudoRandom } from '../../core/PseudoRandom';
import { vandrel } from '../../vandrel';

/** Makes one of a group smile now and then. */
export class Smile {
  static readonly INTERVAL = '5 seconds';
  static readonly PROBABILITY = 0.5;

  private readonly interval = vandrel.timeouts.setInterval(() => this.smile(), parseInterval(Smile.INTERVAL));

  constructor(private readonly members: readonly { smile(): void }[]) {}

  stop(): void {
    vandrel.timeouts.clearInterval(this.interval);
  }

  private smile(): void {
    if (PseudoRandom.mathRandom() < Smile.PROBABILITY) PseudoRandom.mathChoose(this.members)?.smile();
  }
}
