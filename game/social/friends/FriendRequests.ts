import { Messages } from '../../bundles/Messages';
import { waitNoMore } from '../../core/callbacks';
import { EventEmitter } from '../../core/EventEmitter';
import { throwAsync } from '../../core/errors';
import { isMergeGame } from '../../core/gameType';
import { hasPassed, parseInterval } from '../../core/intervals';
import { registerPlacement, TRIGGERS } from '../../core/placements';
import { isRecord } from '../../core/records';
import { readAs, shape } from '../../core/shapes';
import { vandrelEvents } from '../../core/vandrelEvents';
import { isSavedOnServer, isSettled, listSettled, noteSettled } from '../../player/store/settledGifts';
import { TYPES } from '../../player/store/storageKeys';
import { levels, vandrel } from '../../vandrel';
import { FakeRequestSender } from './FakeRequestSender';
import {
  FriendRequest,
  isRequestId,
  REQUEST_RECORD,
  type RequestId,
  type RequestRecord,
} from './FriendRequest';
import { requestInterval } from './requestInterval';
import { listAvailableTypes, REQUEST_TYPE_IDS } from './requestTypes';

const IDS = shape.list(shape.where(isRequestId));
const RECORDS = shape.list(REQUEST_RECORD);
const STORED = shape.record({ notProcessed: RECORDS, processedIds: IDS, retainedIds: IDS });
const SEND_TIMES = shape.table(shape.table(shape.amount()));

/** Of the synced values: ids of the last requests that were settled, on any phone of the player. */
const SETTLED = 'settledRequests';

/** Strangers can send them too. The others stay on the server until there is room. */
const MOST_WAITING = 100;

/** The player has tapped, and waits for the coins. */
const LONGEST_QUESTION_MS = 1500;

/** The one type that may be sent to a friend only once in a while. */
const LIMITED_TYPE = REQUEST_TYPE_IDS.TYPE_SENT_UNIT;

/** The requests that wait for the player's answer. "load" tells that the list has changed. */
export class FriendRequests extends EventEmitter<{ load: [] }> {
  static readonly RELOAD_INTERVAL = '5 minutes';
  static readonly SEND_INTERVAL = '1 day';

  /** In the order of their arrival. */
  notProcessed: FriendRequest[] = [];
  /** Settled here, and perhaps not yet deleted on the server. */
  processedIds: RequestId[] = [];
  retainedIds: RequestId[] = [];
  /** When a request was last sent, by receiver and type. */
  requestsLogs: Record<string, Record<string, number>> = {};
  lastServerReload = 0;
  initialized = false;
  /** The server has listed some for which there was no room. */
  private hasMore = false;
  /** Of `processedIds`, those that the server is to delete as soon as it may. */
  private readonly toDelete = new Set<RequestId>();

  constructor() {
    super();
    this.load();
    vandrel.abExperiments.whenGroupsUpdated(() => {
      if (!vandrel.flags.requestsEnabled) this.deleteFakeRequests();
      this.initialized = true;
    });
    vandrel.timeouts.setInterval(() => {
      if (!this.initialized) return;
      this.serverReload();
      FakeRequestSender.sendIfNeed();
    }, parseInterval('1 minute'));
    connector.multi.requests.on('error:send', reportSendError);
    vandrel.eventBus.on('userChanged', () => this.reset());
    vandrel.eventBus.on('progressReplaced', () => this.giveBack());
    connector.synchronizer.on('send:success', () => this.deleteSettled());
  }

  load(): void {
    const { notProcessed, processedIds, retainedIds } = vandrel.dataLoader.read(
      TYPES.FRIEND_REQUESTS,
      STORED,
    );
    this.notProcessed = chooseTaken(notProcessed)
      .slice(0, MOST_WAITING)
      .map(FriendRequest.createFriendRequest);
    this.processedIds = processedIds;
    this.retainedIds = retainedIds;
    this.requestsLogs = vandrel.dataLoader.read(TYPES.FRIEND_REQUESTS_SEND_TIME, SEND_TIMES);
  }

  /** They were sent to the former account, which gets them again from the server. An answer on its way is too old. */
  reset(): void {
    for (const request of this.notProcessed) request.drop();
    this.notProcessed = [];
    this.processedIds = [];
    this.toDelete.clear();
    this.requestsLogs = {};
    this.lastServerReload = 0;
    this.hasMore = false;
    this.save();
    vandrel.dataLoader.remove(TYPES.FRIEND_REQUESTS_SEND_TIME);
    this.trigger('load');
  }

