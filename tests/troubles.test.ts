import { expect } from 'vitest';
import type { Fault } from '../local/servers/Faults';
import { type Player, play } from './game';

const always = { times: Number.POSITIVE_INFINITY };
const breakServers = (fault: Fault) => (player: Player) =>
  player.game.servers.faults.add({ ...fault, ...always });

/** The game starts all the same. */
const bridged: [trouble: string, before: (player: Player) => unknown, expectedErrors?: RegExp][] = [
  ['dead servers', breakServers({ kind: 'cut' }), /ERR_|failed/i],
  ['servers that fail', breakServers({ kind: 'fail', status: 500 }), /500/],
  ['servers that answer nonsense', breakServers({ kind: 'lie', body: '<html>' }), /parse json error/],
  [
    'a full storage',
    (player) =>
      player.lives(() => {
        Storage.prototype.setItem = () => {
          throw new DOMException('full', 'QuotaExceededError');
        };
      }),
    /SimpleDataLoader.save failed|storage refuses writes/,
  ],
  [
    'no WebGL',
    (player) =>
      player.lives(() => {
        const { getContext } = HTMLCanvasElement.prototype;
        HTMLCanvasElement.prototype.getContext = function (this: HTMLCanvasElement, kind: string) {
          return kind.includes('webgl') ? null : getContext.call(this, kind);
        } as typeof getContext;
      }),
  ],
  ['no sound', (player) => player.lives(() => void Reflect.deleteProperty(globalThis, 'AudioContext'))],
  ['no sound files', (player) => player.page.route('**/sounds/**', (route) => route.abort()), /ERR_FAILED/],
  [
    'no loading picture',
    (player) => player.page.route('**/loading_scene_*/**', (route) => route.abort()),
    /ERR_FAILED/,
  ],
];
for (const [trouble, before, expectedErrors] of bridged) {
  play(`starts with ${trouble}`, { before, expectedErrors }, async (player) => {
    await player.isFree();
    player.game.servers.faults.clear();
    await player.joins('tea');
  });
}
