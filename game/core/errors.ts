import { stringify } from '../../common/values';

/**
 * Reports an error without stopping the caller: it is raised on a later turn, where the page's handler for uncaught
 * errors formats and reports it. A grouped report is `{ group, message }`.
 */
export function throwAsync(error: unknown, errorObject?: unknown): void {
  const text = decode(stringify(isGrouped(error) ? groupText(error) : error));
  const raised = errorObject instanceof Error ? errorObject : new Error(text);
  try {
    raised.message = text;
  } catch {
    // Some errors of the browser refuse a new message; their own says enough.
  }
  setTimeout(() => {
    // That platform tells nobody of an error that is thrown from a timer.
    if (globalThis.connector?.info?.source !== 'wechat') throw raised;
    window.onerror?.(text);
  }, 0);
}

interface GroupedError {
  group: string;
  message: string;
}

function isGrouped(error: unknown): error is GroupedError {
  return typeof error === 'object' && error !== null && 'group' in error && Boolean(error.group);
}

function groupText({ group, message }: GroupedError): string {
  return `REPORT: ${group.toUpperCase()} ${message}`;
}

function decode(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    console.error(`vandrel.throwAsync decodeURIComponent - ${text}`);
    return text;
  }
}
