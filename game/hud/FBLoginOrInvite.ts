/*
 * Builds a small panel with an invite button, two tilted avatars and a line of text, then lets it
 * grow into view. The panel removes itself once an invitation succeeds. Its parts are laid out and
 * wrapped first, and the animation is started last.
 */
import { DelayTime, easeBackOut, FadeIn, Node, ScaleTo, Sequence, Show } from '#engine';
import { bundles } from '../bundles/catalogue';
import { Messages } from '../bundles/Messages';
import { wrap } from '../ui/layout/fitting';
import { FONTS } from '../ui/styles/fonts';
import { defineStyles } from '../ui/styles/styles';
import { generateOnlyText } from '../ui/text/texts';
import { Avatar } from '../ui/widgets/Avatar';
import { vandrel } from '../vandrel';
import { InviteButton } from './InviteButton';

const STYLE = defineStyles('FBLoginOrInvite', {
  avatars: [
    { dx: -80, dy: 5, rotation: 13, scale: 0.6 },
    { dx: -110, dy: 0, rotation: -7, scale: 0.6 },
  ],
  text: { dx: -40, dy: 26, width: 700 },
});

const APPEAR_SECONDS = 0.5;

/** For the footer of a window: asks to invite friends, and goes when that is done. Undefined where nobody can be invited. */
export function FBLoginOrInvite(): Node | undefined {
  const canInvite =
    connector.social.isConnected() && connector.platform.listShareChannels().includes('invite');
  if (!canInvite || vandrel.flags.nologin) return undefined;
  const panel = new Node();
  panel.setAnchorPoint(0.5, 0.5);
  // Only a success is reported here, so the panel stays after an invitation that failed.
  const button = new InviteButton({ onSuccess: panel.createListener(() => panel.removeFromParent()) });
  button.setPosition(0, 0);
  panel.addChild(button);

  const picture = `#avatars/${Avatar.GetAvatarFramesNames()[0]}`;
  for (const { dx, dy, rotation, scale } of STYLE.avatars) {
    const avatar = new Avatar(picture, { frame: bundles.avatar!.frames.avatar_frame2 });
    avatar.setScale(scale);
    avatar.setRotation(rotation);
    // As children of the button, the avatars are placed from its left edge, and the negative `dx`
    // moves them outwards.
    button.addChild(avatar);
    avatar.setAlignment({ x: { align: 'left', dx }, y: { align: 'center', dy } });
  }

  const text = generateOnlyText(Messages.get('FBLoginOrInvite.invite'), FONTS.FBLOGINORINVITE_TEXT);
  text.fitTo(STYLE.text.width);
  // The height is counted from the middle of the button: one 110 high puts the text at 55 + 26 =
  // 81.
  text.setPosition(STYLE.text.dx, button.height / 2 + STYLE.text.dy);
  text.setOpacity(0);
  // The text waits while the panel grows and then fades in, so all stands after one second.
  text.runAction(new Sequence(new DelayTime(APPEAR_SECONDS), new FadeIn(APPEAR_SECONDS)));
  panel.addChild(text);

  wrap(panel);
  panel.setVisible(false);
  // The footer measures it before the first frame, at its full size.
  const grow = new ScaleTo(APPEAR_SECONDS, 1).easing(easeBackOut());
  // The scale goes to 0 before `Show`, or the panel would flash up at full size before it grows.
  panel.runAction(new Sequence(new ScaleTo(0, 0), new Show(), grow));
  return panel;
}
