import { join } from 'node:path';
import { Controls } from '../controls';
import type { Store } from '../Store';
import { Clock } from './Clock';
import { Faults } from './Faults';
import { FileStore } from './FileStore';
import { type Answer, matchRoute, NOT_FOUND, type Route, refuseLong, type Service, succeed } from './Service';
import { createServices, type Services } from './services';

export interface RawRequest {
  method: string;
  /** With its query. */
  path: string;
  body?: string;
  sender?: string;
}

export interface MakersOptions {
  /** Where each service keeps its file; in memory when absent. */
  folder?: string;
  /** The newest version of the app. */
  version?: string;
  /** Remote configuration files by path, as "quillery/config.json", in place of the built-in ones. */
  configuration?: Record<string, unknown>;
}

const PROJECT = /^\/quillery(-rest)?(?=\/)/;
const WIPED_AT = 'at';

/** What the maker's servers answer, without the network around them. */
export class MakersServers {
  readonly clock: Clock;
  readonly faults = new Faults();
  readonly services: Services;
  readonly controls: Controls;
  /** Where they listen; empty without a network. */
  url = '';
  private readonly stores = new Map<string, FileStore<unknown>>();
  private readonly routes: Route[];

  constructor(readonly options: MakersOptions = {}) {
    this.clock = new Clock(this.openStore('clock'));
    this.services = createServices(this);
    this.controls = new Controls(this.services, this.openStore('choices'));
    this.routes = listRoutes(Object.values(this.services));
  }

  /** By the machine's clock; 0 if never. */
  get wipedAt(): number {
    return this.openStore<number>('wipe').get(WIPED_AT) ?? 0;
  }

  /** One name is one file. */
  openStore<T>(name: string): Store<T> {
    const { folder } = this.options;
    if (!this.stores.has(name)) this.stores.set(name, new FileStore(folder && join(folder, `${name}.jsonl`)));
    return this.stores.get(name) as Store<T>;
  }

  answer(request: RawRequest): Answer {
    let answer: Answer;
    try {
      answer = this.findService(request)?.() ?? NOT_FOUND;
    } catch (error) {
      answer = { status: 400, body: String(error) };
    }
    this.services.network.controls.requests.add(`${answer.status} ${request.method} ${request.path}`);
    return answer;
  }

  /** Forgets every player, choice and fault, and sets the clock back. */
  wipe(): void {
    for (const store of this.stores.values()) store.clear();
    this.controls.clearJournals();
    this.faults.clear();
    this.openStore<number>('wipe').set(WIPED_AT, Date.now());
  }

  close(): void {
    for (const store of this.stores.values()) store.close();
  }

  /** The answer of a service to requests like this one; undefined when there is none. */
  findService({ method, path: address, body = '', sender }: RawRequest): (() => Answer) | undefined {
    const [whole = '', ...search] = address.split('?');
    // Configuration files have the project's name in their own path; services only stand under it.
    const file = method === 'GET' ? this.services.configuration.findFile(whole.slice(1)) : undefined;
    if (file !== undefined) return () => succeed(file);
    const path = whole.replace(PROJECT, '');
    const query = new URLSearchParams(search.join('?'));
    for (const route of this.routes) {
      const parts = matchRoute(route, method, path);
      if (parts)
        return () =>
          route.answer(parts, { path, query, body, sender, json: (longest) => parseRecord(body, longest) });
    }
    return undefined;
  }
}

function listRoutes(services: Service[]): Route[] {
  const routes = services.flatMap((service) => service.routes ?? []);
  const shapes = routes.map(({ pattern }) => pattern.replace(/:[^/]+/g, ':'));
  const twin = routes.find((_route, index) => shapes.indexOf(shapes[index]!) !== index);
  if (twin) throw new Error(`Two services answer ${twin.pattern}.`);
  const isOpenEnded = ({ pattern }: Route) => Number(pattern.endsWith('*'));
  return routes.sort((one, other) => isOpenEnded(one) - isOpenEnded(other));
}

function parseRecord<T>(body: string, longest?: number): T {
  refuseLong(body, longest);
  const record = JSON.parse(body);
  if (typeof record !== 'object' || record === null) throw new Error('A record was expected.');
  return record;
}
