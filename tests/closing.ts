/** Runs before each file of browser tests, so that none leaves its pages and servers to the next. */
import { afterAll } from 'vitest';
import { closeGame } from './Player';

afterAll(closeGame);
