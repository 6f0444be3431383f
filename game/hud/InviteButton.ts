/*
 * A button that invites friends through `SocialManager`, with a size and a text of its own where
 * the caller gives none.
 */
import { Messages } from '../bundles/Messages';
import { defineStyles } from '../ui/styles/styles';
import { Button, type ButtonSettings } from '../ui/widgets/Button';
import { vandrel } from '../vandrel';

const STYLE = defineStyles('InviteButton', { width: 200, height: 110 });

type InviteOptions = Pick<ButtonSettings, 'type' | 'width' | 'height' | 'content'> & {
  onSuccess?: () => void;
};

export class InviteButton extends Button {
  constructor({ type, width, height, content, onSuccess }: InviteOptions = {}) {
    super({
      type,
      width: width ?? STYLE.width,
      height: height ?? STYLE.height,
      content,
      text: content ? undefined : Messages.get('InviteButton.Text'),
      // The caller hears of a success only; after a failure nothing is called, and the button can
      // be pressed again.
      onClicked: () =>
        vandrel.SocialManager.inviteFriends('default', (success) => {
          if (success) onSuccess?.();
        }),
    });
  }
}
