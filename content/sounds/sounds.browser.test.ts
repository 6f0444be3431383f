/*
 * Holds the game's sounds to rules that can be measured. Effects are rendered and their samples
 * tested for loudness, start and size; the music is read into notes, which are compared with each
 * other and with the letters' pitches. The last test sends an encoded loop through a browser's own
 * decoder. The first two tests gather their faults in lists that must be empty, so a failure names
 * what broke.
 */
import { afterAll, expect, test } from 'vitest';
import { closeBrowser, openBrowser } from '../../tests/browser';
import { effects } from './effects';
import { loudestMoment, peakOf } from './loudness';
import make, { render } from './make';
import { encodeMp3 } from './mp3';
import { music, type Piece } from './music';
import { type Note, pitchOf, readPart } from './notes';
import { RATE } from './waves';

afterAll(closeBrowser);

const broken = (rules: Record<string, boolean>) => Object.keys(rules).filter((rule) => !rules[rule]);

/** What a phone's speaker takes from the loudness: it hardly plays anything below 500 Hz. */
function lostOnPhone(samples: Float32Array): number {
  // At 500 Hz this is about 0.93, the share of the old distance that `low` keeps at each sample.
  // `low` follows the slow part of the wave, and subtracting it leaves what lies higher.
  const k = Math.exp((-2 * Math.PI * 500) / RATE);
  const cut = (sound: Float32Array) => {
    let low = 0;
    return sound.map((value) => {
      low = value + k * (low - value);
      return value - low;
    });
  };
  // Two passes make the cut twice as steep, 12 dB an octave.
  return loudestMoment([samples]) - loudestMoment([cut(cut(samples))]);
}

test('each effect is as loud as its table says, sounds at once, on a phone too, and is small', async () => {
  const faults: string[] = [];
  for (const [name, effect] of Object.entries(effects)) {
    const samples = render(effect)[0]!;
    const start = samples.findIndex((value) => Math.abs(value) >= 0.02 * peakOf([samples]));
    const rules = broken({
      loudness: Math.abs(loudestMoment([samples]) - effect[1]) < 0.5,
      'sounds within 5 ms': start < 0.005 * RATE,
      'heard on a phone': lostOnPhone(samples) < 8,
      'under 12 kB': (await make(effect)).length < 12_000,
    });
    faults.push(...rules.map((rule) => `${name}: ${rule}`));
  }
  expect(faults).toEqual([]);
});

/**
 * Distances of 1, 13 and 25 count; 11, a major seventh, does not.
 */
const isSemitone = (low: number, high: number) => high > low && (high - low) % 12 === 1;

/** Notes a semitone, or octaves and a semitone, apart that sound together for more than half a beat. */
function findClashes(piece: Piece, letters: readonly number[]): string[] {
  // A plucked or strummed note rings past its place in the pattern: two beats, but not over the
  // bar line. With four beats in a bar, one struck at 1 ends at 3, one struck at 3 ends at 4.
  const endOf = ({ at, beats }: Note, isTune: boolean) =>
    isTune ? at + beats : Math.min((Math.floor(at / piece.beats) + 1) * piece.beats, at + 2);
  const notes = piece.parts
    .filter(({ pitch }) => !pitch)
    .flatMap((part) => readPart(piece, part).map((note) => ({ ...note, end: endOf(note, !!part.tune) })));
  return notes.flatMap((note) => {
    const bar = `bar ${Math.floor(note.at / piece.beats) + 1}: ${note.pitch}`;
    // Only higher notes are sought, so a clashing pair is reported once, under its lower note.
    const under = notes.filter((other) => {
      const together = Math.min(note.end, other.end) - Math.max(note.at, other.at);
      return isSemitone(note.pitch, other.pitch) && together > 0.5;
    });
    // A letter may sound at any moment, so time plays no part here. Letter 69 rubs against notes
    // 68, 56 and 70, but not against 82.
    const rubbed = letters.filter((letter) => isSemitone(note.pitch, letter) || note.pitch - letter === 1);
    return [
      ...under.map(({ pitch }) => `${bar} under ${pitch}`),
      ...rubbed.map((letter) => `${bar} against the letter ${letter}`),
    ];
  });
}

test('nothing rubs in the music, nor any letter against that of the levels', () => {
  // The second word of the recipe is its first note. It must be a bare name such as "c5", as
  // `pitchOf` throws on a suffix.
  const letters = Object.keys(effects)
    .filter((name) => name.startsWith('nota_'))
    .map((name) => pitchOf(effects[name]![2].split(' ')[1]!));
  // Without this count, renamed effects would leave no letters and the check would pass unnoticed.
  expect(letters).toHaveLength(10);
  for (const [name, piece] of Object.entries(music)) {
    const isPlayedInLevels = /game|hard/.test(name);
    expect(findClashes(piece, isPlayedInLevels ? letters : []), name).toEqual([]);
  }
});

test('a loop comes back from its file with its length to the sample, and goes on without a step', async () => {
  // 100 whole waves in a second: where it starts over, the last sample is followed by the first one.
  const wave = Float32Array.from({ length: RATE }, (_, i) => 0.5 * Math.sin((2 * Math.PI * 100 * i) / RATE));
  const file = await encodeMp3([wave, wave], { bitrate: 64 }, true);
  const page = await (await openBrowser()).newPage();
  const decoded = await page.evaluate(
    async ([base64, rate]) => {
      const bytes = Uint8Array.from(atob(base64), (letter) => letter.charCodeAt(0));
      // Decoding converts to the context's rate, so it must equal the file's for the lengths to be
      // comparable.
      const buffer = await new OfflineAudioContext(2, 1, rate).decodeAudioData(bytes.buffer);
      const samples = buffer.getChannelData(0);
      return { length: samples.length, first: [...samples.slice(0, 3)], last: [...samples.slice(-3)] };
    },
    [Buffer.from(file).toString('base64'), RATE] as const,
  );
  await page.close();
  expect(decoded.length).toBe(RATE);
  // The wave moves by about 0.007 a sample near its ends, so a shift of two samples already
  // exceeds the 0.01 allowed for lossy coding.
  const difference = (found: number[], from: number) =>
    Math.max(...found.map((value, i) => Math.abs(value - wave[from + i]!)));
  expect(difference(decoded.first, 0)).toBeLessThan(0.01);
  expect(difference(decoded.last, RATE - 3)).toBeLessThan(0.01);
});
