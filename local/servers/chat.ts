/*
 * Keeps the letters of players and the replies of support in one store, and the copies of progress
 * that phones send along in another. Players reach it through the routes, the operator through the
 * controls, and both end in the same few functions: add writes a new message, change rewrites one
 * under its own key. Gifts are replies whose text is JSON and whose tag says whether they have
 * been taken. Lists are filtered from the whole store at each call, and the order in which it
 * lists messages decides which one counts as the last.
 */
import { randomUUID } from 'node:crypto';
import { Action, Listing } from '../controls';
import type { MakersServers } from './MakersServers';
import { checkId } from './profiles';
import { ACCEPTED, LONGEST_SAVE, NOT_FOUND, route, type Service, succeed } from './Service';

interface Message {
  /** All that `acceptGift` brings: whoever could guess it would take what was meant for others. */
  id: string;
  /**
   * The player whose chat it is, for replies of support too.
   */
  userId: string;
  /**
   * By the servers' clock, which the operator can set ahead.
   */
  postDate: string;
  message: string;
  /**
   * 1 for a reply of support, 0 for a letter of the player.
   */
  isResponse: number;
  /**
   * On a reply, 1 once the player has marked it as read; on a letter, 1 once support has answered.
   */
  readByUser: number;
  /**
   * A gift goes from "gold" presents to no other tag than "takengift"; a letter carries the
   * category that the player chose.
   */
  tag?: string;
  status: string;
  /**
   * The id of the message that began the dialogue.
   */
  dialogueId: string;
}

const PRESENTS = ['gold', 'booster3', 'booster24', 'stickers', 'joker'] as const;

/** The support chat. Its controls are the operator's desk. */
export function chat(servers: MakersServers) {
  const store = servers.openStore<Message>('chat');
  const snapshots = servers.openStore<Record<string, unknown>>('chat-snapshots');
  const listAll = () => store.list().map(([, message]) => message);
  const listMessages = (user: string) => listAll().filter(({ userId }) => userId === user);
  /** Numbers, which older files have in place of the texts, are keyed as texts too. */
  const change = (message: Message, changes: Partial<Message>) =>
    store.set(String(message.id), { ...message, ...changes });

  /** Whatever follows a resolved dialogue begins a new one. */
  function add(userId: string, message: string, isResponse: number, tag?: string): void {
    const id = randomUUID();
    const last = listMessages(userId).at(-1);
    // With messages A and B in an open dialogue, both carry A's id. Once it is resolved, the next
    // message C carries its own.
    const dialogueId = last && last.status !== 'resolved' ? last.dialogueId : id;
    const postDate = new Date(servers.clock.now()).toISOString();
    const status = isResponse ? 'answered' : 'open';
    store.set(id, {
      id,
      userId,
      postDate,
      message,
      isResponse,
      readByUser: 0,
      tag,
      status,
      dialogueId,
    });
  }

  function answer(user: string, text: string, tag?: string): void {
    // This comes before the reply is added, and skips older replies: whether those are read is for
    // the player to say.
    for (const message of listMessages(user)) if (!message.isResponse) change(message, { readByUser: 1 });
    add(user, text, 1, tag);
  }

  /** Letters and gifts follow a guest who signs in. */
  function moveMessages(guest: string, userId: string): void {
    // Ids and dialogues stay as they are, so a gift can still be accepted under the id that the
    // guest was given.
    for (const message of listMessages(guest)) change(message, { userId });
  }

  // Presents, a position or the right to a progress all travel as JSON in the text. A level is
  // counted from 1 and its position from 0: level 16 becomes episode 1, level 0.
  const sendGift = (user: string, gift: object) => answer(user, JSON.stringify(gift), 'gift');

  function offerProgress(user: string, other: string): void {
    const grant: string = servers.services.progress.allowImport(user, other);
    sendGift(user, { restoreProgressId: other, grant });
  }

  return {
    title: 'Support chat, fetched at a start, a return, and once a minute while it is open',
    listMessages,
    answer,
    sendGift,
    moveMessages,
    readSnapshot: (user: string) => snapshots.get(user),
    controls: {
      messages: new Listing('Messages', listAll),
      snapshots: new Listing('Snapshots', () =>
        snapshots.list().map(([user, { users }]) => ({ user, users })),
      ),
      answer: new Action('Answer', { to: 'player', text: 'text' }, ({ to, text }) => answer(to, text)),
      resolve: new Action('Resolve', { user: 'player' }, ({ user }) => {
        // Marks the player's whole history, as add looks only at the last message.
        for (const message of listMessages(user)) change(message, { status: 'resolved' });
      }),
      present: new Action(
        'Give',
        { to: 'player', type: PRESENTS, amount: 'number' },
        ({ to, type, amount }) => sendGift(to, { presents: [{ type, amount }] }),
      ),
      move: new Action('Offer a level', { to: 'player', level: 'number' }, ({ to, level }) =>
        sendGift(to, { progress: { episode: Math.floor((level - 1) / 15), level: (level - 1) % 15 } }),
      ),
      restore: new Action('Offer a progress', { to: 'player', of: 'player' }, ({ to, of }) =>
        offerProgress(to, of),
      ),
      stream: new Action('Console', { of: 'player', tag: ['stream_on', 'stream_off'] }, ({ of, tag }) =>
        answer(of, tag, tag),
      ),
    },
    routes: [
      route('GET /chat/messages/:user?', ({ user }) => succeed(listMessages(user))),
      route('POST /chat/message', (_, { json }) => {
        const { userid, message, categoryTag } = json<{
          userid: string;
          message: string;
          categoryTag?: string;
        }>();
        add(checkId(userid), message, 0, categoryTag);
        return ACCEPTED;
      }),
      route('POST /chat/markAsRead', (_, { json }) => {
        // An absent userid becomes the text "undefined", which normally matches nobody, so nothing
        // changes.
        const replies = listMessages(String(json().userid)).filter(({ isResponse }) => isResponse);
        for (const reply of replies) change(reply, { readByUser: 1 });
        return ACCEPTED;
      }),
      route('POST /chat/acceptGift', (_, { json }) => {
        const message = store.get(String(json().id));
        if (!message) return NOT_FOUND;
        // A second request finds "takengift", changes nothing and is accepted all the same, so a
        // phone may repeat it.
        if (message.tag === 'gift') change(message, { tag: 'takengift' });
        return ACCEPTED;
      }),
      route('POST /chat/snapshot/:user', ({ user }, { json }) => {
        // A whole progress may exceed the usual limit for records, hence the larger one. A new
        // snapshot replaces the player's last.
        snapshots.set(user, json(LONGEST_SAVE));
        return ACCEPTED;
      }),
    ],
  } satisfies Service;
}
