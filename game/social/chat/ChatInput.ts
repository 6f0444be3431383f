import { CallFunc, NineSliceSprite, Sprite } from '#engine';
import { createScale9Sprite, getScale9Rect } from '../../ui/images';
import { FONTS } from '../../ui/styles/fonts';
import { generateOnlyText, getFontName } from '../../ui/text/texts';
import { Button } from '../../ui/widgets/Button';
import { IMAGES } from '../../ui/widgets/buttonStyles';
import { EditBox, type EditBoxDelegate } from '../../ui/widgets/EditBox';
import { vandrel } from '../../vandrel';
import type { Chat } from './Chat';
import { getFrames, INPUT } from './chatStyles';
import { cleanMessage } from './cleanMessage';

const MAX_LENGTH = 500;
const COUNTED_FROM = 400;
const RED_FROM = 450;

export class ChatInput extends NineSliceSprite implements Partial<EditBoxDelegate> {
  private readonly area = createScale9Sprite(getFrames().textbox!);
  private readonly field = createField();
  private readonly counter = generateOnlyText('', FONTS.CHAT_CHARS_COUNT_TEXT);
  private readonly sendButton: Button;
  /** As the player wrote them, by what was sent: that has lost its emoji. */
  private readonly typedTexts = new Map<string, string>();

  constructor(private readonly chat: Chat) {
    const { paneldown, panel_on, panel_off } = getFrames();
    super(paneldown, getScale9Rect(paneldown!));
    this.sendButton = new Button({
      width: INPUT.button.width,
      height: INPUT.height,
      type: IMAGES.control_button,
      noBg: true,
      content: new Sprite(panel_on),
      contentOff: new Sprite(panel_off),
      onClicked: () => this.send(),
    });
    this.sendButton.name = 'chatSend';
    this.field.setDelegate(this);
    for (const part of [this.area, this.field, this.sendButton, this.counter]) this.addChild(part);
    chat.on('returnMessageBack', (text) => this.returnMessageBack(text), this);
    this.addCleaner(() => this.editBoxEditingDidEnd());
    this.editBoxTextChanged();
    this.onResize();
  }

  /** The panel reaches the edges of the screen; what stands on it keeps to the scene. */
  onResize(): void {
    const { width } = vandrel.resolution.getSceneSize();
    const { left, right, bottom } = vandrel.resolution.getSafePadding();
    const { area, button, footer, height } = INPUT;
    const areaWidth = width - area.less;
    const y = bottom + (footer + height) / 2;
    const buttonX = left + width - button.right - button.width / 2;
    this.setContentSize(left + width + right, bottom + height + footer);
    this.setPosition(this.width / 2 - left, this.height / 2 - bottom);
    this.area.setContentSize(areaWidth, area.height);
    this.field.setContentSize(areaWidth - area.padding.x, area.height - area.padding.y);
    for (const part of [this.area, this.field]) part.setPosition(left + area.left + areaWidth / 2, y);
    this.sendButton.setPosition(buttonX, y);
    this.counter.setPosition(buttonX, bottom + INPUT.counter.y);
  }

  getMessageText(text = this.field.getString()): string {
    return cleanMessage(text);
  }

  /** Two messages in one may have grown too long. */
  private canSend(): boolean {
    return Boolean(this.getMessageText()) && this.field.getString().length <= MAX_LENGTH;
  }

  send(): void {
    if (!this.canSend()) return;
    const text = this.getMessageText();
    this.typedTexts.set(text, this.field.getString().trim());
    this.setText('');
    this.chat.postMessage(text);
  }

  /** In front of what the player has typed meanwhile. */
  returnMessageBack(text: string): void {
    const typed = this.typedTexts.get(text) ?? text;
    this.setText([typed, this.field.getString()].filter(Boolean).join(' '));
  }

  editBoxTextChanged(): void {
    const { counter, sendButton } = this;
    const { length } = this.field.getString();
    if (this.canSend()) sendButton.enable();
    else sendButton.disable();
    counter.setVisible(length >= COUNTED_FROM);
    if (!counter.visible) return;
    counter.setFont(length >= RED_FROM ? FONTS.CHAT_CHARS_COUNT_RED_TEXT : FONTS.CHAT_CHARS_COUNT_TEXT);
    counter.setString(`${length}/${MAX_LENGTH}`);
    counter.fitTo(INPUT.counter.width);
  }

  /** A tick later, when the key's line break has arrived in the field. */
  editBoxReturn(): void {
    this.runAction(new CallFunc(() => this.send()));
  }

  editBoxEditingDidBegin(): void {
    this.chat.editingMode = true;
  }

  editBoxEditingDidEnd(): void {
    this.chat.editingMode = false;
  }

  private setText(text: string): void {
    this.field.setString(text);
    this.editBoxTextChanged();
  }
}

function createField(): EditBox {
  const { font, size, color } = FONTS.CHAT_INPUT_FIELD_TEXT;
  const field = new EditBox({ width: INPUT.area.height, height: INPUT.area.height });
  field.setMaxLength(MAX_LENGTH);
  field.setFont(getFontName(font), size);
  field.setFontColor(color!);
  field.stayOnTop(true);
  return field;
}
