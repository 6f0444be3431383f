/*
 * Checks the multiplayer parts against a stubbed REST client, so no request leaves the machine.
 * The setup puts a made-up player and server into the shared connector, and the stub notes each
 * request in a list and answers at once. The tests then compare the noted routes and bodies, or
 * what the callbacks heard.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ConnectorRestClient } from '../core/ConnectorRestClient';
import { connector } from '../core/connector';
import { Multiplayer } from './Multiplayer';

const SERVER = 'https://multi.test';
const ignore = () => {};

let multi: Multiplayer;
let sent: [request: string, body?: object][];
/**
 * The stub reads it at each send, so a test can still change it after the setup.
 */
let answer: unknown;

beforeEach(() => {
  vi.useFakeTimers();
  sent = [];
  answer = true;
  Object.assign(connector, {
    config: { multiApiURL: SERVER, projectId: 'game' },
    player: { id: 'a/b', name: 'Robin', avatar: 'https://photo', on: ignore },
  });
  vi.spyOn(ConnectorRestClient, 'send').mockImplementation((method, address, body, onSuccess) => {
    sent.push([`${method} ${address.replace(SERVER, '')}`, body]);
    onSuccess?.(answer);
  });
  // `MultiBots` calls `connector.player.on` in its constructor, so the stubbed player has to be in
  // place first.
  multi = new Multiplayer();
});

afterEach(() => {
  vi.useRealTimers();
});

/**
 * Ids hold characters with a meaning in addresses: `../bots` must stay one segment as `..%2Fbots`,
 * while the comma between league ids survives and the `&` within one becomes `%26`.
 */
const paths: [request: string, call: () => void][] = [
  ['POST /cup/join/daily%2F1/%3F', () => multi.cups.join('daily/1', '?', {}, ignore)],
  ['GET /cup/7/a%20b', () => multi.cups.get('7', 'a b', ignore)],
  ['GET /leagues?ids=game_0,a%26b&user=a%2Fb', () => multi.leagues.get('game_0,a&b')],
  ['GET /bots?amount=5&user=a%2Fb', () => multi.bots.get(5, ignore)],
  ['GET /requests/game/a%2Fb', () => multi.requests.get()],
  ['DELETE /requests/..%2Fbots', () => multi.requests.delete('../bots')],
  ['POST /promotasks/get/..%2F..%2Fusers', () => multi.rewardedpromo.loadData('../../users')],
];

test.each(paths)('no id leads to another route: %s', (request, call) => {
  call();
  expect(sent.map(([line]) => line)).toEqual([request]);
});

test('changes of a promotion travel together: records merge, lists are replaced', () => {
  multi.rewardedpromo.updateData('p', { completed: 1, tasks: { a: 1 }, order: [1, 2] });
  // The delay of 500 ms runs from the first change, so one made at 400 ms still joins the same
  // request.
  vi.advanceTimersByTime(400);
  multi.rewardedpromo.updateData('p', { completed: 3, tasks: { b: 2 }, order: [3] });
  vi.advanceTimersByTime(1000);
  expect(sent).toEqual([['POST /promotasks/update/p', { completed: 3, tasks: { a: 1, b: 2 }, order: [3] }]]);
});

test.each([
  ['https://photo', 1],
  ['#avatars/avatar_owl', 0],
  ['', 0],
])('with the avatar "%s" %i rating is posted', (avatar, posts) => {
  Object.assign(connector.player, { avatar });
  multi.leagues.postRating('game_0', 12);
  expect(sent).toHaveLength(posts);
});

test('an empty answer to a request means that the friend has one already', () => {
  answer = '';
  const heard: unknown[] = [];
  multi.requests.on('error:send', (...args) => heard.push(args));
  multi.requests.send('me', 'anna', 13, (isSent) => heard.push(isSent));
  expect(heard).toEqual([['request_already_sent', 13], false]);
});

test.each([
  ['is gone', 404, [true, {}]],
  ['may be there another time', 503, [false]],
])('a cup %s with the status %i', (_name, status, heard) => {
  // Fails each request by its status: 404 is heard as success with an empty record, 503 as a lone
  // `false`.
  vi.mocked(ConnectorRestClient.send).mockImplementation((_method, _address, _body, _onSuccess, onFailure) =>
    onFailure?.({ status, errorMessage: '' }),
  );
  const callback = vi.fn();
  multi.cups.get('c7', 'a', callback);
  expect(callback.mock.calls).toEqual([heard]);
});
