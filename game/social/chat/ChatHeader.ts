import { CallFunc, DelayTime, NineSliceSprite, Sequence, Sprite } from '#engine';
import { Messages } from '../../bundles/Messages';
import { getRunningScene } from '../../media/runningScene';
import { getScale9Rect } from '../../ui/images';
import { fitToBox, HORIZONTAL } from '../../ui/layout/fitting';
import { forMode } from '../../ui/layout/forMode';
import { FONTS } from '../../ui/styles/fonts';
import { generateOnlyText } from '../../ui/text/texts';
import { Button } from '../../ui/widgets/Button';
import { IMAGES } from '../../ui/widgets/buttonStyles';
import { Layout } from '../../ui/widgets/Layout';
import { vandrel } from '../../vandrel';
import type { Chat } from './Chat';
import { findHeaderHeight, getFrames, HEADER } from './chatStyles';

const CLOSE_SECONDS = 0.1;
/** A phone's keyboard has to go first: the next scene would be laid out for what it leaves free. */
const KEYBOARD_SECONDS = 0.5;
const WIDTH_SHARE = 0.8;

export class ChatHeader extends NineSliceSprite {
  private readonly back: Button;
  private readonly row: Layout;

  constructor(private readonly chat: Chat) {
    const { panelup, icon_back, helper_png } = getFrames();
    super(panelup, getScale9Rect(panelup!));
    chat.closing = false;
    const size = { width: HEADER.button, height: HEADER.button };
    this.back = new Button({
      ...size,
      type: IMAGES.control_button,
      noBg: true,
      content: new Sprite(icon_back),
      onClicked: () => this.leave(),
    });
    this.back.name = 'chatBack';
    const title = generateOnlyText(Messages.get('ChatTitle'), FONTS.CHAT_HEADER_TEXT);
    this.row = new Layout([this.back, new Sprite(helper_png), title], {
      direction: HORIZONTAL,
      margin: HEADER.margin,
    });
    this.addChild(this.row);
    this.onResize();
  }

  /** The panel reaches the edges of the screen; what stands on it keeps to the scene. */
  onResize(): void {
    const { width, height } = vandrel.resolution.getSceneSize();
    const { left, right, top } = vandrel.resolution.getSafePadding();
    const headerHeight = findHeaderHeight();
    const maxScale = forMode(HEADER.scale);
    this.setContentSize(left + width + right, headerHeight + top);
    this.setPosition(this.width / 2 - left, height + top - this.height / 2);
    this.row.setPosition(left + width / 2 + HEADER.dx, headerHeight / 2);
    fitToBox(this.row, { width: width * WIDTH_SHARE, height: headerHeight, maxScale });
    this.back.setScale(maxScale / this.row.scaleX);
  }

  private leave(): void {
    this.chat.closing = true;
    const seconds = connector.info.isMobile && this.chat.editingMode ? KEYBOARD_SECONDS : CLOSE_SECONDS;
    const close = new CallFunc(() => getRunningScene()?.sceneComponent?.closeAction());
    this.runAction(new Sequence(new DelayTime(seconds), close));
  }
}
