import { benchSprites } from '../bench/sprites';

/** Prints `name: number unit` lines. */
await benchSprites();
