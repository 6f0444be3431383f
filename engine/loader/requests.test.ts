import { afterEach, expect, test, vi } from 'vitest';
import { request, requestLimit } from './requests';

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
  for (const ending of [1, 0]) {
    sent[ending]!.onloadend();
    seen.push(sent.map(({ url }) => url).join(''));
  }
  expect(seen).toEqual(['ab', 'abc', 'abcd']);
});
