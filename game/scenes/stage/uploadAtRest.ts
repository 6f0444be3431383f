import { CallFunc, DelayTime, type Node, Sequence, textureCache } from '#engine';
import type { VirtualResource } from '../../bundles/VirtualResource';
import { wait } from '../../core/callbacks';
import { vandrel } from '../../vandrel';

/** The controls have slid in, and the player has had time for a first tap. */
const AT_REST_SECONDS = 3;
/** A large picture keeps a slow GPU busy for three frames. */
const BETWEEN_PICTURES_SECONDS = 0.25;

/** What still has to go to the GPU from each scene. */
const queues = new WeakMap<Node, VirtualResource[]>();

/**
 * Takes pictures to the GPU while the scene rests: the first window, or the first curtain, would lose a frame to them.
 * The caller calls what it gets back as soon as the files are loaded: on a slow phone that is after the controls have
 * slid in. Whichever comes later starts the upload.
 */
export function uploadAtRest(scene: Node, listFiles: () => readonly VirtualResource[]): () => void {
  const upload = scene.createListener(() => {
    const files = listFiles().filter((file) => textureCache.get(file));
    const queue = queues.get(scene);
    if (queue) queue.push(...files);
    else {
      queues.set(scene, files);
      uploadNext(scene, files);
    }
  });
  const signal = wait(2, upload)!;
  callLater(scene, AT_REST_SECONDS, signal);
  return signal;
}

/** One at a time, and none while a window opens: its frames would wait for the GPU. */
function uploadNext(scene: Node, queue: VirtualResource[]): void {
  const { focusManager } = vandrel;
  const goOn = (seconds: number) => callLater(scene, seconds, () => uploadNext(scene, queue));
  if (focusManager.isFocused()) {
    focusManager.whenFreeFocus(scene.createListener(() => goOn(AT_REST_SECONDS)));
    return;
  }
  const file = queue.shift();
  if (!file) {
    queues.delete(scene);
    return;
  }
  textureCache.get(file)?.prepare();
  goOn(BETWEEN_PICTURES_SECONDS);
}

function callLater(scene: Node, seconds: number, callback: () => void): void {
  scene.runAction(new Sequence(new DelayTime(seconds), new CallFunc(callback)));
}
