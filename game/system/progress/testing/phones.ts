import { issueToken } from '../../../../local/tokens';
import { SocialManager } from '../../../social/login/SocialManager';
import { type App, type GameStart, pass, startGame } from '../../../testing/startGame';
import { levels, vandrel } from '../../../vandrel';
import type { HoseLocation } from '../../../words/map/HoseLocation';
import { ConflictWindow } from '../ConflictWindow';

/** Some of those that the game writes. */
export interface ServerTables {
  users: { gold: number; progressCompare: number };
  boosters: Record<string, number>;
  syncedStorage: { bought?: object[] };
  paymentshistory: { ids: string[]; time: number[]; price: number[] };
}

/** Long enough for a session check and a send. */
export const SYNC_MS = 5000;

export const CHECK_PATH = '/quillery-rest/newsync';
export const SEND_PATH = '/quillery-rest/sync';

export const userId = () => connector.platform.getUserID()!;
export const serverCopy = (app: App) => app.servers.services.progress.read(userId());

/** A phone on which the owner of the first one is signed in. */
export function startSignedIn(options: GameStart = {}): App {
  const app = startGame({
    ...options,
    prepare: ({ phone }) => phone.plugins.androidSocial.signIn.signInAs(''),
  });
  pass(SYNC_MS);
  return app;
}

/** The account of that phone's owner signs in here, and stays signed in. Without a network nobody is asked. */
export function signInAs({ phone }: App, phoneName: string): void {
  SocialManager.login(() => {}, { source: 'android' });
  phone.sheets.open.at(-1)?.press(`@${phoneName}`);
  pass(50);
}

/** As a real second phone of the player, which has taken the server's copy first. */
export function playOnTablet({ servers }: App, change: (tables: ServerTables) => void): void {
  const post = (path: string, body: object) =>
    servers.answer({ method: 'POST', path, body: JSON.stringify(body) }).body as Record<string, string>;
  const { session } = post(`${CHECK_PATH}/${userId()}/a`, { accessToken: issueToken(userId()) });
  const tables = structuredClone(servers.services.progress.read(userId())) as unknown as ServerTables;
  change(tables);
  post(`${SEND_PATH}/${userId()}/${session}`, tables);
}

/** What a player would miss. */
export function look() {
  const { user, meta, boosters, settings } = vandrel;
  const map = meta.getSelectedLocation<HoseLocation>()!;
  return {
    level: user.getVirtualLevel(),
    onMap: 15 * map.stage + map.progress + 1,
    coins: user.gold,
    hints: boosters.getAmount(3),
    cookies: levels.cookieJar.getCounterValue(),
    nickname: settings.nickname,
  };
}

export function findConflict(app: App): ConflictWindow | undefined {
  return app.window instanceof ConflictWindow ? app.window : undefined;
}

/** A window that was never built is not told of its closing. */
export function acceptConflict(app: App): void {
  const window = findConflict(app);
  if (!window) throw new Error('No conflict window is open.');
  window.onClose();
  pass(100);
}
