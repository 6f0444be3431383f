import { Node } from '#engine';
import { parseInterval, withoutFuture } from '../core/intervals';
import { isLocalhost } from '../core/page';
import { vandrel } from '../vandrel';
import { ErrorHandler } from './ErrorHandler';
import { RestClient } from './RestClient';

type Output = (...values: unknown[]) => void;

/** Copies the console into the server's log: for developers always, for a player while support asks for it. */
export class ConsoleStream {
  static readonly CONSOLE_STREAM_MAX_DURATION = parseInterval('3 day');

  /** Platform user ids. */
  static get DEBUG_USERS(): ReadonlySet<string> {
    return new Set(vandrel.config.debugUsers);
  }

  enabled = false;
  readonly permanent = ConsoleStream.DEBUG_USERS.has(connector.platform.getUserID() ?? '');
  baseConsoleLog?: Output;
  baseConsoleError?: Output;
  /** Sending may write to the console itself. */
  private isSending = false;

  constructor() {
    vandrel.config.sendLoadingTime = vandrel.config.debugMode;
    if (this.permanent || loadStartTime()) this.enable();
  }

  static sendMessages(title: string, ...lines: (string | undefined)[]): void {
    if (isLocalhost()) return;
    const report = ErrorHandler.formatMessage([title, ...lines.filter((line) => line !== undefined)]);
    RestClient.sendRaw('POST', vandrel.config.deployment + ErrorHandler.LOG_ERROR_URL, report);
  }

  static sendLoadingTime(text: string): void {
    if (!vandrel.config.sendLoadingTime) return;
    ConsoleStream.sendMessages('LOADING TIME', text);
    console.log(text);
  }

  /** Undefined when one of the values is a part of the page. */
  static serialize(values: readonly unknown[]): string | undefined {
    if (values.some((value) => globalThis.Node && value instanceof globalThis.Node)) return undefined;
    return values.map(toText).join('\n');
  }

  /** A JSON replacer for one value, which may hold itself or nodes of the scene. */
  static serializer(): (this: unknown, key: string, value: unknown) => unknown {
    const holders: unknown[] = [];
    const keys: string[] = [];
    return function (key, value) {
      if (value instanceof Node) return `[Node ${value.instanceId}]`;
      // Its JSON form would be "{}".
      if (value instanceof Error) return value.stack ?? String(value);
      if (typeof value !== 'object' || value === null) return value;
      holders.length = keys.length = holders.indexOf(this) + 1;
      const depth = holders.indexOf(value);
      if (depth >= 0) return `[Circular ${['~', ...keys.slice(1, depth + 1)].join('.')}]`;
      holders.push(value);
      keys.push(key);
      return value;
    };
  }

  /** The three days count from the first call since the last `disable`. */
  enable(onExpiry?: () => void): void {
    const start = withoutFuture(loadStartTime() || Date.now());
    vandrel.dataLoader.save(getKey(), start, { raw: true });
    if (this.permanent || start + ConsoleStream.CONSOLE_STREAM_MAX_DURATION > Date.now())
      this.overrideConsole();
    else onExpiry?.();
  }

  disable(): void {
    if (this.permanent) return;
    vandrel.dataLoader.remove(getKey());
    if (!this.enabled) return;
    this.enabled = false;
    console.log = this.baseConsoleLog!;
    console.error = this.baseConsoleError!;
    this.baseConsoleLog = this.baseConsoleError = undefined;
  }

  overrideConsole(): void {
    if (this.enabled) return;
    this.enabled = true;
    this.baseConsoleLog = console.log;
    this.baseConsoleError = console.error;
    console.log = this.redirect(console.log);
    console.error = this.redirect(console.error);
  }

  private redirect(print: Output): Output {
    return (...values) => {
      if (!this.isSending) this.send(values);
      print.apply(console, values);
    };
  }

  private send(values: unknown[]): void {
    const text = ConsoleStream.serialize(values);
    if (!text) return;
    this.isSending = true;
    try {
      ConsoleStream.sendMessages('CONSOLE OUTPUT REDIRECT', text);
      this.baseConsoleLog?.call(console, 'sended console message');
    } finally {
      this.isSending = false;
    }
  }
}

function getKey(): string {
  return vandrel.DataLoader.TYPES.CONSOLE_STREAM_START_TIME;
}

/** NaN when there is none. */
function loadStartTime(): number {
  return Number(vandrel.dataLoader.load(getKey(), { raw: true }));
}

/** A line for the console must never fail its caller. */
function toText(value: unknown): string {
  if (typeof value === 'string') return value;
  try {
    return String(JSON.stringify(value, ConsoleStream.serializer()));
  } catch {
    return `[${typeof value}]`;
  }
}