  /** What the progress does not hold that goes on here, the player may take again. */
  private giveBack(): void {
    const held = this.processedIds.filter((id) => isSettled(SETTLED, id));
    if (held.length === this.processedIds.length) return;
    this.processedIds = held;
    this.toDelete.clear();
    this.save();
    this.serverReload(true);
  }

  save(): void {
    const { processedIds, retainedIds } = this;
    const notProcessed = this.notProcessed.map((request) => request.getData());
    vandrel.dataLoader.save(TYPES.FRIEND_REQUESTS, { notProcessed, processedIds, retainedIds });
  }

  // What waits

  listAvailableTypes(): number[] {
    return listAvailableTypes();
  }

  isNewRequest(id: RequestId): boolean {
    return !this.isSettled(id) && !this.retainedIds.includes(id) && !this.find(id);
  }

  /** Also by another phone, whose coins have come with the progress: the server may not have heard of it yet. */
  isSettled(id: RequestId): boolean {
    return this.processedIds.includes(id) || isSettled(SETTLED, id);
  }

  lastNotProcessedId(): RequestId | false {
    return this.listViewable().pop()?.getId() ?? false;
  }

  existNotProcessed(): boolean {
    return this.listViewable().length > 0;
  }

  existRequestFrom(userId: string): boolean {
    return this.listViewable().some(({ from }) => from === userId);
  }

  addNewRequests(source: string, record: RequestRecord, skipSaving?: boolean): void {
    this.notProcessed.push(FriendRequest.createFriendRequest(record));
    if (!skipSaving) {
      this.save();
      this.trigger('load');
    }
    const player = vandrel.user.isFirstSession() ? 'new' : 'old';
    for (const detail of [record.type, source, `${source}_${player}`]) {
      vandrel.metrics.logEvent(`${vandrelEvents.FRIEND_REQUEST_RECEIVE}_${detail}`);
    }
  }

  processById(id: RequestId): void {
    const request = this.find(id);
    if (!request) return;
    this.notProcessed = this.notProcessed.filter((other) => other !== request);
    if (request.isRetained()) this.retainedIds.push(id);
    if (request.onServer()) {
      this.processedIds.push(id);
      this.toDelete.add(id);
      noteSettled(SETTLED, id);
    }
    this.save();
    // On the device, with its coins, before the server forgets it.
    vandrel.dataLoader.processSaveQueue();
    this.deleteSettled();
    vandrel.metrics.logEvent(vandrelEvents.FRIEND_REQUEST_COLLECT);
    vandrel.metrics.logEvent(`${vandrelEvents.FRIEND_REQUEST_COLLECT}_${request.type}`);
    this.trigger('load');
    if (this.hasMore && this.notProcessed.length < MOST_WAITING / 2) this.serverReload(true);
  }

  deleteFakeRequests(): void {
    if (!this.notProcessed.some((request) => request.isFake())) return;
    this.notProcessed = this.notProcessed.filter((request) => !request.isFake());
    this.save();
    this.trigger('load');
  }

  // The server

  serverReload(force?: boolean): void {
    const isDue = hasPassed(requestInterval(FriendRequests.RELOAD_INTERVAL), this.lastServerReload);
    const hasSenders = isMergeGame() || vandrel.friends.listInAppIds().length > 0;
    if (!force && !(isDue && vandrel.flags.requestsEnabled && hasSenders)) return;
    const askedAt = Date.now();
    this.lastServerReload = askedAt;
    connector.multi.requests.get((answer) => {
      // An overtaken answer may still list a paid gift whose id a newer one has let us forget.
      if (answer !== undefined && askedAt === this.lastServerReload) this.onServerLoad(answer);
    });
  }

