/** All sounds of the game by their names, as they are written down. `make.ts` plays them. */
import { effects } from './effects';
import type { Sound } from './make';
import { music } from './music';

const sounds: Record<string, Sound> = { ...effects, ...music };
export default sounds;
