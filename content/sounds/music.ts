/** The music: C major, 90 beats a minute, 32 bars, then round again. How it is written: notes.ts. */
import type { InstrumentName } from './instruments';

export interface Part {
  instrument: InstrumentName;
  level: number;
  /** From -1 (left) to 1 (right). */
  pan: number;
  /** Either a tune, or patterns that share the piece among them. */
  tune?: string;
  pattern?: string | readonly string[];
  /** Pitch of the strokes x and X. */
  pitch?: number;
  octave?: number;
}

export interface Piece {
  /** Beats a minute, and in a bar. */
  tempo: number;
  beats: number;
  /** By how much of a beat an off-beat hangs back. */
  swing: number;
  /** How much of the room is heard. */
  room: number;
  /** For a piece that ends: seconds of ringing. Any other starts over. */
  tail?: number;
  /** LUFS. */
  loudness: number;
  /** The ukulele's frets, the bass's root and fifth. */
  shapes: Record<string, string>;
  /** Marks spread evenly over the piece. */
  dynamics: string;
  chords: string;
  parts: readonly Part[];
}

const songShapes = {
  C: '0003 c3 g2',
  C6: '0000 c3 g2',
  Am: '2000 a2 e3',
  A7: '0100 a2 e3',
  D7: '2223 d3 a2',
  Dm7: '2213 d3 a2',
  G7: '0212 g2 d3',
  F: '2010 f2 c3',
  Fm: '1013 f2 c3',
};

/**
 * In a level, letters sound c d e g a at any moment. So every string stays on these five notes, and only the bass moves
 * to f, far below any e. There is no b: it would rub against every c.
 */
const levelShapes = {
  C: '0003 c3 g2',
  'C/E': '0003 e2 c3',
  Am: '2000 a2 e3',
  Dm: '2230 d3 a2',
  F: '2003 f2 c3',
  G: '0233 g2 d3',
};

/** On the map nobody has to think: a marimba sings, the ukulele strums. */
const map: Piece = {
  tempo: 90,
  beats: 4,
  swing: 0.12,
  room: 0.16,
  loudness: -31,
  shapes: songShapes,
  dynamics: 'mp mf mp mf p mp mf mp',
  chords: `
    C  C6 A7 A7 | D7 G7 C  G7
    C  Am A7 A7 | D7 G7 C  C6
    F  Fm C  A7 | D7 D7 G7 G7
    C  C6 A7 A7 | D7 G7 C  C6`,
  parts: [
    {
      instrument: 'marimba',
      level: 0.62,
      pan: 0.2,
      tune: `
        e5. g5/ e5 c5 | d5/ e5/ d5/ c5/ a4- | c#5. e5/ g5 e5 | e5/ c#5/ a4- _ |
        f#5. a5/ f#5 d5 | f5/ d5/ b4/ d5/ g4- | c5 e5/ g5/ a5. g5/ | g5-- _ |
        e5. g5/ e5 c5 | a5/ g5/ e5/ c5/ a4- | c#5. e5/ g5 a5 | g5/ e5/ c#5- _ |
        _ d5/ f#5/ a5. f#5/ | g5/ f5/ d5/ b4/ d5- | c5--- | _--- |
        a5-- c6 | a#5/ g#5/ f5- _ | g5. e5/ c5 e5 | g5/ e5/ c#5- _ |
        f#5 a5/ f#5/ d5 e5/ f#5/ | a5- f#5- | g5. f5/ d5 b4 | _ d5/ f5/ g5 b5 |
        c6. g5/ e5 g5 | d5/ e5/ d5/ c5/ a4- | c#5. e5/ g5 e5 | a5/ g5/ e5- _ |
        f#5. a5/ f#5 d5 | f5/ d5/ b4/ d5/ g4- | c5--- | _---`,
    },
    {
      instrument: 'ukulele',
      level: 0.3,
      pan: -0.35,
      pattern: ['D.3U.U2.', 'D.DU.UDU', '43214321', 'D.DU.UD.'],
    },
    { instrument: 'bass', level: 0.42, pan: 0, pattern: 'r...f...' },
    {
      instrument: 'shaker',
      level: 0.1,
      pan: 0.5,
      pitch: 111,
      pattern: ['........', 'x.X.x.X.', 'x.x.x.x.', 'xxX.xxX.'],
    },
  ],
};

