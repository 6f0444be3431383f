import type { ControlOwner } from '../controls';
import type { PhoneSettings } from './settings';

export interface Answer {
  /** 0 for success, the default. */
  code?: number;
  data?: unknown;
}

/** An answer that waits for a person or for time. */
export type LateAnswer = (reply: (answer: Answer) => void) => void;

export const SUCCEEDED: Answer = { code: 0 };
export const FAILED: Answer = { code: 1, data: {} };
/** A page's timer that is set for more than 24 days ends at once. */
export const LONGEST_WAIT_MS = 3_600_000;

/** Taken from a method, so that a plugin may name the narrower record that it is called with. */
export type HostMethod = { call(options: Record<string, unknown>): Answer | LateAnswer }['call'];

/** One part of the app around the page. */
export interface HostPlugin extends ControlOwner {
  /** By the name that the page calls, as "ReviewPlugin.requestReview". */
  methods?: Record<string, HostMethod>;
  /** The phone is set up and the page about to load. Stores and choices must not be read before. */
  onStart?(): void;
  /** `Date.now()` has jumped forward. */
  onClockMoved?(): void;
}

/** Events that the app sends to the page, with their data. A plugin adds its own by `declare module`. */
export interface HostEvents {
  'AndroidPlatformPlugin.onUpdateSafePadding': { safePadding: PhoneSettings['safePadding'] };
  'AndroidPlatformPlugin.onBackButtonPressed': undefined;
  'AndroidPlatformPlugin.onAttributionChanged': { attribution: Record<string, unknown> };
  'LocalPushes.clickEvent': { code: string };
}
