/** What a player hears: all that the page sends to the speaker is recorded. Runs in the page, before its scripts. */
import { installAppPlayer } from './appPlayer.page';

/** One playing of one file. Times are seconds on the recording. */
export interface Voice {
  name: string;
  start: number;
  /** Music that still goes round has none. */
  end?: number;
}

interface Played extends Voice {
  buffer: AudioBuffer;
  offset: number;
}

/** The browser makes sound in blocks of so many samples, and starts a file with one of them. */
const BLOCK = 128;
/** So long after the order a sound may begin, and so much of its beginning is looked for. */
const LATEST_SECONDS = 0.06;
const MATCHED_SECONDS = 0.25;

/** On the thread that makes the sound, so that a busy page leaves no holes. */
const RECORDER = `registerProcessor('recorder', class extends AudioWorkletProcessor {
  process([[left, right = left]]) {
    this.port.postMessage([currentFrame / ${BLOCK}, left, right]);
    return true;
  }
});`;

let context: BaseAudioContext | undefined;
let tap: GainNode;
/** Nothing stands for silence. */
let blocks: (Float32Array | undefined)[][] = [];
const played = new Map<AudioNode, Played>();
/** Address of a file as it came, and as it was decoded. */
const addresses = new WeakMap<object, string>();

const { connect } = AudioNode.prototype;
const { open } = XMLHttpRequest.prototype;
const { decodeAudioData } = BaseAudioContext.prototype;
const { start } = AudioBufferSourceNode.prototype;
const { stop } = AudioScheduledSourceNode.prototype;

async function record(anew: BaseAudioContext): Promise<void> {
  context = anew;
  tap = anew.createGain();
  blocks = [];
  await anew.audioWorklet.addModule(URL.createObjectURL(new Blob([RECORDER], { type: 'text/javascript' })));
  if (context !== anew) return;
  const recorder = new AudioWorkletNode(anew, 'recorder', { numberOfOutputs: 0 });
  recorder.port.onmessage = ({ data: [index, ...sides] }) => {
    blocks[index] = sides;
  };
  tap.connect(recorder);
}

function nameOf(address = ''): string | undefined {
  const files = Object.values(vandrel.bundles).flatMap((bundle) => Object.values(bundle!.urls));
  return files.find((file) => file?.getUrl() && address.includes(file.getUrl() as string))?.key;
}

Object.assign(AudioNode.prototype, {
  connect(this: AudioNode, ...to: Parameters<typeof connect>) {
    if (to[0] instanceof AudioDestinationNode) {
      if (context !== this.context) record(this.context);
      this.connect(tap);
    }
    return connect.apply(this, to);
  },
});
Object.assign(XMLHttpRequest.prototype, {
  open(this: XMLHttpRequest, ...request: Parameters<typeof open>) {
    this.addEventListener('readystatechange', () => {
      if (this.response instanceof ArrayBuffer) addresses.set(this.response, this.responseURL);
    });
    open.apply(this, request);
  },
});
const rememberAddress = (decode: typeof decodeAudioData) =>
  async function (this: BaseAudioContext, file: ArrayBuffer) {
    const address = addresses.get(file);
    const buffer = await decode.call(this, file);
    if (address) addresses.set(buffer, address);
    return buffer;
  };
Object.defineProperty(BaseAudioContext.prototype, 'decodeAudioData', {
  get: () => rememberAddress(decodeAudioData),
  // The game gives its context a way of its own to decode music.
  set(this: BaseAudioContext, decode: typeof decodeAudioData) {
    const value = rememberAddress(decode);
    Object.defineProperty(this, 'decodeAudioData', { get: () => value, set() {} });
  },
});
Object.assign(AudioBufferSourceNode.prototype, {
  start(this: AudioBufferSourceNode, when?: number, offset = 0, duration?: number) {
    const { buffer, loop } = this;
    const name = buffer && nameOf(addresses.get(buffer));
    const now = this.context.currentTime;
    start.call(this, when, offset, duration);
    const end = loop ? undefined : now + (buffer?.duration ?? 0) - offset;
    if (name) played.set(this, { name, start: now, end, buffer, offset });
  },
  stop(this: AudioBufferSourceNode, when?: number) {
    const voice = played.get(this);
    const now = this.context.currentTime;
    if (voice) voice.end = Math.min(voice.end ?? now, now);
    stop.call(this, when);
  },
});

function cut(from: number, to: number, side: number): Float32Array {
  const [first, last] = [from, to].map((seconds) => Math.round((seconds * context!.sampleRate) / BLOCK));
  const samples = new Float32Array((last! - first!) * BLOCK);
  for (let i = first!; i < last!; i++) samples.set(blocks[i]?.[side] ?? [], (i - first!) * BLOCK);
  return samples;
}

/** How much of the file is in the recording: 1 when it came out as it is, about 0 when nothing did. */
function findGain({ buffer, start: at, offset }: Played): number {
  const rate = buffer.sampleRate;
  const skipped = Math.round(offset * rate);
  const wanted = buffer.getChannelData(0).subarray(skipped, skipped + MATCHED_SECONDS * rate);
  const heard = cut(at, at + LATEST_SECONDS + MATCHED_SECONDS, 0);
  const overlap = (samples: Float32Array) => wanted.reduce((sum, value, i) => sum + value * samples[i]!, 0);
  let best = 0;
  for (let lag = 0; lag + wanted.length <= heard.length; lag += BLOCK) {
    best = Math.max(best, overlap(heard.subarray(lag)));
  }
  return best / overlap(wanted);
}

const hearing = {
  installAppPlayer,

  /** How far the recording has come. */
  now(): number {
    return context ? (blocks.length * BLOCK) / context.sampleRate : 0;
  },

  /** Without those that were taken back in the moment in which they began. */
  listVoices(since = 0): Voice[] {
    return [...played.values()]
      .filter((voice) => voice.start >= since && (voice.end ?? Infinity) - voice.start > LATEST_SECONDS)
      .map(({ name, start: from, end }) => ({ name, start: from, end }));
  },

  /** Files that were started in this time and are not in the recording. Notes that ring together weaken each other. */
  listSwallowed(from: number, to: number): string[] {
    return [...played.values()]
      .filter((voice) => voice.start >= from && voice.start < to && !voice.name.includes('music'))
      .filter((voice) => findGain(voice) < 0.3)
      .map(({ name }) => name);
  },

  /** Left and right: 32-bit samples as base64. Where a speaker clips, they go beyond 1. */
  async readRecording(from: number, to: number): Promise<string[]> {
    const encode = (side: number) =>
      new Promise<string>((done) => {
        const reader = new FileReader();
        reader.onload = () => done(String(reader.result).split(',')[1] ?? '');
        reader.readAsDataURL(new Blob([cut(from, to, side).buffer as ArrayBuffer]));
      });
    return Promise.all([0, 1].map(encode));
  },
};

declare global {
  var ears: typeof hearing;
}

globalThis.ears = hearing;
