import { color, Node, Sprite, TEXT_ALIGNMENT_LEFT } from '#engine';
import { cutText } from '../../../common/values';
import { Messages } from '../../bundles/Messages';
import { clamp } from '../../core/texts';
import { getEnlargement } from '../../scenes/windows/enlargement';
import { createScale9Sprite } from '../../ui/images';
import { VERTICAL } from '../../ui/layout/fitting';
import { FONTS } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { createBalancedText } from '../../ui/text/paragraphs';
import { generateOnlyText } from '../../ui/text/texts';
import { balanceLines } from '../../ui/widgets/fitText';
import { Layout } from '../../ui/widgets/Layout';
import { vandrel } from '../../vandrel';
import { type ChatMessage, MESSAGE_TYPE } from './ChatMessage';
import { getFrames } from './chatStyles';
import { formatTime } from './dates';
import { GiftContentView } from './GiftContentView';

const BUBBLE = defineStyles('ChatMessageView', {
  minWidth: 500,
  maxWidth: 900,
  padding: 60,
  top: 14,
  left: { upright: 4, horizontal: 32 },
  right: 30,
  time: { right: 30, y: 30, gap: 6 },
});
const SERVICE = defineStyles('ServiceMessageView', { padding: 50 });
const SEPARATOR = defineStyles('MessageSeparatorView', { height: 50, line: 3, side: 40 });
const WIDTH_SHARE = 0.7;
/** A text is one picture, and a GPU cuts off what is higher than it can hold. */
const LINES_IN_PICTURE = 20;
/** Whoever knows a player's id can write here. No reply of support's is longer, and a phone lays it out in a moment. */
const MOST_LETTERS = 10_000;
const MOST_PARAGRAPHS = 500;
const DIMMED = { color: color(200, 200, 200), opacity: 150 };

/** A row of the list, as wide as the scene. */
export abstract class MessageView extends Node {
  /** Of a long text: each is drawn when it is seen. */
  parts: readonly Node[] = [];

  constructor(public message: ChatMessage) {
    super();
    this.onResize();
  }

  /** Gives the row's height. */
  protected abstract createContent(width: number): number;

  updateContent(message: ChatMessage): void {
    this.message = message;
    this.onResize();
  }

  onResize(): void {
    const { width } = vandrel.resolution.getSceneSize();
    this.removeAllChildren();
    this.parts = [];
    this.setContentSize(width, this.createContent(width));
  }

  protected place(node: Node, x: number, y: number): void {
    node.setPosition(x, y);
    this.addChild(node);
  }
}

export class ChatMessageView extends MessageView {
  protected createContent(rowWidth: number): number {
    const { message } = this;
    const { dialog_box_white, dialog_box_green } = getFrames();
    const isActive = message.isFromActiveOrUnreadDialogue();
    const textWidth = clamp(rowWidth * WIDTH_SHARE, BUBBLE.minWidth, BUBBLE.maxWidth);
    const content = message.hasGift() ? new GiftContentView(message) : this.createText(textWidth, isActive);
    const width = textWidth + BUBBLE.padding;
    const height = content.height + BUBBLE.padding;
    const indent = vandrel.config.orientation === 'horizontal' ? BUBBLE.left.horizontal : BUBBLE.left.upright;
    const left = message.isResponse ? indent : rowWidth - BUBBLE.right - width;

    const bubble = createScale9Sprite(message.isResponse ? dialog_box_white! : dialog_box_green!);
    bubble.setContentSize(width, height);
    if (!isActive) {
      bubble.setColor(DIMMED.color);
      bubble.setOpacity(DIMMED.opacity);
    }
    this.place(bubble, left + width / 2, height / 2);
    this.place(content, left + width / 2, height - BUBBLE.top - content.height / 2);
    this.addFooter(left + width - BUBBLE.time.right);
    return height;
  }

  private createText(width: number, isActive: boolean): Node {
    const font = isActive ? FONTS.CHAT_MESSAGE_TEXT : FONTS.CHAT_DISABLED_MESSAGE_TEXT;
    const create = (words: string) => {
      const text = generateOnlyText(words, font);
      text._doNotAttachLastLine = true;
      text.setHorizontalAlignment(TEXT_ALIGNMENT_LEFT);
      text.setDimensions(width, 0);
      return text;
    };
    const whole = create(shorten(String(this.message.message)));
    balanceLines(whole);
    const lines = whole.getLines();
    if (lines.length <= LINES_IN_PICTURE) return whole;
    const parts: Node[] = [];
    for (let at = 0; at < lines.length; at += LINES_IN_PICTURE) {
      parts.push(create(lines.slice(at, at + LINES_IN_PICTURE).join('\n')));
    }
    this.parts = parts;
    return new Layout(parts, { direction: VERTICAL });
  }

  private addFooter(right: number): void {
    const { message } = this;
    const { y, gap } = BUBBLE.time;
    const mark = message.isResponse ? undefined : new Sprite(chooseMark(message));
    if (mark) this.place(mark, right - mark.width / 2, y);
    const time = generateOnlyText(formatTime(message.getDate()), FONTS.CHAT_MESSAGE_TIME_TEXT);
    this.place(time, right - (mark ? mark.width + gap : 0) - time.width / 2, y);
  }
}

/** No script sets so many marks on one letter, and a browser takes seconds to place thousands. */
const PILED_MARKS = /(\p{M}{9})\p{M}+/gu;

function shorten(text: string): string {
  const start = cutText(text, MOST_LETTERS).split('\n').slice(0, MOST_PARAGRAPHS).join('\n');
  return (start === text ? text : `${start.trimEnd()}...`).replace(PILED_MARKS, '$1');
}

function chooseMark({ readByUser, type }: ChatMessage) {
  const { checkmark_read, checkmark_tmp, checkmark_sent } = getFrames();
  if (readByUser) return checkmark_read;
  return type === MESSAGE_TYPE.TEMPORARY ? checkmark_tmp : checkmark_sent;
}

export class ServiceMessageView extends MessageView {
  protected createContent(width: number): number {
    const body = this.message.message;
    const words = typeof body === 'string' ? body : Messages.get(body.localize);
    const font = FONTS.SERVICE_MESSAGE_TEXT;
    const size = Math.round(font.size * getEnlargement());
    const text = createBalancedText(words, { ...font, size }, width - SERVICE.padding);
    const height = text.height + SERVICE.padding;
    this.place(text, width / 2, height / 2);
    return height;
  }
}

export class MessageSeparatorView extends MessageView {
  protected createContent(width: number): number {
    const line = new Sprite(getFrames().dialogue_separator);
    line.setScale((width - 2 * SEPARATOR.side) / line.width, SEPARATOR.line / line.height);
    this.place(line, width / 2, SEPARATOR.height / 2);
    return SEPARATOR.height;
  }
}

export const MessageViewFactory = {
  create(message: ChatMessage): MessageView {
    if (message.type === MESSAGE_TYPE.SERVICE) return new ServiceMessageView(message);
    if (message.type === MESSAGE_TYPE.SEPARATOR) return new MessageSeparatorView(message);
    return new ChatMessageView(message);
  },
};
