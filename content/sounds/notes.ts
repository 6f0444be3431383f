/**
 * Reads music as a player would write it down.
 *
 * A tune:   | e4. g4/ a4 g4 | c4-- _ |
 *   a note is its name and octave, one beat long; / halves it, . adds half, each - adds a beat; _ is a rest.
 * Chords:   C Am F G7     one for each bar, looked up among the ukulele shapes of the piece.
 * Patterns: D.DU.UDU      what happens in each bar, which its signs divide evenly:
 *   D U strum down and up, 4 3 2 1 pluck that string, r f bass root and fifth, x X a soft and a firm stroke.
 */
import type { Part, Piece } from './music';

export interface Note {
  /** In beats from the start of the piece. */
  at: number;
  beats: number;
  /** In semitones; a4 is 69. */
  pitch: number;
  force: number;
  /** Seconds after its beat. */
  late: number;
}

const STEPS: Record<string, number> = { c: 0, d: 2, e: 4, f: 5, g: 7, a: 9, b: 11 };
const SIGNS: Record<string, number> = { '#': 1, b: -1 };
/** g c e a */
const UKULELE_STRINGS = [67, 60, 64, 69];

export function fail(message: string): never {
  throw new Error(message);
}

/** "c#5" as a number of semitones. */
export function pitchOf(name: string): number {
  const [, letter, sign, octave] = /^([a-g])([#b]?)(\d)$/.exec(name) ?? fail(`No such note: "${name}"`);
  return STEPS[letter!]! + (SIGNS[sign!] ?? 0) + 12 * (Number(octave) + 1);
}

export const hertzOf = (pitch: number): number => 440 * 2 ** ((pitch - 69) / 12);

export const listChords = ({ chords }: Piece): string[] => chords.trim().split(/[\s|]+/);

function readTune(text: string, beatsPerBar: number): Note[] {
  const notes: Note[] = [];
  const bars = text.split('|').map((bar) => bar.trim());
  let at = 0;
  for (const [index, bar] of bars.filter(Boolean).entries()) {
    for (const token of bar.split(/\s+/)) {
      const [, name, lengths] =
        /^([a-g][#b]?\d|_)([-/.]*)$/.exec(token) ?? fail(`Bar ${index + 1}: cannot read "${token}"`);
      let beats = 1;
      for (const sign of lengths!) beats = sign === '/' ? beats / 2 : sign === '.' ? beats * 1.5 : beats + 1;
      if (name !== '_') notes.push({ at, beats, pitch: pitchOf(name!), force: 1, late: 0 });
      at += beats;
    }
    if (Math.abs(at - (index + 1) * beatsPerBar) > 1e-6)
      fail(`Bar ${index + 1} ends at beat ${at}: "${bar}"`);
  }
  return notes;
}

/** A chord is written "0003 c3 g2": the ukulele's frets, then the bass's root and fifth. */
function readChord(text: string) {
  const [frets, root, fifth] = text.split(' ');
  const strings = UKULELE_STRINGS.map((open, i) => open + Number(frets![i]));
  return { strings, root: pitchOf(root!), fifth: pitchOf(fifth!) };
}

function readPatterns(piece: Piece, patterns: readonly string[], stroke = 0): Note[] {
  const notes: Note[] = [];
  const names = listChords(piece);
  for (const [bar, name] of names.entries()) {
    const chord = readChord(piece.shapes[name] ?? fail(`No shape for chord ${name}`));
    const pattern = patterns[Math.floor((bar * patterns.length) / names.length)]!;
    const beats = piece.beats / pattern.length;
    for (const [i, sign] of [...pattern].entries()) {
      const add = (pitch: number, force = 1, late = 0) =>
        notes.push({ at: bar * piece.beats + i * beats, beats, pitch, force, late });
      if (sign === 'D') for (const [k, pitch] of chord.strings.entries()) add(pitch, 0.8, k * 0.014);
      else if (sign === 'U') {
        for (const [k, pitch] of chord.strings.slice(1).reverse().entries()) add(pitch, 0.5, k * 0.011);
      } else if ('4321'.includes(sign)) add(chord.strings[4 - Number(sign)]!);
      else if (sign === 'r') add(chord.root);
      else if (sign === 'f') add(chord.fifth, 0.8);
      else if (sign === 'x') add(stroke, 0.5);
      else if (sign === 'X') add(stroke);
    }
  }
  return notes;
}

export function readPart(piece: Piece, part: Part): Note[] {
  const patterns = part.pattern ?? [];
  const notes = part.tune
    ? readTune(part.tune, piece.beats)
    : readPatterns(piece, typeof patterns === 'string' ? [patterns] : patterns, part.pitch);
  for (const note of notes) note.pitch += 12 * (part.octave ?? 0);
  return notes;
}
