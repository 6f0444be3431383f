export const THREE_DECIMAL_CURRENCIES = ['BHD', 'JOD', 'KWD', 'LYD', 'OMR', 'TND'];

const DIRECTION_MARKS = /[\u061c\u200e\u200f]/g;
/** Arabic-Indic, extended Arabic-Indic and Khmer. Each row's zero stands at a multiple of 16. */
const OTHER_DIGITS = /[\u0660-\u0669\u06f0-\u06f9\u17e0-\u17e9]/g;

/** The number in a store's price text, in any local format; undefined for a text without digits. */
export function parseTextPrice(text: string, currency?: string): number | undefined {
  const plain = text
    .replace(DIRECTION_MARKS, '')
    .replace(OTHER_DIGITS, (digit) => String(digit.charCodeAt(0) % 16));
  if (/[\u066b\u066c]/.test(plain)) return parseArabic(plain);

  const run = /\d[\d.,'’\s]*/.exec(plain)?.[0];
  if (!run) return undefined;
  const cleaned = run.replace(/[^\d.,]/g, '');
  const at = Math.max(cleaned.lastIndexOf('.'), cleaned.lastIndexOf(','));
  // Some stores set the cents apart with nothing but a blank: "12 99".
  if (at < 0) return Number(cleaned) / (/\d\s\d\d$/.test(run.trim()) ? 100 : 1);

  const separator = cleaned[at]!;
  const whole = cleaned.slice(0, at);
  const fraction = cleaned.slice(at + 1);
  const partsThousands =
    fraction.length === 3 &&
    !whole.includes(separator === '.' ? ',' : '.') &&
    (whole.includes(separator) || !THREE_DECIMAL_CURRENCIES.includes(currency ?? ''));
  return Number(whole.replace(/[.,]/g, '') + (partsThousands ? '' : '.') + fraction);
}

/** U+066B parts the decimals and U+066C the thousands. */
function parseArabic(text: string): number | undefined {
  const run = /\d[\d\u066b\u066c]*/.exec(text)?.[0];
  return run ? Number.parseFloat(run.replace(/\u066c/g, '').replace('\u066b', '.')) : undefined;
}
