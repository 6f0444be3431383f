import { readFile } from 'node:fs/promises';
import { createServer, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { extname, join, normalize } from 'node:path';
import { promisify } from 'node:util';
import { gzip } from 'node:zlib';
import { context } from 'esbuild';
import type { Manifest } from '../game/bundles/manifest';
import type { PhoneSettings } from '../local/host/methods';
import { buildHostScript } from '../local/host/script';
import { type RunningServers, startServers } from '../local/servers/startServers';
import { localDeployment } from '../page/deployments/local';
import { renderPage } from '../page/html';
import { ContentError, packContent } from './packer';
import { drawIcon, readPageFiles } from './pageFiles';
import { cache, dist } from './paths';
import { SCRIPTS, type ScriptName, scriptOptions } from './scripts';
import { listStartFiles } from './startFiles';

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
const IS_TEXT = /^(text|application|image\/svg)/;

const compress = promisify(gzip);

export interface GameServerOptions {
  port?: number;
  serversPort?: number;
  /** Where the players' progress is kept; in memory when absent. */
  file?: string;
  /** As players get it: minified, and compressed on its way. */
  production?: boolean;
  phone?: Partial<PhoneSettings>;
  /** Packs and builds what has changed whenever the page is opened. */
  watch?: boolean;
}

export interface GameServer {
  url: string;
  servers: RunningServers;
  close(): Promise<void>;
}

interface Answer {
  type: string;
  body: string | Buffer;
  caching?: string;
}

interface Build {
  read(): Promise<string>;
  dispose(): Promise<void>;
}

/** The game with all that it needs on one machine: its page, a phone for the page to run on, and the maker's servers. */
export async function startGameServer(options: GameServerOptions = {}): Promise<GameServer> {
  const { production, watch } = options;
  const servers = await startServers({ port: options.serversPort, file: options.file });
  let manifest = await pack(production);
  const phone = await buildHostScript(options.phone);
  const builds: Record<string, Build> = {};
  for (const name of Object.keys(SCRIPTS) as ScriptName[]) {
    builds[`/${name}.js`] = await createBuild(name, options);
  }

  async function find(path: string): Promise<Answer | undefined> {
    if (path === '/') {
      if (watch) manifest = await pack(production);
      return { type: 'text/html; charset=utf-8', body: await readPage(servers.url, manifest) };
    }
    if (path === '/phone.js') return { type: TYPES['.js']!, body: phone };
    if (path === '/favicon.ico') return { type: 'image/gif', body: await drawIcon() };
    if (builds[path]) return { type: TYPES['.js']!, body: await builds[path].read() };
    return readPacked(path);
  }

  /** Nothing that a player gets changes, so it is compressed once. */
  const compressed = new Map<string, Promise<Buffer>>();

  async function answer(path: string, response: ServerResponse): Promise<void> {
    const found = await find(path);
    if (!found) {
      response.writeHead(404).end('not found');
      return;
    }
    const { type, caching = 'no-cache' } = found;
    let { body } = found;
    const isCompressed = production && IS_TEXT.test(type);
    if (isCompressed) {
      if (!compressed.has(path)) compressed.set(path, compress(body));
      body = await compressed.get(path)!;
    }
    const encoding = isCompressed ? { 'content-encoding': 'gzip' } : {};
    response.writeHead(200, { 'content-type': type, 'cache-control': caching, ...encoding });
    response.end(body);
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

async function readPacked(path: string): Promise<Answer | undefined> {
  const file = join(dist, normalize(decodeURIComponent(path)));
  const body = file.startsWith(dist) ? await readFile(file).catch(() => undefined) : undefined;
  // Packed files are named by their content.
  const caching = 'max-age=31536000, immutable';
  return body && { type: TYPES[extname(file)] ?? 'application/octet-stream', body, caching };
}

/** What is sound is there after a problem; the rest is named where the developer looks. */
async function pack(minify?: boolean): Promise<Manifest> {
  try {
    await packContent({ minify });
  } catch (error) {
    if (!(error instanceof ContentError)) throw error;
    console.error(error.message);
  }
  return JSON.parse(await readFile(`${cache}manifest.json`, 'utf8')) as Manifest;
}

/** Gives a script as its sources are now, or as they were in the beginning. */
async function createBuild(name: ScriptName, { production, watch }: GameServerOptions): Promise<Build> {
  const build = await context({ ...scriptOptions(SCRIPTS[name], production ?? false), write: false });
  const read = async () => (await build.rebuild()).outputFiles![0]!.text;
  const first = watch ? undefined : await read();
  return { read: async () => first ?? read(), dispose: () => build.dispose() };
}

async function readPage(servers: string, manifest: Manifest): Promise<string> {
  return renderPage({
    ...(await readPageFiles()),
    startFiles: listStartFiles(manifest),
    deployment: localDeployment(servers),
    scripts: Object.fromEntries(Object.keys(SCRIPTS).map((name) => [name, `${name}.js`])) as Record<
      ScriptName,
      string
    >,
    head: '<script src="phone.js"></script>\n',
  });
}
