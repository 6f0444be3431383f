/**
 * What is still to be built, one file a subject. A global service has a neutral class here: it answers "nothing there"
 * and calls every call-back, so that the rest is written as if the service existed. A class, table or feature that is
 * already called by name has an optional member in `ToCome`.
 *
 * Whoever builds the real thing deletes its lines here, and in the same commit every guard for its absence.
 */
import type { PortalsToCome } from './portals';
import type { RacesToCome } from './races';

export * from './portals';
export * from './races';

export type ToCome = RacesToCome & PortalsToCome;
