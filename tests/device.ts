export { describePlayer } from '../local/describePlayer';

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
