import { loader } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { addEntry } from '../../core/addEntry';
import { CURRENCY_ICONS } from '../../ui/widgets/textIcons';

const REGISTERED_SIZE = 50;

/** The currencies of web portals. */
const FRAMES = {
  OK: 'ok_icon_png',
  KG: 'kred_icon_png',
  BEANS: 'beans_icon_png',
  GEMS: 'gems_icon_png',
  RDT: 'reddit_gold_icon_png',
};

const tokenOf = (currency: string) => `\${${currency}}`;

for (const [currency, frame] of Object.entries(FRAMES)) {
  addEntry(CURRENCY_ICONS, tokenOf(currency), {
    currency,
    get url() {
      return bundles.buttons_inlined_icons?.frames[frame];
    },
  });
}

/** For a currency whose picture comes with the store's catalogue. */
export function registerCurrencyImage(currency: string, url: string): void {
  const token = tokenOf(currency);
  if (CURRENCY_ICONS[token]) return;
  CURRENCY_ICONS[token] = { currency, url, size: REGISTERED_SIZE };
  loader.load({ type: 'png', src: url }, () => {});
}

/** "5 GEMS" becomes "5" and the token that a text with icons draws as a picture. */
export function replacePriceCurrencyIcon(price: string): string {
  return Object.entries(CURRENCY_ICONS).reduce(
    (text, [token, { currency }]) => text.replace(` ${currency}`, () => token),
    price,
  );
}
