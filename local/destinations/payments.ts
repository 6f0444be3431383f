import type { Destination } from '../Setup';

const hint = 'Tap the coin counter';

export const payments = {
  'pay-rustore': { title: 'Paying in RuStore', hint, level: 20, choices: { 'country.code': 'RU' } },
  'pay-by-card': {
    title: 'Paying by card in Russia',
    hint,
    level: 20,
    choices: { 'country.code': 'RU', 'configuration.rustore': 'absent' },
  },
  'pay-undelivered': {
    title: 'Paid, but never delivered',
    hint: 'The coins come by themselves',
    level: 20,
    prepare: (phone) => phone.plugins.purchases.controls.plant.run({ productId: 'g500' }),
  },
} satisfies Record<string, Destination>;
