import { CallFunc, Node, RemoveSelf, ScaleTo, Sequence, Sprite } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { addEntries } from '../../core/addEntry';
import { EMPTY_FUNCTION } from '../../core/callbacks';
import { animateCollect } from '../../media/animations/collecting';
import { createScale9Sprite, Scale9Rect } from '../../ui/images';
import { onClick } from '../../ui/input/pointers';
import { COLORS } from '../../ui/styles/colors';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { createBalancedText } from '../../ui/text/paragraphs';
import { generateOnlyText } from '../../ui/text/texts';
import { Avatar } from '../../ui/widgets/Avatar';
import { Button } from '../../ui/widgets/Button';
import { BUTTON_STYLE } from '../../ui/widgets/buttonStyles';
import { vandrel } from '../../vandrel';
import type { FriendRequest } from './FriendRequest';
import type { RequestType } from './requestTypes';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    FRIEND_REQUEST_TEXT: FontStyle;
    FRIEND_REQUEST_ITEM_TEXT: FontStyle;
  }
}

addEntries(FONTS, {
  FRIEND_REQUEST_TEXT: { name: 'nostroke', size: 38, color: COLORS.DARK_TEXT_COLOR },
  FRIEND_REQUEST_ITEM_TEXT: { name: 'nostroke', size: 35, color: COLORS.DARK_TEXT_COLOR },
});

const STYLE = defineStyles('FriendRequestView', {
  width: 670,
  height: 250,
  close: { x: 16, y: 14 },
  processButton: { width: 224, height: 84, x: 32, y: -44, noImage: { x: 90, y: -35 } },
  Request: { x: 84, y: 50, width: 400, height: 96 },
  Icon: { x: 262, y: -44 },
  /** Between the coins and their number: on them it could not be read. */
  amountGap: 8,
  Avatar: { height: 150, Margin: { x: 36, y: 0 } },
});

const REMOVE_SECONDS = 0.3;

/** One request as a card. A tap anywhere on it answers; the cross dismisses. */
export class FriendRequestView extends Node {
  readonly image?: Node;
  readonly answer: Button;

  constructor(
    readonly model: FriendRequest,
    _window: Node,
    readonly onRemove: () => void,
  ) {
    super();
    const { width, height } = STYLE;
    const type = model.descriptor!;
    this.setContentSize(width, height);
    this.setAnchorPoint(0.5, 0.5);

    const background = createScale9Sprite(
      bundles.request_center!.frames.friend_message_bg_png!,
      Scale9Rect.TwoPixelXY,
    );
    background.setContentSize(width, height);
    this.place(background, width / 2, 0);
    this.addSender();
    this.addText(type);
    this.image = createIcon(type);
    if (this.image) this.place(this.image, STYLE.Icon.x, STYLE.Icon.y);
    this.answer = this.addButtons(type);
    onClick(this, () => this.process());
  }

  override onEnter(): void {
    super.onEnter();
    this.model.onRemoveListener = () => this.removeAnimation();
    this.model.animateCollect = (rewardType, onLanded) => this.animateCollect(rewardType, onLanded);
  }

  override onExit(): void {
    this.model.onRemoveListener = EMPTY_FUNCTION;
    this.model.animateCollect = undefined;
    super.onExit();
  }

  process(): void {
    this.model.process();
  }

  cancel(): void {
    this.model.cancel();
  }

  animateCollect(rewardType: string, onLanded: () => void): void {
    const { image } = this;
    if (!image) {
      onLanded();
      return;
    }
    const flight = animateCollect(image, rewardType, { scale: 0.8, collectEffect: true });
    image.runAction(new Sequence(flight, new CallFunc(onLanded), new RemoveSelf()).setFinalize(onLanded));
  }

  removeAnimation(): void {
    this.runAction(
      new Sequence(new ScaleTo(REMOVE_SECONDS, 0), new CallFunc(this.onRemove), new RemoveSelf()),
    );
  }

  /** `dy` counts from the middle of the card. */
  private place(node: Node, x: number, dy: number): void {
    node.setPosition(x, this.height / 2 + dy);
    this.addChild(node);
  }

  private addSender(): void {
    const { from } = this.model;
    const { height, Margin } = STYLE.Avatar;
    const avatar = new Avatar(vandrel.friends.getById(from) ?? { id: from });
    avatar.setScale(height / avatar.height);
    this.place(avatar, height / 2 + Margin.x, Margin.y);
  }

  private addText({ text }: RequestType): void {
    if (!text) return;
    const { x, y, width, height } = STYLE.Request;
    const label = createBalancedText(Messages.get(text), FONTS.FRIEND_REQUEST_TEXT!, width, height);
    this.place(label, this.width / 2 + x, y);
  }

  private addButtons({ gift }: RequestType): Button {
    const { close_small, close_small_on } = bundles.buttons_main!.frames;
    const close = new Button({
      type: { button_png: close_small, button_on_png: close_small_on },
      onClicked: () => this.cancel(),
    });
    close.name = `dismiss-${this.model.getId()}`;
    this.place(
      close,
      this.width - close.width / 2 + STYLE.close.x,
      (this.height - close.height) / 2 + STYLE.close.y,
    );

    const { width, height, noImage } = STYLE.processButton;
    const { x, y } = this.image ? STYLE.processButton : noImage;
    const { small_button_green, small_button_blue } = BUTTON_STYLE.Images;
    const answer = new Button({
      type: gift ? small_button_green : small_button_blue,
      text: gift ? Messages.get('Accept') : Messages.get('Send'),
      width,
      height,
      onClicked: () => this.process(),
    });
    this.place(answer, this.width - width / 2 - x, y);
    return answer;
  }
}

function createIcon({ icon, gift }: RequestType): Node | undefined {
  if (!icon) return undefined;
  const sprite = new Sprite(bundles.request_center!.frames[icon]);
  if (gift) {
    const amount = generateOnlyText(`+${gift.amount}`, FONTS.FRIEND_REQUEST_ITEM_TEXT!);
    amount.setPosition(sprite.width + STYLE.amountGap + amount.width / 2, sprite.height / 2);
    sprite.addChild(amount);
  }
  return sprite;
}
