/*
 * Checks the queue of requests and the answers fetched ahead, with small classes in place of
 * XMLHttpRequest that record what is sent and let the test decide when a request ends. The limit
 * and the answers belong to the module, so they outlast a test unless they are reset or forgotten.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { forgetAhead, request, requestAhead, requestLimit } from './requests';

afterEach(() => {
  requestLimit.parallel = Number.POSITIVE_INFINITY;
  vi.unstubAllGlobals();
});

test('requests beyond the limit wait, and go out in their order as others end', () => {
  const sent: Request[] = [];
  class Request {
    url = '';
    onloadend() {}
    open(_method: string, url: string) {
      this.url = url;
    }
    send() {
      sent.push(this);
    }
  }
  vi.stubGlobal('XMLHttpRequest', Request);
  requestLimit.parallel = 2;
  for (const url of 'abcd') request(url, 'blob', 1000, { finished() {}, failed() {}, timedOut() {} });
  const seen = [sent.map(({ url }) => url).join('')];
  // The second request ends first: its place goes to "c", the next in line, and that of "a" to
  // "d".
  for (const ending of [1, 0]) {
    sent[ending]!.onloadend();
    seen.push(sent.map(({ url }) => url).join(''));
  }
  expect(seen).toEqual(['ab', 'abc', 'abcd']);
});

test('what was fetched ahead answers every later request, until it is forgotten', async () => {
  let sent = 0;
  class Request {
    status = 200;
    response = 'text';
    onload() {}
    onloadend() {}
    open() {}
    overrideMimeType() {}
    send() {
      sent++;
      this.onload();
      this.onloadend();
    }
  }
  vi.stubGlobal('XMLHttpRequest', Request);
  const read = () =>
    new Promise((finished) => {
      request('a', 'text', 1000, { finished: (xhr) => finished(xhr.response), failed() {}, timedOut() {} });
    });
  await new Promise<void>((done) => requestAhead('a', 'text', 1000, done));
  expect([await read(), await read(), sent]).toEqual(['text', 'text', 1]);
  forgetAhead('a');
  expect([await read(), sent]).toEqual(['text', 2]);

  // While it was on its way.
  await new Promise<void>((done) => {
    // Forgotten before it arrives, the answer must not be kept: this request is the third sent,
    // and the read after it has to send a fourth.
    vi.spyOn(Request.prototype, 'send').mockImplementationOnce(function (this: Request) {
      sent++;
      forgetAhead('a');
      this.onload();
      this.onloadend();
    });
    requestAhead('a', 'text', 1000, done);
  });
  expect([await read(), sent]).toEqual(['text', 4]);
});
