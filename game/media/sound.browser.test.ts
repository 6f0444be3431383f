import type { Howl } from 'howler';
import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import type {} from '../../local/host/page';
import { closeBrowser, type ModulePage } from '../../tests/browser';
import { IN_THE_APP, openMediaPage } from './testing/openMediaPage';

const ENTRY = 'game/media/testing/mediaPage.ts';
let opened: ModulePage;

afterAll(closeBrowser);

/** An event with a second sound half a second after the first: stopped before it, then fired again and left alone. */
const playEvent = (look: string) =>
  opened.page.evaluate(async (lookAt) => {
    const { vandrel, pass } = mediaPage;
    const { effects, audio, bundles } = vandrel;
    const sounds = ['message', 'task_done'].map((sound) => ({ sound, bundle: 'main' }));
    const isHere = ({ sound }: { sound: string }) =>
      audio.engine.isLoaded(bundles.main!.urls[sound]!.getUrl() as string);
    while (!sounds.every(isHere)) await new Promise((next) => setTimeout(next, 20));
    effects.maps.main = { 'test.event': [sounds[0]!, { ...sounds[1]!, delay: 0.5 }] };
    const seen: unknown[] = [];
    const see = async () => {
      await new Promise((next) => setTimeout(next, 20));
      seen.push(new Function(`return (${lookAt})`)());
    };
    const fired = effects.fire('test.event');
    await see();
    pass(0.4);
    effects.stop(fired);
    pass(1);
    await see();
    // The same sound again at once would be taken for an echo.
    await new Promise((next) => setTimeout(next, 250));
    effects.fire('test.event');
    pass(0.4);
    await see();
    pass(0.2);
    await see();
    return seen;
  }, look);

