import { Node } from '#engine';
import { ScrollView } from '../../ui/scroll/ScrollView';
import { defineStyles } from '../../ui/styles/styles';
import { vandrel } from '../../vandrel';
import type { Chat } from './Chat';
import type { ChatMessage, MessageId, MessageType } from './ChatMessage';
import { findHeaderHeight, INPUT } from './chatStyles';
import { type MessageView, MessageViewFactory } from './messageViews';

const STYLE = defineStyles('ChatView', { overlap: 2, less: 8, margin: 4, bottom: 24 });
/** A finger rarely leaves the list exactly at its end. */
const END_TOLERANCE = 40;
/** More than a screen of text, which even a slow phone lays out in a moment. */
const LETTERS_OF_PAGE = 3000;
/** So much is built in one frame while the list moves. */
const LETTERS_OF_FRAME = 200;
/** Lengths of the view that are ready above it. */
const REACH = 2;
/** What a row costs beside its text. */
const LETTERS_OF_ROW = 100;

/** The list only grows while it is on the screen: what a later load no longer holds stays. */
export class ChatView extends Node {
  /** From top to bottom. */
  private views = new Map<MessageId, MessageView>();
  /** Of the first message that has a row. Those before it get theirs when the player comes near. */
  private firstIndex = 0;
  /** What is hidden while it is out of sight: the rows, and the parts of long ones. */
  private readonly items: Node[] = [];
  private readonly container = Object.assign(new Node(), { getChildrenItems: () => this.items });
  private readonly scroll = new ScrollView(this.container, { direction: ScrollView.DIR_VERTICAL });

  constructor(private readonly chat: Chat) {
    super();
    this.addChild(this.scroll);
    chat.on('messagesUpdated', () => this.updateMessages(), this);
    chat.on('removeMessagesByType', (type) => this.removeMessagesByType(type), this);
    this.onResize();
    this.scheduleUpdate();
  }

  override update(dtSeconds: number): void {
    super.update(dtSeconds);
    const { max, innerContent, height } = this.scroll;
    if (this.firstIndex && max.y + innerContent.y < REACH * height) this.showEarlier();
  }

  /** The rows have had their own turn: children come first. */
  onResize(): void {
    const wasAtEnd = this.isAtEnd();
    const { width, height } = vandrel.resolution.getSceneSize();
    const headerHeight = findHeaderHeight();
    this.scroll.setContentSize(width, height - headerHeight - INPUT.height - STYLE.less);
    this.scroll.setPosition(width / 2, height - headerHeight + STYLE.overlap - this.scroll.height / 2);
    this.updateMessages(wasAtEnd);
  }

  /** A load comes every minute: who reads further up is left there, unless it has brought something new. */
  updateMessages(wasAtEnd = this.isAtEnd()): void {
    const { messages } = this.chat;
    const page = findStart(messages, messages.length, LETTERS_OF_PAGE);
    if (this.firstIndex >= messages.length) this.firstIndex = 0;
    // When the chat opens, or somebody floods it.
    if (page > this.firstIndex && !messages.slice(page).some(({ id }) => this.views.has(id))) {
      this.removeRows(() => true);
      this.firstIndex = page;
    }
    let hasNew = false;
    for (const message of messages.slice(this.firstIndex)) {
      const known = this.views.get(message.id);
      if (!known) {
        this.views.set(message.id, this.createRow(message));
        hasNew = true;
      } else if (known.message.tag !== message.tag) known.updateContent(message);
    }
    this.stack(hasNew || wasAtEnd);
  }

  private showEarlier(): void {
    const { messages } = this.chat;
    const start = findStart(messages, this.firstIndex, LETTERS_OF_FRAME);
    const rows = new Map<MessageId, MessageView>();
    for (const message of messages.slice(start, this.firstIndex)) {
      const { id } = message;
      if (!this.views.has(id) && !rows.has(id)) rows.set(id, this.createRow(message));
    }
    this.firstIndex = start;
    this.views = new Map([...rows, ...this.views]);
    this.stack(false, sumHeights(rows));
  }

  private createRow(message: ChatMessage): MessageView {
    const view = MessageViewFactory.create(message);
    this.container.addChild(view);
    return view;
  }

  private isAtEnd(): boolean {
    const { scroll } = this;
    return scroll.getContainerPosition().y <= scroll.min.y + END_TOLERANCE;
  }

  removeMessagesByType(type: MessageType): void {
    this.removeRows(({ message }) => message.type === type);
    this.updateMessages();
  }

  private removeRows(isGone: (view: MessageView) => boolean): void {
    for (const [id, view] of this.views) {
      if (!isGone(view)) continue;
      view.removeFromParent();
      this.views.delete(id);
    }
  }

  /** What the player sees stays where it is, also when rows of some height have come above it. */
  private stack(toEnd: boolean, addedAbove = 0): void {
    const { container, items, scroll } = this;
    const before = scroll.getContainerPosition().y;
    const fromTop = scroll.max.y - before + addedAbove;
    container.setContentSize(scroll.width, Math.max(sumHeights(this.views) + STYLE.bottom, scroll.height));
    let top = container.height;
    items.length = 0;
    for (const view of this.views.values()) {
      view.setPosition(0, top - view.height);
      top -= view.height + STYLE.margin;
      items.push(view, ...view.parts);
    }
    scroll.updateInnerContent();
    if (toEnd) scroll.scrollTo(ScrollView.SCROLLS.LOWER_RIGHT);
    else {
      scroll.scrollToPoint(scroll.normalizePoint({ x: 0, y: scroll.max.y - fromTop }));
      scroll.scrollHandler.shift(scroll.getContainerPosition().y - before);
    }
  }
}

function sumHeights(rows: Map<MessageId, MessageView>): number {
  let sum = 0;
  for (const { height } of rows.values()) sum += height + STYLE.margin;
  return sum;
}

/** Where the messages begin that end before an index and hold so many letters. */
function findStart(messages: readonly ChatMessage[], end: number, most: number): number {
  let start = end;
  for (let letters = 0; start > 0 && letters < most; start--) {
    letters += LETTERS_OF_ROW + String(messages[start - 1]!.message).length;
  }
  return start;
}
