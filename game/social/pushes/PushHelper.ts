import { Messages } from '../../bundles/Messages';
import { toArray } from '../../core/lists';
import { PseudoRandom } from '../../core/PseudoRandom';
import { vandrel } from '../../vandrel';
import { PUSHES, type PushKind } from './PUSHES';

type Request = { action: 'send'; push: PushKind; timeout: number } | { action: 'cancel'; push: PushKind };

const ON_DISCORD = [PUSHES.WELCOME.id, PUSHES.ORDER_READY.id, PUSHES.BUILDING_BUILT.id];

/** The game's one way to plan a reminder. Requests wait until the texts are loaded; the last of each kind wins. */
export const PushHelper = {
  started: false,
  /** By push id, and so in its rising order. */
  queue: {} as Record<number, Request>,

  sendPush(push: PushKind, timeout: number): void {
    if (connector.platform.oneOf(connector.DISCORD) && !ON_DISCORD.includes(push.id)) return;
    if (PushHelper.started) connector.notifications.send(localize(push), timeout);
    else PushHelper.queue[push.id] = { action: 'send', push, timeout };
  },

  cancelPush(push: PushKind): void {
    if (PushHelper.started) connector.notifications.cancel(push.id);
    else PushHelper.queue[push.id] = { action: 'cancel', push };
  },

  start(): void {
    PushHelper.started = true;
    for (const request of Object.values(PushHelper.queue)) {
      if (request.action === 'send') PushHelper.sendPush(request.push, request.timeout);
      else PushHelper.cancelPush(request.push);
    }
    PushHelper.queue = {};
  },
};

/** With one of its variants. Lists of equal length keep title and message in pairs. */
function localize(push: PushKind): PushKind {
  const gameTitle = Messages.get(vandrel.config.name);
  const messages = toArray(Messages.get<string | string[]>(push.message ?? ''));
  const titles = toArray(Messages.get<string | string[]>(push.title ?? '', { gameTitle }));
  const index = Math.floor(PseudoRandom.mathRandom() * messages.length);
  return { ...push, message: messages[index], title: titles[index] ?? PseudoRandom.mathChoose(titles) };
}
