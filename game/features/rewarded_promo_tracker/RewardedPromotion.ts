/*
 * Turns the record shared by two games into a campaign with task objects. updateData() fills the
 * fields, finds the project and builds its tasks; these keep no progress of their own but read the
 * promotion's two bit masks, so a change of a mask shows in them immediately.
 */
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { EMPTY_FUNCTION } from '../../core/callbacks';
import { readAs, shape } from '../../core/shapes';
import { vandrel } from '../../vandrel';
import { findProject, type PromotedProject, type TaskConfig } from './RewardedPromoConfig';

/**
 * The names must match the fields of RewardedPromotion, since updateData() assigns them by key.
 */
const SERVER_RECORD = shape.record({
  sourceId: shape.text(''),
  projectId: shape.text(''),
  started: shape.amount(0),
  finish: shape.amount(0),
  schedule: shape.unknown(),
  completed: shape.count(0),
  hostPayerTier: shape.number(),
});

type Titles = Record<string, Record<string, string> | undefined>;

export class RewardedPromoTask {
  onUpdate: () => void = EMPTY_FUNCTION;
  onRewardReceived: () => void = EMPTY_FUNCTION;

  constructor(
    readonly promotion: RewardedPromotion,
    readonly config: TaskConfig,
  ) {}

  get mask(): number {
    // Bit 4 gives 16. A bit must stay with its task, because stored masks refer to it.
    return 1 << this.config.bit;
  }

  isCompleted(): boolean {
    // A claimed task counts as completed even if its completed bit is missing.
    return Boolean(this.promotion.completed & this.mask) || this.isClaimed();
  }

  isClaimed(): boolean {
    return Boolean(this.promotion.claimed & this.mask);
  }

  getTitle(): string {
    return Messages.get(this.config.title.text, this.config.title.toReplace);
  }
}

/** A campaign between two games: the source pays for tasks that are done in the promoted project. */
export class RewardedPromotion {
  sourceId = '';
  projectId = '';
  started = 0;
  /** 0 for a campaign without an end. */
  finish = 0;
  schedule?: unknown;
  completed = 0;
  claimed = 0;
  /** The player's payer bracket in the source game. */
  hostPayerTier?: number;
  config?: PromotedProject;
  tasks: RewardedPromoTask[] = [];

  constructor(readonly crossId: string) {}

  static GetProjectTitle(key: string): string {
    const titles = (bundles.main?.jsons.rewarded_promo_titles_json?.getJson() as Titles | undefined)?.[key];
    // Falls back from the player's language to English, and then to the key itself.
    return titles?.[vandrel.settings.language] ?? titles?.en ?? key;
  }

  static PlayerKey(source: string, target: string): string | undefined {
    const { platform } = connector;
    // Player 42, sent from brimlow to pelmora, gives "42_brimlow_pelmora". The order matters, as
    // the same key has to be found again.
    return platform.hasPublisherPlayerId() ? `${platform.getUserID()}_${source}_${target}` : undefined;
  }

  updateData(record: unknown): void {
    Object.assign(this, readAs(SERVER_RECORD, record));
    this.config = findProject(this.projectId);
    // Builds new task objects on each update, so callbacks set on the earlier ones do not carry
    // over. An unknown project leaves the list empty.
    this.tasks = this.config?.tasks.map((task) => new RewardedPromoTask(this, task)) ?? [];
  }

  isActive(): boolean {
    const now = Date.now();
    // The start belongs to the campaign and the finish does not: at exactly finish it is over.
    return this.started <= now && (!this.finish || now < this.finish);
  }

  isConnected(): boolean {
    return Boolean(this.completed || this.claimed);
  }

  /** All but the final one. */
  listOrdinaryTasks(): RewardedPromoTask[] {
    // Relies on the final task being last in the config: of eight tasks seven remain, and an empty
    // list stays empty.
    return this.tasks.slice(0, -1);
  }

  countAllTasks(): number {
    return this.listOrdinaryTasks().length;
  }

  countCompletedTasks(): number {
    return this.listOrdinaryTasks().filter((task) => task.isCompleted()).length;
  }

  getSourceName(): string {
    return RewardedPromotion.GetProjectTitle(this.sourceId);
  }
}
