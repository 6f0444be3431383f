import type { SkeletonPose } from './SkeletonPose';
import type { Timeline } from './timelines';

export class Animation {
  /** Seconds. */
  readonly duration: number;
  private readonly properties: ReadonlySet<string>;

  constructor(
    readonly name: string,
    readonly timelines: readonly Timeline[],
  ) {
    this.duration = timelines.reduce(
      (end, { frames, frameSize }) => Math.max(end, frames[frames.length - frameSize] ?? 0),
      0,
    );
    this.properties = new Set(timelines.map(({ property }) => property));
  }

  /** Whether it changes what the timeline of another animation changes. */
  changes(property: string): boolean {
    return this.properties.has(property);
  }

  /** Puts a skeleton, as a rule in its setup pose, into the pose at a time. */
  apply(pose: SkeletonPose, time: number): void {
    for (const timeline of this.timelines) timeline.apply(pose, time, 1);
  }
}
