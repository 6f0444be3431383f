import { type Howl, Howler } from 'howler';

/** Members of the sound library that its types leave out. They tell why something is silent, and undo a waiting play. */
interface HowlInside {
  _html5: boolean;
  _webAudio: boolean;
  _src: string | string[];
  /** A play waits for the audio context. */
  _playLock: boolean;
  _queue: { event: string }[];
  _onresume: unknown[];
  _sounds: { _paused: boolean; _ended: boolean; _node?: HTMLMediaElement }[];
}

interface HowlerInside {
  state: string;
  _autoResume(): void;
}

export const inside = (howl: Howl) => howl as unknown as HowlInside;
export const library = Howler as unknown as HowlerInside & typeof Howler;

export const contextState = () => Howler.ctx?.state;

/** The library decodes with its context, which comes with the first sound. */
export function setDecoder(
  decode: (this: BaseAudioContext, file: ArrayBuffer) => Promise<AudioBuffer>,
): void {
  if (Howler.ctx) Howler.ctx.decodeAudioData = decode;
}

/** A play that has been asked for and will start by itself. */
export function isPlayPending(howl: Howl): boolean {
  const { _playLock, _queue } = inside(howl);
  return _playLock || _queue.some(({ event }) => event === 'play');
}

/** Or the music of a scene that is gone would start when the player touches the screen. */
export function cancelPendingPlay(howl: Howl): void {
  howl.off('resume' as 'play');
  const state = inside(howl);
  state._playLock = false;
  state._queue = [];
}

/** For reports of loads that failed. */
export function describeLoad(howl: Howl): string {
  const { _html5, _sounds } = inside(howl);
  const facts: Record<string, unknown> = {
    state: howl.state(),
    html5: _html5,
    webaudio: Howler.usingWebAudio,
    ctx: contextState(),
    mp3: Howler.codecs('mp3'),
    hidden: document.hidden,
  };
  const element = _html5 && _sounds[0]?._node;
  if (element) facts.node = `network:${element.networkState},ready:${element.readyState}`;
  return write(facts);
}

/** For reports of music that is not heard. `registered` is the sound that now belongs to the music's address. */
export function describeMusic(music: Howl | undefined, registered?: Howl, unloadedMsAgo?: number): string {
  const general = `${library.state} ctx=${contextState()}`;
  if (!music) return `${general} music=none`;
  const { _src, _playLock, _queue, _onresume, _sounds } = inside(music);
  const facts: Record<string, unknown> = {
    src: _src,
    state: music.state(),
    playLock: _playLock,
    queue: `[${_queue.map(({ event }) => event)}]`,
    onresume: _onresume.length,
    playing: music.playing(),
    sounds: _sounds.length,
    stale: registered !== music,
  };
  const [first] = _sounds;
  if (first) facts.sound = `paused:${first._paused},ended:${first._ended},node:${Boolean(first._node)}`;
  if (unloadedMsAgo !== undefined) facts.unloadedAgo = `${Math.round(unloadedMsAgo / 1000)}s`;
  return `${general} ${write(facts)}`;
}

const write = (facts: Record<string, unknown>) =>
  Object.entries(facts)
    .map(([name, value]) => `${name}=${value}`)
    .join(' ');
