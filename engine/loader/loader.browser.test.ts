/*
 * Runs the loader in a real browser page against a local HTTP server whose answers succeed, stall,
 * break off or never end. The server notes the paths asked for, and the list is emptied before
 * each test, so that a test can count which requests were made or saved. The page and its loader
 * are opened once for all tests: what one test loads or replaces there stays for those after it.
 */
import { createServer, type RequestListener, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import sharp from 'sharp';
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import { closeBrowser, type ModulePage, openModule } from '../../tests/browser';
import type * as Engine from '../index';

/**
 * Only a type: callbacks given to evaluate run in the page, where this global exists, and see
 * nothing of this file but their arguments.
 */
declare const engineLibrary: typeof Engine;

let server: Server;
let origin: string;
let opened: ModulePage;
/** The paths that were asked for, as they came. */
const requests: string[] = [];
/**
 * Lets a page of another origin read the answer and its headers; isCompleteResponse needs
 * Content-Range.
 */
const OPEN = { 'access-control-allow-origin': '*', 'access-control-expose-headers': '*' };

/** A billion triangles: whoever reads this as a picture is never done. */
function drawWithoutEnd(): string {
  // Each group uses the one before it ten times: g1 draws 10 triangles, g2 100, g9 1,000,000,000.
  // The text stays below 2000 bytes, so the limit on length doesn't catch it.
  const groups = Array.from(
    { length: 9 },
    (_, i) => `<g id="g${i + 1}">${`<use href="#g${i}"/>`.repeat(10)}</g>`,
  );
  const triangle = '<path id="g0" d="M0 0h9v9z"/>';
  return `<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9">${triangle}${groups.join('')}</svg>`;
}

/** Whose only picture is a PNG. */
function wrapInIcon(png: Buffer): Buffer {
  const head = Buffer.from([0, 0, 1, 0, 1, 0, 8, 4, 0, 0, 1, 0, 32, 0, 0, 0, 0, 0, 22, 0, 0, 0]);
  // The length of the PNG, which follows directly after these 22 bytes.
  head.writeUInt32LE(png.length, 14);
  return Buffer.concat([head, png]);
}

/** A server as phones meet it. */
async function makeServer(): Promise<RequestListener> {
  // The tests recognise pictures by their size, such as 8x4 for the usual one.
  const paint = (width: number, height = 4) =>
    sharp({ create: { width, height, channels: 4, background: '#ff0000' } })
      .png()
      .toBuffer();
  const large = await paint(80, 40);
  // 40,000 pixels, above the 10,000 that the tests allow; a single colour packs them into less
  // than 2000 bytes, so that only their number is at fault.
  const huge = await paint(200, 200);
  const png = await paint(8);
  // The only picture 9 wide, by which its decoding is recognised among others.
  const first = await paint(9);
  // As a whole, "bytes 0-99/100" counts as complete, since 99 is 100 - 1; "bytes 0-49/100"
  // doesn't, since 49 is not 99.
  const bytes = Buffer.alloc(100, 7);
  const answers: Record<string, RequestListener> = {
    '/good.json': (_, response) => response.writeHead(200, OPEN).end('{"a":1}'),
    '/other.json': (_, response) => response.writeHead(200, OPEN).end('2'),
    '/broken.json': (_, response) => response.writeHead(200, OPEN).end('{'),
    '/stalls.json': () => {},
    '/stalls-midway.json': (_, response) => {
      // Five of the 100 bytes announced, then silence: only a timeout ends this request.
      response.writeHead(200, { ...OPEN, 'content-length': 100 }).write('{"a":');
    },
    '/cut.bin': (_, response) => {
      response.writeHead(200, { ...OPEN, 'content-length': 100 });
      // The connection breaks after 50 of 100 bytes, which the page sees as a network error with
      // status 0.
      response.write(bytes.subarray(50), () => response.destroy());
    },
    '/whole.bin': (_, response) =>
      response.writeHead(206, { ...OPEN, 'content-range': 'bytes 0-99/100' }).end(bytes),
    '/half.bin': (_, response) =>
      response.writeHead(206, { ...OPEN, 'content-range': 'bytes 0-49/100' }).end(bytes.subarray(50)),
    '/good.png': (_, response) => response.writeHead(200, OPEN).end(png),
    '/first.webp': (_, response) => response.writeHead(200, OPEN).end(first),
    '/closed.png': (_, response) => response.writeHead(200).end(png),
    '/broken.png': (_, response) => response.writeHead(200, OPEN).end('no picture'),
    '/slow.png': (_, response) => void setTimeout(() => response.writeHead(200, OPEN).end(png), 100),
    '/large.png': (_, response) => response.writeHead(200, OPEN).end(large),
    '/huge.png': (_, response) => response.writeHead(200, OPEN).end(huge),
    '/icon.png': (_, response) => response.writeHead(200, OPEN).end(wrapInIcon(png)),
    '/endless.png': (_, response) => {
      response.writeHead(200, OPEN).write(png);
      // 100 bytes every 10 ms pass a limit of 2000 bytes with the twentieth piece at the latest.
      const more = setInterval(() => response.write(bytes), 10);
      // The page hangs up when it has had enough; without this the timer would go on writing.
      response.on('close', () => clearInterval(more));
    },
    '/endless.svg': (_, response) =>
      response.writeHead(200, { ...OPEN, 'content-type': 'image/svg+xml' }).end(drawWithoutEnd()),
    '/good.js': (_, response) => response.writeHead(200).end('globalThis.hasRun = true'),
  };
  return (request, response) => {
    requests.push(request.url!);
    // Without the query, so that an address with a stamp finds its answer too. The host serves
    // only to parse the path.
    const answer = answers[new URL(request.url!, 'http://server').pathname];
    if (answer) answer(request, response);
    else response.writeHead(404, OPEN).end('nothing  here');
  };
}

beforeAll(async () => {
  server = createServer(await makeServer());
  // Port 0 lets the system choose a free one, which is known only once the server listens.
  await new Promise<void>((listening) => server.listen(0, '127.0.0.1', listening));
  origin = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
  opened = await openModule('engine/page.ts', { width: 100, height: 100 });
  await opened.page.evaluate(() => {
    const { loader, hooks } = engineLibrary;
    // Nothing else runs out of time, however busy the machine is.
    globalThis.XMLHttpRequest = class extends XMLHttpRequest {
      isSilent = false;
      override open(method: string, address: string | URL): void {
        super.open(method, address, true);
        this.isSilent = String(address).includes('stalls');
      }
      override send(): void {
        // Not in open: the loader's request sets its own timeout between open and send, and would
        // overwrite this one.
        if (this.isSilent) this.timeout = 400;
        super.send();
      }
    };
    // A kind whose loader throws at once; a list must turn that into an error of the one item.
    loader.register(['faulty'], {
      load() {
        throw new Error('broken loader');
      },
    });
    hooks.reportError = () => {};
  });
});
beforeEach(() => {
  // Emptied in place, because the server keeps adding to this same array.
  requests.length = 0;
});
afterAll(async () => {
  await opened.close();
  await closeBrowser();
  // The stalled requests never get an answer, and close alone would wait for their connections.
  server.closeAllConnections();
  server.close();
});

type Failure = [path: string, type: string, status: number, message: string];
/**
 * The status is the server's where a request could read it (404, 206) and 0 for a broken
 * connection. A timeout gives 518, unreadable JSON 519, and 520 stands for pictures, loaders that
 * throw and unknown endings. A missing picture has 520 rather than 404 because an image element
 * doesn't tell the status.
 */
const failures: Failure[] = [
  ['missing.json', 'json', 404, 'failed! response: '],
  ['broken.json', 'json', 519, 'status: 200 length: 1'],
  ['stalls.json', 'json', 518, 'Request timeout: load '],
  ['stalls-midway.json', 'json', 518, 'Request timeout: load '],
  ['cut.bin', 'binary', 0, 'failed!'],
  ['half.bin', 'binary', 206, 'failed! response: '],
  ['missing.png', 'image', 520, 'load image failed'],
  ['broken.png', 'image', 520, 'load image failed'],
  ['thing.faulty', 'unknown', 520, 'broken loader'],
  ['thing.unheard', 'unknown', 520, "loader for [.unheard] doesn't exist!"],
];

test('a list tells what failed and why, keeps what came, and asks again only for the rest', async () => {
  // 13 paths, of which the first and the last two succeed. The failures start at index 1, hence
  // the i + 1 below.
  const paths = ['good.json', ...failures.map(([path]) => path), 'whole.bin', 'good.png'];
  const load = () =>
    opened.page.evaluate(
      (urls) =>
        new Promise<{ errors: (Engine.LoadError | null)[]; loaded: number[]; kinds: string[] }>((end) => {
          const loaded: number[] = [];
          engineLibrary.loader.load(
            urls,
            { trigger: (_value, _count, sofar) => loaded.push(sofar) },
            (errors, values) =>
              end({
                errors: urls.map((_, i) => errors?.[i] ?? null),
                loaded,
                kinds: values.map((value) => Object.prototype.toString.call(value)),
              }),
          );
        }),
      paths.map((path) => `${origin}/${path}`),
    );
  const first = await load();
  expect(first.errors[0]).toBeNull();
  failures.forEach(([path, type, status, message], i) => {
    const error = first.errors[i + 1];
    expect(error, path).toMatchObject({ url: `${origin}/${path}`, type, status });
    expect(error!.errorMessage, path).toContain(message);
  });
  // The trigger is called for failed items too, but its last argument counts only those that
  // loaded: 13 calls, ending at 3.
  expect(first.loaded).toHaveLength(paths.length);
  expect(first.loaded.at(-1)).toBe(3);
  expect(first.kinds.at(-2)).toBe('[object ArrayBuffer]');

  requests.length = 0;
  const again = await load();
  expect(again.loaded.at(-1)).toBe(3);
  // The three that loaded are answered from what the loader keeps; the failed ones were not kept.
  expect(requests.filter((path) => /good|whole/.test(path))).toEqual([]);
  expect(requests).toContain('/missing.json');
});

test('a picture is fetched once for all who wait, and without cross-origin rights if need be', async () => {
  const found = await opened.page.evaluate(async (from) => {
    const { loader } = engineLibrary;
    const image = (path: string) =>
      new Promise<HTMLImageElement | undefined>((done) => {
        loader.loadImage(`${from}/${path}`, {}, (_error, element) => done(element));
      });
    // The server takes 100 ms to answer, so the second call comes while the first is still under
    // way.
    const [one, other] = await Promise.all([image('slow.png'), image('slow.png')]);
    // Sent without the OPEN headers, it fails as a cross-origin picture; a crossOrigin of null
    // shows that it was then loaded without.
    const closed = await image('closed.png');
    return { same: one === other, width: one!.naturalWidth, closed: closed!.crossOrigin };
  }, origin);
  expect(found).toEqual({ same: true, width: 8, closed: null });
  expect(requests.filter((path) => path === '/slow.png')).toHaveLength(1);
});

test('bitmaps: one that is released in flight calls nobody, and kept data needs no second request', async () => {
  const found = await opened.page.evaluate(async (from) => {
    const { loader } = engineLibrary;
    let calls = 0;
    loader.loadImageBitmap(`${from}/slow.png`, {}, () => calls++);
    loader.release(`${from}/slow.png`);
    const bitmap = (path: string) =>
      new Promise<string>((done) => {
        loader.loadImageBitmap(`${from}/${path}`, { imageCacheUrl: path }, (error, picture) =>
          done(error ? `${error.status}` : `${picture!.width}x${picture!.height}`),
        );
      });
    const loaded = [await bitmap('good.png'), await bitmap('good.png'), await bitmap('broken.png')];
    // Longer than the 100 ms of slow.png, so a callback that survived the release would have been
    // counted by now.
    await new Promise((next) => setTimeout(next, 200));
    return { calls, loaded };
  }, origin);
  expect(found).toEqual({ calls: 0, loaded: ['8x4', '8x4', '521'] });
  expect(requests.filter((path) => path === '/good.png')).toHaveLength(1);
});

/**
 * 520 means that the file was given up while it came, 521 that it came but was refused. Squeezing
 * doesn't keep the proportions: of 80x40 with a side of 50, only the width shrinks, to 50x40.
 */
const limited: [name: string, path: string, outcome: string][] = [
  ['a small photo comes as it is', 'good.png', '8x4'],
  ['a wider one is squeezed', 'large.png', '50x40'],
  ['one of too many pixels is not decoded', 'huge.png', '521'],
  ['a file without an end is given up', 'endless.png', '520'],
  ['a drawing is not read', 'endless.svg', '521'],
  ['an icon is not read', 'icon.png', '521'],
];
test.each(limited)('from strangers: %s', async (_name, path, outcome) => {
  const found = await opened.page.evaluate(
    (url) =>
      new Promise<string>((done) => {
        const limits = { bytes: 2000, pixels: 10_000, side: 50 };
        engineLibrary.loader.loadImageBitmap(url, { limits }, (error, picture) =>
          done(error ? `${error.status}` : `${picture!.width}x${picture!.height}`),
        );
      }),
    `${origin}/${path}`,
  );
  expect(found).toBe(outcome);
});

test('from strangers: a usual photo waits for no vast one, and leaves the load of the same file by the game whole', async () => {
  const widths = await opened.page.evaluate(async (url) => {
    const { decodeInTurn, loader } = engineLibrary;
    let endVast = () => {};
    // Holds up the queue until endVast is called. With 80 * 40 = 3200 pixels the photo is a usual
    // one and passes it by; if it waited, Promise.all would never end.
    decodeInTurn(() => new Promise<void>((end) => (endVast = end)));
    const limits = { bytes: 2000, pixels: 10_000, side: 50 };
    const load = (options: object) =>
      new Promise((done) => {
        loader.loadImageBitmap(url, options, (_error, picture) => done(picture?.width));
      });
    const found = await Promise.all([load({ limits }), load({})]);
    // Otherwise the queue would stay blocked for the later tests in this page.
    endVast();
    return found;
  }, `${origin}/large.png`);
  expect(widths).toEqual([50, 80]);
});

test('the pictures of the last start are decoded before their loads begin, and a lost one is asked for anew', async () => {
  const found = await opened.page.evaluate(async (from) => {
    const { decodeAhead, endDecodingAhead, loader, textureCache } = engineLibrary;
    const load = (path: string) =>
      new Promise<ImageBitmap | number>((done) => {
        loader.loadImageBitmap(`${from}/${path}`, {}, (error, picture) => done(error?.status ?? picture!));
      });
    const names = ['good.png', 'slow.png', 'missing.png'];
    for (const name of names.slice(0, 2)) {
      textureCache.addImage(`${from}/${name}`, (await load(name)) as ImageBitmap);
    }
    endDecodingAhead();
    textureCache.remove(`${from}/good.png`);
    // Found by its content, so that the test needn't know the key under which the list is stored.
    const noted = Object.entries(localStorage).find(([, list]) => list.includes('good.png'))!;
    // An address that is gone by the next start, and an entry that is no address at all.
    localStorage[noted[0]] = JSON.stringify([...JSON.parse(noted[1]), `${from}/missing.png`, 7]);
    decodeAhead();
    const loaded = await Promise.all([load('good.png'), load('missing.png')]);
    // A list that can't be parsed must neither throw nor cause requests, which the counts below
    // would show.
    localStorage[noted[0]] = '{';
    decodeAhead();
    endDecodingAhead();
    return loaded.map((answer) => (typeof answer === 'number' ? answer : answer.width));
  }, origin);
  expect(found).toEqual([8, 404]);
  const count = (name: string) => requests.filter((path) => path === `/${name}`).length;
  // One for each of two starts, and for the lost one a second when its load begins.
  expect([count('good.png'), count('slow.png'), count('missing.png')]).toEqual([2, 2, 2]);
});

test('at the very first start, the pictures that the page preloads for this screen are decoded ahead', async () => {
  const wasReady = await opened.page.evaluate(async (from) => {
    const { decodeAhead, endDecodingAhead, loader } = engineLibrary;
    // Without a list from an earlier start, only the preloads can tell what to decode.
    localStorage.clear();
    const preload = (name: string, media: string) =>
      `<link rel="preload" as="fetch" crossorigin="anonymous" href="${from}/${name}" media="${media}">`;
    // The second is meant for print, so on a screen neither the browser nor the loader may ask for
    // it.
    const preloads = preload('first.webp', '') + preload('other-screen.webp', 'print');
    document.head.insertAdjacentHTML('beforeend', preloads);
    // Bound, because the browser's function fails when called on anything but the window.
    const decode = window.createImageBitmap.bind(window) as (...args: unknown[]) => Promise<ImageBitmap>;
    const decoded = await new Promise<ImageBitmap>((done) => {
      // In place before decodeAhead runs, so that its decoding is caught.
      window.createImageBitmap = async (...args: unknown[]) => {
        const picture = await decode(...args);
        // Another test's may still be on its way.
        if (picture.width === 9) done(picture);
        return picture;
      };
      decodeAhead();
    });
    window.createImageBitmap = decode;
    const picture = await new Promise<ImageBitmap | undefined>((done) => {
      loader.loadImageBitmap(`${from}/first.webp`, {}, (_, loaded) => done(loaded));
    });
    endDecodingAhead();
    // The very same bitmap, not just an equal one: the load decoded nothing itself.
    return picture === decoded;
  }, origin);
  expect(wasReady).toBe(true);
  expect(requests.filter((path) => path.endsWith('.webp'))).toEqual(['/first.webp']);
});

test('scripts run, or tell that they did not', async () => {
  const found = await opened.page.evaluate(
    (from) =>
      Promise.all(
        ['good.js', 'missing.js', 'stalls.json'].map(
          (path) =>
            new Promise<number>((done) => {
              // A script doesn't go through the XMLHttpRequest replaced above, so its time is set
              // here. The three loads start one after another, and each has to take the value as
              // it starts.
              engineLibrary.loader.timeoutMs = path.includes('stalls') ? 400 : 60_000;
              engineLibrary.loader.loadScript(`${from}/${path}`, true, (error) => done(error?.status ?? 0));
            }),
        ),
      ),
    origin,
  );
  expect(found).toEqual([0, 520, 518]);
  expect(await opened.page.evaluate(() => 'hasRun' in globalThis)).toBe(true);
  const findNoted = (url: string) => engineLibrary.loader.loadedScripts.has(url);
  expect(await opened.page.evaluate(findNoted, `${origin}/good.js`)).toBe(true);
  // The elements are removed however the load ended.
  expect(await opened.page.locator('script[src^="http"]').count()).toBe(0);
});

test('addresses: kinds, stamps against caches, and handles in place of texts', async () => {
  const found = await opened.page.evaluate(async (from) => {
    const { loader } = engineLibrary;
    const { Loader } = engineLibrary;
    const own = new Loader();
    own.register(['json', 'min.json', 'png'], { load: () => {} });
    // Case and query don't count, the longer of two fitting endings wins, and a dot in a folder is
    // no ending.
    const addresses = ['a/b.json?x=1', 'a/B.MIN.JSON', 'a.b/c.PNG?v=.json', 'a.b/c'];
    const kinds = addresses.map((url) => own.getType(url).toLowerCase());
    for (const url of ['a', 'a?b', 'data:,x']) own.addNoCache(url);
    // The stamp varies, so its digits are replaced. A data address gets none although it was
    // added, and "c" was never added.
    const stamped = ['a', 'a?b', 'data:,x', 'c'].map((url) => own.getRequestUrl(url).replace(/\d+/, '#'));
    // The handle resolves to another object, yet its value must be found and released through the
    // handle itself.
    const inner = { getUrl: () => `${from}/other.json` };
    const handle = { getUrl: () => `${from}/other.json`, resolve: () => inner };
    await new Promise<void>((end) => loader.load(handle, () => end()));
    const value = loader.get(handle);
    loader.release(handle);
    return { kinds, stamped, value, gone: loader.get(handle) === undefined };
  }, origin);
  expect(found).toEqual({
    kinds: ['.json', '.min.json', '.png', ''],
    stamped: ['a?_t=#', 'a?b&_t=#', 'data:,x', 'c'],
    value: 2,
    gone: true,
  });
});
