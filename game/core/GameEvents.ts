import type { IdChange } from '#connector';
import type { Node } from '#engine';
import type { Outcome } from '../levels/outcome/outcomes';

/** What a player's deed is called by the tasks that count it, with its amount or its details. */
type TaskEvent =
  | [type: 'PASS_LEVEL', details: { level: number }]
  | [type: 'SPEND_HARD' | 'SPEND_SOFT', amount: number]
  | [type: 'PASS_LEVEL_HARD' | 'PASS_DAILY_CUP_LEVEL' | 'USE_BOOSTER' | 'WATCH_ADS'];

/** All that is raised on `vandrel.eventBus`: news for whoever cares, from somebody who need not know them. */
export interface GameEvents {
  // A level
  /** `letters` has each letter of the word once. */
  discover_word: [word: { letters: string[]; long: boolean; extra?: true }];
  use_booster: [booster: { id: number }];
  /** A star was caught on the board; with `markArrived` it has landed on its counter. */
  collectMark: [amount: number];
  markArrived: [amount: number];
  /** A butterfly is caught; its mark has reached the counter. */
  collectKingsCupMark: [amount: number];
  kingsCupMarkArrived: [amount: number];
  outcome: [outcome: Outcome | undefined];
  pass_level: [isHard: boolean];
  pass_hardlevel: [];
  pass_dailycup_level: [];
  victoryRewardsReceive: [];

  // Money
  spend_hard: [amount: number, itemId: string];
  /** The source is the node at which it was spent. */
  spend_soft: [amount: number, source?: Node];
  EARN_SOFT: [amount: number];
  changePendingRestore: [];
  restore_purchase: [];

  // The player
  /** Another account than before has signed in. */
  userChanged: [ids: IdChange];
  /** The progress on this device has given way to another copy, such as that of the player's other phone. */
  progressReplaced: [];

  /** On the map, whose progress is counted in stars. */
  earn_stars: [amount: number];

  // Tasks
  taskEvent: TaskEvent;
  /** A cell of the treasure search was paid for. */
  use_shovels: [];

  // The screen
  /** A scene stands in the place of the one before. Its intro begins. */
  scene_shown: [];
  /** A window opens over the bare scene. */
  openWindow: [];
  /** The last window has closed. */
  closeWindows: [];
  window_shown: [window: { windowName: string }];
  window_closed: [window: { windowName: string }];
  mapEvent: [];
  unhandledTouch: [];
  /** In debug builds only. */
  runPlacement: [name: string];
}
