// biome-ignore lint/suspicious/noExplicitAny: wraps functions of every shape and gives the same shape back
type AnyFunction = (...args: any[]) => any;

interface Call<F extends AnyFunction> {
  self: unknown;
  args: Parameters<F>;
}

/** The first call runs; every later one does nothing. */
export function once<F extends AnyFunction>(
  callback?: F,
): (...args: Parameters<F>) => ReturnType<F> | undefined {
  let pending = callback;
  return function (this: unknown, ...args) {
    const first = pending;
    pending = undefined;
    return first?.apply(this, args);
  };
}

/** All calls within a window, counted from the first of them, become one at its end with the last arguments. */
export function accumulate<F extends AnyFunction>(ms: number, callback: F): (...args: Parameters<F>) => void {
  let last: Call<F> | undefined;
  return function (this: unknown, ...args) {
    const isOpen = last !== undefined;
    last = { self: this, args };
    if (isOpen) return;
    setTimeout(() => {
      const call = last!;
      last = undefined;
      callback.apply(call.self, call.args);
    }, ms);
  };
}

/** The call-back, which runs after `ms` of wall-clock time at the latest, and once. */
export function waitNoMore<F extends AnyFunction>(
  ms: number,
  callback: F,
  timeoutValue?: Parameters<F>[0],
): (...args: Parameters<F>) => void {
  const run = once(callback as AnyFunction);
  const timer = setTimeout(() => {
    console.log(`waitNoMore timeout: ${ms}`);
    if (timeoutValue === undefined) run();
    else run(timeoutValue);
  }, ms);
  return function (this: unknown, ...args) {
    clearTimeout(timer);
    run.apply(this, args);
  };
}

/** A counter that runs the call-back at its `count`th call; with 0 it runs at once. */
export function wait(count: number, callback: () => void): (() => void) | undefined {
  if (count === 0) {
    callback();
    return undefined;
  }
  let left = count;
  return () => {
    if (--left === 0) callback();
  };
}

/** Runs at once, then at most once every `ms`; the last call of each window is never lost. */
export function timeredThrottle<F extends AnyFunction>(
  ms: number,
  callback: F,
): (...args: Parameters<F>) => void {
  let pending: Call<F> | undefined;
  let isCooling = false;
  function runPending() {
    if (isCooling || !pending) return;
    const { self, args } = pending;
    pending = undefined;
    isCooling = true;
    setTimeout(() => {
      isCooling = false;
      runPending();
    }, ms);
    callback.apply(self, args);
  }
  return function (this: unknown, ...args) {
    pending = { self: this, args };
    runPending();
  };
}
