import { Node, Sprite } from '#engine';
import { cutText } from '../../../common/values';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { copyToClipboard } from '../../core/page';
import { InviteButton } from '../../hud/InviteButton';
import { row, showOnTop } from '../../scenes/windows/parts';
import { createScale9Sprite, Scale9Rect } from '../../ui/images';
import { applyHover, onClick } from '../../ui/input/pointers';
import { forMode } from '../../ui/layout/forMode';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { generateOnlyText } from '../../ui/text/texts';
import { Avatar, type AvatarOptions } from '../../ui/widgets/Avatar';
import { BUTTON_STYLE } from '../../ui/widgets/buttonStyles';
import { GridLayout } from '../../ui/widgets/GridLayout';
import type { LabelTTF } from '../../ui/widgets/LabelTTF';
import { vandrel } from '../../vandrel';
import { getFrames, STYLE } from './settingsStyles';

/** Of an id that does not fit, the end is shown: smaller letters could not be read out to the support. */
const SMALLEST_TEXT = 29;

/** Who plays: picture, name and id, and the way to invite a friend. */
export class UserPanel extends Node {
  avatar?: Node;
  infoLayout?: Node;
  nickname?: LabelTTF;

  constructor(onInvited: () => void) {
    super();
    const { width, height, padding } = STYLE.user;
    this.setAnchorPoint(0.5, 0.5);
    this.setContentSize(forMode(width), height + 2 * padding);
    const plate = createScale9Sprite(getFrames().user_info_bg!, Scale9Rect.TwoPixelXY);
    plate.setContentSize(this.width, height);
    this.place(plate, this.width / 2);
    this.createAvatar();
    this.createInfo();
    if (connector.platform.listShareChannels().length) this.createInviteButton(onInvited);
    vandrel.settings.on('changedAvatar', () => this.createAvatar(), this);
    vandrel.settings.on('changedNickname', () => this.createInfo(), this);
  }

  private place(node: Node, x: number): void {
    node.setPosition(x, this.height / 2);
    this.addChild(node);
  }

  private createAvatar(): void {
    this.avatar?.removeFromParent();
    const image = vandrel.settings.getAvatar();
    this.avatar = new Avatar({ id: connector.player.id, avatar: image }, chooseAvatarLook(image));
    this.place(this.avatar, STYLE.avatar.x);
    leadToProfile(this.avatar);
  }

  private createInfo(): void {
    this.infoLayout?.removeFromParent();
    const name = vandrel.settings.getNickname();
    this.nickname = createFittedText(
      name,
      FONTS.SETTINGS_WINDOW_NAME_TEXT,
      (cut) => `${cutText(name, name.length - cut).trimEnd()}…`,
    );
    const pencil = new Sprite(getFrames().edit_profile_icon);
    const nameRow = row([this.nickname, leadToProfile(pencil) ? pencil : undefined], {
      margin: STYLE.text.margin,
    });
    this.infoLayout = new GridLayout([nameRow, createIdRow()], {
      margin: { y: STYLE.info.margin },
      align: { x: GridLayout.ALIGN_START },
    });
    this.place(this.infoLayout, forMode(STYLE.info.x) + this.infoLayout.width / 2);
  }

  private createInviteButton(onSuccess: () => void): void {
    const { width, height, dx } = STYLE.invite;
    const content = new Sprite(getFrames().invite_icon);
    const type = BUTTON_STYLE.Images.settings_control_button;
    const button = new InviteButton({ type, width, height, content, onSuccess });
    button.name = 'invite';
    this.place(button, this.width - width / 2 + forMode(dx));
  }
}

function chooseAvatarLook(image?: string): AvatarOptions {
  const { avatar_foreground, avatar_default, avatar_frame } = getFrames();
  const bare = { useFrame: false, padding: 0, size: { width: STYLE.avatar.size, height: STYLE.avatar.size } };
  if (image && Avatar.IsExternal(image)) return { ...bare, rounded: true, foreground: avatar_foreground };
  if (bundles.avatars?.frames.default_avatar_big) return { ...bare, useBigImage: true };
  return { defaultImage: avatar_default, frame: avatar_frame };
}

/** False where the platform brings name and picture. */
function leadToProfile(node: Node): boolean {
  const { ProfileWindow } = vandrel;
  if (!ProfileWindow.IsSelectionAvailable()) return false;
  onClick(node, () => {
    vandrel.effects.fire('ui.button.haptic', node);
    showOnTop('ProfileWindow', () => new ProfileWindow());
  });
  applyHover(node);
  return true;
}

/** What would be too small to read loses letters, as many as `shorten` is told. */
function createFittedText(text: string, font: FontStyle, shorten: (cut: number) => string): LabelTTF {
  const label = generateOnlyText(text, font);
  label.fitTo(forMode(STYLE.text.width));
  for (let cut = 1; label.getFontSize() < SMALLEST_TEXT && cut < text.length; cut++) {
    label.setString(shorten(cut));
  }
  return label;
}

function createIdRow(): Node {
  const id = String(connector.player.id ?? '');
  const text = createFittedText(`ID: ${id}`, FONTS.SETTINGS_WINDOW_ID_TEXT, (cut) => `ID: …${id.slice(cut)}`);
  text.setOpacity(STYLE.textOpacity);
  if (vandrel.flags.norest && !vandrel.config.debugMode) return text;
  const icon = new Sprite(getFrames().copyid_icon);
  const idRow = row([text, icon], { margin: STYLE.text.margin, padding: { y: 8 } });
  const copied = Messages.get('SettingsWindow.UserID.copied');
  const copy = () => {
    vandrel.effects.fire('ui.button.haptic', icon);
    copyToClipboard(connector.platform.getUserID() ?? '', () => vandrel.notification.create(copied));
  };
  idRow.name = 'copyId';
  onClick(idRow, copy, { interactiveScale: false });
  applyHover(icon);
  return idRow;
}
