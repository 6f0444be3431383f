import type { Levels } from '../../game/vandrel';
import type { Destination } from '../Setup';

/** The page's global. */
declare const levels: Levels;

export const social = {
  'sign-in': {
    title: 'Asked to sign in',
    hint: 'Choose the account of another phone to get its progress',
    level: 12,
    coins: 300,
    stored: () => ({ quillery_placements: {} }),
  },
  reminders: { title: 'Reminders', hint: 'Move the clock on by a day, and tap the notification', level: 5 },
  'friend-requests': {
    title: 'Gifts from friends',
    hint: 'Tap the letter on the map. More can be sent under "Friend requests"',
    level: 20,
    coins: 100,
    prepare: (phone) => phone.plugins.facebook.signIn.signInAs(phone.name),
    arrive() {
      const { requests } = connector.multi;
      const reload = () => levels.friendRequests.serverReload(true);
      for (const type of [13, 9, 14, 12, 10]) {
        requests.send(`friend-${type}`, connector.player.id!, type, reload);
      }
    },
  },
} satisfies Record<string, Destination>;
