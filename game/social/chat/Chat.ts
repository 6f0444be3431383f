import { EventEmitter } from '../../core/EventEmitter';
import { parseInterval } from '../../core/intervals';
import { isLocalhost } from '../../core/page';
import { registerPlacement, TRIGGERS } from '../../core/placements';
import { vandrelEvents } from '../../core/vandrelEvents';
import { MenuControlButton } from '../../hud/top/ControlButtons';
import { RestClient, type RestFailure } from '../../network/RestClient';
import { SLOTS } from '../../player/store/slots';
import { SnapshotAdapters } from '../../player/sync/SnapshotAdapters';
import { vandrel } from '../../vandrel';
import { ChatGifts } from './ChatGifts';
import { ChatMessage, MESSAGE_TYPE, type MessageId, type MessageType, readMessages } from './ChatMessage';
import { formatDay } from './dates';
import { describeSender } from './describeSender';

const CLOSED_STATUSES = ['resolved', 'no answer needed'];
const ERROR_ID = 'error_';
const { CRM } = vandrelEvents.STATS;

/** The player's talk with support. */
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
  private readonly gifts = new ChatGifts(this);
  private loadCount = 0;

  constructor() {
    super();
    vandrel.timeouts.setInterval(() => this.checkReload(), parseInterval(Chat.CHECK_RELOAD_INTERVAL));
    connector.platform.on('userIdChanged', () => this.load());
    vandrel.eventBus.on('userChanged', () => this.reset());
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
    this.gifts.reset();
    vandrel.consoleStream.disable();
    this.trigger('messagesUpdated');
    MenuControlButton.updateAttention?.();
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
    this.gifts.settle(received);
    this.hasUnread = received.some((message) => message.isUnreadReply() || message.isGiftOffered());
    this.wasUnreadMessages ||= this.hasUnread;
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

  /** Gifts that were taken here and that the server does not show as taken yet. */
  get processed(): Record<MessageId, unknown> {
    return this.gifts.processed;
  }

  loadSave(): void {
    this.gifts.load();
  }

  storeSave(): void {
    this.gifts.store();
  }

  acceptGift(message: ChatMessage, accepted: boolean): void {
    this.gifts.accept(message, accepted);
  }

  giveRewards(): void {
    this.gifts.giveRewards();
  }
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
  const date = message.getDate();
  // To write the dates out only to compare them would take a second for each thousand messages.
  if (date.toDateString() !== previous?.getDate().toDateString()) {
    entries.push(createServiceMessage(formatDay(date)));
  }
  if (message.isTurningOnConsoleStream()) {
    entries.push(createServiceMessage({ localize: 'ChatConsoleStreamSwitchOn' }, message.id));
  } else if (message.isTurningOffConsoleStream()) {
    entries.push(createServiceMessage({ localize: 'ChatConsoleStreamSwitchOff' }, message.id));
  } else entries.push(message);
  return entries;
}

registerPlacement('chat', {
  type: TRIGGERS.ONSHOW,
  interval: '1 minute',
  action: () => vandrel.chat.load(),
});
