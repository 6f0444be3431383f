/** Whoever moves the clock tells all open pages here how far ahead it is. */
export const CLOCK_CHANNEL = 'local-clock';

let offsetMs = 0;

/** From now on `Date` is so far ahead of the machine. Timers and animations keep their pace. False if it was already. */
export function setPageClock(aheadMs: number): boolean {
  if (aheadMs <= offsetMs) return false;
  if (offsetMs === 0) replaceDate();
  offsetMs = aheadMs;
  return true;
}

function replaceDate(): void {
  const MachineDate = Date;
  const now = () => MachineDate.now() + offsetMs;
  globalThis.Date = new Proxy(MachineDate, {
    construct: (target, args, subclass) => Reflect.construct(target, args.length ? args : [now()], subclass),
    get: (target, name) => (name === 'now' ? now : Reflect.get(target, name)),
  });
}
