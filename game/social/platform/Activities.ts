import { Messages } from '../../bundles/Messages';
import { EMPTY_FUNCTION } from '../../core/callbacks';
import { parseInterval } from '../../core/intervals';
import { PseudoRandom } from '../../core/PseudoRandom';
import { vandrel } from '../../vandrel';

interface ActivityParameters {
  level?: number;
  score?: number;
}

/** What the feed of one source takes at most. */
const INTERVALS: Record<string, string> = { draugiem: '1 day' };

const TYPES = { LVL_PASSED: 0 } as const;
type ActivityType = (typeof TYPES)[keyof typeof TYPES];

const PASSED_BODIES = ['Activity.PassLevel.body1', 'Activity.PassLevel.body2', 'Activity.PassLevel.body3'];
const CONFIG: Record<ActivityType, { probability: number; messages: { title: string; body: string }[] }> = {
  [TYPES.LVL_PASSED]: {
    probability: 0.25,
    messages: PASSED_BODIES.map((body) => ({ title: 'Activity.PassLevel.title', body })),
  },
};

/** Posts the player's progress to the feed of a social platform, now and then. */
export class Activities {
  static readonly INVERVALS = INTERVALS;
  static readonly TYPES = TYPES;
  static readonly CONFIG = CONFIG;

  lastActivitySent = 0;
  /** Milliseconds between two posts. */
  interval?: number;

  constructor() {
    const interval = INTERVALS[connector.info.source];
    if (interval) this.interval = parseInterval(interval);
  }

  canSend(type: ActivityType): boolean {
    if (this.interval !== undefined && Date.now() - this.lastActivitySent < this.interval) return false;
    return PseudoRandom.mathRandom() < CONFIG[type].probability;
  }

  send(type: ActivityType, parameters: ActivityParameters): void {
    const { social, platform, VK, CODE_SUCCEED } = connector;
    if (platform.oneOf(VK)) {
      const { score, level } = parameters;
      const isScore = type === TYPES.LVL_PASSED && score !== undefined && PseudoRandom.mathRandom() < 0.5;
      const activity = isScore ? { activityId: 2, value: score } : { activityId: 1, value: level };
      social.sendActivity(activity, EMPTY_FUNCTION);
      return;
    }
    if (!this.canSend(type)) return;
    const { title, body } = PseudoRandom.mathChoose(CONFIG[type].messages)!;
    const post = {
      title: Messages.get(title),
      body: Messages.get(body, { ...parameters }),
      link: vandrel.config.deployment,
    };
    social.sendActivity(post, (code) => {
      if (code === CODE_SUCCEED) this.lastActivitySent = Date.now();
    });
  }
}
