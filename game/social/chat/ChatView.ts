import { Node } from '#engine';
import { ScrollView } from '../../ui/scroll/ScrollView';
import { defineStyles } from '../../ui/styles/styles';
import { vandrel } from '../../vandrel';
import type { Chat } from './Chat';
import type { MessageId, MessageType } from './ChatMessage';
import { findHeaderHeight, INPUT } from './chatStyles';
import { type MessageView, MessageViewFactory } from './messageViews';

const STYLE = defineStyles('ChatView', { overlap: 2, less: 8, margin: 4, bottom: 24 });
/** A finger rarely leaves the list exactly at its end. */
const END_TOLERANCE = 40;

/** The list only grows while it is on the screen: what a later load no longer holds stays. */
export class ChatView extends Node {
  /** From top to bottom. */
  private readonly views = new Map<MessageId, MessageView>();
  private readonly container = new Node();
  private readonly scroll = new ScrollView(this.container, { direction: ScrollView.DIR_VERTICAL });

  constructor(private readonly chat: Chat) {
    super();
    this.addChild(this.scroll);
    chat.on('messagesUpdated', () => this.updateMessages(), this);
    chat.on('removeMessagesByType', (type) => this.removeMessagesByType(type), this);
    this.onResize();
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
    let hasNew = false;
    for (const message of this.chat.messages) {
      const known = this.views.get(message.id);
      if (!known) {
        const view = MessageViewFactory.create(message);
        this.views.set(message.id, view);
        this.container.addChild(view);
        hasNew = true;
      } else if (known.message.tag !== message.tag) known.updateContent(message);
    }
    this.stack(hasNew || wasAtEnd);
  }

  private isAtEnd(): boolean {
    const { scroll } = this;
    return scroll.getContainerPosition().y <= scroll.min.y + END_TOLERANCE;
  }

  removeMessagesByType(type: MessageType): void {
    for (const [id, view] of this.views) {
      if (view.message.type !== type) continue;
      view.removeFromParent();
      this.views.delete(id);
    }
    this.updateMessages();
  }

  private stack(toEnd: boolean): void {
    const { container, scroll } = this;
    const fromTop = scroll.max.y - scroll.getContainerPosition().y;
    const views = [...this.views.values()];
    const height = views.reduce((sum, view) => sum + view.height + STYLE.margin, STYLE.bottom);
    container.setContentSize(scroll.width, Math.max(height, scroll.height));
    let top = container.height;
    for (const view of views) {
      view.setPosition(0, top - view.height);
      top -= view.height + STYLE.margin;
    }
    scroll.updateInnerContent();
    if (toEnd) scroll.scrollTo(ScrollView.SCROLLS.LOWER_RIGHT);
    else scroll.scrollToPoint(scroll.normalizePoint({ x: 0, y: scroll.max.y - fromTop }));
  }
}
