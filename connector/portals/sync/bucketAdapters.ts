/*
 * Keeps the sync tables on three portals as a fixed set of buckets. The base class turns members
 * into buckets for a write and back again after a read, and the subclasses only move buckets to
 * and from their kit, as objects or as texts. `buckets` lives as long as the adapter: a full read
 * fills it with what the portal holds, and later writes build on that.
 */
import { connector } from '../../core/connector';
import { SyncTransportUtils } from '../../core/sync/SyncTransportUtils';
import type { Snapshot } from '../../core/sync/syncTypes';
import { isRecord } from '../../core/utils/values';
import { kits } from '../kits';
import { type Buckets, BucketsTransportData } from './BucketsTransportData';
import { PortalAdapter } from './PortalAdapter';

type Stored = Record<string, unknown>;

const { serializeValues, deserializeValues } = SyncTransportUtils;
/**
 * About one successful read in a hundred is reported.
 */
const LOGGED_SHARE = 0.01;
const LOGGED_LENGTH = 20;

abstract class BucketsAdapter extends PortalAdapter {
  protected readonly buckets = new BucketsTransportData();

  protected abstract store(buckets: Buckets): Promise<unknown>;
  /**
   * Resolves to parsed values by bucket key; keys without a value may be missing.
   */
  protected abstract fetch(keys: string[]): Promise<Stored>;

  protected async write(members: Snapshot, isFull: boolean): Promise<unknown> {
    const emptied = isFull ? this.buckets.clearData() : {};
    // The emptied buckets come first, so those that hold new members win. If clearing gives a and
    // b empty and `users` goes to a, the portal gets a with `users` and b empty.
    return this.store({ ...emptied, ...this.buckets.addData(members) });
  }

  protected async read(): Promise<Snapshot> {
    const stored = await this.fetch(this.buckets.getAllBucketKeys());
    // Must see the whole record, which is why `readSession`, with its single bucket, doesn't call
    // it.
    this.buckets.setData(stored);
    return this.buckets.parseResponse(stored);
  }

  protected override async readSession(): Promise<Snapshot> {
    return this.buckets.parseResponse(await this.fetch([this.buckets.getSessionBucketKey()]));
  }
}

export class InstantTransportAdapter extends BucketsAdapter {
  protected store(buckets: Buckets): Promise<unknown> {
    return kits.FBInstant.player.setDataAsync(buckets);
  }

  protected fetch(keys: string[]): Promise<Stored> {
    return kits.FBInstant.player.getDataAsync(keys);
  }
}

export class ArkadiumTransportAdapter extends BucketsAdapter {
  protected store(buckets: Buckets): Promise<unknown> {
    const { persistence } = kits.ArkadiumSDK;
    const texts = Object.entries(serializeValues(buckets));
    // Each bucket is a request of its own, so when one fails the others may already be written.
    return Promise.all(texts.map(([key, text]) => persistence.setRemoteStorageItem(key, text)));
  }

  protected async fetch(keys: string[]): Promise<Stored> {
    const { persistence } = kits.ArkadiumSDK;
    const texts = await Promise.all(keys.map((key) => persistence.getRemoteStorageItem(key)));
    // Answers are matched to keys by position. Null and empty texts are dropped before parsing.
    const found = keys.map((key, index) => [key, texts[index]]).filter(([, text]) => text);
    return deserializeValues(Object.fromEntries(found));
  }
}

export class SamsungTransportAdapter extends BucketsAdapter {
  protected store(buckets: Buckets): Promise<unknown> {
    return kits.GSInstant.player.setDataAsync(serializeValues(buckets));
  }

  protected async fetch(keys: string[]): Promise<Stored> {
    try {
      const stored = await kits.GSInstant.player.getDataAsync(keys);
      if (Math.random() < LOGGED_SHARE) tell(`logData ${JSON.stringify(shorten(stored))}`);
      return deserializeValues(stored);
    } catch (failure) {
      // The portal cannot read its own record, and never will again.
      if (!describe(failure).includes('parsing exception')) throw failure;
      // If the reset fails too, its failure is what the caller gets; otherwise the read goes on
      // with an empty record.
      await this.resetData();
      return {};
    }
  }

  private async resetData(): Promise<void> {
    tell('resetData start');
    try {
      // Every bucket is overwritten with an empty record, not deleted.
      await this.store(Object.fromEntries(this.buckets.getAllBucketKeys().map((key) => [key, {}])));
    } catch (failure) {
      tell(`resetData failure - ${describe(failure)}`);
      throw failure;
    }
    // Comes after the store, so a failed reset leaves the remembered buckets as they were.
    this.buckets.setData({});
    tell('resetData success');
  }
}

function tell(text: string): void {
  connector._platformManager.trigger(
    'stream:console',
    'SAMSUNG_SYNC',
    `${connector.platform.getUserID()} ${text}`,
  );
}

/**
 * A record without a message gives the text "undefined", which `fetch` doesn't take for a parsing
 * failure and throws on.
 */
function describe(failure: unknown): string {
  return String(isRecord(failure) ? failure.message : failure);
}

function shorten(stored: Stored): Record<string, string> {
  const texts = serializeValues(stored);
  for (const [key, text] of Object.entries(texts)) {
    // A text of 25 characters becomes 23, the first 20 and three dots; one of exactly 20 stays
    // whole.
    if (text.length > LOGGED_LENGTH) texts[key] = `${text.slice(0, LOGGED_LENGTH)}...`;
  }
  return texts;
}
