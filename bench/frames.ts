import type { Page } from 'playwright-core';

const SLOW_DOWN = 4;

interface TraceEvent {
  name: string;
  ts: number;
  /** Microseconds that the thread itself has worked, however busy the machine is. */
  tdur?: number;
  args?: { data?: { type?: string } };
}

export function findPercentile(times: readonly number[], share: number): number {
  return [...times].sort((a, b) => a - b)[Math.ceil(share * times.length) - 1]!;
}

export async function slowDown(page: Page): Promise<void> {
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: SLOW_DOWN });
}

/** Milliseconds that a slow phone works on each frame of what `run` does, with the touches that came before it. */
export async function traceFrames(page: Page, run: () => Promise<unknown>): Promise<number[]> {
  const browser = page.context().browser()!;
  await browser.startTracing(page, { categories: ['devtools.timeline'] });
  await run();
  const { traceEvents } = JSON.parse(String(await browser.stopTracing())) as { traceEvents: TraceEvent[] };
  const times: number[] = [];
  let touches = 0;
  for (const { name, tdur = 0, args } of traceEvents.sort((a, b) => a.ts - b.ts)) {
    if (name === 'EventDispatch' && args?.data?.type?.startsWith('pointer')) touches += tdur;
    if (name !== 'FireAnimationFrame') continue;
    times.push((SLOW_DOWN * (tdur + touches)) / 1000);
    touches = 0;
  }
  return times;
}
