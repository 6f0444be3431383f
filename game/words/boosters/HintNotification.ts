import { Messages } from '../../bundles/Messages';
import type { Timeout } from '../../core/Timeouts';
import type { Booster } from '../../levels/boosters/Booster';
import { vandrel } from '../../vandrel';
import type { WordGame } from '../WordGame';

/** A race against others that runs inside one level. */
export interface LevelCompetition {
  results: readonly unknown[];
  onChangeResultsListeners: Record<string, () => void>;
  /** 0 is the first. */
  calcPlace(): number;
}

interface Reason {
  text: string;
  filter(competition: LevelCompetition): boolean;
}

const ALARM_MS = 5000;

/** Reminds a player who falls behind in the level's competition of the hint. */
export class HintNotification {
  static readonly NOTIFICATIONS: readonly Reason[] = [
    {
      text: 'HintButtonNotification.text',
      filter: (competition) => competition.calcPlace() === competition.results.length - 1,
    },
  ];

  static get TIMEOUT(): number {
    return vandrel.config.debugMode ? 10_000 : 60_000;
  }

  readonly hintBooster?: Booster;
  /** Ends the alarm. */
  private timeout?: Timeout;
  private quietUntil = 0;

  constructor(readonly game: WordGame) {
    this.hintBooster = game.hintBooster;
    game.on('beforeStartActions', () => this.start());
  }

  start(): void {
    const { outcome, competition } = this.game;
    if (outcome || !competition) return;
    competition.onChangeResultsListeners.hintNotification = () => this.check(competition);
  }

  stop(): void {
    delete this.game.competition?.onChangeResultsListeners.hintNotification;
    vandrel.timeouts.clearTimeout(this.timeout);
    this.hintBooster?.stopHint();
    vandrel.notification.clear();
  }

  private check(competition: LevelCompetition): void {
    const { timeouts, notification } = vandrel;
    if (timeouts.getTime() < this.quietUntil) return;
    const reason = HintNotification.NOTIFICATIONS.find(({ filter }) => filter(competition));
    if (!reason) return;
    this.quietUntil = timeouts.getTime() + HintNotification.TIMEOUT;
    notification.create(Messages.get(reason.text));
    this.hintBooster?.startHint(true);
    this.timeout = timeouts.setTimeout(() => this.hintBooster?.stopHint(), ALARM_MS);
  }
}
