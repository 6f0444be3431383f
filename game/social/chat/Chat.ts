import { Messages } from '../../bundles/Messages';
import { EventEmitter } from '../../core/EventEmitter';
import { parseInterval } from '../../core/intervals';
import { isLocalhost } from '../../core/page';
import { registerPlacement, TRIGGERS } from '../../core/placements';
import { isRecord } from '../../core/records';
import { shape } from '../../core/shapes';
import { vandrelEvents } from '../../core/vandrelEvents';
import { MenuControlButton } from '../../hud/top/ControlButtons';
import { RestClient, type RestFailure } from '../../network/RestClient';
import { isSettled, noteSettled } from '../../player/store/settledGifts';
import { SLOTS } from '../../player/store/slots';
import { TYPES } from '../../player/store/storageKeys';
import { SnapshotAdapters } from '../../player/sync/SnapshotAdapters';
import { Environment } from '../../ui/Environment';
import { vandrel } from '../../vandrel';
import { ChatMessage, MESSAGE_TYPE, type MessageId, type MessageType } from './ChatMessage';
import { formatDay } from './dates';
import { describeSender } from './describeSender';
import { findReward } from './gifts';
import { handOut, leaveChat, movePlayer } from './handOut';

const STORED = shape.record({ processed: shape.table(shape.flag()) });
/** Of the synced values: ids of the last gifts that were taken, on any phone of the player. */
const TAKEN = 'takenGifts';
const CLOSED_STATUSES = ['resolved', 'no answer needed'];
const ERROR_ID = 'error_';
const { CRM } = vandrelEvents.STATS;

