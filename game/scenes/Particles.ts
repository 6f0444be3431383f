import { type FrameHandle, type Node, ParticleSystem, PositionType } from '#engine';
import type { VirtualJson } from '../bundles/VirtualJson';
import { vandrel } from '../vandrel';

/** Longer than any particle lives. */
const END_MS = 3000;

/** Sparks of a bundle's description, which can trail a flying thing. */
export class Particles extends ParticleSystem {
  target?: Node;

  constructor(description: VirtualJson, spriteFrame: FrameHandle) {
    super({ ...description.getJson<object>(), spriteFrame });
  }

  followTarget(node: Node): void {
    this.setPositionType(PositionType.RELATIVE);
    this.target = node;
    this.updateRelativePosition();
    const stop = this.createListener(() => {
      if (this.target === node) this.stop();
    });
    node.addCleaner(stop);
  }

  updateRelativePosition(): void {
    const { target } = this;
    if (target?.parent && this.parent) this.setPosition(this.getRelativeCoordinates(target));
  }

  override update(dt: number): void {
    this.updateRelativePosition();
    super.update(dt);
  }

  /** The last sparks may fly on; the call-back comes when there are none for sure. */
  stop(onStopped?: () => void): void {
    this.target = undefined;
    this.setAutoRemoveOnFinish(true);
    this.stopSystem();
    // Not an action of the system itself, which is gone with its last particle.
    vandrel.timeouts.setTimeout(() => {
      onStopped?.();
      this.removeFromParent();
    }, END_MS);
  }
}
