import { build } from 'esbuild';
import { expect } from 'vitest';
import { type Channels, decibels, loudestMoment, loudnessOf, peakOf } from '../content/sounds/loudness';
import { RATE } from '../content/sounds/waves';
import { scriptOptions } from '../tools/scripts';
import type { Voice } from './ears.page';
import type { Player } from './Player';

/** The reminder of the last word comes by the clock, whatever the player does. */
const UNASKED = /music|word_last/;
/** Prizes hop at random, and two at once are heard as one: however many there are, they count once. */
const HOP = 'collect';
/** A sound too many would have come by then. */
const AFTER_MS = 1200;
const WAIT_MS = 20_000;

/** LU: so far the music lies under the loudest moment of an answer. */
const MUSIC_BELOW = 5;

/** Letters keep their order; the rest may come within one frame. */
const inOrder = (names: readonly string[]) => [
  ...names.filter((name) => name.startsWith('nota_')),
  ...names.filter((name) => !name.startsWith('nota_')).sort(),
];

const steepestStep = (channels: Channels) =>
  peakOf(channels.map((samples) => samples.subarray(1).map((value, i) => value - samples[i]!)));

/** Sits beside a player, and judges what comes out of the speaker. */
export class Listener {
  private musicLoudness?: number;

  constructor(private readonly player: Player) {}

  /** Before the page opens. */
  static async joins(player: Player, isPlayedByApp: boolean): Promise<void> {
    const { outputFiles } = await build({ ...scriptOptions('tests/ears.page.ts', false), write: false });
    const script = outputFiles![0]!.text + (isPlayedByApp ? ';ears.installAppPlayer()' : '');
    await player.page.context().addInitScript(script);
  }

  /** Just these sounds answer what the player does, each as often as it is named. Gives their loudness in LUFS. */
  async hears(moment: string, names: readonly string[], act: () => Promise<unknown>): Promise<number> {
    const { page } = this.player;
    const from = await this.now();
    await act();
    const list = async () => {
      const heard = (await this.listVoices(from)).map(({ name }) => name);
      return heard.filter((name, i) => !UNASKED.test(name) && (name !== HOP || heard.indexOf(HOP) === i));
    };
    const deadline = Date.now() + WAIT_MS;
    while ((await list()).length < names.length && Date.now() < deadline) await page.waitForTimeout(100);
    await page.waitForTimeout(AFTER_MS);
    expect.soft(inOrder(await list()), moment).toEqual(inOrder(names));

    const to = await this.now();
    const swallowed = await page.evaluate(([a, b]) => ears.listSwallowed(a!, b! - 0.5), [from, to]);
    expect.soft(swallowed, `${moment}: started, and not in the recording`).toEqual([]);
    const loudness = loudestMoment(await this.read(from, to));
    if (this.musicLoudness !== undefined) {
      expect.soft(loudness - this.musicLoudness, `${moment}: above the music`).toBeGreaterThan(MUSIC_BELOW);
    }
    return loudness;
  }

  /** This piece begins, or goes on. The player keeps still meanwhile. */
  async hearsMusic(name: string): Promise<Voice> {
    const find = (wanted: string) => ears.listVoices().find((voice) => voice.name === wanted && !voice.end);
    const voice = await this.player.waitFor(`waits for ${name}`, find, name);
    const from = Math.max(await this.now(), voice.start + 1.5);
    await this.waitsUntil(from + 3);
    this.musicLoudness = loudnessOf(await this.read(from, from + 3));
    expect.soft(this.musicLoudness, name).toBeGreaterThan(-40);
    return voice;
  }

  /** This sound follows sooner or later, among whatever others. */
  async waitsFor(name: string, act: () => Promise<unknown>): Promise<void> {
    const since = await this.now();
    await act();
    const hasCome = (wanted: { name: string; since: number }) =>
      ears.listVoices(wanted.since).some((voice) => voice.name === wanted.name && voice.start < ears.now());
    await this.player.waitFor(`waits for ${name}`, hasCome, { name, since });
  }

  /** The second round is the first one again, to the sample, and begins without a click. */
  async hearsLoop({ start }: Voice, seconds: number): Promise<void> {
    const from = await this.now();
    await this.waitsUntil(from + seconds + 1);
    const [first] = await this.read(from, from + 1);
    const [second] = await this.read(from + seconds, from + seconds + 1);
    expect
      .soft(peakOf([first!.map((value, i) => value - second![i]!)]), 'the second round')
      .toBeLessThan(1e-4);
    const seam = await this.read(start + seconds - 0.05, start + seconds + 0.05);
    expect.soft(steepestStep(seam), 'the seam').toBeLessThan(steepestStep([first!]));
  }

  async hearsNothing(moment: string): Promise<void> {
    const from = (await this.now()) + 0.3;
    await this.waitsUntil(from + 1);
    expect.soft(peakOf(await this.read(from, from + 1)), moment).toBe(0);
  }

  /** Of all that was heard: nothing clips, and no piece of music begins before the last one has ended. */
  async judgesAll(): Promise<void> {
    const end = await this.now();
    for (let from = 0; from < end; from += 10) {
      const peak = decibels(peakOf(await this.read(from, from + 10)));
      expect.soft(peak, `the peak after ${from} s`).toBeLessThan(0);
    }
    const pieces = (await this.listVoices(0)).filter(({ name }) => name.includes('music'));
    const doubled = pieces.filter(({ start }, i) => i && start < (pieces[i - 1]!.end ?? Infinity));
    expect.soft(doubled, 'music over music').toEqual([]);
  }

  /** Seconds on the recording. */
  now(): Promise<number> {
    return this.player.page.evaluate(() => ears.now());
  }

  async waitsUntil(seconds: number): Promise<void> {
    await this.player.page.waitForFunction((end) => ears.now() >= end, seconds, { timeout: 0 });
  }

  listVoices(since: number): Promise<Voice[]> {
    return this.player.page.evaluate((from) => ears.listVoices(from), since);
  }

  async read(from: number, to: number): Promise<Channels> {
    const sides = await this.player.page.evaluate(([a, b]) => ears.readRecording(a!, b!), [from, to]);
    const channels = sides.map(
      (text) => new Float32Array(new Uint8Array(Buffer.from(text, 'base64')).buffer),
    );
    expect(channels[0]!.length / RATE, 'seconds at the rate that the measures assume').toBeCloseTo(
      to - from,
      1,
    );
    return channels;
  }
}
