/*
 * Follows one campaign at a time by its cross id, which comes from storage, from a launch payload
 * or from a search by player id. Each new id is saved and its shared record loaded; a usable
 * record becomes the promotion, after which the arrival is logged and the tasks are checked.
 * Completed tasks are written back to the record and queued until notifications may be shown.
 * Replies come asynchronously, so the callbacks compare the current id before they act.
 */
import { bundles } from '../../bundles/catalogue';
import { isRecord } from '../../core/records';
import { shape } from '../../core/shapes';
import { vandrelEvents } from '../../core/vandrelEvents';
import { vandrel } from '../../vandrel';
import { findProject, RewardedPromoConditions, RewardedPromoConfig } from './RewardedPromoConfig';
import { type RewardedPromoTask, RewardedPromotion } from './RewardedPromotion';

const KEY = 'promotaskstracker';
const STORED = shape.record({ crossId: shape.text(), loggedArrive: shape.flag() });
const { TRACKING_TYPE } = RewardedPromoConfig;

/** For a player whom another game has sent here with tasks: completes them, and tells the record that both share. */
export class RewardedPromoTracker {
  crossId?: string;
  loggedArrive = false;
  promotion?: RewardedPromotion;
  pendingNotifications: RewardedPromoTask[] = [];

  constructor() {
    this.load();
    connector.platform.parsePayload((payload) => this.parsePayload(payload));
    this.lookupByPlayer();
    connector.social.on('login', () => this.lookupByPlayer());
  }

  load(): void {
    // The flag is set after follow(), which clears it; the other way round, each start would log
    // the arrival again.
    const { crossId, loggedArrive } = vandrel.syncedStorage.read(KEY, STORED);
    this.follow(crossId);
    this.loggedArrive = Boolean(loggedArrive);
    this.loadPromotion();
  }

  save(): void {
    vandrel.syncedStorage.save(KEY, { crossId: this.crossId, loggedArrive: this.loggedArrive || undefined });
  }

  reset(): void {
    this.follow(undefined);
    this.save();
  }

  parsePayload(payload?: { crossId?: unknown } | null): void {
    const crossId = payload?.crossId;
    // The same id again must not reach follow(), which would clear loggedArrive and count a second
    // arrival.
    if (!crossId || String(crossId) === this.crossId) return;
    this.follow(String(crossId));
    this.save();
    this.loadPromotion();
  }

  /**
   * Asks the sources one after another, each call passing on the rest of the list. It ends when an
   * id is known, when the list is empty, or when the platform gives no player key.
   */
  lookupByPlayer(sources = findProject(vandrel.config.name)?.sources ?? []): void {
    const { name } = vandrel.config;
    const [source, ...others] = sources;
    const crossId = source && RewardedPromotion.PlayerKey(source, name);
    if (this.crossId || !crossId) return;
    connector.multi.rewardedpromo.loadData(crossId, (_error, record) => {
      // If a payload brought an id in the meantime, the call in the else branch returns at once.
      if (!this.crossId && isRecord(record) && record.projectId === name) this.parsePayload({ crossId });
      else this.lookupByPlayer(others);
    });
  }

  loadPromotion(): void {
    const { crossId } = this;
    if (!crossId) return;
    connector.multi.rewardedpromo.loadData(crossId, (error, record) => {
      // A reply for an id that is no longer followed is dropped. After an error the id stays
      // stored, so the next load can try again.
      if (error || crossId !== this.crossId) return;
      const promotion = new RewardedPromotion(crossId);
      promotion.updateData(record);
      // No known project belongs to this record, so the id is forgotten in storage too.
      if (!promotion.config) {
        this.reset();
        return;
      }
      this.promotion = promotion;
      this.logArrive();
      this.updateTasks();
    });
  }

  isActive(): this is { promotion: RewardedPromotion } {
    return Boolean(this.promotion?.isActive());
  }

  updateTasks(): void {
    if (!this.isActive()) return;
    const { promotion } = this;
    // Read before the loop: once a bit is set the promotion counts as connected, and the start
    // time would never be sent.
    const start = promotion.isConnected() ? {} : { started: Date.now() };
    const done = promotion.listOrdinaryTasks().filter((task) => !task.isCompleted() && isFulfilled(task));
    if (!done.length) return;
    for (const task of done) {
      const event = `${vandrelEvents.CPROMO_COMPLETED}-${promotion.projectId}-${task.config.bit}`;
      vandrel.metrics.logEvent(event, { itemId: promotion.sourceId });
      this.pendingNotifications.push(task);
      // Adds a bit and keeps the others: 1 with mask 4 becomes 5. isCompleted() is true from here
      // on, so the next check skips this task.
      promotion.completed |= task.mask;
      task.onUpdate();
    }
    // One write for the whole batch, with the full mask and not just the new bits.
    connector.multi.rewardedpromo.updateData(promotion.crossId, { completed: promotion.completed, ...start });
  }

  showNotifications(): void {
    // splice(0) empties the queue while handing over its content, so no task is announced twice.
    for (const task of this.pendingNotifications.splice(0)) {
      const frames = bundles.notification?.frames ?? {};
      const image =
        frames[`rewardedpromo_tracker_${task.promotion.sourceId}`] ?? frames.rewardedpromo_notification_png;
      vandrel.notification.create(task.getTitle().replace(/<\/?em>/g, ''), { image, isNews: true });
    }
  }

  logArrive(): void {
    const { promotion } = this;
    // Without a payer tier the flag stays false, and a later load can still log the arrival.
    if (this.loggedArrive || promotion?.hostPayerTier === undefined) return;
    connector.externalURL.onArrive(TRACKING_TYPE, describeOrigin(promotion));
    this.loggedArrive = true;
    this.save();
  }

  onPurchase({ realPrice, productId }: { realPrice: number; productId?: string }): void {
    if (!this.isActive() || this.promotion.hostPayerTier === undefined) return;
    connector.externalURL.onPurchase(TRACKING_TYPE, {
      ...describeOrigin(this.promotion),
      value: realPrice,
      productId,
    });
  }

  logTutorialFinish(): void {
    if (!this.isActive()) return;
    const { projectId, sourceId } = this.promotion;
    vandrel.metrics.logEvent(`${vandrelEvents.CPROMO_TUTORIAL}-${projectId}`, { itemId: sourceId });
  }

  /** Nothing of one campaign is carried into the next. */
  private follow(crossId: string | undefined): void {
    if (crossId !== this.crossId) this.promotion = undefined;
    this.crossId = crossId;
    this.loggedArrive = false;
  }
}

function describeOrigin({ sourceId, hostPayerTier }: RewardedPromotion) {
  return { from: sourceId, fromPayerTier: hostPayerTier };
}

function isFulfilled({ config }: RewardedPromoTask): boolean {
  // A task without conditions is fulfilled at once, as every() is true for an empty list. A named
  // test that answers false is final; ?? turns to the availability rules just when there is no
  // such test.
  return Object.entries(config.conditions ?? {}).every(
    ([name, value]) =>
      RewardedPromoConditions[name]?.(value) ?? vandrel.user.checkAvailable({ [name]: value }),
  );
}
