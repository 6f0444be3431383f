import { isMergeGame } from '../../core/gameType';
import { PseudoRandom } from '../../core/PseudoRandom';
import { shape } from '../../core/shapes';
import { TYPES } from '../../player/store/storageKeys';
import { levels, vandrel } from '../../vandrel';
import { FriendRequest } from './FriendRequest';
import type { FriendRequests } from './FriendRequests';
import { requestInterval } from './requestInterval';
import { REQUEST_TYPE_IDS } from './requestTypes';

const STORED = shape.record({ lastLoadTime: shape.amount(0) });
const MOST_CANDIDATES = 10;
const ID_RANGE = 1e15;

/** Makes up requests for help in the names of friends. Only where `requestsEnabled` is on, which in the app it never is. */
export const FakeRequestSender = {
  MAX_REQUESTS: 2,
  REQUEST_PERIOD: '3 hours',

  load: () => vandrel.dataLoader.read(TYPES.FAKE_REQUESTS, STORED),

  save(record: { lastLoadTime: number }): void {
    vandrel.dataLoader.save(TYPES.FAKE_REQUESTS, record);
  },

  listFakeRequestsTypes(list: FriendRequests): number[] {
    const { TYPE_ASK_HELP_LIVE, TYPE_ASK_HELP_STAR, TYPE_ASK_HELP_COINS } = REQUEST_TYPE_IDS;
    const available = list.listAvailableTypes();
    return [TYPE_ASK_HELP_LIVE, TYPE_ASK_HELP_STAR, TYPE_ASK_HELP_COINS].filter((type) =>
      available.includes(type),
    );
  },

  sendIfNeed(): void {
    const { friendRequests, friendSorter } = levels;
    const friends = friendSorter.listActiveFriends();
    if (!friends.length || isMergeGame() || !vandrel.flags.requestsEnabled) return;
    const elapsed = Date.now() - FakeRequestSender.load().lastLoadTime;
    const periods = Math.floor(elapsed / requestInterval(FakeRequestSender.REQUEST_PERIOD));
    if (periods < 1) return;

    const pending = friendRequests.notProcessed.filter((request) => request.isFake()).length;
    const allowed = Math.max(0, Math.min(periods, FakeRequestSender.MAX_REQUESTS - pending));
    const senders = PseudoRandom.GET()
      .shuffle(friends)
      .slice(0, MOST_CANDIDATES)
      .filter(({ id }) => !friendRequests.existRequestFrom(id))
      .slice(0, allowed);
    if (!senders.length) return;

    const types = FakeRequestSender.listFakeRequestsTypes(friendRequests);
    for (const { id: from } of senders) {
      const id = `__${Math.floor(PseudoRandom.mathRandom() * ID_RANGE)}`;
      const record = { id, from, type: PseudoRandom.mathChoose(types)!, fake: true };
      friendRequests.notProcessed.push(FriendRequest.createFriendRequest(record));
    }
    friendRequests.trigger('load');
    FakeRequestSender.save({ lastLoadTime: Date.now() });
    friendRequests.save();
  },
};
