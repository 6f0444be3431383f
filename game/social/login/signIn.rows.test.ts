import { test } from 'vitest';
import type { Row } from './testing/signInRows';
import { expectRight } from './testing/testSignIns';

const USUAL: Row = {
  player: 'phone account',
  phone: 'tells at once',
  network: 'is fine',
  server: 'refuses with 403',
  moment: 'start',
};

/** What is special about each, and what must come of it. `npm run soak signin` plays all that there are. */
const rows: [name: string, special: Partial<Row>][] = [
  ['a phone that cannot tell who plays: the player is asked once', { phone: 'always fails' }],
  [
    'the same with a single login: the phone is asked now and then',
    { player: 'phone account without Facebook', phone: 'always fails' },
  ],
  ['the same after a rest', { phone: 'never answers', moment: 'back after 3 h' }],
  ['the same when it fails late', { phone: 'always fails after 12 s', moment: 'back after 3 h' }],
  [
    'a new phone without a network at first: it begins where the old one was',
    { player: 'new phone', network: 'fails for 3 s' },
  ],
  [
    'a new phone that is slow to tell who plays: so it does',
    { player: 'new phone', phone: 'tells after 12 s' },
  ],
  [
    'a token that has ended, as many gateways refuse it: a new one comes',
    { server: 'refuses with 401', moment: 'back after 3 h' },
  ],
  ['a sign-in in the settings of the phone: it counts', { phone: 'says nobody until they sign in there' }],
  [
    'a start underground after play on the tablet: no copies are compared',
    { player: 'tablet', network: 'is silent for 80 s' },
  ],
];

test.each(rows)('%s', (_, special) => expectRight({ ...USUAL, ...special }));
