import { readFile } from 'node:fs/promises';
import { createServer, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { extname, join, normalize } from 'node:path';
import { type BuildContext, context } from 'esbuild';
import type { PhoneSettings } from '../local/host/methods';
import { buildHostScript } from '../local/host/script';
import { type RunningServers, startServers } from '../local/servers/startServers';
import { localDeployment } from '../page/deployments/local';
import { renderPage } from '../page/html';
import { ContentError, packContent } from './packer';
import { drawIcon, readPageFiles } from './pageFiles';
import { dist } from './paths';
import { SCRIPTS, type ScriptName, scriptOptions } from './scripts';

const TYPES: Record<string, string> = {
  '.js': 'text/javascript; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.webp': 'image/webp',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.mp3': 'audio/mpeg',
  '.ttf': 'font/ttf',
  '.woff2': 'font/woff2',
  '.svg': 'image/svg+xml',
};

export interface GameServerOptions {
  port?: number;
  serversPort?: number;
  /** Where the players' progress is kept; in memory when absent. */
  file?: string;
  minify?: boolean;
  phone?: Partial<PhoneSettings>;
  /** Packs changed content whenever the page is opened. */
  watch?: boolean;
}

export interface GameServer {
  url: string;
  servers: RunningServers;
  close(): Promise<void>;
}

/**
 * The game with all that it needs on one machine: its page, built anew when a source changed, a phone for the page to
 * run on, and the maker's servers.
 */
export async function startGameServer(options: GameServerOptions = {}): Promise<GameServer> {
  const servers = await startServers({ port: options.serversPort, file: options.file });
  await pack();
  const phone = await buildHostScript(options.phone);
  const builds = Object.fromEntries(
    await Promise.all(
      Object.entries(SCRIPTS).map(async ([name, entry]) => [
        `/${name}.js`,
        await context({ ...scriptOptions(entry, options.minify ?? false), write: false }),
      ]),
    ),
  ) as Record<string, BuildContext>;

  async function answer(path: string, response: ServerResponse): Promise<void> {
    const build = builds[path];
    if (build) send(response, TYPES['.js']!, await rebuild(build));
    else if (path === '/phone.js') send(response, TYPES['.js']!, phone);
    else if (path === '/favicon.ico') send(response, 'image/gif', await drawIcon());
    else if (path === '/') {
      if (options.watch) await pack();
      send(response, 'text/html; charset=utf-8', await readPage(servers.url));
    } else await sendFile(response, path);
  }

  const server = createServer((request, response) => {
    const { pathname } = new URL(request.url ?? '/', 'http://localhost');
    answer(pathname, response).catch((error: Error) => {
      response.writeHead(500, { 'content-type': 'text/plain; charset=utf-8' });
      response.end(error.message);
    });
  });
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject);
    server.listen(options.port ?? 0, resolve);
  });
  return {
    url: `http://localhost:${(server.address() as AddressInfo).port}/`,
    servers,
    async close() {
      server.close();
      server.closeAllConnections();
      await Promise.all(Object.values(builds).map((build) => build.dispose()));
      await servers.close();
    },
  };
}

/** What is sound is there after a problem; the rest is named where the developer looks. */
async function pack(): Promise<void> {
  try {
    await packContent();
  } catch (error) {
    if (!(error instanceof ContentError)) throw error;
    console.error(error.message);
  }
}

async function rebuild(build: BuildContext): Promise<string> {
  const { outputFiles } = await build.rebuild();
  return outputFiles![0]!.text;
}

async function readPage(servers: string): Promise<string> {
  return renderPage({
    ...(await readPageFiles()),
    deployment: localDeployment(servers),
    scripts: Object.fromEntries(Object.keys(SCRIPTS).map((name) => [name, `${name}.js`])) as Record<
      ScriptName,
      string
    >,
    head: '<script src="phone.js"></script>\n',
  });
}

async function sendFile(response: ServerResponse, path: string): Promise<void> {
  const file = join(dist, normalize(decodeURIComponent(path)));
  const content = file.startsWith(dist) ? await readFile(file).catch(() => undefined) : undefined;
  if (!content) {
    response.writeHead(404).end('not found');
    return;
  }
  // Packed files are named by their content.
  send(response, TYPES[extname(file)] ?? 'application/octet-stream', content, 'max-age=31536000, immutable');
}

function send(response: ServerResponse, type: string, body: string | Buffer, caching = 'no-cache'): void {
  response.writeHead(200, { 'content-type': type, 'cache-control': caching });
  response.end(body);
}
