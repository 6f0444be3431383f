/*
 * Gives the opening of a sticker pack its sound effect.
 */
import { effectMap } from '../../../sounds/effectMap';

export default effectMap('stickers_reward_window', { 'stickers.window.pack.open': 'sticker_pack' });
