import { builtInConfig } from '../../../connector/core/start/builtInConfig';
import { builtInExchangeRates } from '../../../connector/payments/tables/exchangeRates';
import { Action, Choice } from '../../controls';
import type { HostPlugin } from '../HostPlugin';
import type { PhoneHost } from '../PhoneHost';
import { openTill } from '../Till';

type Currency = 'USD' | 'EUR' | 'JPY' | 'IDR' | 'RUB';

/** How the store writes a price, and the marks between thousands and before the cents. */
const LOOKS: Record<Currency, [look: string, thousands: string, cents?: string]> = {
  USD: ['$#', ',', '.'],
  EUR: ['#\u00a0€', '.', ','],
  JPY: ['￥#', ','],
  IDR: ['Rp\u00a0#', '.'],
  RUB: ['#\u00a0₽', '\u00a0', ','],
};

/** A real store does this outside of the page. The browser's own formats would cost a slow phone a tenth of a second. */
function formatPrice(price: number, currency: Currency): string {
  const [look, thousands, cents] = LOOKS[currency];
  const [whole, rest] = price.toFixed(cents ? 2 : 0).split('.');
  const number = whole!.replace(/\B(?=(\d{3})+$)/g, thousands) + (cents ? cents + rest : '');
  return look.replace('#', () => number);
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
    describe({ orderId, productId, paidAt, isRedeemed }) {
      const known = {
        ...(!isRedeemed && { orderId }),
        productId,
        purchaseToken: `receipt.${productId}.${orderId}`,
        packageName: builtInConfig.android?.package,
      };
      return { ...known, purchaseState: 1, receipt: { ...known, purchaseTime: paidAt } };
    },
  });
  const redeem = new Action('Redeem a promotion code', { productId: 'text' }, ({ productId }) =>
    till.sellOutside(productId, true),
  );
  return { ...till, controls: { currency, ...till.controls, redeem } } satisfies HostPlugin;
}
