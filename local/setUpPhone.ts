import { describePlayer } from './describePlayer';
import { findDestination } from './destinations';
import { listHostKeys } from './host/HostStore';
import type { PhoneHost } from './host/PhoneHost';
import type { Setup } from './Setup';
import { DAY_MS } from './servers/Clock';

const WIPED_AT = 'local-wiped-at';

export interface PhoneStart {
  /** With its destination spelt out, and only the choices that the servers do not know. */
  setup: Setup;
  /** The query that the page keeps. */
  search: string;
  clockAheadMs: number;
  /** When the servers were last wiped; 0 if never. */
  wipedAt: number;
}

/** The phone's half of what the address asks for. Before the game loads: a page that ends still stores its player. */
export function setUpPhone(phone: PhoneHost, { setup, wipedAt }: PhoneStart): void {
  if (wipedAt) followWipe(phone, wipedAt);
  const destination = setup.goto === undefined ? undefined : findDestination(setup.goto);
  const { level, coins, registeredDaysAgo = 0 } = setup;
  if (setup.reinstall) phone.reinstallApp();
  if (level) phone.wipe();
  if (level && !destination?.isFirstStart) {
    const user = { gold: coins, registered: Date.now() - registeredDaysAgo * DAY_MS, ...destination?.user };
    const texts = describePlayer(level, user, destination?.stored?.());
    for (const [key, text] of Object.entries(texts)) phone.appStore.set(key, text);
  }
  if (destination) phone.controls.resetChoices();
  for (const [id, value] of Object.entries(setup.choices)) phone.controls.use(id, value);
  destination?.prepare?.(phone);
}

/** A wipe sets the clock back, which would lock the intervals and limits of every player from before it. */
function followWipe({ handset: { storage } }: PhoneHost, wipedAt: number): void {
  if (storage.getItem(WIPED_AT) === String(wipedAt)) return;
  for (const { key } of listHostKeys(storage)) storage.removeItem(key);
  storage.setItem(WIPED_AT, String(wipedAt));
}
