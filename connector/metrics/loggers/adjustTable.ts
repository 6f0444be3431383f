/** The account at the attribution service. An entry under a source's id is a whole table for that source. */
export interface AdjustTable {
  token?: string;
  purchaseToken?: string;
  /** Event tokens by the names of conversions. */
  events?: Record<string, string>;
  remote?: string;
  [source: string]: unknown;
}

declare global {
  var CONNECTOR_ADJUST: AdjustTable | undefined;
}

const LEVELS = [1, 2, 3, 4, 5, 6, 7, 8, 10, 13, 15, 20, 22, 25, 30, 35, 40, 45, 50, 60, 70, 80, 90, 100];
const AD_COUNTS = [5, 10, 15, 20, 30];

const numbered = (name: string, prefix: string, numbers: number[]) =>
  Object.fromEntries(numbers.map((number) => [name + number, prefix + String(number).padStart(3, '0')]));

/** The tokens are placeholders: the operator's own come with the remote file, which replaces this table whole. */
export const builtInAdjust = {
  token: '000000000000',
  purchaseToken: 'buy000',
  events: {
    d180a_visit: 'vis000',
    d180a_payments: 'pay000',
    ...numbered('d180r_level_', 'lvl', LEVELS),
    ...numbered('d180r_ad_', 'ads', AD_COUNTS),
  },
  remote: 'remoteconfig://quillery/adjust.json',
} satisfies AdjustTable;
