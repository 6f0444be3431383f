/** A server may answer with a part of the file although nobody asked for one: complete if it is all of it. */
export function isCompleteResponse(request: XMLHttpRequest): boolean {
  // Files of the device have no HTTP status.
  if (request.status === 200 || request.status === 0) return true;
  if (request.status !== 206) return false;
  const range = /^bytes 0-(\d+)\/(\d+)$/.exec(request.getResponseHeader('Content-Range')?.trim() ?? '');
  return !!range && Number(range[1]) === Number(range[2]) - 1;
}

/** What the server said, for messages: most failed loads are explained by a proxy's page or header. */
export function responseDetails(request: XMLHttpRequest): string {
  const headers = request
    .getAllResponseHeaders()
    .trim()
    .replace(/\s*[\r\n]+\s*/g, '; ');
  const details = ` response: ${request.responseURL} headers: ${headers}`;
  if (request.responseType && request.responseType !== 'text') return details;
  return `${details} body: ${request.responseText.replace(/\s+/g, ' ').slice(0, 200)}`;
}

export interface RequestEnds {
  /** A longer answer fails while it still comes. */
  mostBytes?: number;
  finished(request: XMLHttpRequest): void;
  failed(request: XMLHttpRequest): void;
  timedOut(): void;
}

/** Browsers queue requests themselves; some hosts fail those beyond their limit. */
export const requestLimit = { parallel: Number.POSITIVE_INFINITY };

/** Answers to requests that nobody has made yet, by address; nothing while an answer is on its way. */
const ahead = new Map<string, XMLHttpRequest | undefined>();

/**
 * Asks for a file that is likely to be needed soon, and keeps the answer as it came. `done` is called however the
 * request ends.
 */
export function requestAhead(
  url: string,
  responseType: XMLHttpRequestResponseType,
  timeoutMs: number,
  done: () => void,
): void {
  if (ahead.has(url)) {
    done();
    return;
  }
  ahead.set(url, undefined);
  const end = (answer?: XMLHttpRequest) => {
    if (!answer) ahead.delete(url);
    // Forgotten meanwhile, it would now stay for good.
    else if (ahead.has(url)) ahead.set(url, answer);
    done();
  };
  request(url, responseType, timeoutMs, {
    finished: (xhr) => end(isCompleteResponse(xhr) ? xhr : undefined),
    failed: () => end(),
    timedOut: () => end(),
  });
}

export function forgetAhead(url: string): void {
  ahead.delete(url);
}

let running = 0;
const waiting: XMLHttpRequest[] = [];

function sendWaiting(): void {
  while (waiting.length && running < requestLimit.parallel) {
    running++;
    waiting.shift()!.send();
  }
}

/** A GET that ends once, in one of three ways. */
export function request(
  url: string,
  responseType: XMLHttpRequestResponseType,
  timeoutMs: number,
  ends: RequestEnds,
): void {
  const answer = ahead.get(url);
  if (answer) {
    Promise.resolve(answer).then(ends.finished);
    return;
  }
  const xhr = new XMLHttpRequest();
  try {
    xhr.open('GET', url, true);
  } catch {
    // No address at all: whoever waits must hear of it as of any other that can't be reached.
    setTimeout(() => ends.failed(xhr));
    return;
  }
  xhr.responseType = responseType;
  xhr.timeout = timeoutMs;
  if (responseType === 'text') xhr.overrideMimeType('text/plain; charset=utf-8');
  xhr.onload = () => ends.finished(xhr);
  xhr.onerror = () => ends.failed(xhr);
  xhr.ontimeout = () => ends.timedOut();
  const { mostBytes = Number.POSITIVE_INFINITY } = ends;
  xhr.onprogress = ({ loaded }) => {
    if (loaded <= mostBytes) return;
    xhr.abort();
    ends.failed(xhr);
  };
  xhr.onloadend = () => {
    running--;
    sendWaiting();
  };
  waiting.push(xhr);
  sendWaiting();
}
