export type { Connector } from './core/connector';
export type { Snapshot, SyncAdapter, SyncHeader } from './core/sync/syncTypes';
