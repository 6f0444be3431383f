/*
 * Checks that a pool hands objects back, keeps to its limits and ends what it drains, using two
 * small node classes and a real sprite. Each test makes its own `Pool`, so nothing waits in it
 * from another test. The sprite test also borrows the shared `hooks.reused`.
 */
import { expect, test } from 'vitest';
import { hooks } from './hooks';
import { Pool } from './pool';
import { Node } from './scene/Node';
import { Sprite } from './sprites/Sprite';

class Cloud extends Node {
  static readonly PoolLimit = 2;
  used = true;
  unuse(): void {
    this.used = false;
  }
}

class Hero extends Node {
  greeted: unknown[] = [];
  constructor(readonly file: string) {
    super();
  }
  /**
   * `putInPool` passes the object and `getFromPool` its first argument, so both forms must give
   * the same id: `new Hero('bear')` and `'bear'` both give `'bear'`.
   */
  static GetPoolId(key: Hero | string): string {
    return key instanceof Hero ? key.file : key;
  }
  reuse(...given: unknown[]): void {
    this.greeted = given;
  }
}

test('the last one in comes out first, and a full pool keeps no more', () => {
  const pool = new Pool();
  expect(pool.getFromPool(Cloud)).toBeUndefined();
  const clouds = [new Cloud(), new Cloud(), new Cloud()];
  for (const cloud of clouds) pool.putInPool(cloud);
  // The third cloud is over the limit of 2 and isn't kept, yet it is told too: `unuse` runs before
  // the limit is looked at.
  expect(clouds.map(({ used }) => used)).toEqual([false, false, false]);
  expect([pool.getFromPool(Cloud), pool.getFromPool(Cloud), pool.getFromPool(Cloud)]).toEqual([
    clouds[1],
    clouds[0],
    undefined,
  ]);
});

test('a class may keep a pool for each of its files', () => {
  const pool = new Pool();
  const bear = new Hero('bear');
  pool.putInPool(bear);
  expect(pool.hasObject(Hero, 'fox')).toBe(false);
  expect(pool.getFromPool(Hero, 'bear', 7)).toBe(bear);
  // The key that picks the pool is also handed on to `reuse`.
  expect(bear.greeted).toEqual(['bear', 7]);
});

test('a sprite comes back clean and alive', () => {
  const pool = new Pool();
  const { reused } = hooks;
  const told: object[] = [];
  hooks.reused = (object) => told.push(object);
  const parent = new Node();
  const sprite = new Sprite();
  parent.addChild(sprite);
  sprite.setScale(2);
  sprite.setRotation(30);
  sprite.setOpacity(10);
  sprite.setColor({ r: 1, g: 2, b: 3 });
  sprite.setVisible(false);
  pool.putInPool(sprite);
  expect(parent.children).toEqual([]);

  pool.getFromPool(Sprite);
  // Put back before the checks, because a failing one throws and would leave the replacement to
  // later tests.
  hooks.reused = reused;
  const { scale, rotation, opacity, color, visible, stopListeners } = sprite;
  expect([scale, rotation, opacity, color, visible, stopListeners]).toEqual([
    1,
    0,
    255,
    { r: 255, g: 255, b: 255 },
    true,
    false,
  ]);
  expect(told).toEqual([sprite]);
});

test('draining ends the life of all that waits, with what hangs on it', () => {
  const pool = new Pool();
  const cloud = new Cloud();
  const drop = new Node();
  cloud.addChild(drop);
  const ended: string[] = [];
  cloud.addCleaner(() => ended.push('cloud'));
  drop.addCleaner(() => ended.push('drop'));
  pool.putInPool(cloud);
  pool.drainAllPools();
  // `drop` was never pooled itself; draining reaches it through its parent.
  expect(ended).toEqual(['cloud', 'drop']);
  expect(pool.hasObject(Cloud)).toBe(false);
});
