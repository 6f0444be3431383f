import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { setTimeout as pause } from 'node:timers/promises';
import { builtInConfig } from '../../connector/core/start/builtInConfig';
import abTests from '../../content/bundles/abtest/abtest_json.json';
import { Faults } from './Faults';
import { type Answer, type MakersOptions, MakersServers } from './MakersServers';

export interface ServersOptions extends MakersOptions {
  /** 0, the default, lets the system choose. */
  port?: number;
}

export interface RunningServers {
  /** Without a slash at its end: the base for every server address of the page. */
  url: string;
  port: number;
  makers: MakersServers;
  faults: Faults;
  close(): Promise<void>;
}

const LARGEST_BODY = 10_000_000;
/** The tables that the app brings itself. Without an answer it would wait for them for up to 15 seconds at each start. */
const CONFIGURATION = { 'quillery/config.json': builtInConfig, 'common/abtest.json': abTests };

/** All servers of the maker that the page talks to, behind one address. */
export async function startServers({ port = 0, ...options }: ServersOptions = {}): Promise<RunningServers> {
  const makers = new MakersServers({
    ...options,
    configuration: { ...CONFIGURATION, ...options.configuration },
  });
  const faults = new Faults();
  const server = createServer((request, response) => {
    respond(makers, faults, request, response).catch((error) => {
      console.error('[servers]', error);
      response.destroy();
    });
  });
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject);
    server.listen(port, '127.0.0.1', resolve);
  });
  const address = server.address() as AddressInfo;
  return {
    url: `http://127.0.0.1:${address.port}`,
    port: address.port,
    makers,
    faults,
    async close() {
      const isClosed = new Promise((resolve) => server.close(resolve));
      server.closeAllConnections();
      await isClosed;
      makers.close();
    },
  };
}

async function respond(
  makers: MakersServers,
  faults: Faults,
  request: IncomingMessage,
  response: ServerResponse,
): Promise<void> {
  allowOtherOrigins(request, response);
  const { method = 'GET', url: path = '/' } = request;
  if (method === 'OPTIONS') {
    response.writeHead(204).end();
    return;
  }
  const body = await readBody(request);
  const fault = faults.take(path);
  switch (fault?.kind) {
    case 'fail':
      response.writeHead(fault.status).end(fault.body);
      return;
    case 'lie':
      response.writeHead(200).end(fault.body);
      return;
    case 'cut':
      if (fault.done) makers.answer({ method, path, body });
      response.destroy();
      return;
    case 'stall':
      await pause(fault.ms, undefined, { ref: false });
      // The sender has given up and may have sent newer data since: an old request must not undo it.
      if (response.destroyed) return;
  }
  send(response, makers.answer({ method, path, body }));
}

function send(response: ServerResponse, { status, body }: Answer): void {
  response.writeHead(status, { 'Content-Type': 'application/json; charset=utf-8' });
  response.end(body === undefined ? undefined : JSON.stringify(body));
}

/** The page comes from another port. */
function allowOtherOrigins(request: IncomingMessage, response: ServerResponse): void {
  response.setHeader('Access-Control-Allow-Origin', '*');
  response.setHeader('Access-Control-Allow-Methods', 'GET, POST, DELETE');
  response.setHeader(
    'Access-Control-Allow-Headers',
    request.headers['access-control-request-headers'] ?? 'content-type',
  );
  response.setHeader('Access-Control-Max-Age', '600');
}

async function readBody(request: IncomingMessage): Promise<string> {
  const parts: Buffer[] = [];
  let size = 0;
  for await (const part of request) {
    parts.push(part);
    size += part.length;
    if (size > LARGEST_BODY) throw new Error('The request is too large.');
  }
  return Buffer.concat(parts).toString('utf8');
}
