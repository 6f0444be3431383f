import { DAY_MS, parseInterval } from '../../core/intervals';
import { registerPlacement, TRIGGERS } from '../../core/placements';
import { vandrel } from '../../vandrel';

const WELCOME_DELAY = parseInterval('5 minutes');
const WELCOME_INTERVAL = parseInterval('2 minutes');
const LETS_PLAY = 'LETS_PLAY_';

/**
 * For a player who leaves in the middle of the first session. While the game runs the reminder moves on ahead, so it
 * comes five minutes after the end.
 */
export function sendWelcomePush(): void {
  let lastSent = 0;
  const send = () => {
    // Whoever has taken over a progress from another phone is no new player.
    if (!vandrel.user.firstSession) return;
    lastSent = Date.now();
    vandrel.PushHelper.sendPush(vandrel.PUSHES.WELCOME, WELCOME_DELAY);
  };
  const moveOn = () => {
    // Else the game has slept, and the reminder has come.
    if (Date.now() - lastSent < WELCOME_DELAY) send();
  };
  send();
  connector.social.on('login', send);
  connector.platform.on('resume', moveOn);
  vandrel.timeouts.setInterval(moveOn, WELCOME_INTERVAL);
}

/** For a player who is back before it has come: it would greet them in the middle of a word. */
export function cancelWelcomePush(): void {
  vandrel.PushHelper.cancelPush(vandrel.PUSHES.WELCOME);
}

/** One for each of the coming days, by the number in its name. */
export function sendLetsPlayPush(): void {
  for (const [name, push] of Object.entries(vandrel.PUSHES)) {
    if (name.startsWith(LETS_PLAY))
      vandrel.PushHelper.sendPush(push, Number(name.slice(LETS_PLAY.length)) * DAY_MS);
  }
}

registerPlacement('localPushes', {
  type: TRIGGERS.ONSHOW_OR_STARTUP,
  action: () => vandrel.user.sendLetsPlayPush(),
});
