import type { PaymentsInfo } from '#connector';
import { isRecord } from '../../core/records';
import { registerSyncTable } from '../../player/sync/SyncAdapters';

declare module '../../player/sync/SyncAdapters' {
  interface SyncTables {
    payments: PaymentsInfo;
  }
}

// The connector's own record: another phone of the player learns from it what a purchase was for, and what is given.
registerSyncTable('payments', {
  blank: { pending: [], consumed: [], logged: [] },
  getInfo: () => connector.payments.getInfo(),
  updateInfo(record) {
    if (!isRecord(record)) return;
    const own = connector.payments.getInfo();
    const read = (name: keyof PaymentsInfo): unknown[] =>
      Array.isArray(record[name]) ? record[name] : own[name];
    const pending = read('pending');
    // A purchase that was begun here is unknown to a copy from elsewhere, and may be paid for already.
    const unknown = own.pending.filter(
      ({ productId, time }) =>
        !pending.some((entry) => isRecord(entry) && entry.productId === productId && entry.time === time),
    );
    connector.payments.updateInfo({
      pending: [...pending, ...unknown],
      consumed: read('consumed'),
      logged: read('logged'),
    });
  },
});
