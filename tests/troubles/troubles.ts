/** What can go wrong around the game, to be brought about before the page opens. */
import { expect } from 'vitest';
import { ATLAS_PAGES } from '../../game/bundles/manifest';
import type { Fault } from '../../local/servers/Faults';
import { readBuiltGame } from '../build';
import { PATIENCE_MS, type Player } from '../Player';

export type Trouble = (player: Player) => unknown;

/** A trouble is reported, but no code breaks on it. */
export const expectedErrors = /^(?!(Type|Reference|Range)Error)/;

/** The servers outlive a test, so each trouble ends the one before. */
export const servers =
  (fault: Fault): Trouble =>
  ({ game }) => {
    game.servers.faults.clear();
    game.servers.faults.add({ ...fault, times: Number.POSITIVE_INFINITY });
  };

/** Without an answer the connection is cut. */
export const files =
  (pattern: string, answer?: { status?: number; body?: string }): Trouble =>
  ({ page }) =>
    page.route(pattern, (route) => (answer ? route.fulfill(answer) : route.abort()));

/** Holds files back until the function that it gives is called. */
export async function holdFiles({ page }: Player, pattern: string): Promise<() => void> {
  let release!: () => void;
  const released = new Promise<void>((resolve) => {
    release = resolve;
  });
  await page.route(pattern, (route) => released.then(() => route.continue()));
  return release;
}

/** A pattern for the pages of `ui` and `main` behind the first so many: a new player's first level does with one. */
export async function findLaterPages(first = 1): Promise<string> {
  const { manifest } = await readBuiltGame();
  const pages = ['ui', 'main'].flatMap((name) =>
    ATLAS_PAGES.slice(first).map(({ picture }) => manifest[name]!.urls![picture]),
  );
  return `**/{${pages.map((address) => String(address).slice(1))}}`;
}

/** A method such as "vandrel.user.calcChannel" is of no use, from the making of its service until a reload. */
export const spoil =
  (method: string, how: 'never answers' | 'throws'): Trouble =>
  (player) =>
    player.lives(
      ({ names, throws }) => {
        if (!location.protocol.startsWith('http')) return;
        const spoiled = () => {
          if (throws) throw new Error('spoiled');
        };
        const watch = (owner: object, [name, ...rest]: string[]) => {
          if (!rest.length) {
            Object.assign(owner, { [name!]: spoiled });
            return;
          }
          let member: object;
          const set = (made: object) => {
            member = made;
            if (made) watch(made, rest);
          };
          set(Reflect.get(owner, name!));
          Object.defineProperty(owner, name!, {
            configurable: true,
            enumerable: true,
            get: () => member,
            set,
          });
        };
        if (!sessionStorage.spoiled) watch(globalThis, names);
        sessionStorage.spoiled = true;
      },
      { names: method.split('.'), throws: how === 'throws' },
    );

/** The first level takes a word. */
export async function playsOn(player: Player): Promise<void> {
  await player.joins('tea');
  await player.waitFor('sees the word open', () => eyes.listNextWords()?.length === 2, null);
}

/** The dialog of the page itself, which shows where the game cannot draw its own. */
export async function seesDialog({ page }: Player, text: RegExp): Promise<void> {
  expect(await page.locator('#htmlRestartWindow').innerText({ timeout: PATIENCE_MS })).toMatch(text);
}

export function tapsDialog({ page }: Player): Promise<void> {
  return page.tap('#htmlRestartWindow button');
}

/** The page starts anew after this. */
export async function reloadsAfter({ page }: Player, cause: () => Promise<unknown>): Promise<void> {
  await Promise.all([page.waitForEvent('domcontentloaded', { timeout: PATIENCE_MS }), cause()]);
}
