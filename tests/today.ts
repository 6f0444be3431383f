/**
 * `TODAY=2028-02-29 npx vitest run --project browser`: whole-game tests live on another day, from noon on. The weekday
 * decides which races run and which offers open their windows. `TZ` has to name the zone of a change of the clocks.
 */
const { TODAY } = process.env;

export const aheadMs = TODAY ? Date.parse(`${TODAY}T12:00`) - Date.now() : 0;

/** Also runs in pages. Timers and animations keep their pace, and a test may still set a `Date.now` of its own. */
export function moveClock(ms: number): void {
  const MachineDate = Date;
  const { now } = MachineDate;
  MachineDate.now = () => now() + ms;
  globalThis.Date = new Proxy(MachineDate, {
    construct: (target, args, subclass) =>
      Reflect.construct(target, args.length ? args : [target.now()], subclass),
  });
}

if (aheadMs) moveClock(aheadMs);
