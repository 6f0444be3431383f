import { createWindow } from '../../../scenes/windows/createWindow';

export const StickersBookTransitionWindow = createWindow(
  'stickers_book_transition_window',
  'stickers_book_transition_window_prefab_json',
);
