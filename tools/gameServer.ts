import { readFile } from 'node:fs/promises';
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import { extname, join, normalize } from 'node:path';
import { promisify } from 'node:util';
import { brotliCompress, constants, gzip } from 'node:zlib';
import type { Manifest } from '../game/bundles/manifest';
import { buildHostScript } from '../local/host/script';
import type { PhoneSettings } from '../local/host/settings';
import { BadRequest, blameSender, LocalSite } from '../local/LocalSite';
import { type ListenOptions, listen, type RunningServers, startServers } from '../local/servers/startServers';
import { type PageParts, renderPage } from '../page/html';
import { ContentError, packContent } from './packer';
import { drawIcon, readPageFiles } from './pageFiles';
import { cache, dist, root } from './paths';
import { buildScripts, PORTAL_SCRIPTS, SCRIPTS, type ScriptName } from './scripts';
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
/** The app's scripts, or those that also hold what the maker's other games and the portals need. */
const EDITIONS = { app: SCRIPTS, portal: PORTAL_SCRIPTS };
type Edition = keyof typeof EDITIONS;
const SCRIPT_PATH = /^\/(?:(portal)\/)?(\w+)\.js$/;

/** Up to the first name with an ending: a file that draws several pictures stands before the picture's key. */
const SOURCE_PATH = /^\/content\/(.*?\.[^/]+)/;

const IS_TEXT = /^(text|application|image\/svg)/;

/** Best first. Browsers take Brotli only over HTTPS, and from their own machine. */
const ENCODINGS = {
  // The highest quality would take seconds over the game script.
  br: (body: string | Buffer) =>
    promisify(brotliCompress)(body, { params: { [constants.BROTLI_PARAM_QUALITY]: 9 } }),
  gzip: promisify(gzip),
};
const FOR_EVER = 'max-age=31536000, immutable';

export interface GameServerOptions extends ListenOptions {
  serversPort?: number;
  /** Where the servers keep their files; in memory when absent. */
  folder?: string;
  /** Switches the debug build on or off; absent, it stays as it was left. */
  isDebug?: boolean;
  /** As players get it: minified, and compressed on its way. */
  production?: boolean;
  phone?: Partial<PhoneSettings>;
  /** Packs and builds what has changed whenever the page is opened. */
  watch?: boolean;
  /** Served as it is, in place of packing and building. */
  built?: BuiltGame;
}

