import type { Attribution } from './AndroidBase';

export interface IdChange {
  /** Undefined when the first id is set. */
  oldId: string | undefined;
  newId: string;
}

/** What a platform raises, and its manager passes on to the game. */
export interface PlatformEvents {
  attributionChanged: [attribution?: Attribution];
  audioToggle: [isOn?: boolean];
  backButtonPressed: [];
  gameReady: [];
  levelStart: unknown[];
  levelEnd: unknown[];
  pause: [];
  resume: [];
  windowBlur: [];
  windowFocus: [];
  pendingRequestsFreeze: [];
  updateFrameSize: [];
  updateSafePadding: [];
  userIdChanged: [change: IdChange];
}
