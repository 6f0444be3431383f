import { ActionInstant, type Node } from '#engine';
import { vandrel } from '../../vandrel';
import type { SoundOptions, SoundResource } from '../Audio';

/** What is skipped is not heard: a resize would sound all that was still to come at once. */
abstract class Audible extends ActionInstant {
  override _autoFinalize(): void {}
}

export class PlaySound extends Audible {
  constructor(
    readonly sound: SoundResource,
    readonly options?: SoundOptions,
  ) {
    super();
  }

  override update(): void {
    vandrel.audio.playSound(this.sound, this.options);
  }
}

/** Fires a named effect, unless the node that it is for is hidden. */
export class FireEffect extends Audible {
  constructor(
    readonly effect: string | readonly string[],
    readonly effectTarget?: Node,
  ) {
    super();
  }

  override update(): void {
    if (this.effectTarget?.visible !== false) vandrel.effects.fire(this.effect, this.effectTarget);
  }
}
