export type { Subscribable } from './core/ConnectorEventEmitter';
export type { Connector } from './core/connector';
export type { ShareData } from './core/platform/Platform';
export type { IdChange } from './core/platform/PlatformEvents';
export type { StreamEvents } from './core/plugins/events';
export type { Snapshot, SyncAdapter, SyncHeader } from './core/sync/syncTypes';
export type { FlushRecord } from './metrics/Metrics';
export type * from './payments/types';
export type { LoginOptions, Profile } from './social/Social';
