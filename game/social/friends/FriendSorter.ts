import { shape } from '../../core/shapes';
import { TYPES } from '../../player/store/storageKeys';
import { vandrel } from '../../vandrel';
import type { Friend } from './Friends';
import { requestInterval } from './requestInterval';

/** Remembers who has lately been sent a request, so that nobody is pestered. */
export class FriendSorter {
  static readonly PRIVACY_INTERVAL = '1 day';

  /** The time of the last request, by friend id. */
  private used = vandrel.dataLoader.read(TYPES.SORTER, shape.table(shape.amount()));

  constructor() {
    this.update();
  }

  update(): void {
    const since = Date.now() - requestInterval(FriendSorter.PRIVACY_INTERVAL);
    const entries = Object.entries(this.used);
    const recent = entries.filter(([, time]) => time > since);
    if (recent.length === entries.length) return;
    this.used = Object.fromEntries(recent);
    this.save();
  }

  save(): void {
    vandrel.dataLoader.save(TYPES.SORTER, this.used);
  }

  canUse(id: string): boolean {
    return this.used[id] === undefined;
  }

  markUsed(ids: readonly string[]): void {
    for (const id of ids) this.used[id] = Date.now();
    this.save();
  }

  listActiveFriends(): Friend[] {
    return vandrel.friends.listInAppFriends();
  }
}
