import { expect, test } from 'vitest';
import { vandrel } from '../vandrel';
import { addEntries } from './addEntry';
import type { BootConfig } from './config';

test.each([
  ['a debug build refuses it', true, 'first'],
  ['a test without a page refuses it', undefined, 'first'],
  ["a player's build goes on with it", false, 'second'],
])('a second entry of one name: %s', (_name, debugMode, kept) => {
  vandrel.config = { debugMode } as BootConfig;
  const table: Record<string, string> = { shop: 'first' };
  const add = () => addEntries(table, { map: 'other', shop: 'second' });
  if (kept === 'first') expect(add).toThrow('"shop" is registered twice');
  else add();
  expect(table).toEqual({ map: 'other', shop: kept });
});
