// biome-ignore lint/suspicious/noExplicitAny: wraps functions of every shape and gives the same shape back
type AnyFunction = (...args: any[]) => any;

export { accumulate, once, timeredThrottle, wait, waitNoMore } from '../../../common/callbacks';

/** Runs once it has been quiet for `ms`, with the last call's arguments. */
export function postpone<F extends AnyFunction>(ms: number, callback: F): (...args: Parameters<F>) => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  return function (this: unknown, ...args) {
    clearTimeout(timer);
    timer = setTimeout(() => callback.apply(this, args), ms);
  };
}
