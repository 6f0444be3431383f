import { hashCode } from '../game/core/texts';
import type { UserRecord } from '../game/levels/model/User';

const LEVELS_PER_EPISODE = 15;

/** The texts of the device's store, with the checksum that the game expects beside them. */
export function describePlayer(number: number, user?: UserRecord): Record<string, string> {
  const episode = Math.floor((number - 1) / LEVELS_PER_EPISODE);
  const level = (number - 1) % LEVELS_PER_EPISODE;
  const texts: Record<string, string> = {
    quillery: JSON.stringify({ registered: Date.now(), version: '1.517.3', episode, level, ...user }),
    quillery_location_stage: String(episode),
    quillery_location_progress: String(level),
  };
  const checksum = Object.values(texts).reduce((sum, text) => sum ^ hashCode(text), 0);
  return { ...texts, quillery_checksum: String(checksum) };
}

/** Runs in the page, before its scripts. A second start finds what the first has stored. */
export function store(texts: Record<string, string>): void {
  if (!location.protocol.startsWith('http') || localStorage.getItem('host-app:quillery')) return;
  for (const [key, text] of Object.entries(texts)) localStorage.setItem(`host-app:${key}`, text);
}

/** Runs in the page. */
export function skipWaits(): void {
  const { setTimeout: wait } = globalThis;
  const shorten = (callback: () => void, ms = 0) => wait(callback, ms < 1000 ? ms : ms / 30);
  Object.assign(globalThis, { setTimeout: shorten });
}
