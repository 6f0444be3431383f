/*
 * Builds the steps from which the table of libraries is put together. Each builder returns a
 * function of `next` and `fail`, and nothing is started or looked up until that function is
 * called. Waiting is done by looking again and again with a pause between, since many libraries do
 * not tell when their globals appear.
 */
import type { Step } from '../../core/ConnectorActionPlayer';
import { connector } from '../../core/connector';
import { SdkManager } from '../../core/plugins/SdkManager';

const LOOK_INTERVAL_MS = 100;

export const WITHOUT_CROSS_ORIGIN = { crossorigin: false };

/** The configuration comes after the table of steps, so an address is read when its step runs. */
export function findAddress(script: string): string | undefined {
  return connector.config.sdkAddresses?.[script];
}

export function load(script: string, options?: { crossorigin: boolean }): Step {
  return (next, fail) => SdkManager.load(findAddress(script), options)(next, fail);
}

export function within(seconds: number, step: Step): Step {
  return SdkManager.timeout(seconds * 1000, step);
}

export function simple(action: () => unknown): Step {
  return (next) => {
    // An exception leaves through the caller, and `next` is not reached.
    action();
    next();
  };
}

export function awaiting(start: () => Promise<unknown>): Step {
  return (next, fail) => void start().then(next, fail);
}

export function unless(isNeedless: () => unknown, step: Step): Step {
  return (next, fail) => (isNeedless() ? next() : step(next, fail));
}

export function pause(ms: number): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, ms));
}

/** Whether one of so many looks has found it. */
export async function lookFor(looks: number, find: () => unknown): Promise<boolean> {
  // 100 looks take at least 10 seconds; the time that `find` itself needs comes on top.
  for (let look = 0; look < looks; look++) {
    if (await find()) return true;
    await pause(LOOK_INTERVAL_MS);
  }
  return false;
}

export function waitFor(looks: number, find: () => unknown): Step {
  return (next, fail) => void lookFor(looks, find).then((isFound) => (isFound ? next() : fail()), fail);
}