  onServerLoad(answer: unknown): void {
    // Taken for an empty box, it would make the device forget which gifts it has paid.
    if (!Array.isArray(answer)) {
      throwAsync(`FriendRequests.onServerLoad data type is - ${typeof answer}`);
      return;
    }
    const listed = chooseTaken(readAs(RECORDS, answer));
    const settled = new Set([...this.processedIds, ...listSettled(SETTLED)]);
    const open = new Set(listed.map(({ id }) => id).filter((id) => !settled.has(id)));
    const before = this.notProcessed;
    this.notProcessed = before.filter((request) => request.isFake() || open.has(request.getId()));
    // Those were answered on another phone. Their cards may be on the screen.
    for (const request of before) if (!this.notProcessed.includes(request)) request.drop();
    const stillListed: RequestId[] = [];
    this.hasMore = false;
    // A request that claims to be made up here could never be settled on the server, and would come back for ever.
    for (const { fake: _, ...record } of listed) {
      if (settled.has(record.id)) {
        this.toDelete.add(record.id);
        stillListed.push(record.id);
      } else if (this.hasMore || !this.isNewRequest(record.id)) continue;
      else if (this.notProcessed.length < MOST_WAITING) this.addNewRequests('multiplayer', record, true);
      else this.hasMore = true;
    }
    this.processedIds = stillListed;
    this.save();
    this.deleteSettled();
    const hasChanged = this.notProcessed.some((request, index) => request !== before[index]);
    if (hasChanged || this.notProcessed.length !== before.length) this.trigger('load');
  }

  /** Whether the server still keeps it; undefined without an answer in good time. */
  askServerFor(id: RequestId, done: (isListed: boolean | undefined) => void): void {
    const answerOnce = waitNoMore(LONGEST_QUESTION_MS, (answer?: unknown) =>
      done(Array.isArray(answer) ? answer.some((one) => isRecord(one) && one.id === id) : undefined),
    );
    connector.multi.requests.get(answerOnce);
  }

  /** A unit, in games that have some. */
  static sendGift(to: string): void {
    const { friendRequests } = levels;
    if (friendRequests.requestCanNotBeSend(to, LIMITED_TYPE)) return;
    friendRequests.sendServerRequest(to, LIMITED_TYPE);
  }

  private deleteSettled(): void {
    if (!isSavedOnServer()) return;
    for (const id of this.toDelete) this.deleteOnServerById(id);
    this.toDelete.clear();
  }

  deleteOnServerById(id: RequestId): void {
    connector.multi.requests.delete(id);
  }

  sendServerRequest(
    to: string,
    type: number,
    from = connector.platform.getUserID()!,
    callback?: (isSent: boolean) => void,
  ): void {
    connector.multi.requests.send(from, to, type, (isSent) => {
      if (isSent) this.saveRequestLogTime(to, type);
      callback?.(isSent);
    });
  }

  saveRequestLogTime(to: string, type: number): void {
    if (type !== LIMITED_TYPE) return;
    this.requestsLogs[to] = { ...this.requestsLogs[to], [type]: Date.now() };
    vandrel.dataLoader.save(TYPES.FRIEND_REQUESTS_SEND_TIME, this.requestsLogs);
  }

  requestCanNotBeSend(to: string, type: number): boolean {
    const lastSent = this.requestsLogs[to]?.[type] ?? 0;
    return type === LIMITED_TYPE && !hasPassed(requestInterval(FriendRequests.SEND_INTERVAL), lastSent);
  }

  private find(id: RequestId): FriendRequest | undefined {
    return this.notProcessed.find((request) => request.getId() === id);
  }

  private listViewable(): FriendRequest[] {
    return this.notProcessed.filter((request) => request.canView());
  }
}

/** Without those of other games. One without an id could never be deleted, and would pay at every start. */
function chooseTaken(records: RequestRecord[]): RequestRecord[] {
  const types = listAvailableTypes();
  return records.filter(({ id, type }) => id !== '' && types.includes(type));
}

function reportSendError(error: string, type: number): void {
  if (type !== LIMITED_TYPE) return;
  if (error === 'request_already_sent') {
    vandrel.metrics.logEvent(vandrelEvents.FRIEND_REQUEST_NOTSENT_UNCLIMED);
    vandrel.notification.create(Messages.get('FriendGift.not_received'));
  } else throwAsync(`Send unit request error: ${error}`);
}

registerPlacement('friendRequests', {
  type: TRIGGERS.ONSHOW_OR_STARTUP,
  interval: '1 minute',
  action() {
    levels.friendRequests.serverReload(true);
    vandrel.FakeRequestSender.sendIfNeed();
  },
});
