import { replacePriceCurrencyIcon } from '../../shop/products/currencyIcons';
import { PRODUCT_TYPES } from '../../shop/products/ProductRow';

const FACTOR = 3.6;
/** The whole part with the mark between its thousands, then the mark before one or two decimals. */
const NUMBER = /(\d+(?:([\s.,])\d{3}(?!\d))*)(?:([.,])\d+)?/;

interface Priced {
  type?: number;
  price?: number;
  textPrice?: string;
  oldPrice?: number | string;
}

/** The price that is struck through, written as the store writes the real one. */
export function calcOldPrice({ type, price = 0, textPrice, oldPrice = '' }: Priced): string {
  if (type === PRODUCT_TYPES.HARD) return String(Math.round(price * FACTOR));
  if (!textPrice) return `$${oldPrice}`;
  const raise = (text: string, whole: string, groupMark = '', decimalMark = '') => {
    const value = Number(`${whole.replace(/\D/g, '')}.${text.slice(whole.length + 1)}`);
    const raised = Math.round(value * FACTOR) - (decimalMark ? 1 : 0);
    return String(raised).replace(/\B(?=(\d{3})+$)/g, groupMark) + (decimalMark && `${decimalMark}99`);
  };
  return replacePriceCurrencyIcon(textPrice.replace(NUMBER, raise));
}