describe('in a browser', () => {
  beforeAll(async () => {
    opened = await openMediaPage(ENTRY);
  });
  afterAll(async () => {
    await opened.close();
    expect(opened.errors.filter((error) => !error.includes('404'))).toEqual([]);
  });

  test('an event with a delay, a stop and a second sound', async () => {
    const playing = `['message', 'task_done'].filter((name) =>
      vandrel.audio.engine.isPlaying(vandrel.bundles.main.urls[name].getUrl()))`;
    expect(await playEvent(playing)).toEqual([['message'], [], ['message'], ['message', 'task_done']]);
  });

  test('music comes with its file, fades in, and outlives the end of the one before', async () => {
    const seen = await opened.page.evaluate(async () => {
      const { vandrel, pass } = mediaPage;
      const { audio, bundles } = vandrel;
      const { background_music_hard: hard } = bundles.game!.urls;
      const { background_music_map: map } = bundles.main!.urls;
      const isPlaying = (music = hard) => audio.engine.isPlaying(music!.getUrl() as string);
      const until = async (is: () => boolean) => {
        while (!is()) await new Promise((next) => setTimeout(next, 20));
      };
      audio.insertDisk(hard);
      audio.fadeIn(5);
      const atFirst = isPlaying();
      pass(1.1);
      await until(isPlaying);
      const { music, musicId } = audio.engine as unknown as { music: Howl; musicId: number };
      const volume = music.volume(musicId) as number;
      audio.fadeOutAndEject(0.5);
      pass(0.3);
      audio.insertDisk(map);
      pass(1.1);
      await until(() => isPlaying(map));
      const afterwards = [isPlaying(), isPlaying(map), audio.disk === map];
      vandrel.settings.music = false;
      audio.onChangeMusic();
      return { atFirst, isFading: volume < 0.9, afterwards, isOff: !isPlaying(map) };
    });
    expect(seen).toEqual({ atFirst: false, isFading: true, afterwards: [false, true, true], isOff: true });
  });

  test('music that a silent browser has refused starts when it wakes, whoever wakes it', async () => {
    const { page } = opened;
    const isPlaying = () => vandrel.audio.engine.isPlaying(vandrel.audio.disk!.getUrl() as string);
    await page.evaluate(async () => {
      const { audio, bundles, settings } = mediaPage.vandrel;
      const { background_music_map: map } = bundles.main!.urls;
      settings.music = true;
      audio.insertDisk(map);
      while (!audio.engine.isLoaded(map!.getUrl() as string))
        await new Promise((next) => setTimeout(next, 20));
      await Howler.ctx.suspend();
      audio.insertDisk(map);
    });
    expect(await page.evaluate(isPlaying)).toBe(false);
    // As the library does at the end of a short tap, before the game comes to it.
    await page.evaluate(() => Howler.ctx.resume());
    await expect.poll(() => page.evaluate(isPlaying)).toBe(true);
  });

  test.each([
    ['in sight', 44_100],
    ['in the background, where a browser hardly rests', 48_000],
  ])('music that is decoded in pieces has no seams (page %s)', async (place, rate) => {
    const isHidden = place !== 'in sight';
    const seen = await opened.page.evaluate(
      async ([sampleRate, hidden]) => {
        const idle = globalThis.requestIdleCallback;
        if (hidden) {
          Object.defineProperty(document, 'hidden', { value: true, configurable: true });
          globalThis.requestIdleCallback = () => 0;
        }
        const { background_music_map: map } = mediaPage.vandrel.bundles.main!.urls;
        const file = await (await fetch(map!.getUrl() as string)).arrayBuffer();
        const { prototype } = BaseAudioContext;
        const { decodeAudioData } = prototype;
        const context = new OfflineAudioContext(2, 1, sampleRate);
        const whole = await decodeAudioData.call(context, file.slice(0));
        let largest = 0;
        prototype.decodeAudioData = function (part) {
          largest = Math.max(largest, part.byteLength);
          return decodeAudioData.call(this, part);
        };
        const joined = await Howler.ctx.decodeAudioData.call(context, file.slice(0));
        prototype.decodeAudioData = decodeAudioData;
        globalThis.requestIdleCallback = idle;
        Reflect.deleteProperty(document, 'hidden');
        let difference = 0;
        for (const channel of [0, 1]) {
          const samples = joined.getChannelData(channel);
          whole.getChannelData(channel).forEach((sample, i) => {
            difference = Math.max(difference, Math.abs(sample - samples[i]!));
          });
        }
        const isInPieces = largest < file.byteLength / 10;
        return { isInPieces, isAsLong: joined.length === whole.length, isTheSame: difference < 0.001 };
      },
      [rate, isHidden] as const,
    );
    expect(seen).toEqual({ isInPieces: true, isAsLong: true, isTheSame: true });
  });

  test('a sound that was looped once ends by itself the next time', async () => {
    const seen = await opened.page.evaluate(async () => {
      const { audio, bundles } = mediaPage.vandrel;
      const { button } = bundles.main!.urls;
      const isPlayingLater = async () => {
        await new Promise((next) => setTimeout(next, 500));
        return audio.engine.isPlaying(button!.getUrl() as string);
      };
      const handle = audio.playSound(button, { loop: true });
      const looped = await isPlayingLater();
      audio.stopSound(handle);
      audio.playSound(button, { throttle: 0 });
      return [looped, await isPlayingLater()];
    });
    expect(seen).toEqual([true, false]);
  });

  test('a sound costs the turn that asks for it nothing, and a stop in that turn ends it', async () => {
    const seen = await opened.page.evaluate(async () => {
      const { audio, bundles } = mediaPage.vandrel;
      const { select, button } = bundles.main!.urls;
      let starts = 0;
      const createBufferSource = Howler.ctx.createBufferSource;
      Howler.ctx.createBufferSource = function () {
        starts++;
        return createBufferSource.call(this);
      };
      const startsLater = async () => {
        await new Promise((next) => setTimeout(next, 20));
        return starts;
      };
      audio.playSound(select, { throttle: 0 });
      const counts = [starts, await startsLater()];
      audio.stopSound(audio.playSound(button, { throttle: 0, loop: true }));
      await startsLater();
      Howler.ctx.createBufferSource = createBufferSource;
      return [...counts, audio.engine.isPlaying(button!.getUrl() as string)];
    });
    expect(seen).toEqual([0, 1, false]);
  });

  test('prizes that hop at once are heard as one', async () => {
    const seen = await opened.page.evaluate(async () => {
      const { effects } = mediaPage.vandrel;
      // An earlier test has put its own in the place of the bundle's.
      delete effects.maps.main;
      const isHeard = () => {
        const [entry] = effects.fire('ui.jump.collect')!.handles;
        return entry?.kind === 'sound' && entry.sound !== undefined;
      };
      const atOnce = [isHeard(), isHeard()];
      await new Promise((next) => setTimeout(next, 100));
      return [...atOnce, isHeard()];
    });
    expect(seen).toEqual([true, false, true]);
  });

  test.each([
    ['muted', 'vandrel.audio.mute()', 'vandrel.audio.unmute()'],
    [
      'in a window without focus',
      'vandrel.audio.setWindowBlurred(true)',
      'vandrel.audio.setWindowBlurred(false)',
    ],
    ['with the sound switched off', 'vandrel.settings.sound = false', 'vandrel.settings.sound = true'],
  ])('nothing is heard %s', async (_name, hush, undo) => {
    const play = 'Boolean(vandrel.audio.playSound(vandrel.bundles.main.urls.select, { throttle: 0 }))';
    expect(await opened.page.evaluate(`${hush}; ${play}`)).toBe(false);
    expect(await opened.page.evaluate(`${undo}; ${play}`)).toBe(true);
  });

  test('an effect that was dropped comes back with its bundle, without a request', async () => {
    const seen = await opened.page.evaluate(async () => {
      const { engineLibrary } = globalThis as unknown as { engineLibrary: typeof import('#engine') };
      const { loader } = engineLibrary;
      const { audio, bundles } = mediaPage.vandrel;
      const { select } = bundles.main!.urls;
      const url = select!.getUrl() as string;
      const isLoaded = () => audio.engine.isLoaded(url);
      audio.unload(url);
      loader.release(url);
      const dropped = isLoaded();
      const countRequests = () => performance.getEntriesByType('resource').length;
      const before = countRequests();
      await new Promise((done) => loader.load([select!], done));
      return [dropped, isLoaded(), countRequests() - before];
    });
    expect(seen).toEqual([false, true, 0]);
  });

  test('a sound that cannot be had is reported and can be asked for again', async () => {
    const errors = await opened.page.evaluate(async () => {
      const { engineLibrary } = globalThis as unknown as { engineLibrary: typeof import('#engine') };
      const load = () =>
        new Promise((done) => engineLibrary.loader.load(['res/none.mp3'], (found) => done(found?.[0])));
      return [await load(), await load()];
    });
    const failed = { type: 'sound', status: 520, errorMessage: expect.stringContaining('404') };
    expect(errors).toMatchObject([failed, failed]);
  });
});

