import type { Bundle } from './Bundle';

/** Every bundle by its name: filled once, while the game script loads. */
export const bundles: Record<string, Bundle> = {};
