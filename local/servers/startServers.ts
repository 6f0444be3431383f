import { createServer, type IncomingMessage, type Server, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { setTimeout as pause } from 'node:timers/promises';
import sharp from 'sharp';
import type { Faults } from './Faults';
import { type MakersOptions, MakersServers } from './MakersServers';
import { meetFault } from './meetFault';
import { SILENT_PATH } from './network';

export interface ListenOptions {
  /** 0, the default, lets the system choose. */
  port?: number;
  /** Other devices may connect; else only this machine. */
  isOpenToNetwork?: boolean;
}

export type ServersOptions = MakersOptions & ListenOptions;

export interface RunningServers {
  /** Without a slash at its end: the base for every server address of the page. */
  url: string;
  port: number;
  makers: MakersServers;
  faults: Faults;
  close(): Promise<void>;
}

const LONGEST_SILENCE_MS = 20_000;
const LARGEST_BODY = 10_000_000;

/** All servers of the maker that the page talks to, behind one address. */
export async function startServers(options: ServersOptions = {}): Promise<RunningServers> {
  const makers = new MakersServers(options);
  const server = createServer((request, response) => {
    respond(makers, request, response).catch((error) => {
      console.error('[servers]', error);
      response.destroy();
    });
  });
  const port = await listen(server, options).catch((error) => {
    makers.close();
    throw error;
  });
  makers.url = `http://127.0.0.1:${port}`;
  return {
    url: makers.url,
    port,
    makers,
    faults: makers.faults,
    async close() {
      const isClosed = new Promise((resolve) => server.close(resolve));
      server.closeAllConnections();
      await isClosed;
      makers.close();
    },
  };
}

/** Gives the port. */
export function listen(server: Server, { port = 0, isOpenToNetwork }: ListenOptions): Promise<number> {
  return new Promise((resolve, reject) => {
    server.once('error', reject);
    server.listen(port, isOpenToNetwork ? '0.0.0.0' : '127.0.0.1', () =>
      resolve((server.address() as AddressInfo).port),
    );
  });
}

async function respond(
  makers: MakersServers,
  request: IncomingMessage,
  response: ServerResponse,
): Promise<void> {
  allowOtherOrigins(request, response);
  const { method = 'GET', url: path = '/' } = request;
  if (path === SILENT_PATH) {
    // The page has given up by then. A browser opens few connections to one address, and none would be left afterwards.
    await pause(LONGEST_SILENCE_MS, undefined, { ref: false });
    response.destroy();
    return;
  }
  if (method === 'OPTIONS') {
    response.writeHead(204).end();
    return;
  }
  const body = await readBody(request);
  const fault = makers.faults.take(path);
  if (fault?.kind === 'stall') {
    await pause(fault.ms, undefined, { ref: false });
    // The sender has given up and may have sent newer data since: an old request must not undo it.
    if (response.destroyed) return;
  }
  const sender = request.socket.remoteAddress;
  const reply = meetFault(makers, { method, path, body, sender }, fault);
  if (!reply) {
    response.destroy();
    return;
  }
  const { type = 'application/json', text, status } = reply;
  if (type === 'image/svg+xml') {
    // Others send photos. A browser lays out each drawing as a page: the faces of one table hold a slow phone up.
    const photo = await sharp(Buffer.from(text)).png().toBuffer();
    response.writeHead(status, { 'Content-Type': 'image/png' }).end(photo);
  } else response.writeHead(status, { 'Content-Type': `${type}; charset=utf-8` }).end(text);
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
