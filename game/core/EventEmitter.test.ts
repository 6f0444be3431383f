import { expect, test } from 'vitest';
import { runCleaners } from './cleaners';
import { EventEmitter } from './EventEmitter';

test('a subscription ends with its owner, and one ended during an event still hears that event', () => {
  const bus = new EventEmitter<{ word: [word: string] }>();
  const heard: string[] = [];
  const owner = {};
  bus.on('word', (word: string) => heard.push(`owner ${word}`), owner);
  bus.on('word', () => later.clear());
  const later = bus.on('word', (word: string) => heard.push(`later ${word}`));
  bus.once('word', (word: string) => heard.push(`once ${word}`));

  bus.trigger('word', 'tea');
  runCleaners(owner);
  bus.trigger('word', 'eat');
  expect(heard).toEqual(['owner tea', 'later tea', 'once tea']);
});

test('the proxy hears first', () => {
  const heard: string[] = [];
  const [bus, proxy] = [new EventEmitter(), new EventEmitter()];
  bus.setProxy(proxy);
  bus.on('coin', () => heard.push('own'));
  proxy.on('coin', () => heard.push('proxy'));
  bus.trigger('coin');
  expect(heard).toEqual(['proxy', 'own']);
});
