import { buildPage, type Outcome, Simulation } from './Simulation';

const MINUTES = 60;

/** An hour of two devices for each seed. A fault names its seed, which plays the same hour again. */
export function playInterrupted({
  from,
  to,
}: {
  from: number;
  to: number;
}): Pick<Outcome, 'kills' | 'faults'> {
  const script = buildPage();
  const kills: Record<string, number> = { conflict: 0, pull: 0, push: 0 };
  const faults: string[] = [];
  for (let seed = from; seed <= to; seed++) {
    const outcome = new Simulation(seed, script).run(MINUTES);
    faults.push(...outcome.faults.map((fault) => `seed ${seed}, ${fault}`));
    for (const [status, count] of Object.entries(outcome.kills)) kills[status] = (kills[status] ?? 0) + count;
  }
  return { kills, faults };
}