/** The player's talk with support, and the gifts that come with it. */
export class Chat extends EventEmitter<{
  messagesUpdated: [];
  removeMessagesByType: [type: MessageType];
  returnMessageBack: [text: string];
}> {
  static readonly CHECK_RELOAD_INTERVAL = '30 seconds';
  static readonly CHAT_RELOAD_INTERVAL = '1 minute';
  static readonly RELOAD_INTERVAL = '15 minutes';
  static readonly LATE_REPLY_INTERVAL = '5 days';

  readonly baseApiUrl = `${vandrel.config.crmApiURL}/chat`;
  messages: ChatMessage[] = [];
  hasUnread = false;
  /** At any time in this run. */
  wasUnreadMessages = false;
  activeDialogueId?: MessageId;
  /** The chat scene is being left: its views stay as they are. */
  closing = false;
  /** The text field holds the keyboard. */
  editingMode = false;
  lastLoad = 0;
  /** Gifts that were taken here and that the server does not show as taken yet. */
  processed: Record<MessageId, unknown> = {};
  private isImporting = false;
  private loadCount = 0;

  constructor() {
    super();
    this.loadSave();
    vandrel.timeouts.setInterval(() => this.checkReload(), parseInterval(Chat.CHECK_RELOAD_INTERVAL));
    connector.platform.on('userIdChanged', () => this.load());
    vandrel.eventBus.on('userChanged', () => this.reset());
    connector.synchronizer.on('changeStatus', (status) => {
      // The copy to come may hold the gift, taken on another phone. If it does not, support still offers it.
      if (status === connector.SYNC_STATUS.PULL) vandrel.chatPresents = undefined;
    });
  }

  static IsAvailable(): boolean {
    if (vandrel.chat.hasUnread) return true;
    const { info, MOBAGE, SP_MOBAGE, GDCOM, COOLMATHGAMES, PCSTORE, ARKADIUM } = connector;
    const without: string[] = [MOBAGE, SP_MOBAGE, GDCOM, COOLMATHGAMES, PCSTORE, ARKADIUM];
    return Boolean(vandrel.config.crmApiURL) && !vandrel.flags.norest && !without.includes(info.source);
  }

  init(): void {
    this.load();
  }

  /** The talk and the gifts are the former account's. */
  private reset(): void {
    this.messages = [];
    this.hasUnread = false;
    this.activeDialogueId = undefined;
    this.isImporting = false;
    vandrel.chatPresents = undefined;
    this.trigger('messagesUpdated');
    MenuControlButton.updateAttention?.();
  }

  loadSave(): void {
    this.processed = vandrel.dataLoader.read(TYPES.CHAT, STORED).processed;
  }

  storeSave(): void {
    vandrel.dataLoader.save(TYPES.CHAT, { processed: this.processed });
  }

  // Reading

  checkReload(): void {
    const { environment } = vandrel;
    const isOpen = environment.isChatScene();
    if (!Chat.IsAvailable() || !(isOpen || environment.isMainScene())) return;
    const interval = parseInterval(isOpen ? Chat.CHAT_RELOAD_INTERVAL : Chat.RELOAD_INTERVAL);
    if (this.lastLoad + interval <= Date.now()) this.load();
  }

  /** `onSuccess` hears what the server has sent, which a newer list may have overtaken. */
  load(onSuccess?: (records?: unknown) => void, onFailure?: (failure: RestFailure) => void): void {
    this.lastLoad = Date.now();
    if (isLocalhost() || !vandrel.config.crmApiURL) {
      onSuccess?.();
      return;
    }
    const loadNumber = ++this.loadCount;
    const onAnswer = (records: unknown) => {
      // An overtaken reply may still offer a gift whose mark in `processed` a newer one has cleared.
      if (loadNumber === this.loadCount) this.processMessages(records);
      MenuControlButton.updateAttention!();
      onSuccess?.(records);
    };
    RestClient.get(`${this.baseApiUrl}/messages/${encodeUserId()}`, {}, onAnswer, (failure) => {
      MenuControlButton.updateAttention!();
      if (onFailure) onFailure(failure);
      // The list is fetched every minute: one line tells it.
      else if (!String(this.messages[this.messages.length - 1]?.id).startsWith(ERROR_ID))
        this.printConnectionError();
    });
  }

  printConnectionError(): void {
    const body = { localize: 'RestartWindow.CheckInternetConnection' };
    this.messages.push(ChatMessage.createServiceMessage(body, ERROR_ID + Date.now()));
    this.trigger('messagesUpdated');
  }

  processMessages(records: unknown): void {
    const received = readMessages(records);
    this.messages = received.flatMap((message, index) => listEntries(message, received[index - 1]));
    this.hasUnread = received.some((message) => message.isUnreadReply() || message.isGiftOffered());
    this.wasUnreadMessages ||= this.hasUnread;
    for (const message of received) if (message.hasGift()) this.settleGift(message);
    this.switchConsoleStream(received);

    const last = this.getLastMessage();
    if (!received.length)
      this.messages.push(ChatMessage.createServiceMessage({ localize: 'ChatGreetingMessage' }));
    else if (CLOSED_STATUSES.includes(last?.status ?? '')) {
      this.messages.push(ChatMessage.createSeparator(last?.dialogueId));
    } else if (last) this.activeDialogueId = last.dialogueId;

    if (this.closing) return;
    this.trigger('removeMessagesByType', MESSAGE_TYPE.TEMPORARY);
    this.trigger('messagesUpdated');
  }

  getLastMessage(questionsOnly = false): ChatMessage | undefined {
    return this.messages
      .filter(({ dialogueId, status, isResponse }) => dialogueId && status && !(questionsOnly && isResponse))
      .pop();
  }

  markAsRead(): void {
    const unread = this.messages.filter((message) => message.isUnreadReply());
    const gift = unread.filter((message) => message.hasGift()).length;
    for (const [itemId, counter] of Object.entries({ answer: unread.length - gift, gift })) {
      if (counter) vandrel.metrics.logEvent(CRM.REPLY_VIEWED, { itemId, counter });
    }
    RestClient.post(`${this.baseApiUrl}/markAsRead`, { userid: connector.platform.getUserID() });
  }

  private switchConsoleStream(received: ChatMessage[]): void {
    const last = received
      .filter((one) => one.isTurningOnConsoleStream() || one.isTurningOffConsoleStream())
      .pop();
    if (last?.isTurningOnConsoleStream()) {
      vandrel.consoleStream.enable(() => this.postMessage('Disable console stream', 'stream_off', true));
    } else if (last) vandrel.consoleStream.disable();
  }

  // Writing

  postMessage(text: string, categoryTag?: string, silent = false): void {
    const temporary = ChatMessage.createTemporaryMessage(text);
    this.messages.push(temporary);
    if (!silent) this.trigger('messagesUpdated');
    const onPosted = () => {
      vandrel.metrics.logEvent(CRM.POST);
      this.load();
      this.sendSnapshot();
    };
    const body = { ...describeSender(), message: text, isresponse: 0, categoryTag };
    RestClient.post(`${this.baseApiUrl}/message`, body, onPosted, () => {
      this.messages = this.messages.filter((message) => message !== temporary);
      if (!silent) {
        this.trigger('removeMessagesByType', MESSAGE_TYPE.TEMPORARY);
        this.trigger('returnMessageBack', text);
        this.printConnectionError();
      }
      vandrel.metrics.logEvent(CRM.POST_FAILED);
    });
  }

  private sendSnapshot(): void {
    const bulky = ['units', 'unitslibrary', 'quests'].flatMap((name) => SLOTS.map((slot) => name + slot));
    SnapshotAdapters.extractData((snapshot) => {
      const kept = Object.entries(snapshot).filter(
        ([key]) => !bulky.includes(key) && !key.startsWith('units_'),
      );
      RestClient.post(`${this.baseApiUrl}/snapshot/${encodeUserId()}`, Object.fromEntries(kept));
    });
  }

  // Gifts

  /** Another phone of the player may have taken it since the list came. Without an answer it stays on offer. */
  acceptGift(message: ChatMessage, accepted: boolean): void {
    const { id } = message;
    if (!this.canTake(message)) {
      this.load();
      return;
    }
    if (!accepted) {
      this.markTaken(id);
      return;
    }
    const { loading } = vandrel;
    const onAnswer = (records: unknown) => {
      loading.hide();
      const offered = readMessages(records).find((other) => other.id === id && other.isGiftOffered());
      // After a second tap, or when another account has signed in meanwhile, there is nothing left to take.
      if (offered && this.canTake(message)) this.takeGift(offered);
    };
    loading.show();
    this.load(onAnswer, () => {
      loading.hide();
      this.printConnectionError();
    });
  }

  private canTake(message: ChatMessage): boolean {
    const { id } = message;
    const isListed = this.messages.some((other) => other.id === id);
    return isListed && !this.isTaken(id) && !vandrel.chatPresents && message.isGiftOffered();
  }

  /** Also on another phone, whose coins have come with the progress: the server may not have heard of it yet. */
  private isTaken(id: MessageId): boolean {
    return Boolean(this.processed[id]) || isSettled(TAKEN, id);
  }

  private takeGift(message: ChatMessage): void {
    const markTaken = () => this.markTaken(message.id);
    const gift = message.parseGift();
    const presents = findReward(gift);
    if (!gift.metha) vandrel.effects.fire('ui.shop.buy');
    if (gift.restoreProgressId) this.importProgress(gift.restoreProgressId, gift.grant, markTaken);
    else if (presents) {
      vandrel.chatPresents = { reward: presents.reward, callback: markTaken };
      // The player may have left while the server was asked.
      if (!vandrel.environment.isChatScene()) vandrel.focusManager.whenFreeFocus(() => this.giveRewards());
      else if (!this.closing) {
        this.closing = true;
        leaveChat(presents.location);
      }
    } else {
      if (gift.progress) movePlayer(gift.progress);
      markTaken();
    }
  }

  giveRewards(): void {
    const { chatPresents } = vandrel;
    vandrel.chatPresents = undefined;
    if (chatPresents) handOut(chatPresents);
  }

  /** A progress that could not be loaded stays on offer. */
  private importProgress(otherId: string, grant: string | undefined, markTaken: () => void): void {
    if (this.isImporting) return;
    this.isImporting = true;
    vandrel.importProgress(otherId, {
      grant,
      callback: (result) => {
        this.isImporting = false;
        if (result === 'load_failed') vandrel.notification.create(Messages.get('AdminRestoreProgress.Error'));
        else markTaken();
      },
    });
  }

  /** The server hears of it only when the gift and its mark are on the device. */
  private markTaken(id: MessageId): void {
    this.processed[id] = true;
    this.storeSave();
    noteSettled(TAKEN, id);
    vandrel.dataLoader.processSaveQueue();
    RestClient.post(`${this.baseApiUrl}/acceptGift`, { id }, () => this.load());
  }

  private settleGift(message: ChatMessage): void {
    const { id } = message;
    if (!message.isGiftTaken()) {
      if (this.isTaken(id)) RestClient.post(`${this.baseApiUrl}/acceptGift`, { id });
    } else if (this.processed[id]) {
      delete this.processed[id];
      this.storeSave();
    }
  }
}

