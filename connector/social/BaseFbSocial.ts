import { CODE_FAILED, CODE_SUCCEED } from '../core/constants';
import { describeSafely } from '../core/platform/secrets';
import { isRecord } from '../core/utils/values';
import { type FriendsCallback, type Profile, type ProfileCallback, Social } from './Social';

export interface GraphUser {
  id?: string;
  name?: string;
  first_name?: string;
  picture?: { data?: { url?: string } };
  currency?: { user_currency?: string };
}

/** One user, or a page of a list. */
export interface GraphAnswer extends GraphUser {
  data?: unknown;
  paging?: { next?: string; cursors?: { after?: string } };
}

export type GraphCallback = (code: number, answer?: GraphAnswer) => void;

/** Friends, profiles and app requests, read through the network's graph. */
export abstract class BaseFbSocial extends Social {
  static readonly MAX_PAGE = 20;
  static readonly PERMISSIONS = 'public_profile,gaming_profile,gaming_user_picture';

  abstract api(path: string, callback: GraphCallback): void;
  abstract api(path: string, method: string, callback: GraphCallback): void;

  /** A page that fails ends the list: it is a failure only when nothing has come before. */
  pagingLoading(path: string, callback: (code: number, entries: GraphUser[]) => void): void {
    const entries: GraphUser[] = [];
    const loadPage = (page: number, cursorPart: string) =>
      this.api(`${path}&limit=100${cursorPart}`, (code, answer) => {
        if (code !== CODE_SUCCEED) {
          callback(entries.length ? CODE_SUCCEED : code, entries);
          return;
        }
        entries.push(...listEntries(answer));
        const cursor = answer?.paging?.next && answer.paging.cursors?.after;
        if (cursor && page + 1 < BaseFbSocial.MAX_PAGE) loadPage(page + 1, `&after=${cursor}`);
        else callback(CODE_SUCCEED, entries);
      });
    loadPage(0, '');
  }

  override _listFriends(callback: FriendsCallback): void {
    this.pagingLoading('/me/friends?fields=first_name,id,picture.type(large)', (code, friends) =>
      callback(
        code,
        friends.map((friend) => this.formatUserData(friend)),
      ),
    );
  }

  override canCheckInvitees(): boolean {
    return false;
  }

  override _aboutUser(id: string, callback: ProfileCallback): void {
    const fields = `currency,first_name,name,picture.type(large)${id === 'me' ? ',email' : ''}`;
    this.api(`/${encodeURIComponent(id)}/?fields=${fields}`, (code, answer = {}) => {
      if (code === CODE_SUCCEED) {
        callback(CODE_SUCCEED, this.formatUserData(answer));
        return;
      }
      console.log(code, describeSafely(answer));
      callback(CODE_FAILED);
    });
  }

  formatUserData(user: GraphUser): Profile {
    return {
      id: user.id,
      name: user.name,
      firstName: user.first_name,
      avatar: user.picture?.data?.url,
      currency: user.currency?.user_currency,
    };
  }

  /** The network keeps showing a request until the game deletes it. */
  override deleteAllRequests(): void {
    const log: GraphCallback = (code, answer) => console.log(code, describeSafely(answer));
    this.api('me/apprequests', (code, answer) => {
      if (code !== CODE_SUCCEED) {
        log(code, answer);
        return;
      }
      for (const { id } of listEntries(answer)) {
        console.log('START DELETE REQUEST', id);
        if (id) this.api(id, 'delete', log);
      }
    });
  }
}

function listEntries(answer?: GraphAnswer): GraphUser[] {
  return Array.isArray(answer?.data) ? answer.data.filter(isRecord) : [];
}
