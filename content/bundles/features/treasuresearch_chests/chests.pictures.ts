/*
 * Draws the chest pictures with 2.5 instead of the window's 1.
 */
import { chestPictures } from '../treasuresearch/chests';

export default chestPictures(2.5);
