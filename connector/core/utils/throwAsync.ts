import { connector } from '../connector';
import { SOURCES } from '../constants';
import { stringify } from './values';

export interface ReportMessage {
  group: string;
  message: string;
}

/** Raises an error that must not stop the caller: it reaches the page's "error" event on a later turn. */
export function throwAsync(message: unknown, error?: unknown): void {
  const text = decode(describe(message, error ?? new Error()));
  if (connector.info?.source === SOURCES.WECHAT) {
    window.onerror?.(text);
    return;
  }
  setTimeout(() => {
    throw new Error(text);
  }, 0);
}

/** Reports what the call throws, and goes on. */
export function attempt(call: () => void): void {
  try {
    call();
  } catch (error) {
    throwAsync(error, error);
  }
}

function describe(message: unknown, error: unknown): string {
  if (isReport(message)) return `REPORT: ${message.group.toUpperCase()} ${message.message}`;
  const { stack } = error as Error;
  return stack ? `${stringify(message)} ${JSON.stringify(stack)}` : stringify(message);
}

function isReport(message: unknown): message is ReportMessage {
  return typeof message === 'object' && message !== null && Boolean((message as ReportMessage).group);
}

function decode(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    console.error(`[connector] throwAsync decodeURIComponent - ${text}`);
    return text;
  }
}
