/** For platforms whose friends send each other requests. The app has none, and goes without this file. */
import { vandrel } from '../../../vandrel';
import { FriendsListRequestsToolbarItem } from './FriendsListRequestsToolbarItem';
import { SelectFriendWindow } from './SelectFriendWindow';

declare module '../../../vandrel' {
  interface Optionals {
    FriendsListRequestsToolbarItem?: typeof FriendsListRequestsToolbarItem;
  }
}

Object.assign(vandrel, { FriendsListRequestsToolbarItem, SelectFriendWindow });
