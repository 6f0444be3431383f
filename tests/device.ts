export { describePlayer } from '../local/describePlayer';

/** Runs in the page, before its scripts. A second start finds what the first has stored. */
export function store(texts: Record<string, string>): void {
  // A frame of the phone, such as the card widget, may not touch any storage.
  if (top !== window || !location.protocol.startsWith('http')) return;
  if (localStorage.getItem('host-app:quillery')) return;
  for (const [key, text] of Object.entries(texts)) localStorage.setItem(`host-app:${key}`, text);
}

/** Runs in the page. */
export function skipWaits(): void {
  const { setTimeout: wait } = globalThis;
  const shorten = (callback: () => void, ms = 0) => wait(callback, ms < 1000 ? ms : ms / 30);
  Object.assign(globalThis, { setTimeout: shorten });
}

/** Runs in the page, before its scripts. */
export function withoutAds(): void {
  try {
    localStorage.setItem('host-choices:ads.loading', 'no fill');
  } catch {
    // The blank page before the first address has no storage, and some tests take it away.
  }
}
