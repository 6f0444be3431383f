/*
 * Turns a written sound into an MP3: a recipe or a piece is played to samples, brought to its
 * loudness, then encoded. The two kinds are told apart by shape alone, an effect being an array
 * and a piece an object.
 */
import type { Effect } from './effects';
import { level, loudestMoment, loudnessOf } from './loudness';
import { encodeMp3 } from './mp3';
import type { Piece } from './music';
import { playPiece, playRecipe } from './play';

export type Sound = Effect | Piece;

const isEffect = (sound: Sound): sound is Effect => Array.isArray(sound);

/** The samples at their loudness: one channel of an effect, two of music. */
export function render(sound: Sound): readonly Float32Array[] {
  if (isEffect(sound)) {
    const [seconds, loudness, recipe] = sound;
    return level([playRecipe(recipe, seconds)], loudness, loudestMoment);
  }
  const { left, right } = playPiece(sound);
  // A piece with a tail ends, so its loudest 0.4 s counts, as for an effect; one that starts over
  // is measured by its mean.
  return level([left, right], sound.loudness, sound.tail ? loudestMoment : loudnessOf);
}

/** Gives the MP3 file. */
export default function make(sound: Sound): Promise<Uint8Array> {
  const samples = render(sound);
  // Only a piece without a tail is encoded as a loop.
  return isEffect(sound)
    ? encodeMp3(samples, { vbrQuality: 5 })
    : encodeMp3(samples, { bitrate: 64 }, !sound.tail);
}
