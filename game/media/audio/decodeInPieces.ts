/**
 * A browser copies what it has decoded on the page's own thread. With the 30 MB of a piece of music a slow phone stands
 * still for a third of a second, just when the player makes the first tap in a scene. So music is decoded two seconds at a
 * time, between other work.
 */

/** All below counts samples of the file, of which each frame of an MP3 holds so many. */
const FRAME = 1152;
const RATE = 44_100;
const PIECE = 2 * RATE;
/**
 * A frame leans on the ones before it, and a sample of another rate on its neighbours: so much more is decoded, and not
 * used. It makes whole samples at every rate that loudspeakers have.
 */
const MARGIN = RATE / 10;
/** Effects are smaller, and decoded at once. */
const MUSIC_BYTES = 100_000;

/** In the silent first frame: a mark, the numbers of frames and bytes, and the samples to cut off at both ends. */
const MARK_AT = 36;
const FRAMES_AT = 44;
const BYTES_AT = 48;
const CUTS_AT = 72;
const MARK = 0x58696e67;
/** Stereo, 44.1 kHz. Of the two bytes between, one bit says that a frame is a byte longer. */
const HEADER = 0xfffb0000;
const HEADER_MASK = 0xffff0c00;
const LONGER = 0x200;

interface Music {
  file: ArrayBuffer;
  /** Where each frame after the first one begins, and where the last one ends. */
  starts: number[];
  cutBefore: number;
  samples: number;
}

/** Undefined for effects, and for files that somebody else has made. */
function readMusic(file: ArrayBuffer): Music | undefined {
  if (file.byteLength < MUSIC_BYTES) return undefined;
  const view = new DataView(file);
  if (view.getUint32(MARK_AT) !== MARK) return undefined;
  const frames = view.getUint32(FRAMES_AT);
  const frameBytes = Math.floor(file.byteLength / (frames + 1));
  const starts = [frameBytes];
  for (let i = 0, at = frameBytes; i < frames; i++) {
    const header = at + 4 <= file.byteLength ? view.getUint32(at) : 0;
    if ((header & HEADER_MASK) >>> 0 !== HEADER) return undefined;
    at += frameBytes + (header & LONGER ? 1 : 0);
    starts.push(at);
  }
  const cuts = view.getUint32(CUTS_AT);
  const cutBefore = (cuts >> 12) & 0xfff;
  return { file, starts, cutBefore, samples: frames * FRAME - cutBefore - (cuts & 0xfff) };
}

/** A file of its own, with some frames more at both ends and a first frame that has them cut off. */
function cutPiece({ file, starts, cutBefore }: Music, from: number, to: number): ArrayBuffer {
  const first = Math.max(0, Math.floor((cutBefore + from) / FRAME) - 2);
  const end = Math.min(starts.length - 1, Math.ceil((cutBefore + to) / FRAME) + 1);
  const before = cutBefore + from - first * FRAME;
  const after = (end - first) * FRAME - before - (to - from);
  const head = starts[0]!;
  const bytes = new Uint8Array(head + starts[end]! - starts[first]!);
  bytes.set(new Uint8Array(file, 0, head));
  bytes.set(new Uint8Array(file, starts[first], bytes.length - head), head);
  const view = new DataView(bytes.buffer);
  view.setUint32(FRAMES_AT, end - first);
  view.setUint32(BYTES_AT, bytes.length);
  view.setUint32(CUTS_AT, (before << 12) | after);
  return bytes.buffer;
}

/** Music may come a little later, but it comes: on a busy phone the page is never idle. */
const LONGEST_REST_MS = 50;

/** Not in a hidden page: nobody touches it, and browsers let it rest for a second at a time. */
async function rest(): Promise<void> {
  if (document.hidden) return;
  await new Promise<unknown>((next) => {
    if ('requestIdleCallback' in globalThis) requestIdleCallback(next, { timeout: LONGEST_REST_MS });
    else setTimeout(next, LONGEST_REST_MS / 2);
  });
}

/** Takes the place of a context's own `decodeAudioData`, which it falls back on if that cuts pieces in another way. */
export async function decodeInPieces(this: BaseAudioContext, file: ArrayBuffer): Promise<AudioBuffer> {
  const decode = (part: ArrayBuffer) => BaseAudioContext.prototype.decodeAudioData.call(this, part);
  const music = readMusic(file);
  if (!music) return decode(file);
  const { sampleRate } = this;
  const count = (samples: number) => Math.round((samples * sampleRate) / RATE);
  let whole: AudioBuffer | undefined;
  for (let start = 0; start < music.samples; start += PIECE) {
    await rest();
    const from = Math.max(0, start - MARGIN);
    const to = Math.min(music.samples, start + PIECE + MARGIN);
    const piece = await decode(cutPiece(music, from, to)).catch(() => undefined);
    if (piece?.length !== count(to - from)) return decode(file);
    whole ??= this.createBuffer(piece.numberOfChannels, count(music.samples), sampleRate);
    for (let channel = 0; channel < piece.numberOfChannels; channel++) {
      const samples = piece.getChannelData(channel).subarray(count(start - from));
      whole.copyToChannel(samples, channel, count(start));
    }
  }
  return whole!;
}
