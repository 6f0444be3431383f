/** The numbers appear in the window's name and in the statistics. This game sells on the first and the third. */
export const SHOP_TABS = {
  HARD_CURRENCY: 0,
  LIVES: 1,
  SOFT_CURRENCY: 2,
  UNITS_FRUIT: 3,
  UNITS_RESOURCE: 4,
  UNITS_DISCOUNT: 5,
  ENERGY: 7,
  UNITS_ADS: 14,
  UNITS_ADS_VIP: 15,
  FOGS_VALUABLES: 20,
} as const;