/** The tune of the levels. It speaks for two bars and listens for one or two, and hardly ever rises to c5, where the letters begin. */
const tune = `
  e4. g4/ a4 g4 | e4/ d4/ c4- _ | _ c4/ d4/ e4. g4/ | d4--- |
  e4. g4/ a4 c5 | a4/ g4/ e4- _ | _ e4/ d4/ c4 a3 | c4 d4-- |
  e4. g4/ a4 g4 | c5/ a4/ g4- _ | _ a4/ g4/ e4 d4 | d4/ e4/ g4-- |
  a4. g4/ e4 c4 | g4/ e4/ d4- _ | _ c4/ d4/ e4/ g4/ a4 | g4--- |
  c5- a4- | g4-- _ | a4- g4/ e4/ d4 | e4--- |
  c5- d5/ c5/ a4 | g4-- e4 | d4/ e4/ g4 a4- | g4- _- |
  e4. g4/ a4 g4 | e4/ d4/ c4- _ | _ c4/ d4/ e4. g4/ | a4/ g4/ d4-- |
  c4 d4/ e4/ g4 a4 | g4. e4/ d4- | c4--- | _---`;

/** The same tune, each note one step lower on the five-note scale: what was bright in C turns to A minor. */
const BELOW: Record<string, string> = { c: 'a', d: 'c', e: 'd', g: 'e', a: 'g' };
const darkTune = tune.replace(
  /([a-g])(\d)/g,
  (_, note: string, octave: string) => `${BELOW[note]}${note === 'c' ? Number(octave) - 1 : octave}`,
);

const level: Piece = {
  tempo: 90,
  beats: 4,
  swing: 0.08,
  room: 0.18,
  loudness: -30,
  shapes: levelShapes,
  dynamics: 'mp mp mf mp p mp mp p',
  chords: `
    C Am F G | C C/E F  G
    C Am Dm G | Am C/E F C
    F C/E Dm Am | F C/E Dm G
    C Am F G | F G C C`,
  parts: [
    { instrument: 'ukulele', level: 0.6, pan: -0.2, tune },
    {
      instrument: 'marimba',
      level: 0.38,
      pan: 0.35,
      octave: -1,
      pattern: ['4.3.2.3.', '4.321.23', '4.3.2.1.', '4.321.23'],
    },
    { instrument: 'bass', level: 0.36, pan: 0, pattern: ['r...f...', 'r...f.r.', 'r...f...', 'r...f.r.'] },
    {
      instrument: 'shaker',
      level: 0.05,
      pan: 0.5,
      pitch: 109,
      pattern: ['........', '..x...x.', '........', '..x...x.'],
    },
  ],
};

/** A hard level: low wood and strings share the tune, the ukulele answers off the beat, and a hollow pulse keeps walking. */
const hard: Piece = {
  ...level,
  swing: 0.04,
  dynamics: 'mp mf mp mf p mf mf p',
  chords: `
    Am F Dm C/E | Am G F C/E
    Am F Dm G | F C/E Dm Am
    F C/E Dm G | F C/E Dm C/E
    Am F Dm C/E | F C/E Am Am`,
  parts: [
    { instrument: 'marimba', level: 0.5, pan: 0.15, tune: darkTune },
    { instrument: 'ukulele', level: 0.34, pan: 0.05, tune: darkTune },
    {
      instrument: 'ukulele',
      level: 0.26,
      pan: -0.35,
      pattern: ['.3.2.3.1', '.3.2.3.1', '43214321', '.3.2.3.1'],
    },
    { instrument: 'bass', level: 0.42, pan: 0, pattern: ['r..r..f.', 'r..r..f.', 'r...f...', 'r..r..f.'] },
    {
      instrument: 'knock',
      level: 0.12,
      pan: 0.45,
      pitch: 57,
      pattern: ['x.....x.', 'x..x..x.', 'x.......', 'x..x..x.'],
    },
  ],
};

/** Two bars of two beats, a last stroke, and the room. */
const victory: Piece = {
  tempo: 132,
  beats: 2,
  swing: 0,
  room: 0.2,
  tail: 1.1,
  loudness: -18,
  shapes: songShapes,
  dynamics: 'mf f f mf',
  chords: 'F G7 C',
  parts: [
    { instrument: 'ukulele', level: 0.5, pan: -0.25, pattern: ['D.UD', 'D.UD', 'D...'] },
    { instrument: 'marimba', level: 0.55, pan: 0.25, tune: 'a5/ c6/ a5/ f5/ | g5/ b5/ d6/ b5/ | c6-' },
    { instrument: 'bass', level: 0.45, pan: 0, pattern: ['r...', 'r...', 'r...'] },
    { instrument: 'bell', level: 0.12, pan: 0.4, tune: '_- | _- | g6/ c7/ _' },
  ],
};

export const music: Record<string, Piece> = {
  background_music_map: map,
  background_music_game: level,
  background_music_hard: hard,
  victory_effect: victory,
};
