/*
 * Makes the sticker shop's window class from a bundle and a prefab alone.
 */
import { createWindow } from '../../../scenes/windows/createWindow';

export const StickersShopWindow = createWindow('stickers_shop', 'stickers_shop_window_prefab_json');
