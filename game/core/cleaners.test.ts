/*
 * Runs the same check on both kinds of owner: a plain object, whose list `addCleaner` creates, and
 * an engine node, which keeps its own.
 */
import { expect, test } from 'vitest';
import { Node } from '#engine';
import { addCleaner, runCleaners } from './cleaners';

test.each([
  ['a plain object', {}],
  ['a node', new Node()],
])('the cleaners of %s run once, and one that is added meanwhile never', (_, owner) => {
  const ran: string[] = [];
  addCleaner(owner, () => {
    ran.push('first');
    addCleaner(owner, () => ran.push('late'));
  });
  addCleaner(owner, () => ran.push('second'));
  runCleaners(owner);
  runCleaners(owner);
  expect(ran).toEqual(['first', 'second']);
});
