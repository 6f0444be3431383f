/*
 * Stores the synced tables through the VK bridge, one request for each page written. A write adds
 * its changed pages to those still unsent and sends them one after another; a read takes over the
 * stored pages and forgets what was unsent. Requests to write are counted against the hourly
 * limit, which can refuse a write before anything goes out.
 */
import { connector } from '../../core/connector';
import type { Snapshot } from '../../core/sync/syncTypes';
import { kits } from '../kits';
import { PagesTransportData, type PageTexts } from './PagesTransportData';
import { PortalAdapter } from './PortalAdapter';
import { RateLimitTransport } from './RateLimitTransport';

interface Failure {
  error_data?: { error_reason?: unknown; error_description?: unknown };
}

/** That portal keeps short texts, one a request, and takes a thousand writes in an hour. */
export class VKTransportAdapter extends PortalAdapter {
  readonly config = { sendInterval: 10000, loadSessionInterval: 30000 };
  readonly rateLimit = new RateLimitTransport({ limit: 1000 });
  private readonly pages = new PagesTransportData();
  /** Left by a refused or failed write. The next may touch other pages, and these would keep an old copy of a table. */
  private unsent: PageTexts = {};

  canSaveData(): boolean {
    // Asks for a single request; `write` checks again with the real number of pages.
    const canSave = this.rateLimit.canMakeRequests(1);
    debug(`sync countRequests ${this.rateLimit.countRequests()}`);
    return canSave;
  }

  protected async write(members: Snapshot, isFull: boolean): Promise<void> {
    debug('sync saving data to VK storage:', members);
    // The order matters: `clearData` first gives each known page an empty text, then the new pages
    // replace those that are used again. Without a full write `false` is passed, which
    // `Object.assign` skips.
    Object.assign(this.unsent, isFull && this.pages.clearData(), this.pages.addData(members));
    const texts = Object.entries(this.unsent);
    if (!this.rateLimit.canMakeRequests(texts.length)) return Promise.reject('rateLimit');
    for (const [key, value] of texts) {
      await this.writePage(key, value);
      // Another write may have changed this page during the wait, and its newer text has to stay.
      if (this.unsent[key] === value) delete this.unsent[key];
    }
  }

  protected async read(): Promise<Snapshot> {
    const stored = await fetchPages(this.pages.getAllPagesKeys());
    this.pages.setData(stored);
    this.unsent = {};
    const members = this.pages.parseResponse(stored);
    debug('sync loaded data from VK storage:', members);
    return members;
  }

  protected override async readSession(): Promise<Snapshot> {
    const key = this.pages.getSessionPageKey();
    const text = (await fetchPages([key]))[key];
    const members = text ? this.pages.parsePage(key, text) : {};
    debug('sync loaded session from VK storage:', members.session);
    return members;
  }

  private async writePage(key: string, value: string): Promise<void> {
    // Counted before sending, so failed requests use up the limit too.
    this.rateLimit.onRequest();
    try {
      await kits.vkBridge.send('VKWebAppStorageSet', { key, value });
    } catch (failure) {
      console.log('sync VKWebAppStorageSet error', failure);
      const { error_reason, error_description } = (failure as Failure | undefined)?.error_data ?? {};
      if (/too many requests/i.test(JSON.stringify([error_reason, error_description]))) {
        // Adds a tenth of the limit, here 100 requests, to the present minute.
        this.rateLimit.onRateLimit();
      }
      throw failure;
    }
  }
}

async function fetchPages(keys: string[]): Promise<PageTexts> {
  const answer = await kits.vkBridge.send('VKWebAppStorageGet', { keys });
  // Drops keys with an empty value, so cleared pages are not parsed as broken JSON.
  const found = (answer as { keys: { key: string; value: string }[] }).keys.filter(({ value }) => value);
  return Object.fromEntries(found.map(({ key, value }) => [key, value]));
}

function debug(...values: unknown[]): void {
  if (connector.config.debugMode) console.log(...values);
}