describe('in the app', () => {
  beforeAll(async () => {
    opened = await openMediaPage(ENTRY, IN_THE_APP);
  });
  afterAll(async () => {
    await opened.close();
    expect(opened.errors).toEqual([]);
  });

  test('an event with a delay, a stop and a second sound', async () => {
    const orders = `phone.calls.splice(0).filter(({ method }) => method === 'AudioPlugin.sendBatch')
      .flatMap(({ options }) => options.batch.map(({ action, url }) => action + ' ' +
        Object.entries(vandrel.bundles.main.urls).find(([, file]) => file.getUrl() === url)[0]))`;
    expect(await playEvent(orders)).toEqual([
      ['playSound message'],
      ['stopSound message'],
      ['playSound message'],
      ['playSound task_done'],
    ]);
  });

  test('of all that one turn asks for, only the last word goes to the app, in one call', async () => {
    const batches = await opened.page.evaluate(async () => {
      const { audio, bundles } = mediaPage.vandrel;
      const { background_music_map: map, collect } = bundles.main!.urls;
      phone.calls.length = 0;
      audio.insertDisk(bundles.game!.urls.background_music_game);
      const handle = audio.playSound(collect);
      audio.fadeIn(2);
      audio.stopSound(handle);
      audio.insertDisk(map);
      await new Promise((next) => setTimeout(next, 20));
      const names = new Map([map, collect].map((file) => [file!.getUrl(), file!.key]));
      return phone.calls.map(({ method, options }) => [
        method,
        ...(options.batch as { url?: string }[]).map((order) => ({
          ...order,
          ...(order.url ? { url: names.get(order.url) } : {}),
        })),
      ]);
    });
    expect(batches).toEqual([
      [
        'AudioPlugin.sendBatch',
        { action: 'playMusic', url: 'background_music_map' },
        { action: 'stopSound', url: 'collect' },
        { action: 'fade', duration: 2, from: 0, to: 1 },
      ],
    ]);
  });
});
