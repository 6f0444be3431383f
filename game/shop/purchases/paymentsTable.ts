import type { PaymentsInfo } from '#connector';
import { registerSyncTable } from '../../player/sync/SyncAdapters';

declare module '../../player/sync/SyncAdapters' {
  interface SyncTables {
    payments: PaymentsInfo;
  }
}

// The connector's own record: another phone of the player learns from it what a purchase was for, and what is given.
registerSyncTable('payments', {
  getInfo: () => connector.payments.getInfo(),
  updateInfo: (record) => connector.payments.updateInfo(record),
});
