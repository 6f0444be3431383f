import type { Animation } from './Animation';
import type { SkeletonPose } from './SkeletonPose';

/** Sums of frame times may fall short of an animation's end by a rounding error. */
const TOLERANCE = 1e-6;

/** One playing, or waiting, of an animation on a track. */
export class TrackEntry {
  /** Seconds since its start. */
  trackTime = 0;
  timeScale = 1;
  /** Seconds of the entry before it after which this one starts. */
  delay = 0;
  readonly animationEnd: number;

  next: TrackEntry | null = null;
  /** What is faded out while this one comes in, and the other way round. */
  mixingFrom: TrackEntry | null = null;
  mixingTo: TrackEntry | null = null;
  mixTime = 0;
  mixDuration = 0;
  /** Cut off by another animation: it ends without having completed. */
  interrupted = false;
  readonly turns: number[] = [];
  /** The track time up to which listeners know of it. */
  toldTime = -1;
  shownTime = -1;

  constructor(
    readonly animation: Animation,
    readonly loop: boolean,
  ) {
    this.animationEnd = animation.duration;
  }

  getAnimationTime(): number {
    const { trackTime, animationEnd } = this;
    if (this.loop) return animationEnd ? trackTime % animationEnd : 0;
    return Math.min(trackTime, animationEnd);
  }

  /** How much of it is seen above what it replaces. */
  getMix(): number {
    return this.mixingFrom ? Math.min(1, this.mixTime / this.mixDuration) : 1;
  }
}

export interface AnimationListeners {
  start?(entry: TrackEntry): void;
  /** At the end, and at the end of each round of a loop. */
  complete?(entry: TrackEntry): void;
}

/** Plays animations on tracks, of which the higher ones go over the lower ones. */
export class AnimationState {
  timeScale = 1;
  readonly listeners: AnimationListeners = {};
  private readonly tracks: (TrackEntry | null)[] = [];
  private readonly mixes = new Map<string, number>();
  private hasChanged = false;
  /** What listeners are to hear at the end of an update, when they may change everything. */
  private readonly news: (() => void)[] = [];

  setMix(from: string, to: string, seconds: number): void {
    this.mixes.set(`${from}\n${to}`, seconds);
  }
  private getMix(from: Animation, to: Animation): number {
    return this.mixes.get(`${from.name}\n${to.name}`) ?? 0;
  }

  getCurrent(track: number): TrackEntry | null {
    return this.tracks[track] ?? null;
  }

  setAnimation(track: number, animation: Animation, loop: boolean): TrackEntry {
    const entry = new TrackEntry(animation, loop);
    for (let old = this.tracks[track]; old; old = old.mixingFrom) old.interrupted = true;
    this.start(track, entry);
    this.tell();
    return entry;
  }

  /** After the last one of the track: at its end, earlier by their mix; or so many seconds after its start. */
  addAnimation(track: number, animation: Animation, loop: boolean, delay = 0): TrackEntry {
    let last = this.tracks[track];
    if (!last) {
      const first = this.setAnimation(track, animation, loop);
      first.delay = Math.max(0, delay);
      return first;
    }
    while (last.next) last = last.next;
    const entry = new TrackEntry(animation, loop);
    last.next = entry;
    entry.delay = delay;
    if (delay <= 0) {
      const { animationEnd, trackTime } = last;
      const rounds = last.loop && animationEnd ? Math.floor(trackTime / animationEnd) + 1 : 1;
      entry.delay = Math.max(0, animationEnd * rounds - this.getMix(last.animation, animation) + delay);
    }
    return entry;
  }

  clearTrack(track: number): void {
    if (!this.tracks[track]) return;
    this.tracks[track] = null;
    this.hasChanged = true;
  }

  /** As good as new: nothing plays, and nobody listens any more. */
  reset(): void {
    this.timeScale = 1;
    this.tracks.length = 0;
    this.mixes.clear();
    this.listeners.start = this.listeners.complete = undefined;
    this.hasChanged = true;
  }

  private start(track: number, entry: TrackEntry): void {
    const from = this.tracks[track];
    this.tracks[track] = entry;
    this.hasChanged = true;
    if (from) {
      from.next = null;
      entry.mixDuration = this.getMix(from.animation, entry.animation);
      if (entry.mixDuration > 0) {
        entry.mixingFrom = from;
        from.mixingTo = entry;
      }
    }
    this.news.push(() => this.listeners.start?.(entry));
  }

