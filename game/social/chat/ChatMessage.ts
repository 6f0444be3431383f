import { isRecord } from '../../core/records';
import { readAs, shape } from '../../core/shapes';
import { vandrel } from '../../vandrel';
import { type Gift, readGift } from './gifts';

export const MESSAGE_TYPE = { CHAT: 0, SERVICE: 1, TEMPORARY: 2, SEPARATOR: 3 } as const;
export type MessageType = (typeof MESSAGE_TYPE)[keyof typeof MESSAGE_TYPE];

export type MessageId = string | number;
type Body = string | { localize: string };

const isId = (value: unknown): value is MessageId => typeof value === 'string' || typeof value === 'number';

const SERVER_MESSAGE = shape.record({
  id: shape.where(isId),
  userId: shape.text(),
  postDate: shape.text(),
  message: shape.text(''),
  isResponse: shape.flag(),
  readByUser: shape.flag(),
  tag: shape.text(),
  status: shape.text(),
  dialogueId: shape.where(isId),
});

/** One entry of the chat: a message of the server, or a line that the game has added. */
export class ChatMessage {
  static readonly MESSAGE_TYPE = MESSAGE_TYPE;

  userId?: string;
  postDate?: string;
  /** 1 for an operator's reply. */
  isResponse = 0;
  readByUser = 0;
  tag?: string;
  /** Status of its dialogue. */
  status?: string;
  dialogueId?: MessageId;
  private gift?: Gift;

  constructor(
    readonly type: MessageType,
    readonly id: MessageId,
    readonly message: Body = '',
  ) {}

  static fromData(data: unknown): ChatMessage {
    const { id = '', message, isResponse, readByUser, ...rest } = readAs(SERVER_MESSAGE, data);
    const flags = { isResponse: isResponse ? 1 : 0, readByUser: readByUser ? 1 : 0 };
    return Object.assign(new ChatMessage(MESSAGE_TYPE.CHAT, id, message), rest, flags);
  }

  static createServiceMessage(body: Body, id?: MessageId): ChatMessage {
    const ownId = `service_${typeof body === 'string' ? body : body.localize}`;
    return new ChatMessage(MESSAGE_TYPE.SERVICE, id ?? ownId, body);
  }

  static createSeparator(dialogueId?: MessageId): ChatMessage {
    return new ChatMessage(MESSAGE_TYPE.SEPARATOR, `separator_${dialogueId}`);
  }

  static createTemporaryMessage(text: string): ChatMessage {
    const message = new ChatMessage(MESSAGE_TYPE.TEMPORARY, `tmp_${text}`, text);
    message.postDate = new Date().toString();
    return message;
  }

  getDate(): Date {
    return new Date(this.postDate ?? Number.NaN);
  }

  /** A player can tag their own posts, so only an operator's tag counts. */
  hasGift(): boolean {
    return this.isResponse === 1 && (this.tag === 'gift' || this.tag === 'takengift');
  }

  isGiftTaken(): boolean {
    return this.hasGift() && this.tag === 'takengift';
  }

  isGiftOffered(): boolean {
    return this.hasGift() && !this.isGiftTaken() && this.isApplicable();
  }

  isUnreadReply(): boolean {
    return this.isResponse === 1 && !this.readByUser;
  }

  isTurningOnConsoleStream(): boolean {
    return this.isResponse === 1 && this.tag === 'stream_on';
  }

  /** From either side: the game sends it itself when the stream has run out. */
  isTurningOffConsoleStream(): boolean {
    return this.tag === 'stream_off';
  }

  isFromActiveOrUnreadDialogue(): boolean {
    const { chat } = vandrel;
    if (this.type === MESSAGE_TYPE.TEMPORARY || this.dialogueId === chat.activeDialogueId) return true;
    return chat.wasUnreadMessages && this.dialogueId === chat.getLastMessage()?.dialogueId;
  }

  parseGift(): Gift {
    this.gift ??= readGift(String(this.message));
    return this.gift;
  }

  /** This game has neither buildings nor units. */
  isApplicable(): boolean {
    const { metha, presents } = this.parseGift();
    if (!presents) return !metha?.farm;
    const { expedition, ...rewards } = presents;
    if (expedition && !vandrel.meta.listActiveLocations().includes(expedition)) return false;
    return !rewards.unit && Object.keys(rewards).length > 0;
  }
}

/** An answer that is no list counts as an empty one. */
export function readMessages(records: unknown): ChatMessage[] {
  return (Array.isArray(records) ? records : []).filter(isRecord).map(ChatMessage.fromData);
}
