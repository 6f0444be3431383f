/*
 * Keeps each table under a key of its own in the player's record, without buckets. A plain write
 * adds to what is there, and a full one also has to get rid of tables it doesn't name, which each
 * adapter does in its own way. On the two real portals the names carry `PREFIX`, which reading
 * takes off again, so foreign keys are neither returned nor dropped.
 */
import { connector } from '../../core/connector';
import { SyncTransportUtils } from '../../core/sync/SyncTransportUtils';
import type { Snapshot } from '../../core/sync/syncTypes';
import { isRecord } from '../../core/utils/values';
import { kits, type YandexPlayer } from '../kits';
import { PortalAdapter } from './PortalAdapter';

const { addKeysPrefix, removeKeysPrefix, serializeValues, deserializeValues, parseValue } =
  SyncTransportUtils;

/** The tables share the player's record with whatever else is kept there. */
const PREFIX = 'sync_';

export class YandexTransportAdapter extends PortalAdapter {
  readonly config = { sendInterval: 10000, loadSessionInterval: 30000 };
  /**
   * Fetched by the first write and then kept. If that fetch fails it stays unset, and the next
   * write tries again.
   */
  private player?: YandexPlayer;

  protected async write(members: Snapshot, isFull: boolean): Promise<unknown> {
    this.player ??= await fetchYandexPlayer();
    const stored = Object.entries(await this.player.getData());
    // `setData` replaces the whole record, so what should stay is sent along. From `foreign`,
    // `sync_users` and `sync_jar`, a full write of `users` keeps only `foreign` and adds the new
    // `sync_users`.
    const kept = stored.filter(([key]) => !isFull || !key.startsWith(PREFIX));
    return this.player.setData({ ...Object.fromEntries(kept), ...addKeysPrefix(PREFIX, members) });
  }

  /** A player object answers from its own copy, so only a new one sees what another device has written. */
  protected async read(): Promise<Snapshot> {
    const player = await fetchYandexPlayer();
    return removeKeysPrefix(PREFIX, await player.getData());
  }
}

function fetchYandexPlayer(): Promise<YandexPlayer> {
  return kits.ysdk.getPlayer({ signed: true });
}

export class MSStartTransportAdapter extends PortalAdapter {
  protected async write(members: Snapshot, isFull: boolean): Promise<unknown> {
    // Saving leaves unnamed keys alone, so a full write first reads which tables exist. A plain
    // write spares itself that request.
    const former = isFull ? Object.keys(await this.read()) : [];
    // Former names become null and the new members then override theirs: with `users` and `jar`
    // stored, a full write of `users` sends `jar` as null.
    const all = { ...Object.fromEntries(former.map((name) => [name, null])), ...members };
    const data = serializeValues(addKeysPrefix(PREFIX, all));
    return kits.$msstart.cloudSave.saveDataAsync({ gameId: connector.config.projectId, data });
  }

  protected async read(): Promise<Snapshot> {
    const stored = await kits.$msstart.cloudSave.getDataAsync({ gameId: connector.config.projectId });
    return deserializeValues(removeKeysPrefix(PREFIX, stored || {}));
  }
}

/** The page's own storage plays the portal. */
export class TestTransportAdapter extends PortalAdapter {
  /**
   * Worked out when the adapter is made, so the project id must be configured by then.
   */
  private readonly key = `${connector.config.projectId}_testSync`;

  protected async write(members: Snapshot, isFull: boolean): Promise<void> {
    localStorage.setItem(this.key, JSON.stringify(isFull ? members : { ...this.parse(), ...members }));
  }

  protected async read(): Promise<Snapshot> {
    return this.parse();
  }

  private parse(): Snapshot {
    const stored = parseValue(localStorage.getItem(this.key));
    // A missing or unreadable text counts as an empty record.
    return isRecord(stored) ? stored : {};
  }
}
