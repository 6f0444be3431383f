import { levels, vandrel } from '#game';
import type { WindowArguments } from '../../scenes/testing/windowTable';

export const WINDOW_ARGUMENTS: WindowArguments = {
  CrossPromoWindow: () => [vandrel.crossPromo.promotion],
  EmailWindow: () => [() => {}],
  FriendRequestsWindow() {
    levels.friendRequests.onServerLoad([13, 9, 14, 12, 10].map((type) => ({ id: type, from: 'anna', type })));
    return [];
  },
  SelectFriendWindow() {
    vandrel.friends.setData(
      Array.from({ length: 20 }, (_, index) => ({
        id: `friend-${index}`,
        name: index % 3 ? 'Maximiliane-Sophie' : 'Li',
        inApp: true,
      })),
    );
    return [13];
  },
};
