/** The data of every table by its name. */
export type Snapshot = Record<string, unknown>;

/** One part of the player's data, as the game offers it. Only what a table has is called. */
export interface SyncAdapter {
  getInfo?(): unknown;
  /** Takes the server's copy of this table. */
  updateInfo?(data: never): void;
  beforeUpdate?(snapshot: Snapshot): void;
  afterUpdate?(): void;
  /** Lower ones take their copy first; 0 when absent. */
  order?: number;
}

export type SyncAdapters = Record<string, SyncAdapter>;

/** What a session check tells the server of the progress on this device. */
export type SyncHeader = Record<string, unknown>;

export interface SyncOptions {
  adapters: SyncAdapters;
  getHeader(): SyncHeader;
  /** Members of a header that loses against any copy. A check without a session claims them, and gets the copy. */
  noProgress?: SyncHeader;
  /** Below 0 when the remote progress is better, above 0 when the local one is. */
  progressComparator?(header: SyncHeader, remote: Snapshot): number;
  /**
   * Writes everything that the tables hold to the device, at once and as a whole: an app killed meanwhile must come back
   * with all of it or with none. False when the device cannot store. The server must never acknowledge what this device
   * could still forget, so this runs before every send and at the end of a pull.
   */
  flush?(): boolean;
  /** While this holds, nothing is sent: it would take time from something that the player waits for. */
  isBusy?(): boolean;
}

export interface PullOptions {
  /** Taken by each table before its copy, which may be absent or damaged: then this stays, not what the device held. */
  blank?: Snapshot;
  /** The server's own copy differs from this one. */
  mustSend?: boolean;
}

export interface ConflictData {
  newSession: string;
  localSnapshot: Snapshot;
  /** Absent when the server has none. */
  remoteSnapshot?: Snapshot;
  /** Nothing was won on this device since the server had everything. */
  isUntouched?: boolean;
}
