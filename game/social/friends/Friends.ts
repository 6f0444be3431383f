import type { Profile } from '#connector';
import { waitNoMore } from '../../core/callbacks';
import { hasPassed, parseInterval } from '../../core/intervals';
import { readAs, shape, type ValueOf } from '../../core/shapes';
import { TYPES } from '../../player/store/storageKeys';
import type { FocusStep } from '../../scenes/focus/FocusManager';
import { vandrel } from '../../vandrel';
import { enforceViralLogin } from '../login/SocialManager';

const PERMISSION_WAIT = '10 seconds';
/** The host may never answer. A list that comes later is still kept. */
const RELOAD_WAIT = '20 seconds';

const FRIEND = shape.record({
  id: shape.text(''),
  name: shape.text(),
  avatar: shape.text(),
  invitable: shape.flag(),
  /** Plays the game. Older releases stored only such friends. */
  inApp: shape.flag(true),
});
const CACHE = shape.record({ data: shape.table(shape.optional(FRIEND)), when: shape.amount(0) });

export type Friend = ValueOf<typeof FRIEND>;

/** The player's friends, as the platform last told of them. */
export class Friends {
  static readonly RELOAD_INTERVAL = '7 days';

  private data = new Map<string, Friend>();
  /** Time of the last fetch that brought a list. */
  private when = 0;

  /** For whatever is about to show friends: signs the player in, and fetches the list if it is old. */
  static loadFriends(onSuccess: () => void, onFailure: () => void): void {
    const { focusManager, loading, friends } = vandrel;
    if (focusManager.getState().important) {
      onFailure();
      return;
    }
    let isLoggedIn = false;
    const logIn: FocusStep = (next) =>
      enforceViralLogin((code) => {
        isLoggedIn = code === connector.CODE_SUCCEED;
        next();
      });
    const fetchFriends: FocusStep = (next) => {
      if (!isLoggedIn) {
        next();
        return;
      }
      const finish = () => {
        loading.hide();
        next();
      };
      loading.show();
      const reload = () => {
        if (friends.needReload()) friends.reload(waitNoMore(parseInterval(RELOAD_WAIT), finish));
        else finish();
      };
      connector.social.askFriendsPermission(waitNoMore(parseInterval(PERMISSION_WAIT), reload));
    };
    const answer: FocusStep = (next) => {
      next();
      if (isLoggedIn) onSuccess();
      else onFailure();
    };
    focusManager.display({ focus: 'LoadFriends', stack: true, actions: [logIn, fetchFriends, answer] });
  }

  constructor() {
    this.load();
  }

  load(): void {
    const { data, when } = vandrel.dataLoader.read(TYPES.FRIENDS, CACHE);
    this.data = new Map(Object.entries(data).map(([id, friend]) => [id, { ...friend, id }]));
    this.when = when;
  }

  save(): void {
    vandrel.dataLoader.save(TYPES.FRIENDS, { data: Object.fromEntries(this.data), when: this.when });
  }

  reset(): void {
    this.data.clear();
    this.when = 0;
    this.save();
  }

  setData(profiles: readonly Profile[]): void {
    this.data.clear();
    for (const profile of profiles) {
      const friend = readAs(FRIEND, {
        ...profile,
        id: String(profile.id ?? ''),
        name: profile.firstName || profile.name,
      });
      if (friend.id) this.data.set(friend.id, friend);
    }
    this.when = Date.now();
    this.save();
  }

  getById(id: string): Friend | undefined {
    return this.data.get(id);
  }

  listFriends(): Friend[] {
    return [...this.data.values()];
  }

  listInAppFriends(): Friend[] {
    return this.listFriends().filter(({ inApp }) => inApp);
  }

  listIds(): string[] {
    return [...this.data.keys()];
  }

  listInAppIds(): string[] {
    return this.listInAppFriends().map(({ id }) => id);
  }

  needReload(): boolean {
    return !this.data.size || hasPassed(Friends.RELOAD_INTERVAL, this.when);
  }

  /** When neither list comes, the old friends stay. */
  reload(done: () => void): void {
    const { social, CODE_SUCCEED } = connector;
    const lists: Profile[][] = [];
    const keep = (next: () => void) => (code: number, profiles?: Profile[]) => {
      if (code === CODE_SUCCEED && profiles) lists.push(profiles);
      next();
    };
    const finish = () => {
      if (lists.length) this.setData(lists.flat());
      done();
    };
    social.listFriends(keep(() => social.listInvitableFriends(keep(finish))));
  }
}
