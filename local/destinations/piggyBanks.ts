import { BANKS, describeBank } from '../describePlayer';
import type { Destination } from '../Setup';

const LEVEL = 24;
const ALMOST_TWO_DAYS_MS = 2 * 86_400_000 - 40_000;

const oldBank = (title: string, hint: string, amount: number, ageMs = 0): Destination => ({
  title,
  hint,
  level: LEVEL,
  stored: () => ({ quillery_missions: describeBank(BANKS.old, amount, Date.now() - ageMs) }),
});

const newBank = (title: string, hint: string, amount: number): Destination => ({
  title,
  hint,
  level: LEVEL,
  choices: { 'configuration.piggyBank': 'new' },
  stored: () => ({ quillery_missions: describeBank(BANKS.new, amount) }),
});

export const piggyBanks = {
  'old-piggy-bank': oldBank('The clay bank, one win from opening', 'Win the level', 169),
  'old-piggy-bank-full': oldBank('The clay bank, full', 'Tap the pig at the side', 270),
  'old-piggy-bank-ends': oldBank(
    'The last chance for the clay bank',
    'Wait 40 seconds',
    200,
    ALMOST_TWO_DAYS_MS,
  ),
  'piggy-bank': newBank('The glass bank, one win from opening', 'Win the level', 435),
  'piggy-bank-full': newBank('The glass bank, full', 'It reminds you once a day', 600),
} satisfies Record<string, Destination>;