  /** Whether the pose is another one now. */
  update(frameTime: number): boolean {
    const dt = frameTime * this.timeScale;
    const { tracks } = this;
    for (let track = 0; track < tracks.length; track++) {
      const entry = tracks[track];
      if (entry) this.advanceTrack(track, entry, dt);
    }
    for (let track = 0; track < tracks.length; track++) {
      for (let entry = tracks[track]; entry; entry = entry.mixingFrom) {
        const time = entry.getAnimationTime();
        if (time !== entry.shownTime || entry.mixingFrom) this.hasChanged = true;
        entry.shownTime = time;
      }
    }
    const { hasChanged } = this;
    this.hasChanged = false;
    this.tell();
    return hasChanged;
  }

  private advanceTrack(track: number, entry: TrackEntry, dt: number): void {
    let step = dt * entry.timeScale;
    if (entry.delay > 0) {
      entry.delay -= step;
      if (entry.delay > 0) return;
      step = -entry.delay;
      entry.delay = 0;
    }
    this.advanceEntry(entry, step);
    this.advanceMix(entry, dt);
    // A long frame goes on with what was waiting, through as many as are over already.
    for (
      let last = entry, { next } = entry;
      next && last.trackTime >= next.delay;
      last = next, { next } = next
    ) {
      const late = last.timeScale > 0 ? (last.trackTime - next.delay) / last.timeScale : 0;
      next.delay = 0;
      this.start(track, next);
      next.mixTime = late;
      this.advanceEntry(next, late * next.timeScale);
      this.endMix(next);
    }
  }

  private advanceMix(entry: TrackEntry, dt: number): void {
    const from = entry.mixingFrom;
    if (!from) return;
    entry.mixTime += dt;
    this.advanceEntry(from, dt * from.timeScale);
    this.advanceMix(from, dt);
    this.endMix(entry);
  }

  private endMix(entry: TrackEntry): void {
    if (!entry.mixingFrom || entry.mixTime < entry.mixDuration) return;
    entry.mixingFrom.mixingTo = null;
    entry.mixingFrom = null;
    this.hasChanged = true;
  }

  private advanceEntry(entry: TrackEntry, step: number): void {
    entry.trackTime += step;
    const { trackTime, toldTime, animationEnd: end, loop, interrupted } = entry;
    entry.toldTime = trackTime;
    if (interrupted || trackTime <= toldTime) return;
    const until = trackTime + TOLERANCE;
    const after = toldTime + TOLERANCE;
    const isRound = loop && end > 0;
    // However many rounds a long frame has skipped, they complete once.
    const isOver = isRound
      ? Math.floor(until / end) > Math.max(0, Math.floor(after / end))
      : until >= end && after < end;
    if (isOver) this.news.push(() => this.listeners.complete?.(entry));
  }

  /** Listeners may play something else, of which others are told in turn. */
  private tell(): void {
    for (let news = this.news.shift(); news; news = this.news.shift()) news();
  }

  /** Without anything to play the skeleton stays as it is. */
  apply(pose: SkeletonPose): void {
    const { tracks } = this;
    if (!tracks.some(isPlaying)) return;
    pose.setToSetupPose();
    for (let track = 0; track < tracks.length; track++) {
      const entry = tracks[track];
      if (isPlaying(entry)) applyEntry(entry, pose);
    }
  }
}

function isPlaying(entry: TrackEntry | null | undefined): entry is TrackEntry {
  return !!entry && entry.delay <= 0;
}

function applyEntry(entry: TrackEntry, pose: SkeletonPose): void {
  if (entry.mixingFrom) applyEntry(entry.mixingFrom, pose);
  const { timelines } = entry.animation;
  const time = entry.getAnimationTime();
  const mix = entry.getMix();
  for (let i = 0; i < timelines.length; i++) {
    const timeline = timelines[i]!;
    let weight = mix;
    // What nothing newer changes goes back to the setup pose; the rest is blended over.
    for (let newer = entry.mixingTo; newer; newer = newer.mixingTo) {
      if (timeline.isDiscrete) weight = 0;
      else if (!newer.animation.changes(timeline.property)) weight *= 1 - newer.getMix();
    }
    if (weight > 0 || (timeline.isDiscrete && !entry.mixingTo)) {
      timeline.apply(pose, time, weight, entry.turns, i);
    }
  }
}
