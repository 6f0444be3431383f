/*
 * Joins a lock and a heap of coins below it into one emblem for the shared sign-in pictures.
 */
import { heap } from '../../../kit/coin';
import { at } from '../../../kit/draw';
import { thing } from '../../../kit/drawing';
import { signInPictures } from '../../../kit/signIn';

const safeCoins = at({ y: -30 }, thing('lock', 140)) + at({ y: 76, scale: 0.8 }, heap(2));

export default signInPictures('happy', safeCoins);
