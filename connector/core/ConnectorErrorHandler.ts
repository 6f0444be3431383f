/*
 * Listens for the page's uncaught errors, drops those that match known foreign scripts or say
 * nothing useful, and passes the rest on as an event of the window. The time of the last mark is
 * the only state: it decides whether an error is marked and counted in the metrics.
 */
import { EVENTS } from '../metrics/events';
import { connector } from './connector';
import { SOURCES } from './constants';
import { FOREIGN_SCRIPTS } from './settings';
import { parseInterval } from './utils/values';

const STACK_FRAMES = 30;

/** Portals whose own scripts fail without saying where: nothing could be learned from such a report. */
const MUTED_SCRIPT_ERROR_SOURCES: readonly string[] = [
  SOURCES.GDCOM,
  SOURCES.COOLMATHGAMES,
  SOURCES.MSSTART,
  SOURCES.KONGREGATE,
  SOURCES.OK,
  SOURCES.DRAUGIEM,
  SOURCES.SAMSUNG,
  SOURCES.ADDICTINGGAMES,
];

/** Hands every uncaught error of the page to the game as "connector:globalError", and marks at most one an hour. */
export const ConnectorErrorHandler = {
  /** Milliseconds since the epoch. */
  lastSend: 0,
  SEND_INTERVAL: '1 hour',
  IGNORED_ERRORS: [
    ...FOREIGN_SCRIPTS,
    'safari-extension://',
    'eval (eval at  anonymous  (eval at buildCode (:606:31))',
  ] as readonly string[],
  MUTED_SCRIPT_ERROR_SOURCES,

  install(): void {
    window.addEventListener('error', (event) => ConnectorErrorHandler.onError(event));
    // Engines built on V8 keep only ten frames unless told otherwise.
    (Error as { stackTraceLimit?: number }).stackTraceLimit = STACK_FRAMES;
  },

  onError(event: ErrorEvent): void {
    // An ignored error does not use up the hour's mark either.
    if (ConnectorErrorHandler.needIgnore(event)) return;
    const needSend = ConnectorErrorHandler.needSend();
    // The time is noted before the game's listeners run, so an error that one of them throws is
    // not marked again.
    if (needSend) ConnectorErrorHandler.send();
    const detail = { needSend, originalEvent: event };
    window.dispatchEvent(new CustomEvent('connector:globalError', { detail }));
  },

  needSend(): boolean {
    const { lastSend, SEND_INTERVAL } = ConnectorErrorHandler;
    // With `lastSend` at 0 the first error is due; one exactly an hour after the last is not yet.
    return lastSend + parseInterval(SEND_INTERVAL) < Date.now();
  },

  send(): void {
    ConnectorErrorHandler.lastSend = Date.now();
    connector._metrics?.logEvent(EVENTS.STATS.ERROR_AMOUNT);
  },

  needIgnore({ message, lineno, colno, error, filename }: ErrorEvent): boolean {
    // Scripts may throw a plain string, which has no message or stack; the parts that are missing
    // are left out.
    const text = [
      message,
      `Line: ${lineno}`,
      `Column: ${colno}`,
      typeof error === 'string' ? error : undefined,
      error?.message,
      error?.stack,
      filename,
    ]
      .filter(Boolean)
      .join(' - ');
    const source = connector.info?.source;
    if (ConnectorErrorHandler.IGNORED_ERRORS.some((ignored) => text.includes(ignored))) return true;
    // Zero for both line and column is what browsers give when they hide the details of a script
    // from another origin.
    if (lineno === 0 && colno === 0 && MUTED_SCRIPT_ERROR_SOURCES.includes(source)) return true;
    return lineno === 1 && source === SOURCES.SAMSUNG && text.includes('missing ) after argument list');
  },
};