/** An answer that is no list counts as an empty one. */
function readMessages(records: unknown): ChatMessage[] {
  return (Array.isArray(records) ? records : []).filter(isRecord).map(ChatMessage.fromData);
}

function encodeUserId(): string {
  return encodeURIComponent(connector.platform.getUserID() ?? '');
}

/** A message as the list shows it, after the lines that part it from the one before. */
function listEntries(message: ChatMessage, previous?: ChatMessage): ChatMessage[] {
  const { createServiceMessage, createSeparator } = ChatMessage;
  const entries: ChatMessage[] = [];
  if (previous?.dialogueId && previous.dialogueId !== message.dialogueId) {
    entries.push(createSeparator(previous.dialogueId));
  }
  const day = formatDay(message.getDate());
  if (!previous || day !== formatDay(previous.getDate())) entries.push(createServiceMessage(day));
  if (message.isTurningOnConsoleStream()) {
    entries.push(createServiceMessage({ localize: 'ChatConsoleStreamSwitchOn' }, message.id));
  } else if (message.isTurningOffConsoleStream()) {
    entries.push(createServiceMessage({ localize: 'ChatConsoleStreamSwitchOff' }, message.id));
  } else entries.push(message);
  return entries;
}

registerPlacement('showChatPresents', {
  type: TRIGGERS.FREE_FOCUS,
  priority: 1,
  filter: () =>
    vandrel.chatPresents && vandrel.environment.hasScene([Environment.SCENE_MAIN, Environment.SCENE_GAME]),
  action: () => vandrel.chat.giveRewards(),
});

registerPlacement('chat', {
  type: TRIGGERS.ONSHOW,
  interval: '1 minute',
  action: () => vandrel.chat.load(),
});
