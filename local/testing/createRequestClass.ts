/*
 * Builds a request class bound to one set of servers, for code that expects `XMLHttpRequest`.
 * `open` keeps the method and the path, `send` settles how the request will go from the network,
 * the fault waiting for that path and the time limit, and one timer then carries it out. Every
 * outcome goes through `end`, so listeners run after `send` has returned.
 */
import type { Network } from '../host/Handset';
import type { MakersServers } from '../servers/MakersServers';
import { meetFault } from '../servers/meetFault';

const HOST = /^https?:\/\/[^/]+/;
/** Of a request without a limit of its own. */
const BROWSER_PATIENCE_MS = 300_000;

/**
 * An `XMLHttpRequest` that reaches these servers and their faults without a network, whatever host an address names.
 * It answers through `setTimeout`, so a fake clock must be run.
 */
export function createRequestClass(
  servers: MakersServers,
  getNetwork = (): Network => 'online',
): typeof XMLHttpRequest {
  class Request {
    status = 0;
    readyState = 0;
    responseText = '';
    timeout = 0;
    onreadystatechange?: () => void;
    onload?: () => void;
    onerror?: () => void;
    ontimeout?: () => void;
    private target = { method: 'GET', path: '/' };
    private timer?: ReturnType<typeof setTimeout>;

    open(method: string, address: string): void {
      // Routes and faults are looked up by path, so the scheme and host are cut off; the query
      // stays.
      this.target = { method, path: address.replace(HOST, '') };
    }

    setRequestHeader(): void {}

    send(body?: string): void {
      const network = getNetwork();
      if (network === 'offline') {
        this.after(0, () => this.end('onerror'));
        return;
      }
      // As in a browser, a `timeout` of 0 means no limit, and such a request ends in `onerror`
      // after the long wait.
      if (network === 'no answer') {
        this.after(this.timeout || BROWSER_PATIENCE_MS, () =>
          this.end(this.timeout ? 'ontimeout' : 'onerror'),
        );
        return;
      }
      // The fault is taken at sending, not at answering. With a stall of 5000 ms and a limit of
      // 5000 ms the request times out, and `meetFault` is not called.
      const fault = servers.faults.take(this.target.path);
      const waitMs = fault?.kind === 'stall' ? fault.ms : 0;
      if (this.timeout && waitMs >= this.timeout) {
        this.after(this.timeout, () => this.end('ontimeout'));
        return;
      }
      this.after(waitMs, () => {
        const { method, path } = this.target;
        // A fault may stand in for an answer, so a route is demanded just where there is none.
        if (!fault && !servers.findService(this.target))
          throw new Error(`No service answers ${method} ${path}: add its route in local/servers/.`);
        const reply = meetFault(servers, { ...this.target, body: body ?? '' }, fault);
        this.status = reply?.status ?? 0;
        this.responseText = reply?.text ?? '';
        // Status and text must be set before this, since the listeners read them.
        this.end(reply ? 'onload' : 'onerror');
      });
    }

    abort(): void {
      clearTimeout(this.timer);
    }

    private after(ms: number, step: () => void): void {
      this.timer = setTimeout(step, ms);
    }

    private end(listener: 'onload' | 'onerror' | 'ontimeout'): void {
      this.readyState = 4;
      this.onreadystatechange?.();
      this[listener]?.();
    }
  }
  return Request as unknown as typeof XMLHttpRequest;
}
