import { builtInConfig } from '../../../connector/core/start/builtInConfig';
import { builtInExchangeRates } from '../../../connector/payments/tables/exchangeRates';
import { Choice } from '../../controls';
import type { HostPlugin } from '../HostPlugin';
import type { PhoneHost } from '../PhoneHost';
import { openTill } from '../Till';

const LOCALES = { USD: 'en-US', EUR: 'de-DE', JPY: 'ja-JP', IDR: 'id-ID', RUB: 'ru-RU' };

/** A real store does this outside of the page, so it must cost the page's start little: one format serves all prices. */
const formats: Partial<Record<keyof typeof LOCALES, Intl.NumberFormat>> = {};

function formatPrice(price: number, currency: keyof typeof LOCALES): string {
  formats[currency] ??= new Intl.NumberFormat(LOCALES[currency], { style: 'currency', currency });
  return formats[currency].format(price);
}

/** The billing of the phone's own app store. */
export function purchases(phone: PhoneHost) {
  // IDR has the longest price texts; RUB moves the player to Russia.
  const currency = new Choice('Currency, read at the start', ['USD', 'EUR', 'JPY', 'IDR', 'RUB']);
  const till = openTill(phone, {
    plugin: 'PurchasesPlugin',
    title: 'App store',
    orderPrefix: 'APP',
    quote(priceUSD) {
      const code = currency.get();
      const rate = builtInExchangeRates.exchangeRates[code]!;
      const price = rate < 2 ? Math.round(priceUSD * rate * 100) / 100 : Math.ceil(priceUSD * rate);
      const text = formatPrice(price, code);
      return {
        text,
        fields: { price: text, price_amount_micros: Math.round(price * 1e6), price_currency_code: code },
      };
    },
    describe({ orderId, productId, paidAt }) {
      const known = {
        orderId,
        productId,
        purchaseToken: `receipt.${orderId}`,
        packageName: builtInConfig.android?.package,
      };
      return { ...known, purchaseState: 1, receipt: { ...known, purchaseTime: paidAt } };
    },
  });
  return { ...till, controls: { currency, ...till.controls } } satisfies HostPlugin;
}
