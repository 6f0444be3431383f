import { parseInterval } from '../../core/intervals';
import { shape } from '../../core/shapes';
import { vandrelEvents } from '../../core/vandrelEvents';
import { vandrel } from '../../vandrel';
import { TYPES } from '../store/storageKeys';
import {
  BlockedAdsFraud,
  LowLevelSessionsFraud,
  UnplacedAdsFraud,
  UnstartedAdsFraud,
} from './fraudDetectors';

type DetectorName = keyof FraudDetector['detectors'];

const { FRAUD, FRAUD_HIT, FRAUD_RESET } = vandrelEvents.STATS;

/** Marks bought players who seem not to be real. A cheater plays on as before, but counts for no campaign. */
export class FraudDetector {
  static readonly WINDOW = '30 days';

  /** Hits in a row, by detector. */
  readonly data = vandrel.dataLoader.read(TYPES.FRAUD_DETECTOR, shape.table(shape.count()));
  readonly detectors = {
    unplacedads: new UnplacedAdsFraud(),
    unstartedads: new UnstartedAdsFraud(),
    blockedads: new BlockedAdsFraud(),
    lowlevelsessions: new LowLevelSessionsFraud(),
  };

  constructor() {
    for (const name of Object.keys(this.detectors) as DetectorName[]) {
      this.detectors[name].on('hit', (count) => this.hit(name, count));
      this.detectors[name].on('reset', () => this.reset(name));
    }
  }

  isApplicable(): boolean {
    const { registered, channel } = vandrel.user;
    return Boolean(channel) && Date.now() - registered <= parseInterval(FraudDetector.WINDOW);
  }

  hit(name: DetectorName, count = 1): void {
    const { user, metrics } = vandrel;
    if (user.cheater || !this.isApplicable()) return;
    const hits = (this.data[name] ?? 0) + count;
    this.data[name] = hits;
    this.save();
    metrics.logEvent(FRAUD_HIT, { value: count, itemId: name });
    if (hits < this.detectors[name].config.threshold) return;
    user.setCheater(true);
    metrics.logEvent(FRAUD, { itemId: name });
  }

  reset(name: DetectorName): void {
    if (!this.data[name]) return;
    delete this.data[name];
    this.save();
    vandrel.metrics.logEvent(FRAUD_RESET, { itemId: name });
  }

  save(): void {
    vandrel.dataLoader.save(TYPES.FRAUD_DETECTOR, this.data);
  }
}
