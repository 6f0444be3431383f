import type { Fields } from '../../../core/records';

/** As much of each portal's library as the game relies on. The connector has loaded it once the platform is connected. */
interface Kits {
  FBInstant: {
    postSessionScoreAsync(score: number): Promise<unknown>;
    getTournamentAsync(): Promise<{ getID(): string | number; getEndTime(): number }>;
    getEntryPointAsync(): Promise<string | null>;
    getEntryPointData(): Fields | null;
    getPlatform(): string | null;
    player: { canSubscribeBotAsync(): Promise<boolean>; subscribeBotAsync(): Promise<unknown> };
  };
  $msstart: { submitGameResultsAsync(score: number): Promise<unknown> };
  FAPI: {
    UI: { getPageInfo(): void; setWindowSize(width: number, height: number): void };
    Util: { getRequestParameters(): { custom_args?: string } };
    Client: { call(request: Fields, answer: (status: string, data: unknown, error?: Fields) => void): void };
  };
  GameSnacks: {
    score: { update(score: number): void };
    game: { levelComplete(level: number): void; gameOver(): void };
  };
  GSInstant: { setScoreAsync(score: number): Promise<unknown> };
  ArkadiumSDK: { lifecycle: { onChangeScore(score: number): unknown } };
  mobage: { ui: { open(menu: string): void } };
  wx: {
    getSystemInfoSync(): { platform: string };
    onDeviceOrientationChange?(listener: () => void): void;
    onWindowResize?(listener: () => void): void;
  };
}

/** The page's globals. */
export const kits = globalThis as unknown as Kits;

/** Answers with the connector's code for how a call of a portal has ended. */
export function settle(call: () => unknown, done: (code: number) => void): void {
  new Promise((resolve) => resolve(call())).then(
    () => done(connector.CODE_SUCCEED),
    () => done(connector.CODE_FAILED),
  );
}
