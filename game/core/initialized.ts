import { vandrel } from '../vandrel';

let waiting: (() => void)[] = [];

/** Calls back at the end of start-up; at once when that is over. */
export function whenAllInitialized(callback: () => void): void {
  if (vandrel.allInitialized) callback();
  else waiting.push(callback);
}

export function afterAllLoadingFinish(): void {
  vandrel.allInitialized = true;
  vandrel.timeStart = Date.now();
  const callbacks = waiting;
  waiting = [];
  for (const callback of callbacks) callback();
}
