/*
 * Starts a purchase by itself on arrival, with entries that vary the item, the country and the
 * store's answer. The purchase waits by polling, since the map and the store become ready at their
 * own times.
 */
import type { Destination } from '../Setup';

const RETRY_MS = 500;

/** As a tile of the shop would, once the map is free and the store has connected. */
function buy(itemId: string): () => void {
  // Reads the globals anew on each try. Once the purchase starts no timer is set, so it is made
  // once.
  const tryNow = () => {
    const { focusManager, environment, Product } = vandrel;
    const isReady =
      environment.isMainScene() && !focusManager.isFocused() && connector.payments.isConnected();
    if (isReady) Product.CreateById(itemId)!.buy();
    else setTimeout(tryNow, RETRY_MS);
  };
  // Returned without being run, so nothing is polled until the entry's arrive is called.
  return tryNow;
}

export const buying = {
  'buy-coins': {
    title: 'Buying coins',
    hint: 'Pay, cancel or fail on the sheet',
    level: 20,
    arrive: buy('gold500'),
  },
  'buy-pack': { title: 'Buying a pack', hint: 'Pay on the sheet', level: 20, arrive: buy('starterPack') },
  'buy-by-card': {
    title: 'Buying coins by card',
    hint: 'Give an email address, then pay in the widget',
    level: 20,
    choices: { 'country.code': 'RU', 'configuration.rustore': 'absent' },
    arrive: buy('gold500'),
  },
  'buy-no-answer': {
    title: 'A store that does not answer',
    hint: 'Pay, wait a minute, and give up: the coins still come',
    level: 20,
    choices: { 'purchases.answer': 'never' },
    arrive: buy('gold500'),
  },
} satisfies Record<string, Destination>;
