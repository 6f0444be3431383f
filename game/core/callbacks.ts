import { director } from '#engine';
import { once } from '../../common/callbacks';
import { vandrel } from '../vandrel';
import { throwAsync } from './errors';

export { accumulate, once, timeredThrottle, wait, waitNoMore } from '../../common/callbacks';

// biome-ignore lint/suspicious/noExplicitAny: wraps functions of every shape and gives the same shape back
type AnyFunction = (...args: any[]) => any;

export function EMPTY_FUNCTION(): void {}

/** For calls into code of many owners: one that fails is reported, and whoever comes after it still has a turn. */
export function attempt<T>(call: () => T): T | undefined {
  try {
    return call();
  } catch (error) {
    throwAsync(error, error);
    return undefined;
  }
}

/** A step that fails at once is reported and counts as done: whatever waits for it would stand still for good. */
export function attemptStep(step: (next: () => void) => void, next: () => void): void {
  const goOn = once(next);
  try {
    step(goOn);
  } catch (error) {
    throwAsync(error, error);
    goOn();
  }
}

/** Runs at once, then drops every call until `ms` have passed. */
export function throttle<F extends AnyFunction>(ms: number, callback: F): (...args: Parameters<F>) => void {
  let isClosed = false;
  return function (this: unknown, ...args) {
    if (isClosed) return;
    isClosed = true;
    setTimeout(() => {
      isClosed = false;
    }, ms);
    callback.apply(this, args);
  };
}

type WithSuper = { _super?: AnyFunction };

/** Replaces a method while `this._super` still reaches the former one. */
export function extendFunc<F extends AnyFunction>(previous: AnyFunction | undefined, method: F): F {
  return function (this: WithSuper, ...args: Parameters<F>): ReturnType<F> {
    const outer = this._super;
    this._super = previous;
    try {
      return method.apply(this, args);
    } finally {
      this._super = outer;
    }
  } as F;
}

/** Hands out tickets; the call-back runs when all of them are back, never before the caller's step has ended. */
export function waiter(callback: () => void): () => () => void {
  let open = 0;
  let pending: (() => void) | undefined = callback;
  function take(): () => void {
    open++;
    return once(() => {
      if (--open > 0) return;
      const done = pending;
      pending = undefined;
      done?.();
    });
  }
  const own = take();
  setTimeout(own, 0);
  return take;
}

export function whenGameActive(callback: () => void): void {
  if (director.isPaused()) vandrel.timeouts.setTimeout(callback, 0);
  else callback();
}

export function whenGameActiveListener<F extends AnyFunction>(callback: F): (...args: Parameters<F>) => void {
  return function (this: unknown, ...args) {
    whenGameActive(() => callback.apply(this, args));
  };
}

export function callFunc(callback?: (() => void) | null): void {
  callback?.();
}

export interface FakePromise {
  (...args: unknown[]): FakePromise;
  then(...args: unknown[]): FakePromise;
  catch(...args: unknown[]): FakePromise;
}

/** Takes call-backs like a promise and never runs one. */
export function fakePromise(): FakePromise {
  const promise = (() => promise) as FakePromise;
  // biome-ignore lint/suspicious/noThenProperty: stands in for a promise that never settles
  promise.then = () => promise;
  promise.catch = () => promise;
  return promise;
}
