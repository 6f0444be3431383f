import { createMp3Encoder } from 'wasm-media-encoders';
import type { Channels } from './loudness';
import { RATE } from './waves';

const FRAME = 1152;
const ENCODER_DELAY = 576;
const KILOBITS = [0, 32, 40, 48, 56, 64, 80, 96, 112, 128, 160, 192, 224, 256, 320];

/** Kilobits a second; or a quality from 0 (best) to 9 that takes what it needs. */
export type Quality = { bitrate: 64 } | { vbrQuality: number };

/** Made once, for it costs more than a short sound. */
const created = createMp3Encoder();

/**
 * The format adds silence before and after the sound. A note in the file's first frame tells the player how much to cut
 * off again: without it effects come late, and music stumbles when it starts over.
 */
export async function encodeMp3(channels: Channels, quality: Quality, isLoop = false): Promise<Uint8Array> {
  const size = channels[0]!.length;
  // A loop is encoded with a piece of its end before it and of its start after it, so that both cuts run through sound.
  const before = isLoop ? 2 * FRAME : 0;
  const padded = channels.map((samples) => pad(samples, before, 2 * FRAME));
  const encoder = await created;
  const count = channels.length as 1 | 2;
  encoder.configure({ sampleRate: RATE, outputSampleRate: RATE, channels: count, ...quality });
  // The encoder gives the same memory each time.
  const sound = Buffer.concat([Buffer.from(encoder.encode(padded)), Buffer.from(encoder.finalize())]);

  const start = ENCODER_DELAY + before;
  const { end, frames } = cutFrames(sound, Math.ceil((start + size + FRAME) / FRAME));
  const first = firstFrame(sound, frames, end, start, frames * FRAME - start - size);
  return Buffer.concat([first, sound.subarray(0, end)]);
}

/** With what sounds before and after a loop, or with silence. */
function pad(samples: Float32Array, before: number, after: number): Float32Array {
  const out = new Float32Array(before + samples.length + after);
  out.set(samples, before);
  if (before) {
    out.set(samples.subarray(samples.length - before));
    out.set(samples.subarray(0, after), before + samples.length);
  }
  return out;
}

/** Where the first `wanted` frames end. */
function cutFrames(sound: Buffer, wanted: number): { end: number; frames: number } {
  let end = 0;
  let frames = 0;
  while (frames < wanted && end + 4 <= sound.length) {
    const header = sound[end + 2]!;
    end += Math.floor((144000 * KILOBITS[header >> 4]!) / RATE) + ((header >> 1) & 1);
    frames++;
  }
  return { end, frames };
}

/** A silent frame that carries the number of frames and bytes, and what to cut at both ends. */
function firstFrame(
  sound: Buffer,
  frames: number,
  bytes: number,
  cutBefore: number,
  cutAfter: number,
): Buffer {
  const frame = Buffer.alloc(Math.floor((144000 * 64) / RATE));
  sound.copy(frame, 0, 0, 4);
  frame[1]! |= 1; // no checksum
  frame[2] = (5 << 4) | (frame[2]! & 0x0c); // 64 kbit/s, no padding
  const isMono = frame[3]! >> 6 === 3;
  let at = 4 + (isMono ? 17 : 32);
  at += frame.write('Xing', at);
  at = frame.writeUInt32BE(3, at); // the two numbers that follow
  at = frame.writeUInt32BE(frames, at);
  at = frame.writeUInt32BE(bytes + frame.length, at);
  at += frame.write('LAME3.100', at);
  frame.writeUIntBE((cutBefore << 12) | cutAfter, at + 12, 3);
  return frame;
}
