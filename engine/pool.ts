import { hooks } from './hooks';
import { Node } from './scene/Node';

type PoolId = number | string;

/** What a class may offer to take part. */
interface Pooled {
  /** Goes into the pool. */
  unuse?(): void;
  /** Comes out of it, with the arguments of `getFromPool`. */
  reuse?(...given: unknown[]): void;
  stopListeners?: boolean;
}

interface PooledClass<T> {
  new (...given: never[]): T;
  /** Keeps several pools: the key, an object or the first argument of `getFromPool`, says which. */
  GetPoolId?(key: unknown): PoolId;
  PoolLimit?: number;
}

/** Keeps objects that are out of use, so that views which come and go often need not be built again. */
export class Pool {
  private readonly _pool = new Map<PoolId, Pooled[]>();
  private readonly classIds = new WeakMap<object, number>();
  private lastClassId = 0;

  putInPool(object: object): void {
    const pooled = object as Pooled;
    const poolClass = object.constructor as PooledClass<object>;
    const id = this.getPoolId(poolClass, object);
    let list = this._pool.get(id);
    if (!list) {
      list = [];
      this._pool.set(id, list);
    }
    pooled.unuse?.();
    // Put in twice, it would be given to two owners.
    if (list.length < (poolClass.PoolLimit ?? Infinity) && !list.includes(pooled)) list.push(pooled);
  }

  getPoolId<T>(poolClass: PooledClass<T>, key?: unknown): PoolId {
    if (poolClass.GetPoolId) return poolClass.GetPoolId(key);
    let id = this.classIds.get(poolClass);
    if (id === undefined) {
      id = ++this.lastClassId;
      this.classIds.set(poolClass, id);
    }
    return id;
  }

  hasObject<T>(poolClass: PooledClass<T>, key?: unknown): boolean {
    return !!this._pool.get(this.getPoolId(poolClass, key))?.length;
  }

  getFromPool<T>(poolClass: PooledClass<T>, ...given: unknown[]): T | undefined {
    const object = this._pool.get(this.getPoolId(poolClass, given[0]))?.pop();
    if (!object) return undefined;
    object.reuse?.(...given);
    object.stopListeners = false;
    hooks.reused(object);
    return object as T;
  }

  /** Ends the life of all that waits here. */
  drainAllPools(): void {
    const lists = [...this._pool.values()];
    this._pool.clear();
    for (const object of lists.flat()) {
      if (object instanceof Node) Node.PerformRecursive(object, (node) => node.cleanup());
    }
  }
}

export const pool = new Pool();