export interface BuiltGame {
  manifest: Manifest;
  scripts: Record<ScriptName, string>;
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

/** The game with all that it needs on one machine: its page, a phone for the page to run on, and the maker's servers. */
export async function startGameServer(options: GameServerOptions = {}): Promise<GameServer> {
  const { production, watch, folder, isOpenToNetwork, isDebug } = options;
  const servers = await startServers({ port: options.serversPort, folder, isOpenToNetwork });
  if (isDebug !== undefined) servers.makers.services.configuration.controls.debug.set(isDebug ? 'on' : 'off');
  const site = new LocalSite(servers, isOpenToNetwork);
  const buildTime = new Date().toISOString();
  let manifest = options.built?.manifest ?? (await pack(production));
  const buildPhone = () => buildHostScript(options.phone, production);
  let phone = await buildPhone();
  /** A release names its scripts by their content, and a returning player has them. */
  const stamp = production && !watch ? `?v=${Date.now()}` : '';
  const script = (body: string): Answer => ({
    type: TYPES['.js']!,
    body,
    caching: stamp ? FOR_EVER : undefined,
  });
  const editions = new Map<Edition, Promise<BuiltGame['scripts']>>();
  const buildEdition = (edition: Edition) => {
    const scripts = buildScripts(EDITIONS[edition], {
      minify: production,
      sourcemap: !production && !options.built,
      manifest,
    });
    editions.set(edition, scripts);
    return scripts;
  };
  if (options.built) editions.set('app', Promise.resolve(options.built.scripts));
  else await buildEdition('app');

  async function find(address: URL, request: IncomingMessage): Promise<Answer | undefined> {
    const path = address.pathname;
    site.refuseStrangers(request, address);
    if (path === '/') {
      if (watch) [manifest, phone] = await Promise.all([pack(production), buildPhone()]);
      const local = site.openPage(address, stamp);
      // The address may have chosen another.
      const edition = servers.makers.services.configuration.controls.scripts.get();
      if (watch || !editions.has(edition)) await buildEdition(edition);
      const toAddress = (name: string) => `${edition === 'app' ? '' : `${edition}/`}${name}.js${stamp}`;
      return {
        type: 'text/html; charset=utf-8',
        body: await readPage({ ...local, buildTime }, manifest, toAddress),
      };
    }
    if (path === '/phone.js') return script(phone);
    if (path === '/favicon.ico') return { type: 'image/gif', body: await drawIcon() };
    const [, edition = 'app', name = ''] = SCRIPT_PATH.exec(path) ?? [];
    const scripts = await editions.get(edition as Edition);
    if (scripts && Object.hasOwn(scripts, name)) return script(scripts[name as ScriptName]);
    return (await site.findPanel(path, request)) ?? (await readSource(path)) ?? readPacked(path);
  }

  /** No file that a player gets changes, so it is compressed once. */
  const compressed = new Map<string, Promise<Buffer>>();

  async function answer(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const address = readAddress(request);
    const found = await find(address, request);
    if (!found) {
      response.writeHead(404).end('not found');
      return;
    }
    const { type, caching = 'no-cache' } = found;
    let { body } = found;
    const encoding = production && IS_TEXT.test(type) ? findEncoding(request) : undefined;
    if (encoding) {
      // What is made for each request is known by its text.
      const key = encoding + (typeof body === 'string' ? body : address.pathname);
      if (!compressed.has(key)) compressed.set(key, ENCODINGS[encoding](body));
      body = await compressed.get(key)!;
      response.setHeader('content-encoding', encoding);
    }
    response.writeHead(200, { 'content-type': type, 'cache-control': caching });
    response.end(body);
  }

  const server = createServer((request, response) => {
    answer(request, response).catch((error: Error) => {
      response.writeHead(error instanceof BadRequest ? 400 : 500, {
        'content-type': 'text/plain; charset=utf-8',
      });
      response.end(error.message);
    });
  });
  async function close(): Promise<void> {
    server.close();
    server.closeAllConnections();
    await servers.close();
  }
  const port = await listen(server, options).catch(async (error) => {
    await close();
    throw error;
  });
  return { url: `http://localhost:${port}/`, servers, close };
}

function findEncoding({ headers }: IncomingMessage): keyof typeof ENCODINGS | undefined {
  const accepted = String(headers['accept-encoding']).split(/,\s*/);
  return (Object.keys(ENCODINGS) as (keyof typeof ENCODINGS)[]).find((name) => accepted.includes(name));
}

/** Behind the host's name, so that a path which begins with two slashes stays a path. */
function readAddress({ headers, url = '/' }: IncomingMessage): URL {
  return blameSender(() => new URL(`http://${headers.host ?? 'localhost'}${url}`));
}

/** Undefined for a path that leads out of the folder. */
async function readWithin(folder: string, path: string): Promise<Buffer | undefined> {
  const file = join(folder, normalize(blameSender(() => decodeURIComponent(path))));
  return file.startsWith(folder) ? readFile(file).catch(() => undefined) : undefined;
}

/** What an artist or writer would edit: the tools of a debug build link to it. */
async function readSource(path: string): Promise<Answer | undefined> {
  const [, file] = SOURCE_PATH.exec(path) ?? [];
  const body = file && (await readWithin(`${root}content/`, file));
  return body ? { type: TYPES[extname(file)] ?? 'text/plain; charset=utf-8', body } : undefined;
}

async function readPacked(path: string): Promise<Answer | undefined> {
  const body = await readWithin(dist, path);
  // Packed files are named by their content.
  return body && { type: TYPES[extname(path)] ?? 'application/octet-stream', body, caching: FOR_EVER };
}

/** What is sound is there after a problem; the rest is named where the developer looks. */
async function pack(minify?: boolean): Promise<Manifest> {
  try {
    await packContent({ minify, namesSources: !minify });
  } catch (error) {
    if (!(error instanceof ContentError)) throw error;
    console.error(error.message);
  }
  return JSON.parse(await readFile(`${cache}manifest.json`, 'utf8')) as Manifest;
}

async function readPage(
  local: Pick<PageParts, 'deployment' | 'head' | 'buildTime'>,
  manifest: Manifest,
  toAddress: (script: string) => string,
): Promise<string> {
  return renderPage({
    ...(await readPageFiles()),
    startFiles: listStartFiles(manifest),
    ...local,
    scripts: Object.fromEntries(Object.keys(SCRIPTS).map((name) => [name, toAddress(name)])) as Record<
      ScriptName,
      string
    >,
  });
}
