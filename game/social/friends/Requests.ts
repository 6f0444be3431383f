import { Messages } from '../../bundles/Messages';
import { toArray } from '../../core/lists';
import { vandrelEvents } from '../../core/vandrelEvents';
import { levels, vandrel } from '../../vandrel';
import { outsideFullscreen } from '../login/SocialManager';
import { getShareData } from '../sharing/shareData';

/** The social network's own code for a dialog that the player has closed. */
const CODE_DIALOG_CANCELLED = 4201;

/** Sends requests through the social network's dialog, and counts them. */
export class Requests {
  constructor() {
    connector.social.on('error:request', (code) => this.onError(code));
  }

  /** `name` leads to the texts "name.title" and "name.message". */
  send(
    recipients: string | string[],
    name: string,
    data?: unknown,
    callback?: (code: number, recipients: string[]) => void,
  ): void {
    const request = {
      to: toArray(recipients),
      text: Messages.get(`${name}.message`),
      title: Messages.get(`${name}.title`),
      template: 'game_invite',
      data,
      image: getShareData('default').image,
    };
    const onAnswer = (code: number, chosen?: unknown) => {
      const ids = chosen ? toArray(chosen).map(String) : request.to;
      if (code === connector.CODE_SUCCEED) this.onSuccess(name, ids);
      else if (code === connector.CODE_FAILED) this.onFail(name, ids);
      callback?.(code, ids);
    };
    outsideFullscreen(() => connector.social.requestCallback(request, onAnswer));
  }

  onSuccess(name: string, recipients: string[]): void {
    const { friends, metrics } = vandrel;
    levels.friendSorter.markUsed(recipients);
    const playing = recipients.filter((id) => friends.getById(id)?.inApp).length;
    const invited = recipients.length - playing;
    if (playing) metrics.logEvent(vandrelEvents.MESSAGE_SENT_FRIEND, { value: playing });
    if (invited) metrics.logEvent(vandrelEvents.MESSAGE_SENT_INVITE, { value: invited });
    metrics.logEvent(vandrelEvents.MESSAGE_SENT_PREFIX + name, { value: recipients.length });
  }

  onFail(name: string, recipients: string[]): void {
    vandrel.metrics.logEvent(vandrelEvents.MESSAGE_CANCEL_PREFIX + name, { value: recipients.length });
  }

  onError(code: number): void {
    if (code !== connector.CODE_CANCELLED && code !== CODE_DIALOG_CANCELLED) return;
    vandrel.metrics.logEvent(`${vandrelEvents.MESSAGE_ERROR}_${connector.info.source}_${code}`);
  }
}
