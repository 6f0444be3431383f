import { benchSprites } from '../bench/sprites';
import { benchStart } from '../bench/start';

/** Prints `name: number unit` lines. */
await benchStart();
await benchSprites();
