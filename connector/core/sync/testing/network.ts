import type { Page } from './Device';
import type { Simulation } from './Simulation';

/** What stands between a page and its server sometimes answers by itself. */
const LIES = ['0', '<html>Please sign in to this network</html>', '{"error":5}'];
/** A save may be acknowledged by any other answer, a session check only by a record. */
const CHECK_LIES = [...LIES, 'null', '[]', '""'];
const HOST = /^https?:\/\/[^/]+/;
/** A server notices within this time that its caller has gone. */
const NOTICE_MS = 500;

/** The page's own request class, over a network that is slow, loses requests or answers, and lies. */
export function createRequestClass(simulation: Simulation, page: Page): unknown {
  const { clock, random } = simulation;
  return class {
    status = 0;
    responseText = '';
    timeout = 0;
    onload?: () => void;
    onerror?: () => void;
    ontimeout?: () => void;
    private path = '';
    private isOver = false;

    open(_method: string, address: string): void {
      this.path = address.replace(HOST, '');
    }

    setRequestHeader(): void {}

    send(body: string): void {
      if (!page.isAlive) return;
      clock.after(this.timeout, () => this.end(() => this.ontimeout?.()));
      const trouble = simulation.isRough ? random() : 1;
      const isSlow = trouble < 0.05;
      const travelMs = isSlow ? 2000 + random() * 15_000 : 20 + random() * 400;
      clock.after(travelMs, () => {
        const hasGone = this.isOver || !page.isAlive;
        if (hasGone && travelMs > NOTICE_MS) return;
        if (trouble > 0.05 && trouble < 0.1) return this.answer(0, '');
        if (trouble > 0.1 && trouble < 0.13) return this.answer(500, 'error');
        if (trouble > 0.13 && trouble < 0.18) {
          const lies = this.path.startsWith('/newsync') ? CHECK_LIES : LIES;
          return this.answer(200, lies[Math.floor(random() * lies.length)]!);
        }
        const { status, text } = simulation.serve(this.path, body);
        const isAnswerLost = trouble > 0.18 && trouble < 0.25;
        this.answer(isAnswerLost ? 0 : status, text);
      });
    }

    private answer(status: number, text: string): void {
      clock.after(20 + random() * 400, () =>
        this.end(() => {
          this.status = status;
          this.responseText = text;
          if (status) this.onload?.();
          else this.onerror?.();
        }),
      );
    }

    private end(report: () => void): void {
      if (this.isOver) return;
      this.isOver = true;
      if (page.isAlive) report();
    }
  };
}
