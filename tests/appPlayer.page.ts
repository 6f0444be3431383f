/** The app's own player of sounds, as simple as one can be. It plays in the page, so that it can be listened to. */
import type { AudioCommand } from '../game/media/audio/WebViewAudioEngine';

const MUSIC = 'music';

let context: AudioContext;
let musicVolume: GainNode;
/** The last playing of each file, and of the music. */
const sources = new Map<string, AudioBufferSourceNode>();
const files = new Map<string, Promise<AudioBuffer>>();
/** Effects begin in the order in which they were asked for, however long a file takes; none waits for the music. */
const queues = new Map<string, Promise<void>>();

const subjectOf = ({ action, url }: AudioCommand) => (action.endsWith('Sound') ? url! : MUSIC);

function read(url: string): Promise<AudioBuffer> {
  const fetchFile = (got: (file: ArrayBuffer) => void) => {
    const request = new XMLHttpRequest();
    request.open('GET', url);
    request.responseType = 'arraybuffer';
    request.onload = () => got(request.response);
    request.send();
  };
  const sound = files.get(url) ?? new Promise(fetchFile).then((file) => context.decodeAudioData(file));
  files.set(url, sound);
  return sound;
}

async function obey(command: AudioCommand): Promise<void> {
  const { action, url = '', duration = 0, from = 1, to = 1 } = command;
  if (action === 'fade') {
    const now = context.currentTime;
    musicVolume.gain.cancelScheduledValues(now).setValueAtTime(from, now);
    musicVolume.gain.linearRampToValueAtTime(to, now + duration);
    return;
  }
  const key = subjectOf(command);
  const isMusic = key === MUSIC;
  if (action !== 'playSound') sources.get(key)?.stop();
  if (action.startsWith('stop')) return;
  const source = new AudioBufferSourceNode(context, { buffer: await read(url), loop: isMusic });
  source.connect(isMusic ? musicVolume : context.destination);
  source.start();
  sources.set(key, source);
}

/** Before the page's scripts. */
export function installAppPlayer(): void {
  context = new AudioContext({ sampleRate: 44100 });
  musicVolume = context.createGain();
  musicVolume.connect(context.destination);
  globalThis.phoneSettings = { audioPluginAvailable: true };
  const callNative = (method: string, record: string) => {
    if (method !== 'AudioPlugin.sendBatch') return phone.callNative(method, record);
    for (const command of JSON.parse(record).batch as AudioCommand[]) {
      const queue = subjectOf(command) === MUSIC ? MUSIC : 'effects';
      const earlier = queues.get(queue) ?? Promise.resolve();
      queues.set(
        queue,
        earlier.then(() => obey(command)),
      );
    }
  };
  Object.defineProperty(globalThis, 'AndroidNative', { get: () => ({ callNative }), set() {} });
}
