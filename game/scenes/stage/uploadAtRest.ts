import { CallFunc, DelayTime, type Node, Sequence, textureCache } from '#engine';
import type { VirtualResource } from '../../bundles/VirtualResource';
import { wait } from '../../core/callbacks';

/** By then the controls have slid in. */
const AT_REST_SECONDS = 1.5;

/**
 * Takes pictures to the card while the scene rests: the first window, or the first curtain, would lose a frame to them.
 * To be called back when they have come, which takes a slow phone longer than the controls.
 */
export function uploadAtRest(scene: Node, listFiles: () => readonly VirtualResource[]): () => void {
  const upload = scene.createListener(() => {
    for (const file of listFiles()) textureCache.get(file)?.prepare();
  });
  const signal = wait(2, upload)!;
  scene.runAction(new Sequence(new DelayTime(AT_REST_SECONDS), new CallFunc(signal)));
  return signal;
}
