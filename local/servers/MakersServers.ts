import { FileStore } from './FileStore';
import { type Progress, ProgressServer, type Tables } from './ProgressServer';

export interface Request {
  method: string;
  /** With its query. */
  path: string;
  body: string;
}

export interface Answer {
  status: number;
  /** Sent as JSON; absent for an empty answer. */
  body?: unknown;
}

export interface MakersOptions {
  /** Where the players' progress is kept; in memory when absent. */
  file?: string;
  /** The country of every request's address. */
  countryCode?: string;
  /** The newest version of the app. */
  version?: string;
  /** Remote configuration files by path, as "quillery/config.json". */
  configuration?: Record<string, unknown>;
}

type Handler = (parts: string[], body: string) => Answer;

const ACCEPTED: Answer = { status: 200 };
const NOT_FOUND: Answer = { status: 404, body: 'not found' };
const KEPT_LINES = 1000;

/** What the maker's servers answer, without the network around them. */
export class MakersServers {
  /** The server log's lines and the metrics' batches, newest last. */
  readonly log: string[] = [];
  readonly batches: unknown[] = [];
  private readonly store: FileStore<Progress>;
  private readonly progress: ProgressServer;
  private readonly handlers: Record<string, Handler>;

  constructor(private readonly options: MakersOptions = {}) {
    this.store = new FileStore(options.file);
    this.progress = new ProgressServer(this.store);
    const { progress } = this;
    this.handlers = {
      'POST newsync': ([user, session], body) => succeed(progress.checkSession(user, session, parse(body))),
      'POST sync': ([user, session], body) => succeed(progress.save(user, session, parse(body))),
      'POST getprogress': ([user, other]) => succeed(progress.importProgress(user, other)),
      'POST log': (_parts, body) => this.keep(this.log, body),
      // What is known of the device and its advertising id: for the maker's statistics alone.
      'POST info': () => ACCEPTED,
      'POST users': () => ACCEPTED,
      'POST events': (_parts, body) => this.keep(this.batches, ...((parse(body).batches as []) ?? [])),
      'GET country': () => succeed({ countryCode: options.countryCode ?? 'US' }),
      'GET latestversion': () => this.answerVersion(),
      'GET version.json': () => this.answerVersion(),
    };
  }

  answer({ method, path, body }: Request): Answer {
    // Each service stands under the project's name; only the configuration files have it in their own path.
    const own = path.replace(/\?.*/, '').replace(/^\/quillery(-rest)?(?=\/(?!config\.json))/, '');
    const [route, ...parts] = own.split('/').filter(Boolean);
    try {
      const handler = this.handlers[`${method} ${route}`];
      if (handler) return handler(parts.map(decodeURIComponent), body);
      const file = method === 'GET' ? this.options.configuration?.[[route, ...parts].join('/')] : undefined;
      return file === undefined ? NOT_FOUND : succeed(file);
    } catch (error) {
      return { status: 400, body: String(error) };
    }
  }

  close(): void {
    this.store.close();
  }

  private answerVersion(): Answer {
    const { version } = this.options;
    return version ? succeed({ version }) : NOT_FOUND;
  }

  private keep<T>(list: T[], ...entries: T[]): Answer {
    list.push(...entries);
    list.splice(0, list.length - KEPT_LINES);
    return { status: 200 };
  }
}

function succeed(body: unknown): Answer {
  return { status: 200, body };
}

function parse(body: string): Tables {
  const record = JSON.parse(body);
  if (typeof record !== 'object' || record === null) throw new Error('A record was expected.');
  return record;
}
