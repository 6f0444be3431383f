import type { Fault } from './Faults';
import type { MakersServers, RawRequest } from './MakersServers';

export interface Reply {
  status: number;
  text: string;
  /** JSON when absent. */
  type?: string;
}

/** What comes back over the network; undefined when the connection ends. Sitting out a stall is the caller's job. */
export function meetFault(makers: MakersServers, request: RawRequest, fault?: Fault): Reply | undefined {
  switch (fault?.kind) {
    case 'fail':
      return { status: fault.status, text: fault.body ?? '' };
    case 'lie':
      return { status: 200, text: fault.body };
    case 'cut':
      if (fault.done) makers.answer(request);
      return undefined;
  }
  const { status, body, html, svg } = makers.answer(request);
  if (html !== undefined) return { status, text: html, type: 'text/html' };
  if (svg !== undefined) return { status, text: svg, type: 'image/svg+xml' };
  return { status, text: body === undefined ? '' : JSON.stringify(body) };
}
