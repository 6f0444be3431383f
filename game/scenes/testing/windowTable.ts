type MakeArguments = () => unknown[];

/**
 * How the test of every window opens those that need something; all others are opened without arguments. A room or a
 * feature exports its table as `WINDOW_ARGUMENTS` from `testing/windowArguments.ts`, where the test finds it. It runs
 * in the page, on the map of a player at level 4, and imports the game as "#game".
 */
export type WindowArguments = Record<
  string,
  | MakeArguments
  /** `prepare` is awaited first, and what it starts or loads is not counted as left behind. */
  | { prepare(): unknown; args?: MakeArguments }
  /** Why it cannot be opened by itself: then whoever makes it has a test that plays up to it. */
  | string
>;
