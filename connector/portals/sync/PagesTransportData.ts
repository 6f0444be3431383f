/*
 * Keeps named tables as JSON in numbered pages, for a store that takes only short texts. `addData`
 * cuts up long tables, finds room for each member and returns the pages to be written;
 * `parseResponse` goes the other way and joins the pieces. `pages`, `serialized` and `index`
 * describe the same state and have to change together. `setData` rebuilds all three from the
 * stored texts, and without it `addData` cannot find the older copies that it has to remove.
 */
import { SyncTransportUtils } from '../../core/sync/SyncTransportUtils';
import type { Snapshot } from '../../core/sync/syncTypes';
import { hashCode, isRecord } from '../../core/utils/values';

/** The text of each page by its key; empty for a page that holds nothing. */
export type PageTexts = Record<string, string>;

/** What a page needs around a member's name and value. */
const MEMBER_OVERHEAD = 10;

/** Packs the tables into texts of a limited length. A longer table is cut into pieces, with a hash over the whole. */
export class PagesTransportData {
  pages: Record<string, Snapshot> = {};
  serialized: PageTexts = {};
  /** The key of the page that holds each member. */
  index: Record<string, string> = {};
  private readonly pageSize: number;
  private readonly pagesCount: number;
  private readonly prefix: string;

  constructor({ pageSize = 2048, pagesCount = 250, prefix = 'syncpage_' } = {}) {
    this.pageSize = pageSize;
    this.pagesCount = pagesCount;
    this.prefix = prefix;
  }

  getPageKey(index: number): string {
    return this.prefix + index;
  }

  getSessionPageKey(): string {
    return this.getPageKey(0);
  }

  getAllPagesKeys(): string[] {
    return Array.from({ length: this.pagesCount }, (_, index) => this.getPageKey(index));
  }

  /** The touched pages. An empty text takes its member out. */
  addData(members: Snapshot): PageTexts {
    const expanded = Object.entries(this.expand(members));
    // Copied before the entries are deleted, so that a member can return to its former page and
    // fewer pages are touched.
    const formerIndex = { ...this.index };
    const touched: PageTexts = {};
    // All former copies go out first, so the room they leave can be used by any member placed
    // below.
    for (const [name] of expanded) {
      const key = this.index[name];
      if (!key) continue;
      delete this.pages[key]![name];
      delete this.index[name];
      touched[key] = this.serialize(key);
    }
    for (const [name, value] of expanded) {
      if (value === '' || value === undefined) continue;
      const key = this.findPage(name, value, formerIndex[name]);
      if (!key) {
        console.warn(`Can't find page for key ${name}`);
        continue;
      }
      this.pages[key] = { ...this.pages[key], [name]: value };
      this.index[name] = key;
      // Done at once, since the search for the next member's page measures these texts.
      touched[key] = this.serialize(key);
    }
    return touched;
  }

  clearData(): PageTexts {
    const emptied = Object.fromEntries(Object.keys(this.pages).map((key) => [key, '']));
    this.setData({});
    return emptied;
  }

  setData(stored: PageTexts): void {
    this.pages = {};
    this.serialized = {};
    this.index = {};
    for (const [key, text] of Object.entries(stored)) {
      const page = this.parsePage(key, text);
      this.pages[key] = page;
      this.serialize(key);
      for (const name of Object.keys(page)) this.index[name] = key;
    }
  }

  /** The members of all these pages as one record, without those whose pieces do not fit together. */
  parseResponse(stored: PageTexts): Snapshot {
    const pages = Object.entries(stored).map(([key, text]) => this.parsePage(key, text));
    const merged: Snapshot = Object.assign({}, ...pages);
    const members: Snapshot = {};
    // `big#0` and `big#1` both become `big`, and the set leaves one of them.
    for (const name of new Set(Object.keys(merged).map((key) => key.replace(/#\d+$/, '')))) {
      // A member stored uncut wins over pieces of the same name.
      const value = name in merged ? merged[name] : joinPieces(name, merged);
      if (value !== undefined) members[name] = value;
    }
    return members;
  }

  parsePage(key: string, text: string): Snapshot {
    let page: unknown;
    try {
      page = JSON.parse(text);
    } catch (error) {
      console.warn(`${key} parseValue ${text}`, error);
    }
    if (isRecord(page)) return page;
    // The text `null` counts as an empty page without a warning.
    if (page !== null) console.warn(`${key} parseValue ${text} - not object`);
    return {};
  }

  /** Long members as pieces, and an empty text for whatever is left of their former values. */
  private expand(members: Snapshot): Snapshot {
    const expanded: Snapshot = {};
    for (const [name, value] of Object.entries(members)) {
      // For `inventory` with pages of 2048 this is 2048 - 9 - 10 = 2029. A wrapped text of 5100
      // characters then gives pieces of 2029, 2029 and 1042.
      const longest = this.pageSize - name.length - MEMBER_OVERHEAD;
      const text = SyncTransportUtils.toString(value);
      let piece = 0;
      if (text.length > longest) {
        const whole = JSON.stringify({ hash: hashCode(text), value });
        for (; piece * longest < whole.length; piece++) {
          expanded[`${name}#${piece}`] = whole.slice(piece * longest, (piece + 1) * longest);
        }
      }
      // Once a table is cut, its uncut copy has to go, or `parseResponse` would prefer it.
      expanded[name] = piece ? '' : value;
      // Goes on from the last new piece: a table that shrinks from five pieces to three gets empty
      // texts for `#3` and `#4`. An uncut one starts at `#0`.
      for (; piece === 0 || `${name}#${piece}` in this.index; piece++) expanded[`${name}#${piece}`] = '';
    }
    return expanded;
  }

  private findPage(name: string, value: unknown, former?: string): string | undefined {
    // Fixed, because a look at the session fetches this page alone.
    if (name === 'session') return this.getSessionPageKey();
    const { length } = JSON.stringify({ [name]: value });
    const hasRoom = (key: string) => {
      const text = this.serialized[key];
      // The sum is one too high, which does no harm: `{"a":1}` and `{"b":2}` have 7 characters
      // each, but 13 when joined.
      return !text || text.length + length <= this.pageSize;
    };
    return former && hasRoom(former) ? former : this.getAllPagesKeys().find(hasRoom);
  }

  private serialize(key: string): string {
    const page = this.pages[key]!;
    const text = Object.keys(page).length ? JSON.stringify(page) : '';
    this.serialized[key] = text;
    return text;
  }
}

function joinPieces(name: string, merged: Snapshot): unknown {
  let text = '';
  // Stops at the first gap, so a missing piece leaves a text that is cut short.
  for (let piece = 0; `${name}#${piece}` in merged; piece++) text += merged[`${name}#${piece}`];
  const whole = SyncTransportUtils.parseValue(text);
  if (!isRecord(whole) || !('hash' in whole && 'value' in whole)) return undefined;
  // Pieces from two different writes can still form a readable text. The hash tells them apart,
  // provided that the value turns into the same text as when it was cut.
  const hash = hashCode(SyncTransportUtils.toString(whole.value));
  if (hash === whole.hash) return whole.value;
  console.warn(`${name} hash mismatch: expected ${whole.hash}, got ${hash}`);
  return undefined;
}
