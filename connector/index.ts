export type { Subscribable } from './core/ConnectorEventEmitter';
export type { Connector } from './core/connector';
export type { StreamEvents } from './core/plugins/events';
export type { Snapshot, SyncAdapter, SyncHeader } from './core/sync/syncTypes';
export type { FlushRecord } from './metrics/Metrics';
export type * from './payments/types';
