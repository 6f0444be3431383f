import { readFile } from 'node:fs/promises';
import type { IncomingHttpHeaders, IncomingMessage } from 'node:http';
import { json } from 'node:stream/consumers';
import { localDeployment } from '../page/deployments/local';
import type { PageParts } from '../page/html';
import { root } from '../tools/paths';
import { buildScript } from '../tools/scripts';
import type { ControlGroup, ControlInput } from './controls';
import type { RunningServers } from './servers/startServers';
import { setUpServers } from './setUpServers';

/** What the panel knows of the servers. */
export interface ServersState {
  groups: ControlGroup[];
  clockAheadMs: number;
}

export interface ControlUse {
  id: string;
  input: ControlInput;
}

/** The sender's fault, told to them with status 400. */
export class BadRequest extends Error {}

const OWN_NAMES = ['localhost', '127.0.0.1'];

const PANEL_FILES = new Map([
  ['/panel', { type: 'text/html; charset=utf-8', file: 'panel.html' }],
  ['/panel.css', { type: 'text/css; charset=utf-8', file: 'panel.css' }],
]);

/** What a developer's web server adds to the game's own files: the options of the address, and the panel. */
export class LocalSite {
  constructor(
    private readonly servers: RunningServers,
    private readonly isOpenToNetwork = false,
  ) {}

  /** The browser lets every site that is open in it send requests here: another's may look, but change nothing. */
  refuseStrangers({ method, headers }: IncomingMessage, address: URL): void {
    const isHarmless = method === 'GET' && !(address.pathname === '/' && address.search);
    if (!isHarmless && this.isFromElsewhere(headers, address)) {
      throw new BadRequest('Another site has asked for this. Enter the address yourself.');
    }
  }

  private isFromElsewhere(headers: IncomingHttpHeaders, { hostname }: URL): boolean {
    const site = headers['sec-fetch-site'];
    // "none" is an address that somebody has entered.
    if (site) return site !== 'same-origin' && site !== 'none';
    // Under a name that is not this machine's own, browsers tell no more than this, and a page may keep it back.
    if (!this.isOpenToNetwork && !OWN_NAMES.includes(hostname)) return true;
    const sender = headers.origin ?? headers.referer;
    return sender !== undefined && !(URL.canParse(sender) && new URL(sender).host === headers.host);
  }

  /** Does what the page's address asks of the servers, and gives what the page needs to do the rest. */
  openPage(address: URL, scriptStamp = ''): Pick<PageParts, 'deployment' | 'head'> {
    const { makers, port } = this.servers;
    const start = blameSender(() => setUpServers(makers, address.searchParams));
    // "<" could end the script element early.
    const text = JSON.stringify(start).replace(/</g, '\\u003c');
    // A real phone reaches the servers under the name by which it found the page.
    const host = address.hostname === 'localhost' ? '127.0.0.1' : address.hostname;
    const isDebug = makers.services.configuration.controls.debug.get() === 'on';
    return {
      deployment: { ...localDeployment(`http://${host}:${port}`), isDebug },
      head: `<script>var phoneStart = ${text};</script>\n<script src="phone.js${scriptStamp}"></script>\n`,
    };
  }

  async findPanel(
    path: string,
    request: IncomingMessage,
  ): Promise<{ type: string; body: string } | undefined> {
    const known = PANEL_FILES.get(path);
    if (known) return { type: known.type, body: await readFile(`${root}local/panel/${known.file}`, 'utf8') };
    if (path === '/panel.js') {
      return { type: 'text/javascript; charset=utf-8', body: await buildScript('local/panel/page.ts') };
    }
    if (path !== '/panel/servers') return undefined;
    const { controls, clock } = this.servers.makers;
    if (request.method === 'POST') {
      const use = (await json(request)) as ControlUse;
      blameSender(() => controls.use(use.id, use.input));
    }
    const state: ServersState = { groups: controls.describe(), clockAheadMs: clock.aheadMs };
    return { type: 'application/json; charset=utf-8', body: JSON.stringify(state) };
  }
}

export function blameSender<T>(work: () => T): T {
  try {
    return work();
  } catch (error) {
    throw new BadRequest((error as Error).message);
  }
}
