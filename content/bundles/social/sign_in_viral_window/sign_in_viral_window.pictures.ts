/*
 * Joins a tilted envelope and a gift box, drawn later and so in front, for the shared sign-in
 * pictures.
 */
import { at } from '../../../kit/draw';
import { thing } from '../../../kit/drawing';
import { giftBox } from '../../../kit/giftBox';
import { signInPictures } from '../../../kit/signIn';

const post = at({ x: 6, y: -52, turn: 12 }, thing('envelope', 150)) + at({ x: 8, y: 52 }, giftBox(110));

export default signInPictures('happy', post);
