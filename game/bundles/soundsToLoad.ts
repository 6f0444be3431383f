import { vandrel } from '../vandrel';

export const soundSystem = {
  /** The native host plays the sounds: the page then loads none. */
  isWebViewAudio: false,
  /** A page loaded into the app by its address, whose sounds the app doesn't have. Set before the sound system is made. */
  isNativeFlight: false,
};

/** A developer's switch on the device: which sounds a bundle waits for. */
export function soundsToLoad(): 'important_only' | 'wait_all' | undefined {
  if (!vandrel.config.debugMode || !vandrel.dataLoader) return undefined;
  return vandrel.dataLoader.load(vandrel.DataLoader.TYPES.TEST_SOUNDS) ?? undefined;
}
