import { type InstrumentName, instruments } from './instruments';
import type { Piece } from './music';
import { fail, hertzOf, listChords, pitchOf, readPart } from './notes';
import { Tape } from './Tape';
import { dice, RATE } from './waves';

const LOUDNESS: Record<string, number> = { pp: 0.45, p: 0.6, mp: 0.8, mf: 1, f: 1.25 };

/** A loop starts this many seconds before its first beat: the cut then lies where it is quietest. */
const LEAD = 0.1;

/** Loudness glides from mark to mark; the first mark follows the last one. */
function createSwell({ dynamics }: Piece, length: number): (beat: number) => number {
  const marks = dynamics.split(' ').map((mark) => LOUDNESS[mark] ?? fail(`No such loudness: ${mark}`));
  return (beat) => {
    const place = (beat / length) * marks.length;
    const from = marks[Math.floor(place) % marks.length]!;
    return from + (marks[(Math.floor(place) + 1) % marks.length]! - from) * (place % 1);
  };
}

export function playPiece(piece: Piece): Tape {
  const beat = 60 / piece.tempo;
  const length = listChords(piece).length * piece.beats;
  const tape = new Tape(length * beat + (piece.tail ?? 0), !piece.tail);
  const swellAt = createSwell(piece, length);
  const random = dice(90);
  const kept = new Map<string, Float32Array>();
  for (const part of piece.parts) {
    for (const { at, pitch, force, late } of readPart(piece, part)) {
      const swell = swellAt(at);
      // Nobody plays like a clock: a few milliseconds, a little force, and off-beats that hang back.
      const accent = at % piece.beats === 0 ? 1.08 : at % 1 === 0 ? 1 : 0.88;
      const swing = at % 1 === 0.5 ? piece.swing : 0;
      // Few steps, so that notes can be kept.
      const touch = Math.min(1, Math.round(4 * swell * force * (0.85 + 0.3 * random())) / 5);
      const key = `${part.instrument} ${pitch} ${touch}`;
      let note = kept.get(key);
      if (!note) {
        note = instruments[part.instrument](hertzOf(pitch), { force: touch });
        kept.set(key, note);
      }
      const seconds = (piece.tail ? 0 : LEAD) + (at + swing) * beat + late + 0.008 * random();
      tape.lay(note, seconds, part.level * force * swell * accent * (0.93 + 0.14 * random()), part.pan);
    }
  }
  tape.room(piece.room, 0.6);
  // The short dip in a loop hides what a player does to the edges when it converts the sampling rate.
  if (piece.tail) tape.fade(0, piece.tail);
  else tape.fade(0.03, 0.03);
  return tape;
}

const hertzFrom = (text: string) => Number(text) || hertzOf(pitchOf(text));

/**
 * Plays an effect's recipe: layers "instrument note _40 note" joined by +, where _40 waits 40 ms. A note is a name or a
 * number of hertz, then >pitch at the end, :seconds, *loudness, as needed.
 */
export function playRecipe(recipe: string, seconds: number): Float32Array {
  const tape = new Tape(seconds);
  for (const line of recipe.split(' + ')) {
    const [instrument, ...tokens] = line.trim().split(/\s+/);
    const play = instruments[instrument as InstrumentName] ?? fail(`No such instrument: "${instrument}"`);
    let at = 0;
    for (const token of tokens) {
      if (token[0] === '_') {
        at += Number(token.slice(1)) / 1000;
        continue;
      }
      const [, from, to, length, level = '1'] =
        /^([\w#.]+)(?:>([\w#.]+))?(?::([\d.]+))?(?:\*([\d.]+))?$/.exec(token) ??
        fail(`Cannot read "${token}"`);
      const note = play(hertzFrom(from!), {
        force: Math.min(1, 0.7 * Number(level)),
        to: to ? hertzFrom(to) : undefined,
        seconds: length ? Number(length) : undefined,
      });
      tape.lay(length ? damp(note, Number(length)) : note, at, Number(level));
    }
  }
  tape.room(0.1, 0.25);
  tape.fade(0, seconds / 4);
  return tape.left.map((value, i) => (value + tape.right[i]!) / 2);
}

/** The hand stops what would ring on. */
function damp(note: Float32Array, seconds: number): Float32Array {
  const end = Math.floor(seconds * RATE);
  return note.slice(0, end).map((value, i) => value * Math.min(1, (end - i) / (0.3 * end)));
}
